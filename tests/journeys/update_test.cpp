/*
 * Plays an operator meeting the update panel before the login, against a clinic whose folder also
 * holds the published release. A test alters the package fields, publishes them and then sends
 * steps to the application. What arrived is judged by the file in the application's own folder,
 * compared by checksum or by content. The package fields have to be set before publish(), while
 * the served file may still be moved afterwards.
 */
#include "journeys/journey.h"
#include "support/release.h"
#include "support/support.h"

namespace {

const QString update = u"Canvas/UpdatePanel/"_s;
const QString toTheLogin = u"\ngone Canvas/AccountPanel/msk\nshot login.png"_s;

// A newer application for the training devices, as the clinic serves it.
class Update : public testing::Test {
protected:
    // The checksum is computed from the served file, so the file has to be written first. Its size
    // matters to the progress test, which must read the slider once before it shows 100%.
    Update() {
        writeWhole(served, QByteArray(40'000'000, 'b'));
        package.Crc = CRC32Tool::GetFileCRC32(served);
        package.AppVersionCode = u"1.1.0"_s;
        // Line breaks, Chinese punctuation and angle brackets are in the message so that the
        // screenshots show how the panel copes with them.
        release.config.Config.ApkA.UpdateMsg =
            u"1、训练设备支持新的立体视训练\n2、检查结束后，报告更快显示\n3、修正已知问题 <训练记录>"_s;
        package.UpdateMsg = u"训练设备支持新的立体视训练"_s;
    }

    // The order of these members matters: the release and the operator are built from the clinic,
    // package refers into release, and the two paths use the folders of release and wang.
    Clinic clinic;
    Release release{clinic.folder + u"/www"_s, clinic.address({}).chopped(1)};
    Operator wang{clinic};
    VersionConfig::Apk& package = release.config.Config.ApkB;
    const QString served = release.folder + u"apkB"_s;
    const QString kept = wang.folder + u"/files/AppData/apkB"_s;
};

TEST_F(Update, ANewPackageArrivesBeforeTheLogin) {
    release.publish();
    wang.does(format(u"wait {0}group/SureButton\nshot offered.png\nsize 1280 800\nshot small.png", update));
    // The returned list holds what the text step printed, so value(0) is the slider's text right
    // after the press, before the expect step waits for 100%.
    QStringList progress =
        wang.does(format(u"press {0}group/SureButton\ntext {0}Slider/text\nshot progress.png\n"
                         "expect {0}Slider/text 100%\ngone {0}Slider",
                         update) +
                  toTheLogin);
    EXPECT_NE(progress.value(0), u"100%"_s);
    EXPECT_EQ(CRC32Tool::GetFileCRC32(kept), package.Crc);
    // At the second start the kept package already has the published checksum, so the steps go to
    // the login without pressing anything.
    wang.leaves();
    wang.does(toTheLogin);
}

TEST_F(Update, ADamagedPackageIsNotKept) {
    package.Crc = u"0"_s;
    release.publish();
    // Comparing contents also covers the case that there was no package before: it must then still
    // be missing or empty.
    QByteArray before = contentOf(kept);
    wang.does(format(u"press {0}group/SureButton\nwait {1}group/SureButton\nshot damaged.png\npress "
                     u"{1}group/CancelButton",
                     update, dialog) +
              toTheLogin);
    EXPECT_EQ(contentOf(kept), before);
}

TEST_F(Update, AForcedPackageIsTriedUntilItArrives) {
    package.ForceUpdate = 1;
    release.publish();
    // The release is already published, so the package is still offered, but its download fails
    // until the file has its name back.
    QFile::rename(served, served + u".aside"_s);
    wang.does(
        format(u"wait {0}group/SureButton\nshot forced.png\npress {0}group/SureButton\nwait "
               u"{1}group/SureButton\nshot again.png",
               update, dialog));
    QFile::rename(served + u".aside"_s, served);
    // The dialog's button starts the next try by itself; the update panel isn't pressed again.
    wang.does(format(u"press {0}group/SureButton", dialog) + toTheLogin);
    EXPECT_EQ(CRC32Tool::GetFileCRC32(kept), package.Crc);
}

TEST_F(Update, TheLoginGoesOnWithoutAServer) {
    clinic.stop();
    wang.does(format(u"expect {0}Title 配置异常\nshot no-server.png\npress {0}group/SureButton", dialog) +
              toTheLogin);
}

TEST_F(Update, TheLoginGoesOnWithoutInternet) {
    // The notice comes back after Cancel, hence the second expect; CloseButton is what leads on to
    // the login.
    wang.settings[u"noInternet"_s] = true;
    wang.does(format(u"expect {0}Title 网络异常\nshot no-internet.png\npress {0}group/CancelButton\n"
                     "expect {0}Title 网络异常\npress {0}CloseButton",
                     dialog) +
              toTheLogin);
}

}  // namespace
