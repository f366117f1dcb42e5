/*
 * Keeps one set of settings in memory, built from the packaged file with the clinic's values laid
 * over it. Each value of the clinic is checked against the packaged one and by refusalOf() before
 * it is taken, and the first refusal ends the load with an exception. The readers and set() then
 * go through value(), which accepts only names that the packaged file has. There is no lock here,
 * so load and set before other threads read.
 */
#include "core/deployment.h"

#include <QFile>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "core/records/json.h"
#include "platform/folders.h"
#include "platform/text.h"

namespace {

using Settings = nlohmann::ordered_json;

[[noreturn]] void fail(const QString& path, const QString& reason) {
    throw std::runtime_error(format(u"The settings file {0} can't be used: {1}", path, reason).toStdString());
}

Settings read(const QString& path) {
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) fail(path, file.errorString());
    QString problem;
    Settings settings = parseJson(file.readAll(), &problem);
    if (settings.is_discarded()) fail(path, problem);
    if (!settings.is_object()) fail(path, u"it holds no object"_s);
    return settings;
}

// What is wrong with a value of the right kind; empty when it can be used.
QString refusalOf(const std::string& key, const Settings& setting) {
    if (key.ends_with("Port") && (!setting.is_number_integer() || setting < 0 || setting > 65535))
        return u"must be a port from 0 to 65535"_s;
    if (key == "clinicHost" &&
        setting.get_ref<const std::string&>().find_first_of(":/ ") != std::string::npos)
        return u"must be a name or an address alone, without http:// or a port"_s;
    auto text = [&] { return QString::fromStdString(setting.get<std::string>()); };
    if ((key == "operatorAccount" || key == "operatorPassword") && text().trimmed().isEmpty())
        return u"must not be empty"_s;
    if (key == "verificationCode" && (text().size() != 6 || text().contains(u' ')))
        return u"must have 6 characters, without spaces"_s;
    // Counts the bytes of the UTF-8 text, not its characters: 32 ASCII letters fit, as do 16
    // letters of two bytes.
    if (key == "savedLoginsKey" && setting.get_ref<const std::string&>().size() != 32)
        return u"must be 32 bytes long"_s;
    return {};
}

Settings merged(const QString& clinicFile) {
    Settings settings = read(Folders::packaged() + u"/settings.json"_s);
    if (clinicFile.isEmpty()) return settings;
    const Settings own = read(clinicFile);
    for (const auto& [key, setting] : own.items()) {
        auto known = settings.find(key);
        if (known == settings.end()) fail(clinicFile, format(u"there is no setting \"{0}\"", key.c_str()));
        // Has to come before refusalOf(), which reads some settings as strings and would throw a
        // less helpful error on another kind. Whole and broken numbers share the type name
        // "number", hence the separate integer test for ports.
        if (std::string_view(known->type_name()) != setting.type_name())
            fail(clinicFile,
                 format(u"\"{0}\" has a value of another kind than the packaged one", key.c_str()));
        if (QString refusal = refusalOf(key, setting); !refusal.isEmpty())
            fail(clinicFile, format(u"\"{0}\" {1}", key.c_str(), refusal));
        // Repeating the packaged value is allowed.
        if (key == "fileCipherKey" && setting != *known)
            fail(clinicFile,
                 u"the packaged files are enciphered with \"fileCipherKey\", so it is fixed by the build"_s);
        *known = setting;
    }
    return settings;
}

// The first use reads the packaged file, so the readers work without a load().
Settings& settings() {
    static Settings settings = merged({});
    return settings;
}

Settings& value(const char* key) {
    auto found = settings().find(key);
    if (found == settings().end())
        throw std::logic_error("No setting of the deployment is named " + std::string(key));
    return *found;
}

}  // namespace

// The merge is finished before the assignment, so a failed load leaves the settings as they were.
// A successful one replaces them all, including what set() changed: call set() afterwards.
void Deployment::load(const QString& clinicFile) { settings() = merged(clinicFile); }

void Deployment::set(const char* key, const std::variant<QString, int, bool>& to) {
    if (auto* text = std::get_if<QString>(&to)) value(key) = text->toStdString();
    if (auto* number = std::get_if<int>(&to)) value(key) = *number;
    if (auto* flag = std::get_if<bool>(&to)) value(key) = *flag;
}

QString Deployment::text(const char* key) { return QString::fromStdString(value(key).get<std::string>()); }

int Deployment::integer(const char* key) { return value(key).get<int>(); }

bool Deployment::flag(const char* key) { return value(key).get<bool>(); }
