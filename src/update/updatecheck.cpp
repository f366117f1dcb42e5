/*
 * Finds out at login which packages are out of date, then downloads, verifies and installs them.
 * Init runs the version check, which weighs the packaged, cached and fetched configurations and
 * the checksums of the files on the tablet; SureDownLoad runs the download once a dialog's button
 * asks for it. Both pass through go, which stops the step before. The steps share m_packages,
 * whose isNeeded flags are set by the comparison and cleared by the download, and the fetched
 * configuration, which says what each package should be.
 */
#include "update/updatecheck.h"

#include <QDir>
#include <QFile>
#include <QUrl>

#include "core/crc32tool.h"
#include "core/deployment.h"
#include "core/gametool.h"
#include "core/logger.h"
#include "core/overlays/tippanel.h"
#include "platform/http.h"
#include "platform/native.h"
#include "platform/wholefile.h"
#include "platform/worker.h"
#include "update/configurations.h"
#include "update/updatepanel.h"

namespace {

// Empty: there is no such file.
QString checksumOf(const QString& path) {
    QString crc = CRC32Tool::GetFileCRC32(path);
    return crc == u"-"_s ? QString() : crc;
}

// What the clinic's settings say holds over every copy of the configuration.
VersionConfig asDeployed(VersionConfig config) {
    // An empty setting leaves the configuration's own value in place, as does a port of 0 below.
    auto change = [](QString& text, const char* setting) {
        QString own = Deployment::text(setting);
        if (!own.isEmpty()) text = own;
    };
    change(config.Url, "Url");
    change(config.UrlBak, "UrlBak");
    change(config.Config.Host, "clinicHost");
    if (int port = Deployment::integer("clinicPort")) config.Config.Port = port;
    return config;
}

// The newest copy on this tablet is in force until the server has another.
void use(const VersionConfig& config) {
    // Both start out equal; later only OutVersionConfig is replaced, when the fetched
    // configuration is at least as new as the local one.
    VersionCtr::mLocalVersionConfig = VersionCtr::OutVersionConfig = asDeployed(config);
}

QString title(const QString& text) { return format(u"<color=#808080>{0}</color>", text); }
QString titleWithSize(const QString& text, qint64 bytes) {
    return title(
        format(u"{0}，共计需要下载<color=#237cf2>{1}</color>内容", text, UpdateCheck::GetDisplaySize(bytes)));
}

void open(const std::shared_ptr<TipPanelParam>& dialog, const TipPanelParam::Action& onLeave) {
    dialog->OnLeave = onLeave;
    sendCommand(PanelEvents::PANEL_TIP_OPEN, dialog);
}

}  // namespace

// The order counts: index 0 is taken for the tablet's own package throughout, and download derives
// its error codes from the index.
UpdateCheck::UpdateCheck()
    : m_packages{{
          {"A", &VersionConfig::Configuration::ApkA, applicationVersion,
           VersionCtr::baseDataPath() + u"apkA"_s, nullptr, u"平板端更新"_s, u"平板端"_s},
          {"B", &VersionConfig::Configuration::ApkB, applicationVersion, VersionCtr::GetAPKBPath(),
           &VersionCtr::verifiedCrcB, u"操作端更新"_s, u"操作端"_s},
          {"C", &VersionConfig::Configuration::ApkC, firmwareVersion, VersionCtr::GetAPKCPath(),
           &VersionCtr::verifiedCrcC, u"上位机软件包更新"_s, u"上位机"_s},
      }} {
    QDir().mkpath(VersionCtr::baseDataPath());
}

// A button can ask for a new step while the last one still runs; stopping that one keeps two of
// them from changing m_packages at once.
void UpdateCheck::go(Routine step) {
    if (m_step) m_step->stop();
    m_step = start(*this, guarded(std::move(step)));
}

// Whatever goes wrong, the login goes on.
Routine UpdateCheck::guarded(Routine step) {
    try {
        co_await step;
        co_return;
    } catch (const std::exception& error) {
        Logger::LogException(error);
    }
    // Reached only after an exception. The panel may still be showing a download, so it is closed
    // before the login is released.
    sendCommand(PanelEvents::PANEL_UPDATE_CLOSE);
    complete();
}

void UpdateCheck::complete() {
    if (std::exchange(m_isComplete, true)) return;  // a reinstallation can end after the check
    PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::CHECK_UPDATE_COMPLETE, 0);
}

