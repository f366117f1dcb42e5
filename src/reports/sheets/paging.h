#pragma once

#include "platform/routine.h"
#include "platform/scene.h"

// Cuts a report into sheets of paper.

// What stands together on one sheet, unless it is taller than a sheet.
struct SheetBlock {
    SceneObject object;
    double settling = 0;    // seconds for which it is shown before it is measured or captured
    bool isResult = false;  // the sheet that ends before this block gets the column's closing line
    bool isTail = false;    // the end of the block before it stands on the same sheet
};

struct PagedReport {
    QString patient;     // the patient's name
    SceneObject sheet;   // a Sheet of the view kit
    SceneObject column;  // within the sheet. What it shows besides the blocks heads the first sheet.
    QList<SheetBlock> blocks;
};

// Puts the blocks into the column one by one, and calls `write` whenever a sheet is full and for the last
// one.
Routine cutIntoSheets(PagedReport report, std::function<Routine()> write);
