/*
 * Sends a copy of the tablet's own log to the log server once the operator agrees. A button calls
 * mayUploadLogs first, because askToUpload itself checks neither permission nor network.
 * Confirming the question starts upload, which waits for the copy and the sending, notes the time
 * and then reports the result.
 */
#include "console/logupload.h"

#include <QTemporaryFile>

#include "core/gametool.h"
#include "core/logserver.h"
#include "core/overlays/dialogs.h"
#include "core/sounds.h"
#include "device/devicelog.h"
#include "patients/usermanager.h"
#include "platform/clock.h"
#include "platform/folders.h"
#include "platform/worker.h"

// A missing permission is only logged, without sound or message. The click sound comes before the
// network check, so a press that fails for lack of a network is heard too.
bool mayUploadLogs() {
    if (UserManager::CanUpLog == 0) {
        Logger::Log(u"OnVersionClick UserManager.CanUpLog==0"_s);
        return false;
    }
    SourceManager::Instance().PlayButtonAudio();
    if (GameTool::IsInternetValidated()) return true;
    CommonTools::OneBtnTip(u"当前网络不可用，请检查网络设置后再提交日志"_s);
    return false;
}

void TabletLog::askToUpload() {
    constexpr int recently = 120;  // seconds
    CommonTools::TwoBtnTip(u"提示"_s,
                           GameTool::IsOverTm(mSendLogDateTime, recently)
                               ? u"是否提交日志文件？"_s
                               : u"系统检测到您近期提交了日志，是否继续提交日志文件？"_s,
                           u"确定"_s, u"取消"_s, [this] { start(*this, upload()); });
}

// Copies in pieces of at most 1 MiB: a length of 2.5 MiB takes reads of 1, 1 and 0.5 if each is
// filled. A read that gives nothing before the length is reached counts as failure. The last flush
// brings out a write error that was still hidden in the buffer.
static bool copyBeginning(std::shared_ptr<QFile> from, qint64 length, const QString& path) {
    constexpr qint64 piece = 1 << 20;
    QFile to(path);
    if (!to.open(QIODevice::WriteOnly)) return false;
    while (length > 0) {
        QByteArray bytes = from->read(std::min(length, piece));
        if (bytes.isEmpty() || to.write(bytes) != bytes.size()) return false;
        length -= bytes.size();
    }
    return to.flush();
}

// The log is closed just long enough to learn where its last whole line ends. The copy ends there, and the
// log goes on while the copy is sent.
static Task<bool> sendCopyOfLog() {
    const QString name = u"Tolvane_log.log"_s;
    auto log = std::make_shared<QFile>(Folders::persistent() + u"/Logs/"_s + name);
    LoggerTool::Close();
    bool isThere = log->open(QIODevice::ReadOnly);
    qint64 length = log->size();
    LoggerTool::Open();

    // This object removes its file when it is destroyed, so it has to live until the sending has
    // been awaited.
    QTemporaryFile copy(Folders::temporary() + u'/' + name);
    if (isThere && copy.open()) {
        auto copying = inBackground(copyBeginning, log, length, copy.fileName());
        bool isCopied = co_await copying;
        if (isCopied) {
            auto isSent = logServer.SendFile(copy.fileName(), name);
            co_return co_await isSent;
        }
    }
    Logger::LogError(u"No copy can be taken of "_s + log->fileName());
    co_return false;
}

Routine TabletLog::upload() {
    showLogUpload(25);
    bool isSucc = co_await sendCopyOfLog();
    mSendLogDateTime = Clock::now();
    tellOfLogUpload(isSucc);
}
