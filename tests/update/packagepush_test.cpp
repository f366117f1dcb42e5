/*
 * Pushes packages to a simulated device over the LAN and compares what it hears with what was
 * sent.
 */
#include "update/packagepush.h"

#include <gmock/gmock.h>

#include "device/lan.h"
#include "device/messages/packages.h"
#include "device/testdevice.h"

namespace {

using PackagePush = LanTest;

TEST_F(PackagePush, ReachesADeviceInChunksAndEndsWithTheChecksum) {
    TestDevice device(1, server.port);
    ASSERT_TRUE(device.isGreeted());
    // 300 bytes go as 256 and 44. 512 end without an empty chunk after the two full ones, yet an
    // empty package still sends one of size 0.
    const std::pair<int, const char*> cases[] = {{300, "256 44 CRC"}, {512, "256 256 CRC"}, {0, "0 CRC"}};
    for (auto [size, expected] : cases) {
        QByteArray package;
        while (package.size() < size) package += static_cast<char>(package.size() * 7 % 251);
        auto push = UpdateBData::Get();
        push->Init(device.mac, package, u"CRC"_s).mTempTime = 0;
        // Starts at 1 for the last call, which returns false and isn't counted by the loop. Two
        // chunks take four calls, one takes two.
        int frames = 1;
        while (push->Update(0.0625f)) ++frames;
        EXPECT_EQ(frames, size > 256 ? 4 : 2);

        QStringList heard;
        QByteArray arrived;
        ASSERT_TRUE(tickUntil([&] {
            // Taken out, so that no message is read twice in a later tick.
            for (const QByteArray& body : std::exchange(device.heard, {})) {
                auto message = readRequest(body);
                if (auto* chunk = dynamic_cast<REQ_cmd_req_bt_update_apking*>(message.get())) {
                    heard += QString::number(chunk->Size);
                    arrived += chunk->Bytes;
                }
                if (auto* end = dynamic_cast<REQ_cmd_req_bt_update_apk_end*>(message.get()))
                    heard += end->Crc32;
            }
            return heard.contains(u"CRC");
        }));
        EXPECT_EQ(heard.join(u' ').toStdString(), expected);
        EXPECT_EQ(arrived, package);
    }
}

}  // namespace
