#pragma once

#include <QStringList>
#include <utility>

// The lenses of a training device, and what the operator reads about its games.
//
// A device has two lens wheels before each eye; their powers add up. A lens travels as one word: bit 4 always
// set, the fine wheel's position in bits 5 to 8, the coarse wheel's in bits 9 to 12.
struct SubGameConfig {
    static constexpr quint16 STAGE_TIME = 300;
    static constexpr quint16 STAGE_ADJUST_CHANGE_E_SIZE = 90;
    static constexpr float STAGE_ADJUST_CLEARANCE_ACCURACY = 0.8f;

    // Degrees by which the E is turned
    static constexpr double RightQuaternion = 0, UpQuaternion = 90, LeftQuaternion = 180,
                            DownQuaternion = 270;

    static const QStringList G_GLASS_List;        // coarse wheel
    static const QStringList D_GLASS_List;        // fine wheel
    static const QStringList NRAPRA_GLASS_PARAM;  // lenses of old records, whose words are below 16

    static quint32 GetGlassIndexInt(QString degree);  // 0: no such lens
    static QString GetGlassDegree(quint32 degreeInt);

    // Positions of the coarse and the fine wheel; NoPosition twice when no lenses add up to the power
    static constexpr quint32 NoPosition = 4294967295;
    static std::pair<quint32, quint32> GetGlassIndexTuple(const QString& degree);
    static std::pair<quint32, quint32> GetGlassIndexTuple(quint32 degreeInt);

    static QString GetGameTypeName(quint32 gameType);
    static QString GetDescribeStrs(quint32 gameType, quint32 gameId, quint32 sort);

    enum class EYES_DONOT { None, Left, Right, Both };

    static quint32 GetAdjustRealMotorIndex(quint32 index);
    static QString GetEye(EYES_DONOT yb);
    static QString GetNRAContent(quint32 nra, bool isNeedArrow);
    static QString GetPRAContent(quint32 pra, bool isNeedArrow);
};
