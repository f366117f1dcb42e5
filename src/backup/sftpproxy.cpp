/*
 * Uploads a log under a new name into the operator's folder and reports the outcome on the main
 * thread. SendFile does the blocking part on the calling thread: connect, make the folders, put
 * the file. It then posts the callback, after a timer and the disconnect if the upload worked.
 * sendForOperator moves that to a worker and turns the callback into an answer.
 */
#include "backup/sftpproxy.h"

#include "backup/places.h"
#include "backup/sftphelper.h"
#include "core/gamecontrol.h"
#include "core/logger.h"
#include "core/timer.h"
#include "patients/usermanager.h"
#include "platform/clock.h"
#include "platform/worker.h"

// A failure here throws and so ends the upload in SendFile.
static void makeMissingFolders(SFTPHelper& server, const QString& folder) {
    QString path;
    for (const QString& piece : folder.split(u'/', Qt::SkipEmptyParts))
        if (!server.DirectoryIsExist(path += u'/' + piece)) server.MakeDir(path);
}

void SFTPProxy::SendFile(const QString& userName, const QString& logFilePath, const QString& logFileName,
                         std::function<void(bool)> callback) {
    if (!callback) callback = [](bool) {};
    const auto settings = SftpServerSettings::read();
    // Shared, because the lambdas below keep the session alive until the timer has fired, long
    // after this function returns.
    auto server = std::make_shared<SFTPHelper>(settings.Host, QString::number(settings.Port),
                                               settings.Account, settings.Password);
    try {
        server->Connect();
        const QString folder = logFolderOf(userName);
        makeMissingFolders(*server, folder);
        // Milliseconds keep repeated uploads of one log apart: "op_20240310_09_05_07_123_a.log".
        const QString now = Clock::now().toString(u"yyyyMMdd_HH_mm_ss_zzz"_s);
        server->Put(logFilePath, folder + pathPiece(format(u"{0}_{1}_{2}", userName, now, logFileName)));
    } catch (const TransferError& error) {
        Logger::LogError(textOf(error));
        return GameControl::Instance().AddActionToMainThread([callback] { callback(false); });
    }
    GameControl::Instance().AddActionToMainThread([server, callback] {
        auto finish = [server, callback](TimeoutInfo*) {
            server->Disconnect();
            callback(true);
        };
        GlobalFunction::GTimer.SetTimeout(finish, 1);
    });
}

Answer<bool> SFTPProxy::sendForOperator(const QString& logFilePath, const QString& logFileName) {
    Answer<bool> answer;
    // The name is read here, before the work moves to the worker, so a later change of operator
    // doesn't redirect the log.
    runWaitingWork([=, userName = UserManager::UserName] {
        SendFile(userName, logFilePath, logFileName, [answer](bool hasArrived) { answer.give(hasArrived); });
    });
    return answer;
}
