#include "device/bindings.h"

#include "core/deployment.h"
#include "patients/usermanager.h"
#include "platform/preferences.h"
#include "platform/text.h"

// Without a clinic server the same numbers are other operators and patients, so the keys differ.
static QString keyFolder() { return Deployment::flag("offline") ? u"Offline/"_s : QString(); }

static QString patientKey(const QString& mac) {
    return format(u"{0}{1}|{2}", keyFolder(), UserManager::UserId, mac);
}
static QString gameTypeKey(const QString& mac) { return patientKey(mac) + u"|GameType"_s; }

static QStringList patientKeys() {
    QStringList keys = Preferences::keys();
    keys.removeIf([](const QString& key) {
        return key.count(u'|') != 1 || !key.startsWith(keyFolder()) || !key[keyFolder().size()].isDigit();
    });
    return keys;
}

static bool isOwnKey(const QString& key) { return key.startsWith(patientKey({})); }
static quint32 patientUnder(const QString& key) { return static_cast<quint32>(Preferences::integer(key)); }

void CacheUtil::SaveMacAndPid(const QString& mac, quint32 pid) {
    // A device has one patient, and a patient one device. Stored bindings that say otherwise go, whichever
    // operator made them: at his next login they would bring back a patient who has left.
    for (const QString& key : patientKeys())
        if (key.endsWith(u'|' + mac) != (patientUnder(key) == pid)) Preferences::remove(key);
    Preferences::set(patientKey(mac), static_cast<int>(pid));
    Preferences::save();  // at once: the binding must outlive a tablet that is killed
}

quint32 CacheUtil::GetPidByMac(const QString& mac) { return patientUnder(patientKey(mac)); }

QList<quint32> CacheUtil::boundPatients() {
    QList<quint32> patients;
    for (const QString& key : patientKeys()) patients += patientUnder(key);
    return patients;
}

void CacheUtil::DelMacAndPid(const QString& mac) {
    Preferences::remove(patientKey(mac));
    Preferences::save();
}

void CacheUtil::forgetAllBindings() {
    for (const QString& key : patientKeys()) Preferences::remove(key);
    Preferences::save();
}

void CacheUtil::SaveMacAndGameType(const QString& mac, quint16 gameType) {
    Preferences::set(gameTypeKey(mac), gameType);
}

int CacheUtil::GetGameTypeByMac(const QString& mac) { return Preferences::integer(gameTypeKey(mac), -1); }

void CacheUtil::DelGameTypeByMac(const QString& mac) { Preferences::remove(gameTypeKey(mac)); }

quint32 CacheUtil::othersPatientAt(const QString& mac) {
    for (const QString& key : patientKeys())
        if (!isOwnKey(key) && key.endsWith(u'|' + mac)) return patientUnder(key);
    return 0;
}

void CacheUtil::forgetOthersBindings(quint32 pid) {
    for (const QString& key : patientKeys())
        if (!isOwnKey(key) && patientUnder(key) == pid) Preferences::remove(key);
    Preferences::save();
}
