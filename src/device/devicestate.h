#pragma once

#include <QString>

// What a training device does, as it reports it and as the tablet concludes.
enum class DEVICE_STATE : qint32 {
    DEFAULT = -1,  // no state; also when no device is bound
    CONNECTED = 0,
    PARAMING = 1,  // no patient, or its parameters are being set
    GAME_PLAYING = 2,
    GAME_RESULT = 3,
    GAME_PAUSE = 4,
    DISCONNECTED_WHILE = 5,
    GAME_CHECKING = 6,
    GAME_CHECK_ONE_FINISH = 7,
    GAME_CHECK_OVER = 8,
    GAME_UPDATE = 9,
    GAME_CHOISE = 10,
    NONE = 9999,
};

QString nameOf(DEVICE_STATE state);  // its member's name, as the log has it

struct DeviceUtil {
    static QString GetBluetoothStateLanguage(DEVICE_STATE state);  // for the operator, with colour marks
};
