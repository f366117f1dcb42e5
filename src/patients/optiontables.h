#pragma once

#include <QMap>
#include <QStringList>

#include "core/records/record.h"
#include "platform/text.h"

// The fixed option tables of the clinical screens and records. The server stores indexes into them. They
// stand in the header so that they are there before the static tables of the files that include it.
class GameConfig {
    static QStringList halfMillimetres(int count);  // 0mm, 0.5mm, 1mm ...
    static QMap<quint32, int> reportOrder();

public:
    static inline const QStringList VISION_CARD_LIST = {
        u"1.0"_s,  u"0.8"_s, u"0.6(20/30)"_s, u"0.5(20/40)"_s, u"0.4(20/50)"_s, u"0.3"_s,
        u"0.25"_s, u"0.2"_s, u"0.15"_s,       u"0.12"_s,       u"0.1"_s};
    static inline const QStringList VISION_CARD_LIST_NEW =
        VISION_CARD_LIST + QStringList{u"0.03"_s, u"0.01"_s};

    static inline const QStringList ADJUST_POSITION_GLASS_LIST =
        u"+0.5 +1.00 +1.50 +2.0 +2.5 +3.0"_s.split(u' ');
    static inline const QStringList ADJUST_NEGATIVE_GLASS_LIST =
        u"-0.5 -1.00 -1.50 -2.0 -2.5 -3.0 -3.5 -4.0 -4.5 -5.0 -5.5 -6.0"_s.split(u' ');
    static inline const QStringList READ_POSITION_GLASS_LIST = u"+0.5 +1.0 +1.5 +2.0 +2.5"_s.split(u' ');
    static inline const QStringList READ_NEGATIVE_GLASS_LIST_TRAIN_RECORDE =
        u"-0.5 -1.0 -1.5 -2.0 -2.5 -3.0 -3.5 -4.0 -4.5 -5.0 -5.5 -6.0 -6.5 -7.0 -7.5 -8.0 -8.5"_s.split(u' ');
    static inline const QStringList READ_NEGATIVE_GLASS_LIST =
        READ_NEGATIVE_GLASS_LIST_TRAIN_RECORDE.first(16);

    static inline const QStringList TRAINING_TIME_LIST =
        u"5分钟 10分钟 15分钟 20分钟 25分钟 30分钟"_s.split(u' ');
    static inline const QStringList PD_LIST = halfMillimetres(27);
    static inline const QStringList JAW_SUPPORT_LIST = halfMillimetres(81);
    static inline const QStringList GRASS_LEFT_LIST =
        u"遮挡片 偏光片 +1.50D -1.50D +2.00D -2.00D +2.50D -2.50D"_s.split(u' ');
    static inline const QStringList GRASS_RIGHT_LIST = GRASS_LEFT_LIST;

    static inline const QMap<quint32, int> CHECK_SORT = reportOrder();  // game type to its place in reports

    static QString GetVisionCardStr(int param);
    static QString GetVisionCardStr_New(int param);

    // Ranges of the patient form: minutes of rest, millimetres
    static constexpr int PUPIL_TRAIN_TIME_LOW = 1, PUPIL_TRAIN_TIME_HIGHT = 30;
    static constexpr int PUPIL_DISTANCE_LOW = 52, PUPIL_DISTANCE_HIGHT = 76;
    static constexpr int JAW_DISTANCE_LOW = 84, JAW_DISTANCE_HIGHT = 123;

    // Kinds of data on the devices' earlier radio link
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
        DATA_HEART = 88,
    };
    static constexpr float SERIAL_WAITING_TIME = 10;

    static constexpr int KEYCODE_UP = 273, KEYCODE_DOWN = 274, KEYCODE_RIGHT = 275, KEYCODE_LEFT = 276;
    // Released in this frame: the arrow, or W, S, A, D
    static bool IsUpArrowKeyUp();
    static bool IsDownArrowKeyUp();
    static bool IsLeftArrowKeyUp();
    static bool IsRightArrowKeyUp();
};

// A choice from the tables, as indexes.
struct TrainingParametersData : Record {
    FIELDS(TrainingParametersData, Record,
           (SInt32, CurVisionCardSizeParameter, CurJawSupportParameter, CurPDParameter, CurGrassLeftParameter,
            CurGrassRightParameter))

    TrainingParametersData& Paraser(const QString& json);  // takes all five; what the text lacks is 0
};

RECORD(ChargeRecordUnit, Record, (Int32, Pid, chargeNumTx, TrainTimeTx));  // a top-up
