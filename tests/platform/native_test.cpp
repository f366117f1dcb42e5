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

TEST(Native, WatchesTheRemovableDrives) {
    // In a view of the file system that only this test has.
    if (unshare(CLONE_NEWNS) != 0 || mount("none", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) != 0 ||
        mount("none", "/media", "tmpfs", 0, nullptr) != 0)
        GTEST_SKIP() << "Mounting needs the rights of root";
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

}  // namespace
