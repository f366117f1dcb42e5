/*
 * Checks the helpers for time, age, network addresses, bit packing, phone numbers, device details
 * and stored preferences. Time tests read a pinned clock, and network tests read a list of
 * interfaces that they change step by step. Most expected values are exact, because rounding,
 * padding and wrapping are the points where these helpers could go wrong.
 */
#include "core/gametool.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "core/gamecontrol.h"
#include "core/gamedata.h"
#include "core/playerprefs.h"
#include "core/versionconfig.h"
#include "platform/clock.h"
#include "platform/native.h"
#include "platform/network.h"
#include "support/support.h"

namespace {

QDateTime now;

// Pins the clock to a variable, so that a test moves time by assigning to it.
struct Time : testing::Test {
    Time() {
        now = QDateTime(QDate(2024, 3, 5), QTime(7, 8, 9, 90));
        Clock::set([] { return now; });
    }
};

TEST_F(Time, TellsElapsedTimeInWholeSeconds) {
    QDateTime start = now;
    // Fractions are cut off before comparing, so 10.9 seconds count as 10, which isn't more than
    // the limit of 10.
    now = start.addMSecs(10'900);
    EXPECT_FALSE(Tool::IsOverTm(start, 10));
    now = start.addMSecs(11'000);
    EXPECT_TRUE(Tool::IsOverTm(start, 10));
    // A null start time counts as long past.
    EXPECT_TRUE(Tool::IsOverTm(QDateTime(), 10));
}

TEST_F(Time, HasItsTexts) {
    EXPECT_EQ(GameTool::sec_to_ms_unit(59), u"00分59秒"_s);
    // Minutes don't roll over into hours: 90,061 = 1501 × 60 + 1.
    EXPECT_EQ(GameTool::sec_to_ms_unit(90'061), u"1501分01秒"_s);
    EXPECT_EQ(Tool::GetDateTime(), u"2024年03月05日 07:08:09"_s);
    EXPECT_EQ(Tool::GetDateStr(GameTool::GetCurrentTimestamp(), u"yyyy-MM-dd HH:mm"_s),
              u"2024-03-05 07:08"_s);
    // The parts aren't padded: month 3 and day 5 join as 35, and 07:08:09 becomes 789. The
    // remaining digits count 100-nanosecond steps of local time since the year 1.
    EXPECT_EQ(GameTool::GetCurTime(), u"2024_35_789638452192890900000"_s);
}

// Shanghai had summer time in the years 1986 to 1991.
TEST_F(Time, KeepsBirthdaysWhateverTheOffsetWas) {
    for (QDate date : {QDate(1970, 1, 2), QDate(1988, 7, 1), QDate(1988, 12, 1), QDate(2020, 7, 1)}) {
        quint32 seconds = Tool::GetSecondByDateTime(date.startOfDay());
        EXPECT_EQ(Tool::GetDateTime(seconds), date.startOfDay());
    }
    // East of Greenwich this midnight lies before the epoch, yet the unsigned result must be 0 and
    // not wrap to a huge number.
    EXPECT_EQ(Tool::GetSecondByDateTime(QDate(1970, 1, 1).startOfDay()), 0u);
}

TEST_F(Time, CountsAgesByCalendarYears) {
    auto age = [](QDate birthday) { return Tool::GetAge(Tool::GetSecondByDateTime(birthday.startOfDay())); };
    // Only the years are subtracted, and the result is at least 1, so a birthday this year and one
    // on the last day of the previous year give the same age.
    EXPECT_EQ(age({2024, 1, 1}), 1);
    EXPECT_EQ(age({2023, 12, 31}), 1);
    EXPECT_EQ(age({2014, 12, 31}), 10);
    // A birthday before 1970 is a negative number of seconds that wraps when cast to unsigned. It
    // must still be read as 1964.
    EXPECT_EQ(Tool::GetAge(static_cast<quint32>(QDate(1964, 7, 1).startOfDay().toSecsSinceEpoch())), 60);
    // With the clock in 2048, a birthday in 2040 lies above 2^31 seconds, so large values can't
    // simply be taken as negative.
    now = now.addYears(24);
    EXPECT_EQ(age({2040, 1, 1}), 8);
}

TEST(GameTool, FindsTheTabletsAddresses) {
    using Kind = NetworkInterface::Kind;
    static QList<NetworkInterface> host;
    setNetworkInterfaces([] { return host; });
    // Without any interface the hotspot address still has a fallback, while the other lookups
    // report that there is none.
    EXPECT_FALSE(GameTool::GetHotspotIPv4().isEmpty());
    EXPECT_EQ(GameTool::lanAddress(), QString());
    EXPECT_EQ(GameTool::GetIP(), u"No IPv4 Address Found"_s);
    EXPECT_EQ(GameControl::GetLocalIPAddress(), u"未找到 IP 地址"_s);

    host = {{u"lo"_s, Kind::Loopback, true, {u"127.0.0.1"_s}},
            {u"tun0"_s, Kind::Other, true, {u"10.0.0.1"_s}},
            {u"enp3s0"_s, Kind::Ethernet, true, {u"10.0.0.2"_s}},
            {u"wlp2s0"_s, Kind::Wifi, true, {}},
            {u"WLAN1"_s, Kind::Wifi, true, {}}};
    // This lookup takes the first address that isn't loopback, even from the tunnel; the next one
    // passes over the tunnel for Ethernet.
    EXPECT_EQ(GameControl::GetLocalIPAddress(), u"10.0.0.1"_s);
    EXPECT_EQ(GameTool::GetIP(), u"10.0.0.2"_s);
    EXPECT_FALSE(GameTool::IsHotspotConnectd());

    // The choice improves as addresses appear: Ethernet first, then any Wi-Fi, then the interface
    // named wlan1 in either case.
    EXPECT_EQ(GameTool::GetHotspotIPv4(), u"10.0.0.2"_s);
    host[3].ipv4 = {u"10.0.0.3"_s};
    EXPECT_EQ(GameTool::GetHotspotIPv4(), u"10.0.0.3"_s);
    host[4].ipv4 = {u"10.0.0.4"_s};
    EXPECT_EQ(GameTool::GetHotspotIPv4(), u"10.0.0.4"_s);
    EXPECT_TRUE(GameTool::IsHotspotConnectd());
    // An address alone isn't enough: the interface must also be up.
    host[4].up = false;
    EXPECT_FALSE(GameTool::IsHotspotConnectd());
}

TEST(GameTool, AsksForTheNetworkWhenTheHostCantSayMore) {
    setNetworkInterfaces([] { return QList<NetworkInterface>(); });
    setInternetCheck([] { return true; });
    EXPECT_TRUE(GameTool::IsInternetValidated());
    setInternetCheck([]() -> bool { throw std::runtime_error("no network"); });
    EXPECT_FALSE(GameTool::IsInternetValidated());
    EXPECT_EQ(takeLog(), QStringList(u"[Warning]Android 验证 Internet 时出错：no network"_s));
}

TEST(GameTool, PacksProtocolsAndBits) {
    // The first number fills the low half and the second the high half: 7 × 65536 + 20002 =
    // 478754.
    EXPECT_EQ(GameTool::CombineUshortToInt(20002, 7), 478'754u);
    quint16 protocol, index;
    GameTool::SplitIntToUshort(GameTool::CombineUshortToInt(20002, 65535), protocol, index);
    EXPECT_EQ(protocol, 20002);
    EXPECT_EQ(index, 65535);
    EXPECT_TRUE(GameTool::IsNthBitSet(0x8000, 15));
    EXPECT_THROW(GameTool::IsNthBitSet(1, 16), std::out_of_range);

    // Positions wrap at 32, so 63 means bit 31.
    EXPECT_TRUE(BitUtil::GetBit(0x80000000, 63));
    EXPECT_EQ(BitUtil::SetBit(5, 0, false), 4u);
    // 4660 is 0x1234; shifted right by 5 it is 145, whose low four bits are 1.
    EXPECT_EQ(BitUtil::GetBitsInRange(4660, 5, 8), 1u);
    // The full width is an edge case, since shifting a 32-bit value by 32 is undefined.
    EXPECT_EQ(BitUtil::GetBitsInRange(0xFFFFFFFF, 0, 31), 0xFFFFFFFF);
    // 3 shifted left by 9 is 1536, and the 16 outside the range stays: 1552.
    EXPECT_EQ(BitUtil::SetBitsInRange(16, 9, 12, 3), 1552u);
    EXPECT_THROW(BitUtil::GetBitsInRange(1, 8, 5), std::invalid_argument);
}

TEST(Tool, ChecksPhoneNumbers) {
    // A good number has exactly 11 digits and begins with 1.
    for (auto [number, good] : {std::pair(u"13812345678"_s, true),
                                {u"1381234567"_s, false},
                                {u"23812345678"_s, false},
                                {u"138123456789"_s, false},
                                {u"1381234567x"_s, false}})
        EXPECT_EQ(Tool::CheckPhoneIsAble(number), good) << number.toStdString();
}

TEST(Tool, MasksPhoneNumbers) {
    // Separators are dropped before masking, but a number too short to mask comes back unchanged,
    // dash included.
    for (auto [number, masked] : {std::pair{u"13812345678"_s, u"138****5678"_s},
                                  {u"138-1234-5678"_s, u"138****5678"_s},
                                  {u"010-12345"_s, u"010-12345"_s},
                                  {u"   "_s, u"   "_s}})
        EXPECT_EQ(Tool::MaskPhoneNumber(number), masked);
}

TEST(Tool, DescribesTheTabletToTheServer) {
    struct Pad : Tablet {
        QString model() override { return u"Pad \"7\""_s; }
        QString operatingSystem() override { return u"Android 13"_s; }
    } pad;
    Tablet::replace(&pad);
    VersionCtr::mLocalVersionConfig.Version = 12;
    EXPECT_EQ(
        Tool::GetDeviceInfo(),
        uR"({"platform":null,"deviceModel":"Pad \"7\"","versionInfo":"Android 13","configVersionInfo":"12"})"_s);
}

TEST(PlayerPrefsTool, HasItsDefaultsAndKeepsChoices) {
    EXPECT_TRUE(PlayerPrefsTool::MusicState());
    EXPECT_EQ(PlayerPrefsTool::Cache_BackupDatetime, -1);
    EXPECT_EQ(QString(PlayerPrefsTool::DeviceName), u"Mendora"_s);
    // Each call hands out the next number.
    EXPECT_EQ(PlayerPrefsTool::OFFLINE_Cache_Train_Sort(), 0);
    EXPECT_EQ(PlayerPrefsTool::OFFLINE_Cache_Train_Sort(), 1);

    auto& data = GameDataManager::Instance();
    data.SetCurPDParameter(3);
    // Clearing the field before Init shows that the 3 comes back from storage and not from memory.
    data.CurPDParameter = 0;
    data.Init();
    EXPECT_EQ(data.CurPDParameter, 3);
    EXPECT_EQ(data.CurJawSupportParameter, 0);
    EXPECT_EQ(data.CurTrainingTimeParameter, 300);
}

}  // namespace
