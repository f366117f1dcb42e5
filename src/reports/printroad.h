#pragma once

#include "platform/handler.h"
#include "platform/routine.h"
#include "reports/ticket/printer.h"

// The way from a report's buttons to paper, the same for every screen:
//
//     void OnSave() { if (!PrintRoad::refuses() && m_record) ... }
//     void OnPrint() { if (!PrintRoad::refuses()) PrintRoad::choosePrinter(thermal, a4); }
struct PrintRoad {
    // True for two seconds after a save has begun, for five after a print has, and as long as a report is
    // being written. Tells the operator so.
    static bool refuses();

    // Asks "热敏打印" or "A4打印". An output gives false when it has begun nothing.
    using Output = Handler<bool()>;
    static void choosePrinter(Output thermal, Output a4);

    // Prints at once. Without a printer, the job waits in the dialog that connects one.
    static void printTicket(const PrinterContentData& job);

    // Runs what writes a report, also when its screen is left. No other output begins meanwhile.
    static void write(Routine writing, bool isPrint = true);
    static void tellNotPrinted(const QString& patient);  // as its file couldn't be written
    static void tellUnopened(const QString& path);
};
