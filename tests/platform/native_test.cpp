#include "platform/native.h"

#include <gtest/gtest.h>
#include <sched.h>
#include <sys/mount.h>

#include <QDir>
#include <atomic>
#include <thread>

#include "platform/text.h"
#include "support/support.h"

namespace {

struct Listener : ExCommonListener {
    void OnUSBConnected() override { count(connected); }
    void OnUSBDisconnected() override { count(disconnected); }
    void count(std::atomic<int>& events) {
        if (std::this_thread::get_id() != main) ++events;
    }
    const std::thread::id main = std::this_thread::get_id();
    std::atomic<int> connected = 0, disconnected = 0;
};

// Gives the test a view of the file system that nobody else has.
bool mayMount() {
    return unshare(CLONE_NEWNS) == 0 && mount("none", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0 &&
           mount("none", "/media", "tmpfs", 0, nullptr) == 0;
}

TEST(Native, WatchesTheRemovableDrives) {
    if (!mayMount()) GTEST_SKIP() << "Mounting needs the rights of root";
    QString drive = u"/media/clinic/USB 1"_s;
    QDir().mkpath(drive);
    auto& service = CommonService::instance();
    static Listener listener;
    EXPECT_TRUE(service.SetCommomListener(&listener));
    EXPECT_TRUE(service.InitUSB());
    EXPECT_EQ(service.GetUSBPaths(), QStringList());

    ASSERT_EQ(mount(qPrintable(testFolder()), qPrintable(drive), nullptr, MS_BIND, nullptr), 0);
    EXPECT_TRUE(pumpUntil([] { return listener.connected == 1; }));
    EXPECT_EQ(service.GetUSBPaths(), QStringList(drive));
    ASSERT_EQ(umount(qPrintable(drive)), 0);
    EXPECT_TRUE(pumpUntil([] { return listener.disconnected == 1; }));
    EXPECT_EQ(listener.connected, 1);
}

TEST(Native, NamesTheDrivesOnUsbFirst) {
    if (!mayMount()) GTEST_SKIP() << "Mounting needs the rights of root";
    const QDir here(testFolder()), blocks(u"/sys/class/block"_s), media(u"/media/clinic"_s);
    for (const QString& layer : {u"one"_s, u"other"_s}) here.mkpath(layer);
    const QString layers = format(u"lowerdir={0}/one:{0}/other", here.path());
    ASSERT_EQ(mount("none", qPrintable(blocks.path()), "tmpfs", 0, nullptr), 0);
    // dm-1 is the enciphered drive on sda1.
    for (const QString& path :
         {u"pci0/nvme/nvme0n1p3"_s, u"virtual/dm-0"_s, u"pci0/usb1/1-2/sda1"_s, u"virtual/dm-1"_s}) {
        const QString device = here.filePath(path), name = path.section(u'/', -1);
        here.mkpath(path + u"/slaves"_s);
        media.mkpath(name);
        QFile::link(device, blocks.filePath(name));
        ASSERT_EQ(
            mount(qPrintable(device), qPrintable(media.filePath(name)), "overlay", 0, qPrintable(layers)), 0);
    }
    QFile::link(blocks.filePath(u"nvme0n1p3"_s), here.filePath(u"virtual/dm-0/slaves/nvme0n1p3"_s));
    QFile::link(blocks.filePath(u"sda1"_s), here.filePath(u"virtual/dm-1/slaves/sda1"_s));
    QStringList names;
    for (const QString& path : CommonService::instance().GetUSBPaths()) names += path.section(u'/', -1);
    EXPECT_EQ(names, (QStringList{u"sda1"_s, u"dm-1"_s, u"nvme0n1p3"_s, u"dm-0"_s}));
}

TEST(Native, OpensTheHotspotSettingsOfTheDesktop) {
    const QDir programs(testFolder());
    qputenv("PATH", QFile::encodeName(programs.path()));
    EXPECT_ANY_THROW(Tablet::instance().openTetherSettings());
    for (const QString& name : {u"gnome-control-center"_s, u"systemsettings"_s, u"nm-connection-editor"_s}) {
        QFile program(programs.filePath(name));
        ASSERT_TRUE(program.open(QIODevice::WriteOnly));
        program.write("#!/bin/sh\n: >\"$0 $1\"\n");
        program.setPermissions(QFile::ReadUser | QFile::ExeUser);
    }
    for (auto& [desktop, opened] : {std::pair("ubuntu:GNOME", u"gnome-control-center wifi"_s),
                                    {"KDE", u"systemsettings kcm_networkmanagement"_s},
                                    {"XFCE", u"nm-connection-editor "_s}}) {
        qputenv("XDG_CURRENT_DESKTOP", desktop);
        Tablet::instance().openTetherSettings();
        EXPECT_TRUE(pumpUntil([&] { return programs.exists(opened); })) << desktop;
    }
}

}  // namespace
