#pragma once

#include "core/playerprefs.h"

// What the tablet keeps of its devices between runs.
struct CacheUtil {
    static constexpr StoredText PairedCache{"CACHE_BLUETOOTH_PAIRED_DEVICE_LIST"};
    static constexpr StoredInt IsTryConnectBluetooth{"IS_TRY_CONNECT_BLUETOOTH"};

    // For the operator who is logged in: the patient bound to a device, and what the device ran last.
    static void SaveMacAndPid(const QString& mac, quint32 pid);
    static quint32 GetPidByMac(const QString& mac);  // 0: none
    static QList<quint32> boundPatients();           // by whichever operator
    static void DelMacAndPid(const QString& mac);
    static void forgetAllBindings();  // of whichever operator
    static void SaveMacAndGameType(const QString& mac, quint16 gameType);
    static int GetGameTypeByMac(const QString& mac);  // -1: none
    static void DelGameTypeByMac(const QString& mac);

    // The bindings that other operators made. Their patients' work goes on, and may end before these
    // operators log in again.
    static quint32 othersPatientAt(const QString& mac);  // 0: none
    static void forgetOthersBindings(quint32 pid);
};
