#pragma once

#include "core/record.h"
#include "platform/text.h"

// Where the clinic server is, and which packages are current.
struct VersionConfig : Record {
    RECORD(Apk, Record, (QString, AppVersionCode), (SInt32, ForceUpdate),
           (QString, Crc, UpdateMsg, ApkDownloadUrl));
    RECORD(Configuration, Record, (QString, Host), (SInt32, Port), (Apk, ApkA, ApkB, ApkC));
    FIELDS(VersionConfig, Record, (Int32, Version), (QString, Url, UrlBak), (Configuration, Config))
};

// What the rest of the application knows of versions: the configuration in force, and the packages that the
// tablet keeps for its devices. The update check fills it.
struct VersionCtr {
    static inline VersionConfig mLocalVersionConfig;  // the newest copy on this tablet
    static inline VersionConfig OutVersionConfig;     // the copy in force

    static QString GetAPKVersion() { return mLocalVersionConfig.Config.ApkA.AppVersionCode; }
    static QString GetVersion();

    static QString baseDataPath();  // ends in "/"
    static QString GetAPKBPath() { return baseDataPath() + u"apkB"_s; }
    static QString GetAPKCPath() { return baseDataPath() + u"firmwareC"_s; }
};
