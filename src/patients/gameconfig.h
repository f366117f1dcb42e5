#pragma once

#include <QMap>
#include <QStringList>

#include "core/record.h"

// The fixed option tables of the clinical screens and records. The server stores indexes into them.
struct GameConfig {
    static const QStringList VISION_CARD_LIST, VISION_CARD_LIST_NEW;
    static const QStringList ADJUST_POSITION_GLASS_LIST, ADJUST_NEGATIVE_GLASS_LIST;
    static const QStringList READ_POSITION_GLASS_LIST, READ_NEGATIVE_GLASS_LIST,
        READ_NEGATIVE_GLASS_LIST_TRAIN_RECORDE;
    static const QStringList TRAINING_TIME_LIST, PD_LIST, JAW_SUPPORT_LIST;
    static const QStringList GRASS_LEFT_LIST, GRASS_RIGHT_LIST;
    static const QMap<quint32, int> CHECK_SORT;  // examination game type to its place in reports

    static QString GetVisionCardStr(int param);
    static QString GetVisionCardStr_New(int param);

    // Let go in this frame: the arrow, or its letter of W, A, S, D
    static bool IsUpArrowKeyUp();
    static bool IsDownArrowKeyUp();
    static bool IsLeftArrowKeyUp();
    static bool IsRightArrowKeyUp();

    // Ranges of the patient form: minutes of rest, millimetres
    static constexpr int PUPIL_TRAIN_TIME_LOW = 1, PUPIL_TRAIN_TIME_HIGHT = 30;
    static constexpr int PUPIL_DISTANCE_LOW = 52, PUPIL_DISTANCE_HIGHT = 76;
    static constexpr int JAW_DISTANCE_LOW = 84, JAW_DISTANCE_HIGHT = 123;

    static constexpr float SERIAL_WAITING_TIME = 10;
    static const QString APK_A, APK_B, APK_C;  // downloaded packages: tablet, device, device firmware
    static const QString CONFIGURATION_NAME;   // the packaged version configuration
    static const QString LOG_B;                // ends the file name of a received device log

    enum {
        DATA_CONNECTED = 1,
        DATA_OPERATION,
        DATA_DIRECTION,
        DATA_SERIAL_ERROR,
        DATA_TRAINING_OVER,
        DATA_RECEIVE_TRAINING_OVER,
        DATA_SET_SERIAL_OVER,
        DATA_OVER_AFTER,
        DATA_RESET_GLASS,
        DATA_RESET_PD,
        DATA_RESET_JAW_SUPPORT,
        DATA_SETTING,
        DATA_SPEECH_WORD,
        DATA_HEART = 88
    };
    enum { KEYCODE_UP = 273, KEYCODE_DOWN, KEYCODE_RIGHT, KEYCODE_LEFT };
};

// Indexes into the tables above.
struct TrainingParametersData : Record {
    FIELDS(TrainingParametersData, Record,
           (SInt32, CurVisionCardSizeParameter, CurJawSupportParameter, CurPDParameter, CurGrassLeftParameter,
            CurGrassRightParameter))
    TrainingParametersData& Paraser(const QString& json);
};

// A row of top-ups.
RECORD(ChargeRecordUnit, Record, (Int32, Pid, chargeNumTx, TrainTimeTx));