Routine UpdateCheck::ForVersionCheck() {
    // Reset so that a check repeated from a dialog can report its end again.
    m_isComplete = false;
    auto verification = start(*this, verifyPackages());  // while the configuration is on its way
    mStreamVersionConfig = packagedConfiguration();
    use(mStreamVersionConfig);
    // A reference, not a copy: once use() has taken the cached configuration below, the addresses
    // and the version read here are the cached ones.
    const VersionConfig& local = VersionCtr::mLocalVersionConfig;
    if (local.Url.trimmed().isEmpty() && local.UrlBak.trimmed().isEmpty()) {  // there is no update server
        complete();
        co_return;
    }
    if (!GameTool::IsInternetValidated()) {
        warnOfNetwork([this] { complete(); });
        co_return;
    }
    Logger::Log(u"能联网"_s);
    auto cached = cachedConfiguration();
    // After a newer application has been installed, the packaged configuration can be ahead of the
    // cached one, which is then passed over.
    if (cached && cached->Version >= local.Version) use(*cached);
    sendCommand(PanelEvents::UPDATE_LOCAL_VERSION);

    QString problem;
    try {
        const QStringList addresses{local.Url, local.UrlBak};
        mNetVersionConfig = co_await fetchConfiguration(addresses);
    } catch (const std::exception& error) {
        problem = format(u"服务器配置表异常，请检查配置！！{0}", error.what());
    }
    if (!problem.isEmpty()) {
        auto dialog = TipPanelParam::Get();
        Action end = [this] { complete(); };
        dialog->Init(u"配置异常"_s, problem, u"确认"_s, end);
        open(dialog, end);
        co_return;
    }
    if (mNetVersionConfig.Version >= local.Version)
        VersionCtr::OutVersionConfig = asDeployed(mNetVersionConfig);

    while (verification->running()) co_await nextFrame();
    // The wait before this is needed, as compare reads the checksums that verifyPackages is still
    // filling in.
    compare();
    if (isAnyNeeded()) {
        // The step ends here without releasing the login; the panel's buttons lead on to the
        // download or to the end of the check.
        co_await offerDownload();
        co_return;
    }
    // This doesn't hold up the login: complete follows while the panel may still be open, and its
    // button starts a download later.
    offerInstallation();
    if (local.Version < mNetVersionConfig.Version) cacheConfiguration(mNetVersionConfig);
    complete();
}

// Hashes the packages for devices one after another in the background. The tablet's own package is
// hashed in download instead, when it is about to be fetched.
Routine UpdateCheck::verifyPackages() {
    for (const Package& package : m_packages)
        if (package.verifiedCrc) *package.verifiedCrc = co_await inBackground(checksumOf, package.file);
}

void UpdateCheck::compare() {
    QString versions, needs;
    for (Package& package : m_packages) {
        QString net = current(package).AppVersionCode;
        QString local = (VersionCtr::mLocalVersionConfig.Config.*package.entry).AppVersionCode;
        const QString* crc = package.verifiedCrc;
        // A device package whose file is absent or has another checksum than the fetched
        // configuration names is needed even if its version is no newer. Versions are compared as
        // numbers, so 1.10.0 ranks above 1.9.0, which plain text would turn round.
        bool isMissing = crc && (crc->isEmpty() || *crc != current(package).Crc);
        package.isNeeded = isMissing || package.version(net) > package.version(local);
        versions += format(u"net{0}:{1},local{0}:{2},", package.letter, net, local);
        needs += format(u"mNeedUpdateAPK{0}:{1},", package.letter, package.isNeeded);
    }
    // Remembered apart from isNeeded, which a finished download has cleared by the time install
    // asks.
    m_isOwnNew = m_packages[0].isNeeded;
    Logger::Log(versions);
    Logger::Log(needs.chopped(1));
}

Routine UpdateCheck::offerDownload() {
    // A size that stays 0 is missing from the total on the panel; download asks for it once more.
    for (Package& package : m_packages)
        if (package.isNeeded) package.size = co_await GetHttpLength(current(package).ApkDownloadUrl);
    openPanel([this] { SureDownLoad(); });
}

