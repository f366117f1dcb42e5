/*
 * Reads the version configuration from three sources and keeps a local copy of it. The packaged
 * and the fetched copy are encrypted, while the cached one is plain JSON, and all three go through
 * the same check before a caller sees them. The local sources turn a failure into an empty result
 * and a line in the log; only the fetch passes it on as an exception.
 */
#include "update/configurations.h"

#include <QFile>

#include "core/ciphers.h"
#include "core/logger.h"
#include "core/records/json.h"
#include "platform/folders.h"
#include "update/urlhelpers.h"
#include "update/webrequestutils.h"

static const QString fileName = u"Configuration.scf"_s;

static QString cacheFile() { return VersionCtr::baseDataPath() + fileName; }

static VersionConfig parsed(const QByteArray& json) {
    VersionConfig config;
    // All three version codes must be readable, or the whole configuration is refused. Callers
    // needn't check them again.
    bool isWhole = fromJsonText(config, json) &&
                   !applicationVersion(config.Config.ApkA.AppVersionCode).isNull() &&
                   !applicationVersion(config.Config.ApkB.AppVersionCode).isNull() &&
                   !firmwareVersion(config.Config.ApkC.AppVersionCode).isNull();
    if (!isWhole) throw std::runtime_error("The version configuration can't be read");
    return config;
}

VersionConfig packagedConfiguration() try {
    QFile file(Folders::packaged() + u'/' + fileName);
    if (!file.open(QIODevice::ReadOnly)) throw std::runtime_error(file.errorString().toStdString());
    return parsed(FileCryptoTool::DecryptBytes(file.readAll()));
} catch (const std::exception& error) {
    Logger::LogError(format(u"{0}...ERROR", error.what()));
    return {};
}

// An absent file is an ordinary case and only noted, while a damaged one is logged as an error.
// Both give nothing.
std::optional<VersionConfig> cachedConfiguration() try {
    QFile file(cacheFile());
    if (file.open(QIODevice::ReadOnly)) return parsed(file.readAll());
    Logger::Log(u"没有cache里面的配置文件"_s);
    return {};
} catch (const std::exception& error) {
    Logger::LogError(format(u"{0}: {1}", error.what(), cacheFile()));
    return {};
}

void cacheConfiguration(const VersionConfig& config) {
    // Written without encryption, as cachedConfiguration() reads it. The two must change together.
    if (!writeWhole(cacheFile(), toJsonText(config))) Logger::LogError(u"写配置文件错误"_s + cacheFile());
}

Task<VersionConfig> fetchConfiguration(QStringList addresses) {
    // Keeps the last failure for the exception at the end. It stays empty when every address was
    // blank.
    std::string problem;
    for (const QString& address : addresses) {
        if (address.trimmed().isEmpty()) continue;
        try {
            QByteArray data = co_await WebRequestUtils::GetUrlBytes(UrlHelpers::NormalizeUrl(address));
            // Decrypting and checking happen inside the try, so an address that answers with
            // something unreadable also leads on to the next one.
            co_return parsed(FileCryptoTool::DecryptBytes(data));
        } catch (const std::exception& error) {
            problem = error.what();
        }
    }
    throw std::runtime_error(problem);
}
