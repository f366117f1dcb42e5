#pragma once

#include <QList>
#include <QStringList>

// The numbers of trainings and examinations, in a plan and on a device.

// The kinds of plan items. An item's code is its kind * 10 + its variant:
//     11 to 13      the left eye, the right one, both
//     21 to 23      the left eye is suppressed, the right one, both in turn
//     31 to 36      near: divergence, convergence, accommodation; far: the same
//     41, 42        near, far
//     111, 112      the left eye, the right one; 113 for both stands only in results
//     121, 131, 141 without variants
//     211 to 214    the left eye with plus and with minus lenses, the right one likewise
struct PlanKind {
    enum : int {
        Accommodation = 1,
        SimultaneousVision = 2,
        Fusion = 3,
        Stereo = 4,
        Afterimage = 11,
        Fixation = 12,
        Saccade = 13,
        Pursuit = 14,
        LensReading = 21,
    };
    static constexpr int of(quint32 code) { return static_cast<int>(code / 10); }
};

// A plan has one item of simultaneous vision, whichever eye it is for.
inline const QList<quint32> codesOfSimultaneousVision = {21, 22, 23};

// The codes that share one place in a plan with this one, itself among them.
inline QList<quint32> codesOfPlace(quint32 code) {
    return codesOfSimultaneousVision.contains(code) ? codesOfSimultaneousVision : QList{code};
}

// What a device runs: trainings from 1001, examinations from 2000.
struct GAME_TYPE_ENUM {
    enum : quint32 {
        ADJUST = 1001,
        SIMULTANEOUSVISION = 1002,
        BLEND = 1003,
        STEREO = 1004,
        AFTERIMAGE_TRAIN = 1011,
        WATCH_TRAIN = 1012,
        SCAN_TRAIN = 1013,
        FOLLOW_TRAIN = 1014,
        PN_READING_TRAIN = 1021,
        ADJUST_CHECK_PRE = 2000,
        NEAR_VISION_CHECK = 2001,
        NRA_CHECK = 2002,
        BCC_CHECK = 2003,
        PRA_CHECK = 2004,
        ADJUST_CHECK = 2005,
        AMP_CHECK = 2006,
        SIMULTANEOUSVISION_CHECK = 2007,
        EYE_POS_CHECK = 2008,
        ACA_CHECK = 2009,
        BLEND_CHECK = 2010,
        STEREO_CHECK = 2011,
        POLYACID_SENSITIVITY_CHECK = 2012,
        TITMUSCHECK = 2013,
        RDSCHECK = 2014,
        NONE = 9999
    };
};

// The game inside a training.
struct TRAINING_GAME_ID {
    enum : quint32 {
        E = 0,
        MICE_EAT_COOKIES = 1,
        RINGTOSS = 2,
        SHOOT_TARGET = 3,
        SHOPPING = 4,
        BOMB_DISPOSAL_EXPERT = 6,
        CUBE = 7,
        MULE_SIMPLE_GAME = 8,
        MULE_DIFFICULT_GAME = 9,
        SIMULTANEOUSTRAINING = 1001,
        RBDEINHIBITION = 1002,
        SCANDOCOTOR = 1003,
        IMAGEBLEND = 2001,
        REDBLUE = 2002,
        FOLLOW_TRAIN = 14001,
        EYE_FOLLOW_TRAIN = 14002
    };
};

// One row for each game type. Help texts are a list by mode; the last holds for every mode beyond it.
struct GameType {
    quint32 type;
    QString member;  // its name in GAME_TYPE_ENUM
    QString name;    // as the operator reads it; empty: the member's name
    int order;       // place in an examination report; 0: none
    QStringList help;
};

// The games of those trainings that have several.
struct TrainingGame {
    quint32 type;
    quint32 id;
    QStringList help;  // none: that of the game type
};

const QList<GameType>& gameTypes();
const GameType* gameType(quint32 type);  // nullptr: no such type
QString gameTypeMember(quint32 type);    // the number itself when no member has it

const QList<TrainingGame>& trainingGames();
const TrainingGame* trainingGame(quint32 type, quint32 id);

// The text at the index; the last one stands for every index beyond the list.
inline QString textOrLast(const QStringList& texts, quint32 index) {
    return texts.isEmpty() ? QString() : texts.value(index, texts.last());
}

// Lists and stored arguments count the examinations from 0.
constexpr quint32 checkNumber(quint32 gameType) { return gameType - GAME_TYPE_ENUM::ADJUST_CHECK_PRE; }
constexpr quint32 checkGameType(quint32 number) { return number + GAME_TYPE_ENUM::ADJUST_CHECK_PRE; }

// In place of a finding.
constexpr int notMeasured = 999;
