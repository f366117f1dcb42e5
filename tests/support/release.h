#pragma once

#include <QDir>

#include "core/ciphers.h"
#include "core/crc32tool.h"
#include "core/records/json.h"
#include "core/versionconfig.h"
#include "platform/folders.h"

// A version configuration with its three packages in a folder that is served at this address. It is newer
// than the one in the application, but has the same versions.
struct Release {
    Release(const QString& itsFolder, const QString& address) : folder(itsFolder + u'/') {
        QDir().mkpath(folder);
        config.Version = 2;
        config.Url = address + u"/Configuration.scf"_s;
        pack(config.Config.ApkA, u"apkA"_s, u"1.0.3"_s, address);
        pack(config.Config.ApkB, u"apkB"_s, u"1.0.3"_s, address);
        pack(config.Config.ApkC, u"firmwareC"_s, u"7"_s, address);
    }
    void publish() const {
        writeWhole(folder + u"Configuration.scf"_s, FileCryptoTool::EncryptBytes(toJsonText(config)));
    }

    const QString folder;
    VersionConfig config;

private:
    void pack(VersionConfig::Apk& package, const QString& file, const QString& version,
              const QString& address) {
        writeWhole(folder + file, file.toUtf8());
        package.AppVersionCode = version;
        package.Crc = CRC32Tool::GetFileCRC32(folder + file);
        package.UpdateMsg = u"New in "_s + file;
        package.ApkDownloadUrl = address + u'/' + file;
    }
};
