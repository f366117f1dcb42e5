/*
 * Checks which package IsNeedUpdate offers a device: kind 1 for B, 2 for C and 0 for none. The
 * tests write the configured versions and checksums into the static OutVersionConfig and the
 * verifiedCrc values, then pass in what the device reports. These statics outlive a test, so a
 * test sets the values that it relies on.
 */
#include "core/versionconfig.h"

#include <gtest/gtest.h>

namespace {

TEST(VersionCtr, OffersADeviceThePackageThatItLacks) {
    auto& apkB = VersionCtr::OutVersionConfig.Config.ApkB;
    auto& apkC = VersionCtr::OutVersionConfig.Config.ApkC;
    apkB.UpdateMsg = u"application"_s;
    apkC.UpdateMsg = u"firmware"_s;
    apkB.Crc = VersionCtr::verifiedCrcB = u"B0"_s;
    apkC.Crc = VersionCtr::verifiedCrcC = u"C0"_s;

    struct {
        QString configuredB, configuredC, versionB;
        quint16 versionC;
        bool hadCFile;
        quint16 kind;
    } cases[] = {
        {u"1.0.10"_s, u"7"_s, u"1.0.3"_s, 7, true, 1}, {u"1.2.0"_s, u"7"_s, u"1.2"_s, 7, true, 1},
        {u"1.2"_s, u"7"_s, u"1.2.0"_s, 7, true, 0},    {u"1.2"_s, u"7"_s, u"1.2"_s, 6, true, 2},
        {u"1.2"_s, u"7"_s, u"1.2"_s, 7, false, 2},     {u"1.2"_s, u"7"_s, u"1.2"_s, 8, true, 0},
        {u"1.2"_s, u"seven"_s, u"1.2"_s, 0, false, 0}, {u"1.2"_s, u"65536"_s, u"1.2"_s, 0, false, 0},
        {u"2"_s, u"7"_s, u"1.2"_s, 7, true, 0},        {u"1.2"_s, u"7"_s, u"unknown"_s, 7, true, 0},
        {u"1.2"_s, u"7"_s, u"1.2b"_s, 7, true, 0},
    };
    // Parts of a version compare as numbers, so 1.0.10 is newer than 1.0.3, and 1.2.0 is newer
    // than 1.2. An equal C version still gives 2 when the device lacks the file. A configured C of
    // "seven" or 65536, which no quint16 can hold, gives 0.
    for (const auto& [configuredB, configuredC, versionB, versionC, hadCFile, kind] : cases) {
        apkB.AppVersionCode = configuredB;
        apkC.AppVersionCode = configuredC;
        auto update = VersionCtr::IsNeedUpdate(versionB, versionC, hadCFile);
        EXPECT_EQ(update.kind, kind)
            << format(u"{0} {1}, {2} {3}", configuredB, configuredC, versionB, versionC).toStdString();
        EXPECT_EQ(update.note, kind == 1 ? apkB.UpdateMsg : kind == 2 ? apkC.UpdateMsg : QString());
    }
}

TEST(VersionCtr, OffersNoPackageThatIsNotTheConfiguredOne) {
    auto& config = VersionCtr::OutVersionConfig.Config;
    config.ApkB.AppVersionCode = u"2.0"_s;
    config.ApkC.AppVersionCode = u"7"_s;
    config.ApkC.Crc = VersionCtr::verifiedCrcC = u"C0"_s;

    // Two empty checksums are equal but still don't count as a match.
    for (const char* configured : {"", "B1"}) {
        config.ApkB.Crc = QString::fromLatin1(configured);
        for (const char* verified : {"", "B0"}) {
            VersionCtr::verifiedCrcB = QString::fromLatin1(verified);
            // The device lacks both packages here, and a B that can't be offered doesn't make way
            // for C. Once the device has B 2.0, C is offered.
            EXPECT_EQ(VersionCtr::IsNeedUpdate(u"1.0"_s, 6, false).kind, 0) << "nor the firmware instead";
        }
    }
    EXPECT_EQ(VersionCtr::IsNeedUpdate(u"2.0"_s, 6, false).kind, 2);
}

}  // namespace
