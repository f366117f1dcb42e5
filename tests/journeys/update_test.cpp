#include <QFile>

#include "core/ciphers.h"
#include "core/crc32tool.h"
#include "core/json.h"
#include "core/versionconfig.h"
#include "journeys/journey.h"
#include "platform/folders.h"
#include "support/support.h"

namespace {

// What the clinic serves from now on: a newer configuration, with a new application for the devices.
struct Release {
    explicit Release(const Clinic& clinic) : clinic(clinic) {
        config.Version = 2;
        auto package = [&](const char* file, const char* version) {
            QString name = QString::fromLatin1(file);
            VersionConfig::Apk apk;
            apk.AppVersionCode = QString::fromLatin1(version);
            apk.Crc = CRC32Tool::GetFileCRC32(clinic.folder + u"/www/"_s + name);
            apk.ApkDownloadUrl = clinic.address(name);
            return apk;
        };
        config.Config.ApkA = package("apkA", "1.0.3");
        config.Config.ApkB = package("apkB", "1.1.0");
        config.Config.ApkC = package("firmwareC", "7");
        config.Config.ApkA.UpdateMsg = u"<b>1、</b>训练记录显示更清楚\n2、修正已知问题"_s;
        config.Config.ApkB.UpdateMsg = u"修正已知问题"_s;
    }
    void publish() const {
        writeWhole(clinic.folder + u"/www/Configuration.scf"_s,
                   FileCryptoTool::EncryptBytes(toJsonText(config)));
    }

    const Clinic& clinic;
    VersionConfig config;
};

TEST(Update, ANewPackageForTheDevicesArrives) {
    Clinic clinic;
    QString served = clinic.folder + u"/www/apkB"_s;
    writeWhole(served, QByteArray(40'000'000, 'b'));
    Release(clinic).publish();

    Operator wang(clinic);
    wang.does(
        uR"(
        wait Canvas/UpdatePanel/DownText
        shot offered.png
        tree
        press Canvas/UpdatePanel/group/SureButton
        wait Canvas/UpdatePanel/Slider
        shot progress.png
        gone Canvas/UpdatePanel
    )"_s);
    EXPECT_EQ(contentOf(wang.folder + u"/files/AppData/apkB"_s), contentOf(served));
}

}  // namespace
