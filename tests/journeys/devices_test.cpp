/*
 * Connects two device programs to one tablet, one announcing low versions and one high, and
 * follows the update of the first through its printed lines until it is back; then both names must
 * be in the saved preferences.
 */
#include "journeys/journey.h"
#include "support/support.h"

namespace {

TEST(Devices, LogInAtTheTabletAndTakeTheirPackages) {
    Clinic clinic;
    Operator wang(clinic);
    Program old, current;
    auto start = [&](Program& device, const char* options) {
        int port = wang.settings[u"devicePort"_s].toInt();
        device.start(u"training-device"_s,
                     format(u"--tablet 127.0.0.1:{0} --speed 10 {1}", port, options).split(u' '));
    };
    start(old, "--mac 01 --name old --app 0.9 --protocol 1");
    start(current, "--mac 02 --name current --app 99 --firmware 99 --from 127.0.0.3");
    wang.logsIn();

    auto expect = [&](Program& device, const char* line) {
        // hasPrinted discards the lines it passes, so expectations of one device must stand in the
        // order of printing. The frames let the tablet go on meanwhile.
        while (!device.hasPrinted(QString::fromLatin1(line))) {
            ASSERT_TRUE(device.isRunning());
            wang.does(u"frames 10"_s);
        }
    };
    expect(current, "< REQ_cmd_req_bt_is_need_update");
    expect(old, "has a package");
    expect(old, "> RESP_cmd_resp_bt_confirm_update_apk");
    expect(old, "< REQ_cmd_req_bt_connected_confirmed");  // it is back, with its new application
    wang.leaves();
    QString kept = QString::fromUtf8(contentOf(wang.folder + u"/files/preferences.json"_s));
    EXPECT_TRUE(kept.contains(u"01,old,old;"_s) && kept.contains(u"02,current,current;"_s));
}

}  // namespace
