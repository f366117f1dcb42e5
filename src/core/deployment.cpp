#include "core/deployment.h"

#include <QFile>
#include <QJsonDocument>
#include <QJsonObject>
#include <stdexcept>

#include "platform/folders.h"
#include "platform/text.h"

namespace {

[[noreturn]] void fail(const QString& path, const QString& reason) {
    throw std::runtime_error(format(u"The settings file {0} can't be used: {1}", path, reason).toStdString());
}

QJsonObject read(const QString& path) {
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) fail(path, file.errorString());
    QJsonParseError error;
    auto document = QJsonDocument::fromJson(file.readAll(), &error);
    if (error.error) fail(path, format(u"{0} at byte {1}", error.errorString(), error.offset));
    if (!document.isObject()) fail(path, u"it holds no object"_s);
    return document.object();
}

QJsonObject merged(const QString& clinicFile) {
    QJsonObject settings = read(Folders::packaged() + u"/settings.json"_s);
    if (clinicFile.isEmpty()) return settings;
    QJsonObject own = read(clinicFile);
    for (auto setting = own.begin(); setting != own.end(); ++setting) {
        auto known = settings.find(setting.key());
        if (known == settings.end()) fail(clinicFile, format(u"there is no setting \"{0}\"", setting.key()));
        if (known->type() != setting->type())
            fail(clinicFile,
                 format(u"\"{0}\" has a value of another kind than the packaged one", setting.key()));
        if (setting.key() == u"fileCipherKey"_s && *setting != *known)
            fail(clinicFile,
                 u"the packaged files are enciphered with \"fileCipherKey\", so it is fixed by the build"_s);
        *known = *setting;
    }
    return settings;
}

QJsonObject& settings() {
    static QJsonObject settings = merged({});
    return settings;
}

QJsonValue value(const char* key) {
    QJsonValue value = settings().value(QLatin1StringView(key));
    if (value.isUndefined())
        throw std::logic_error("No setting of the deployment is named " + std::string(key));
    return value;
}

}  // namespace

void Deployment::load(const QString& clinicFile) { settings() = merged(clinicFile); }

void Deployment::set(const char* key, const QJsonValue& value) { settings()[QLatin1StringView(key)] = value; }

QString Deployment::text(const char* key) { return value(key).toString(); }

int Deployment::integer(const char* key) { return value(key).toInt(); }

bool Deployment::flag(const char* key) { return value(key).toBool(); }
