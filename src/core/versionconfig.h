#pragma once

#include <QVersionNumber>

#include "core/records/record.h"
#include "platform/routine.h"
#include "platform/text.h"

// Where the clinic server is, and which packages are current.
struct VersionConfig : Record {
    RECORD(Apk, Record, (QString, AppVersionCode), (SInt32, ForceUpdate),
           (QString, Crc, UpdateMsg, ApkDownloadUrl));
    RECORD(Configuration, Record, (QString, Host), (SInt32, Port), (Apk, ApkA, ApkB, ApkC));
    FIELDS(VersionConfig, Record, (Int32, Version), (QString, Url, UrlBak), (Configuration, Config))
};

// A package's version as the configuration and the devices write it: two to four numbers with dots between
// for an application, 0 to 65535 for the firmware. 1.2 is below 1.2.0; other texts give none.
QVersionNumber applicationVersion(const QString& text);
QVersionNumber firmwareVersion(const QString& text);

// What the rest of the application knows of versions: the configuration in force, and the packages that the
// tablet keeps for its devices. The update check fills it.
struct VersionCtr {
    static inline VersionConfig mLocalVersionConfig;  // the newest copy on this tablet
    static inline VersionConfig OutVersionConfig;     // the copy in force

    // The checksums of the two packages for devices, as the files were when last verified; empty without a
    // file.
    static inline QString verifiedCrcB;
    static inline QString verifiedCrcC;

    static QString GetAPKVersion() { return mLocalVersionConfig.Config.ApkA.AppVersionCode; }
    static QString GetVersion();

    static QString baseDataPath();  // ends in "/"
    static QString GetAPKBPath() { return baseDataPath() + u"apkB"_s; }
    static QString GetAPKCPath() { return baseDataPath() + u"firmwareC"_s; }

    // The packages for devices, as their messages number them.
    enum DevicePackage : quint16 { None, Application, Firmware };
    static QString pathOf(int package) { return package == Application ? GetAPKBPath() : GetAPKCPath(); }
    static const VersionConfig::Apk& entryOf(int package) {
        return package == Application ? OutVersionConfig.Config.ApkB : OutVersionConfig.Config.ApkC;
    }

    // What a device with these versions should get. A package is only offered when the tablet has the very
    // file that the configuration names.
    struct DeviceUpdate {
        DevicePackage kind = None;
        QString note = {};  // the package's release notes
    };
    static DeviceUpdate IsNeedUpdate(const QString& versionB, quint16 versionC, bool hadCFile);

    // Is the package still the one that the configuration names? A disk may have damaged it since the start.
    static Task<bool> isIntact(int package);
};
