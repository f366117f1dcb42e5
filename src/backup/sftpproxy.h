#pragma once

#include <QString>

#include "platform/routine.h"

// Puts a log on the SFTP server, into the folder of an operator.
struct SFTPProxy {
    // Waits for the server, so never call it on the main thread. The callback comes on the main thread, once.
    // True: the log has arrived.
    static void SendFile(const QString& userName, const QString& logFilePath, const QString& logFileName,
                         std::function<void(bool)> callback);

    // From the main thread, for the operator who is logged in.
    static Answer<bool> sendForOperator(const QString& logFilePath, const QString& logFileName);
};
