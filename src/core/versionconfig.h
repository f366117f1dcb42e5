#pragma once

#include "core/record.h"

// Where the clinic server is, and which packages are current.
struct VersionConfig : Record {
    RECORD(Apk, Record, (QString, AppVersionCode), (SInt32, ForceUpdate),
           (QString, Crc, UpdateMsg, ApkDownloadUrl));
    RECORD(Configuration, Record, (QString, Host), (SInt32, Port), (Apk, ApkA, ApkB, ApkC));
    FIELDS(VersionConfig, Record, (Int32, Version), (QString, Url, UrlBak), (Configuration, Config))
};

struct VersionCtr {
    static inline VersionConfig OutVersionConfig;  // the one in force
};