// Without an action the panel shows a download that is under way.
void UpdateCheck::openPanel(const Action& onSure) {
    qint64 size = 0;
    for (const Package& package : m_packages)
        if (package.isNeeded) size += package.size;
    // The cancel button is left out for a forced update, and also when there is no action, since
    // the panel then only follows a download.
    sendCommand(PanelEvents::PANEL_UPDATE_OPEN,
                UpdatePanelParam{titleWithSize(u"发现内容更新"_s, size),
                                 mNetVersionConfig.Config.ApkA.UpdateMsg, isForced() || !onSure, onSure});
}

// The installed application may be older than the configuration that the tablet has already.
void UpdateCheck::offerInstallation() {
    Package& own = m_packages[0];
    const VersionConfig::Apk& installed = mStreamVersionConfig.Config.ApkA;
    // The packaged configuration tells which version is really installed. With 1.2.0 installed and
    // 1.3.0 current, the tablet has the newer configuration but its installation did not happen,
    // so it is offered again.
    if (own.version(installed.AppVersionCode) >= own.version(current(own).AppVersionCode)) return;
    sendCommand(PanelEvents::PANEL_UPDATE_OPEN,
                UpdatePanelParam{title(u"系统发现版本内容安装异常，即将重新安装"_s), current(own).UpdateMsg,
                                 true, [this, &own] {
                                     // compare left both flags false, because the configurations
                                     // agreed. Without them ForDownload would skip the package and
                                     // install would refuse it.
                                     own.isNeeded = m_isOwnNew = true;
                                     SureDownLoad();
                                 }});
}

Routine UpdateCheck::ForDownload() {
    int error = 0;
    for (Package& package : m_packages) {
        if (!package.isNeeded) continue;
        // A failure doesn't end the loop: the other packages are still tried, and a retry fetches
        // only those whose isNeeded is still set.
        int code = co_await download(&package);
        package.isNeeded = code != 0;
        if (code) error = code;
    }
    sendCommand(PanelEvents::PANEL_UPDATE_CLOSE);
    co_await nextFrame();
    if (error) {
        offerRetry();
        co_return;
    }

    // The login is released first, so trouble with caching or installing can't hold it up; a
    // second complete from guarded then does nothing.
    complete();
    // Stored only now that the packages are here. The cached version counts as the local one at
    // the next start, so storing it earlier would keep compare from seeing that the tablet's own
    // package is new.
    cacheConfiguration(mNetVersionConfig);
    co_await install();
}

Routine UpdateCheck::install() {
    const Package& own = m_packages[0];
    QString crc = co_await inBackground(CRC32Tool::GetFileCRC32, own.file);
    // The flag is needed besides the checksum: a matching file from an earlier run may lie here
    // while only a device package was fetched.
    if (m_isOwnNew && crc == current(own).Crc)
        UTool::instance().installApk(own.file);
    else
        Logger::Log(
            format(u"no installAPK "
                   u"pathA:{0},mNetVersionConfig.Config.ApkA.Crc:{1},CRC32Tool.GetFileCRC32(pathA):{2}",
                   own.file, current(own).Crc, crc));
}

