#pragma once

#include <QColor>
#include <QList>
#include <QString>

#include "core/singleton.h"
#include "platform/text.h"

// The shell's tabs, and established choices and counters that nothing sets. Those of a running check or
// training stand in its live state (device/records/livestates.h).

enum class E_SIGN_DIR { NONE = 0, LEFT = 1, RIGHT = 2, UP = 3, DOWN = 4 };
enum class ECurSceneType { WAITING_CONNECT = 0, MAIN_SCENE = 1, BATTLE = 2 };

class GameDataManager : public TSingleton<GameDataManager> {
public:
    void Init() override;

    // The shell's tabs, and the colours of their labels: not selected and selected.
    const QStringList MainUITxs = {u"用户管理"_s, u"控制界面"_s, u"仪器管理"_s, u"个人中心"_s};
    const QColor BlackColor{51, 51, 51};
    const QColor BlueColor{0, 118, 254};

    bool isAdjust = false, isScieropia = false, isSimultaneous = false, isBlend = false, isStereo = false;
    QList<int> ProjectTime = {15, 15, 15, 15, 15};

    int CurTrainingTimeParameter = 0;  // seconds
    int CurTrainingTimeParameterIndex = 0;
    int CurRealTrainingTime = 0;
    int CurVisionCardSizeParameter = 0;

    // Kept between runs by their setters.
    int CurJawSupportParameter = 0;
    int CurPDParameter = 0;
    int CurGrassLeftParameter = 0;
    int CurGrassRightParameter = 0;
    void SetCurJawSupportParameter(int index);
    void SetCurPDParameter(int index);
    void SetCurGrassLeftParameter(int index);
    void SetCurGrassRightParameter(int index);

    int CurCorrectNumber = 0;
    int CurMistakeNumber = 0;
    int GrassChangeTimes = 0;

    E_SIGN_DIR ESignDir = E_SIGN_DIR::NONE;
    QString CurConnectedBluetoothName;
    int mLasRndNum = 0;
    ECurSceneType CurSceneType = ECurSceneType::WAITING_CONNECT;
};
