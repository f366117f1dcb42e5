#pragma once

#include <QString>

// Settings that survive a restart, used like variables. Main thread only.
struct StoredInt {
    const char* key;
    int fallback = 0;

    operator int() const;
    void operator=(int value) const;
};

struct StoredText {
    const char* key;
    const char* fallback = "";

    operator QString() const;
    void operator=(const QString& value) const;
};

struct PlayerPrefsTool {
    static bool MusicState();  // sound effects are on

    // The operator's choices, as indexes into their tables.
    static constexpr StoredInt Cache_CurJawSupportParameter{"OPERATION_CurJawSupportParameter"};
    static constexpr StoredInt Cache_CurPDParameter{"OPERATION_CurPDParameter"};
    static constexpr StoredInt Cache_CurGrassLeftParameter{"OPERATION_CurGrassLeftParameter"};
    static constexpr StoredInt Cache_CurGrassRightParameter{"OPERATION_CurGrassRightParameter"};

    static constexpr StoredText Cache_PrinterMAC{"PRINTER_CACHE_MAC"};
    static constexpr StoredInt Cache_BackupDatetime{"BACKUP_CACHE_DATETIME", -1};  // Unix seconds; -1: never
    static constexpr StoredText DeviceName{"DEVICE_NAME", "Mendora"};

    static int OFFLINE_Cache_Train_Sort();  // the next number on each call
};