// Gives the error's code. Until the new file is verified, the old one stays.
Task<int> UpdateCheck::download(Package* package) {
    const VersionConfig::Apk wanted = current(*package);
    bool isOwn = !package->verifiedCrc;
    if (isOwn) {
        // The own package may be here already, downloaded earlier but not installed. Then nothing
        // is fetched, and 0 reports success.
        QString crc = co_await inBackground(checksumOf, package->file);
        if (!crc.isEmpty() && crc == wanted.Crc) co_return 0;
    }
    if (!package->size) package->size = co_await GetHttpLength(wanted.ApkDownloadUrl);
    sendCommand(PanelEvents::PANEL_UPDATE_MSG,
                UpdatePanelParam{titleWithSize(package->offer, package->size), wanted.UpdateMsg});

    QString part = package->file + unfinishedEnding;
    constexpr qint64 largestPackage = 1 << 30;
    HttpRequest request = httpDownload(QUrl(wanted.ApkDownloadUrl), part, {.longest = largestPackage});
    while (!request.done()) {
        PanelEventsCenter::sNotifier.DispatchCmdFloat(PanelEvents::PANEL_UPDATE_SLIDER,
                                                      static_cast<float>(request.progress()));
        if (!GameTool::IsInternetValidated()) {
            warnOfNetwork([this] { Init(); });
            sendCommand(PanelEvents::PANEL_UPDATE_CLOSE);
            // Leaves ForDownload as well, so neither the retry dialog nor the installation
            // follows. Either button of the network dialog starts the check anew.
            throw EndRoutine();
        }
        co_await nextFrame();
    }
    HttpReply reply = co_await request;
    // The loop can end before the last progress has reached the panel, so success fills the bar.
    if (reply.ok()) PanelEventsCenter::sNotifier.DispatchCmdFloat(PanelEvents::PANEL_UPDATE_SLIDER, 1);

    // Each package has two codes. For B, at index 1, 3 means that the request failed, and 4 that
    // the file arrived but didn't match or couldn't be moved into place.
    int code = static_cast<int>(package - m_packages.data()) * 2 + 1;
    QString problem = u"需检查内部网络连接或联系网络管理员进行故障排查"_s;
    if (reply.ok()) {
        QString crc = co_await inBackground(checksumOf, part);
        Logger::Log(format(u"crc32{0}:{1}，netCrc32{0}:{2}", package->letter, crc, wanted.Crc));
        if (crc == wanted.Crc && renameOver(part, package->file)) {
            // Set only after the renaming, so that it describes the file now in place.
            if (!isOwn) *package->verifiedCrc = crc;
            co_return 0;
        }
        QFile::remove(part);
        ++code;
        problem = u"需检查内部网络是否存在波动"_s;
    } else {
        Logger::LogError(format(u"request.error:{0},url:{1}", reply.error, wanted.ApkDownloadUrl));
    }
    sendCommand(PanelEvents::PANEL_UPDATE_DOWNMSG, title(format(u"{0}更新异常,{1}", package->name, problem)));
    co_return code;
}

// The first button and leaving the dialog do what the caller chose; the second button starts the
// whole check again.
void UpdateCheck::warnOfNetwork(const Action& onSure) {
    auto dialog = TipPanelParam::Get();
    dialog->Init(
        u"网络异常"_s,
        u"检测到网络异常，需检查内部网络连接或联系网络管理员进行故障排查\n\n以下为可尝试方案：\n"
        "1、请确保Wi-Fi或移动数据已开启，并关闭“飞行模式”\n2、确认信号良好，使用Wi-Fi时可尝试靠近路由器\n"
        "3、若当前网络不佳，请尝试切换Wi- Fi或使用移动数据\n4、可“忘记”当前Wi-Fi后重新连接\n"
        "5、若仍无效可尝试重启软件及网络设备"_s,
        u"确认"_s, u"重试"_s, {820, 500}, 4, onSure, [this] { Init(); });
    open(dialog, onSure);
}

void UpdateCheck::offerRetry() {
    // ForDownload has closed the panel, so it is opened again before the new step. Its total
    // counts only the packages that are still needed.
    Action again = [this] {
        openPanel(nullptr);
        SureDownLoad();
    };
    Action end = [this] { complete(); };  // what has arrived is offered again at the next start
    // With no end action, leaving the dialog counts as a retry, so a forced update can't be
    // declined here.
    if (isForced()) end = nullptr;
    auto dialog = TipPanelParam::Get();
    dialog->Init(u"更新异常"_s, u"更新存在异常，请确认重新更新！！"_s, u"重试"_s, u"取消"_s, again, end);
    open(dialog, end ? end : again);
}

// Only needed packages count: a force mark on one that is already here doesn't take the cancel
// button away.
bool UpdateCheck::isForced() const {
    return std::ranges::any_of(m_packages, [this](const Package& package) {
        return package.isNeeded && current(package).ForceUpdate == 1;
    });
}

Task<qint64> UpdateCheck::GetHttpLength(QString url) {
    HttpReply reply = co_await httpHead(QUrl(url), {.timeout = 5});
    // A negative length becomes 0, so it can't lower the total.
    co_return reply.status == 200 ? std::max<qint64>(reply.length, 0) : 0;
}

QString UpdateCheck::GetDisplaySize(qint64 bytes) {
    auto sized = [](double value, const char* unit) {
        return QString::number(value, 'f', 2) + QString::fromLatin1(unit);
    };
    // 1,572,864 bytes give 1.50MB. Below 1 MB the division is done in whole numbers first, so
    // 1,536 bytes give 1.00KB.
    if (bytes >= 0x100000) return sized(static_cast<double>(bytes) / 0x100000, "MB");
    if (bytes >= 1024) return sized(static_cast<double>(bytes / 1024), "KB");
    return sized(static_cast<double>(bytes), "B");
}
