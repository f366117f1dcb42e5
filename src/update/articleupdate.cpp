/*
 * Compares the versions of the article modules on the content server with those recorded on the
 * device, and downloads the ones that are newer. Init() starts a single routine, which fetches the
 * remote configuration, works out the updates and downloads them one after another. The record of
 * installed versions links one run to the next: a module's version goes into it only after its
 * file is in place, so a failed download is tried again in a later run. Failures end in the log
 * and don't reach the caller.
 */
#include "update/articleupdate.h"

#include <QDir>
#include <nlohmann/json.hpp>

#include "core/containers.h"
#include "core/deployment.h"
#include "core/records/json.h"
#include "device/articles.h"
#include "platform/folders.h"
#include "platform/http.h"
#include "platform/network.h"
#include "platform/wholefile.h"
#include "update/urlhelpers.h"

namespace {

using Modules = XDictionary<QString, QString>;

const QString versionFile = u"TemplateConfiguration.json"_s;
// Stands for a module without a record. As a text it sorts before any higher version written in
// the same form.
const QString nothingInstalled = u"00.00.00"_s;

QString downloadFolderPath() { return Folders::persistent() + u'/' + FileManager_Reading::folderName; }
QString localConfigPath() { return downloadFolderPath() + u'/' + versionFile; }

Modules GetDict(const QList<VersionItem>& items) {
    Modules modules;
    for (const VersionItem& item : items) modules.Add(item.key, item.value);
    return modules;
}

// A record that is absent, can't be opened or can't be parsed gives an empty list. update() then
// takes every module as not installed and fetches it again, so a damaged record repairs itself.
Modules LoadLocalData() {
    QFile file(localConfigPath());
    if (!file.exists()) return Modules();
    LocalVersionData data;
    bool isOpen = file.open(QIODevice::ReadOnly);
    if (isOpen && fromJsonText(data, file.readAll())) return GetDict(data.installed_versions);
    Logger::LogWarning(u"本地配置文件损坏，将重建。Error: "_s +
                       (isOpen ? u"not a list of versions"_s : file.errorString()));
    return Modules();
}

void SaveLocalData(const Modules& installed) {
    LocalVersionData data;
    for (const auto& [module, version] : installed)
        data.installed_versions.emplaceBack().set(module, version);
    if (!writeWhole(localConfigPath(), QByteArray::fromStdString(toJson(data).dump(4))))
        Logger::LogError(u"保存本地配置失败: "_s + localConfigPath());
}

// The address comes from outside. Its file must not leave the folder, nor replace the record of the versions.
QString fileNameOf(const QString& address) {
    // Cuts off the query and keeps what follows the last slash: "read/unit1.json?v=2" gives
    // "unit1.json". An empty result means that the address is refused.
    QString name = address.section(u'?', 0, 0).section(u'/', -1);
    // The leading dot rules out ".." and also ".download", the name under which a file arrives. A
    // backslash would be a separator on Windows.
    bool isPlain = !name.startsWith(u'.') && !name.contains(u'\\') && !name.contains(QChar(0));
    // Case is ignored because on some file systems names that differ only in case are the same
    // file.
    return isPlain && name.compare(versionFile, Qt::CaseInsensitive) != 0 ? name : QString();
}

// The old file stays until the new one is there, and has articles.
Task<bool> DownloadFileCoroutine(QString moduleName, QString address, QUrl base) {
    QString name = fileNameOf(address);
    // An address may be relative to the remote configuration. The scheme is checked after
    // resolving, when a relative address has taken over that of the base.
    QUrl url = base.resolved(QUrl(address));
    if (name.isEmpty() || (url.scheme() != u"http" && url.scheme() != u"https")) {
        Logger::LogError(u"❌ 无法从 URL 解析文件名: "_s + address);
        co_return false;
    }
    // All downloads arrive under one name, so they must run one at a time, as update() does by
    // awaiting each. The name lies in the target's own folder, so the rename needn't cross file
    // systems.
    QString target = downloadFolderPath() + u'/' + name, arriving = downloadFolderPath() + u"/.download"_s;
    Logger::Log(u"📥 正在下载: "_s + moduleName);
    Logger::Log(u"   源地址: "_s + address);
    Logger::Log(format(u"   保存为: {0} (路径: {1})", name, target));

    HttpReply reply = co_await httpDownload(url, arriving);
    if (reply.ok() && !hasText(FileManager_Reading::ArticleParser::read(arriving)))
        reply.error = u"The file has no articles"_s;
    if (reply.ok() && !renameOver(arriving, target)) reply.error = u"The file can't be written: "_s + target;
    // After a successful rename nothing is left under this name. Otherwise this clears away a
    // partial or refused file.
    QFile::remove(arriving);
    if (reply.ok())
        Logger::Log(u"✅ 下载成功: "_s + name);
    else
        Logger::LogError(u"❌ 下载失败: "_s + reply.error);
    co_return reply.ok();
}

// Versions are compared as texts.
Modules newerThan(const Modules& local, const Modules& remote) {
    Modules newer;
    for (const auto& [module, version] : remote) {
        QString installed = local.ContainsKey(module) ? local[module] : nothingInstalled;
        Logger::Log(format(u"🔍 检查模块 [{0}]: 本地={1} vs 远程={2}", module, installed, version));
        // The comparison goes character by character, so the parts of a version need a fixed
        // width: "01.10.00" comes after "01.09.00", but "1.10.0" would come before "1.9.0".
        if (version > installed) newer.Add(module, version);
        Logger::Log(version > installed ? format(u"   >>> 需要更新! ({0} -> {1})", installed, version)
                                        : u"   >>> 已是最新版本，跳过。"_s);
    }
    return newer;
}

// The parameters are taken by value, because the routine goes on after its caller's statement has
// ended and a reference might no longer be valid.
Routine update(VersionConfig_Reading config, QUrl base) {
    const Modules remote = GetDict(config.version_info), urls = GetDict(config.download_urls);
    Modules local = LoadLocalData();
    if (local.Count() == 0) {
        Logger::Log(u"⚠️ 本地无历史记录，初始化所有模块版本为 00.00.00"_s);
        // The zeros get into the saved record too, for modules whose download fails, and mark them
        // as still to be fetched.
        for (const auto& module : remote) local.Add(module.Key, nothingInstalled);
    }
    const Modules updates = newerThan(local, remote);
    if (updates.Count() == 0) co_return Logger::Log(u"🎉 所有模块均为最新版本，无需下载。"_s);

    Logger::Log(format(u"🚀 开始执行 {0} 个更新任务...", updates.Count()));
    for (const auto& [module, version] : updates) {
        if (!urls.ContainsKey(module)) {
            Logger::LogError(format(u"❌ 远程配置中缺少模块 [{0}] 的下载 URL，跳过。", module));
            continue;
        }
        // The address may leave room for the version: "unit_{0}.json" with 01.02.00 becomes
        // "unit_01.02.00.json". The copy is needed because replace() changes the text in place and
        // urls is const.
        QString address = QString(urls[module]).replace(u"{0}"_s, version);
        Logger::Log(format(u"⬇️ 正在下载: {0} (v{1})", module, version));
        bool isThere = co_await DownloadFileCoroutine(module, address, base);
        if (!isThere) {
            Logger::LogError(format(u"❌ {0} 下载失败，跳过版本记录更新，下次启动将重试。", module));
            // One module that fails doesn't hold up the rest.
            continue;
        }
        local.Add(module, version);
        Logger::Log(format(u"✅ {0} 下载并记录成功，版本更新为 {1}", module, version));
    }
    // Written once, after the last module. If the application ends earlier, the finished files
    // stay, but they count as old and are fetched again.
    SaveLocalData(local);
    Logger::Log(u"💾 本地版本配置文件已保存。"_s);
}

Routine CheckAndUpdateVersions(QString server) {
    Logger::Log(u"=== 开始检查版本更新 ==="_s);
    if (!isNetworkReachable())
        co_return Logger::LogWarning(
            u"⚠️ 当前设备无网络连接 (NotReachable)，跳过版本检查与下载。"_s);
    Logger::Log(format(u"✅ 网络状态正常: {0}，继续检查更新...", "local network"));

    QUrl remoteConfigUrl(UrlHelpers::NormalizeUrl(server, u"MENDA2/read/"_s + versionFile));
    HttpReply reply = co_await httpGet(remoteConfigUrl);
    if (!reply.ok()) co_return Logger::LogError(u"❌ 连接远程配置失败 (可能是网络波动): "_s + reply.error);
    VersionConfig_Reading config;
    if (!fromJsonText(config, reply.body) || config.version_info.isEmpty())
        co_return Logger::LogError(u"❌ 远程配置解析失败或为空"_s);
    // The address of the configuration goes along as the base for relative download addresses.
    co_await update(config, remoteConfigUrl);
    Logger::Log(u"=== 版本检查结束 ==="_s);
}

}  // namespace

void VersionManager_reading::Init() {
    QString server = Deployment::text("articleServer");
    // m_check stays set after the check has ended, so a second call does nothing. Without a server
    // there is nothing to check.
    if (m_check || server.isEmpty()) return;
    if (!QDir(downloadFolderPath()).exists() && QDir().mkpath(downloadFolderPath()))
        Logger::Log(u"创建下载目录: "_s + downloadFolderPath());
    m_check = start(*this, CheckAndUpdateVersions(server));
}
