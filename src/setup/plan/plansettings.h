#pragma once

#include <QStringList>

#include "net/messages/plans.h"

// The settings of plan items, with their options.

using PlanField = Int32 PlanItem::*;

// One thing that an operator sets in a plan item, in the editor or while the item runs.
struct PlanSetting {
    enum Widget { List, YesNo, Speed };

    QString caption;
    PlanField field;
    QStringList options = {};
    QList<quint32> values = {};  // what the item holds for each option, rising; none: its index
    Widget widget = List;
    bool isScale = true;                 // a value between or beyond the options has a nearest one
    QStringView unlisted = u"保持不变";  // what a value without an option reads; {0} is the value
    bool mayBeUnmeasured = false;        // an examination may leave it unmeasured, and then it stays so

    quint32 valueOf(qsizetype option) const { return values.value(option, option); }
    int optionOf(quint32 value) const;  // -1: none
    quint32 nearest(quint32 value) const;
    QString unlistedText(quint32 value) const;
};

struct PlanSettings {
    PlanSetting minutes;
    // Accommodation
    PlanSetting leftPlus, leftMinus, rightPlus, rightMinus, mark, plusSize, minusSize, response, span,
        sizeLock, lensLock;
    // Simultaneous vision
    PlanSetting figure, background, flashing, isFlash, suppression;
    // Fusion
    PlanSetting fusionPicture, fusionKind, divergence, convergence, fusionSize, fusionMode, vectorMode, speed;
    // Stereo vision, after-image, eye movement
    PlanSetting stereoPicture, disparity, fixation, targetSize;
    // Lens reading; its lenses stand in the order of eyeNMT
    PlanSetting readLens[4], readSize, readRow, readCount, readStep, readMax, readMode, readLock;
};

const PlanSettings& planSettings();

// A slider's value in tenths; a half goes to the even neighbour.
quint32 speedOf(double slider);

// An operator has set this field: the minus lens of lens reading and its deepest lens follow each other.
void keepReadingLimit(PlanItem& item, PlanField changed);
