#include "device/bindings.h"

#include "patients/usermanager.h"
#include "platform/preferences.h"
#include "platform/text.h"

static QString patientKey(const QString& mac) { return format(u"{0}|{1}", UserManager::UserId, mac); }
static QString gameTypeKey(const QString& mac) { return patientKey(mac) + u"|GameType"_s; }

void CacheUtil::SaveMacAndPid(const QString& mac, quint32 pid) {
    // Whom another operator left there has made way, and must not come back with that operator.
    // Nor must a device that is away at present come back with this patient.
    for (const QString& key : Preferences::keys()) {
        if (key.count(u'|') != 1) continue;
        bool isHere = key.endsWith(u'|' + mac), isHim = Preferences::integer(key) == static_cast<int>(pid);
        if (isHere != isHim) Preferences::remove(key);
    }
    Preferences::set(patientKey(mac), static_cast<int>(pid));
    Preferences::save();  // the device goes on with its patient whenever the tablet dies
}

quint32 CacheUtil::GetPidByMac(const QString& mac) {
    return static_cast<quint32>(Preferences::integer(patientKey(mac)));
}

void CacheUtil::DelMacAndPid(const QString& mac) {
    Preferences::remove(patientKey(mac));
    Preferences::save();
}

void CacheUtil::SaveMacAndGameType(const QString& mac, quint16 gameType) {
    Preferences::set(gameTypeKey(mac), gameType);
}

void CacheUtil::DelGameTypeByMac(const QString& mac) { Preferences::remove(gameTypeKey(mac)); }
