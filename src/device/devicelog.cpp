/*
 * Follows a device's log from the first notice of it to the end of its upload.
 * OnBtSysSendBLogState opens the loading panel when a log begins; when it has ended, the panel is
 * opened anew for the upload, and the upload coroutine sends the file and has tellOfLogUpload
 * close the panel and show the outcome. m_senders holds the devices that are still handing theirs
 * over.
 */
#include "device/devicelog.h"

#include <QRegularExpression>

#include "core/logserver.h"
#include "core/overlays/dialogs.h"
#include "core/overlays/loadingpanel.h"
#include "core/versionconfig.h"

constexpr auto LOG_B = "TolvaneB_log.log"_L1;  // ends the file's name

// The MAC is what the device says it is, so nothing in it may lead to another folder.
static QString fileNameOf(QString mac) {
    // Colons go too: "AA:BB" gives "MacAA_BB", in the local path as well as in the name sent to
    // the server.
    static const QRegularExpression other(u"[^0-9A-Za-z_-]"_s);
    return u"Mac"_s + mac.replace(other, u"_"_s);
}

QString DeviceLog::path(const QString& mac) { return VersionCtr::baseDataPath() + fileNameOf(mac) + LOG_B; }

static void showLoading(const QString& text, float atMostSeconds) {
    auto param = LoadingParame::Get();
    param->Init(text, 0.6f, atMostSeconds);
    sendCommand(PanelEvents::PANEL_LOADING_OPEN, param);
}

void showLogUpload(float atMostSeconds) { showLoading(u"正在上传日志"_s, atMostSeconds); }

void tellOfLogUpload(bool isSucc) {
    sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
    Logger::Log(format(u"SendFile isSucc:{0}", isSucc));
    CommonTools::tell(u"日志提交"_s + (isSucc ? u"成功"_s : u"失败"_s));
}

void DeviceLog::showReceiving(const QString& mac) {
    m_senders.insert(mac);
    showLoading(u"正在接受日志"_s, 120);
}

void DeviceLog::cutOff(const QString& mac) {
    // A device that nobody waits for leaves the panel alone, and so does one of several while
    // others still send.
    if (m_senders.remove(mac) && m_senders.isEmpty()) sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
}

void DeviceLog::OnBtSysSendBLogState(const Model_cmd_resp_bt_send_b_log_state& model) {
    if (model.State > Ended) return;
    if (model.State == Begins) return showReceiving(model.Mac);
    // Comes before the upload, so that this device's lost link no longer closes the panel in
    // cutOff.
    m_senders.remove(model.Mac);
    showLogUpload(120);
    start(*this, upload(model.Mac));
}

Routine DeviceLog::upload(QString mac) {
    QString file = path(mac);
    Logger::Log(file);
    auto sent = logServer.SendFile(file, fileNameOf(mac) + u'_' + LOG_B);
    tellOfLogUpload(co_await sent);
}
