/*
 * Answers small questions about addresses, times, phone numbers and bits, without keeping state
 * between calls. The address look-ups filter the interfaces through firstIPv4(), where an empty
 * text means none, and then choose a fallback. The time helpers take the present from Clock, and
 * the ages build on birthdayOf(). The bit ranges share maskOf(), which checks their limits.
 */
#include "core/gametool.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "core/logger.h"
#include "core/versionconfig.h"
#include "platform/clock.h"
#include "platform/native.h"
#include "platform/network.h"

static QString orElse(const QString& address, const QString& otherwise) {
    return address.isEmpty() ? otherwise : address;
}

QString GameTool::lanAddress() {
    using Interface = NetworkInterface;
    bool (*const kinds[])(const Interface&) = {
        [](const Interface& i) { return i.name.startsWith(u"wlan", Qt::CaseInsensitive); },
        [](const Interface& i) { return i.kind == Interface::Wifi; },
        [](const Interface& i) { return i.kind == Interface::Ethernet; },
    };
    // The order is the preference: an interface named wlan… wins over other wireless ones, and
    // those over a wired one.
    for (auto kind : kinds)
        if (QString address = firstIPv4(kind); !address.isEmpty()) return address;
    return {};
}

QString GameTool::GetHotspotIPv4() {
    QString address = lanAddress();
    return address.isEmpty() ? orElse(lookUpThisHost().ipv4(), u"127.0.0.1"_s) : address;
}

bool GameTool::IsHotspotConnectd() {
    return !firstIPv4([](const auto& i) { return i.name.contains(u"wlan1", Qt::CaseInsensitive); }).isEmpty();
}

QString GameTool::GetIP() {
    auto local = [](const NetworkInterface& i) {
        return i.kind == NetworkInterface::Wifi || i.kind == NetworkInterface::Ethernet;
    };
    return orElse(firstIPv4(local), u"No IPv4 Address Found"_s);
}

bool GameTool::IsInternetValidated() {
    try {
        return isInternetValidated();
    } catch (const std::exception& error) {
        // If the check itself fails, mere reachability has to do as the answer.
        Logger::LogWarning(u"Android 验证 Internet 时出错："_s + QString::fromUtf8(error.what()));
        return isNetworkReachable();
    }
}

quint32 GameTool::GetCurrentTimestamp() { return Tool::GetSecondByDateTime(Clock::now()); }

bool GameTool::IsOverTm(const QDateTime& tm, int overTm) {
    // An invalid time counts as over. The division drops the fraction: after 10.9 s a limit of 10
    // isn't exceeded yet, after 11 s it is.
    return !tm.isValid() || tm.msecsTo(Clock::now()) / 1000 > overTm;
}

QString GameTool::sec_to_ms_unit(int duration) {
    auto padded = [](int number) { return QString::number(number).rightJustified(2, u'0'); };
    return format(u"{0}分{1}秒", padded(duration / 60), padded(duration % 60));
}

QString GameTool::GetCurTime() {
    QDateTime now = Clock::now();
    constexpr qint64 ticksOfDay = 864'000'000'000;  // of 100 ns, counted from the year 1
    qint64 ticks =
        QDate(1, 1, 1).daysTo(now.date()) * ticksOfDay + now.time().msecsSinceStartOfDay() * 10'000ll;
    // The date is written without padding, so 11 January and 1 November both give "111"; the ticks
    // tell them apart.
    return now.toString(u"yyyy_Md_Hms"_s) + QString::number(ticks);
}

bool GameTool::IsNthBitSet(int number, int n) {
    if (n < 0 || n > 15) throw std::out_of_range("n must be between 0 and 15.");
    return number >> n & 1;
}

static const char* platformName() {
#if defined(Q_OS_ANDROID)
    return "Android";
#elif defined(Q_OS_IOS)
    return "IPhone";
#elif defined(Q_OS_WIN)
    return "Windows";
#elif defined(Q_OS_MACOS)
    return "OSX";
#else
    return nullptr;
#endif
}

QString Tool::GetDeviceInfo() {
    nlohmann::ordered_json info;
    // Keeps "platform" as the first key, with null where platformName() has no name.
    info["platform"] = nullptr;
    if (platformName()) info["platform"] = platformName();
    info["deviceModel"] = Tablet::instance().model().toStdString();
    info["versionInfo"] = Tablet::instance().operatingSystem().toStdString();
    info["configVersionInfo"] = VersionCtr::GetVersion().toStdString();
    return QString::fromStdString(info.dump());
}

bool Tool::CheckPhoneIsAble(const QString& input) {
    // The length is tested first, so an empty input is never indexed.
    return input.size() == 11 && input[0] == u'1' &&
           std::ranges::all_of(input, [](QChar c) { return c >= u'0' && c <= u'9'; });
}

QString Tool::MaskPhoneNumber(const QString& phone) {
    QString digits = phone;
    // Separators don't count: "138-1234-5678" is masked as well.
    digits.removeIf([](QChar c) { return !c.isDigit(); });
    return digits.size() == 11 ? digits.replace(3, 4, u"****"_s) : phone;
}

QString Tool::GetDateTime() { return Clock::now().toString(u"yyyy年MM月dd日 HH:mm:ss"_s); }

quint32 Tool::GetSecondByDateTime(const QDateTime& d) {
    // Times before 1970 become 0.
    return static_cast<quint32>(std::max<qint64>(d.toSecsSinceEpoch(), 0));
}

// A number still ahead of the clock is read as signed: 4294880896 is -86400, the last day of 1969.
// One that has passed is taken as it is.
QDateTime Tool::birthdayOf(quint32 seconds) {
    bool hasPassed = seconds <= Clock::now().toSecsSinceEpoch();  // dates from 2038 on have the sign bit too
    return GetDateTime(hasPassed ? qint64{seconds} : static_cast<qint32>(seconds));
}

// Compares calendar years only: a child born in December is 1 in January, and also 1 in the year
// of birth.
int Tool::GetAge(quint32 birthday) {
    int years = Clock::now().date().year() - birthdayOf(birthday).date().year();
    return years == 0 ? 1 : years;
}

std::optional<int> Tool::knownAge(quint32 birthday) {
    // 0 stands for no birthday; one dated today is known.
    bool isKnown = birthday != 0 && birthdayOf(birthday).date() <= Clock::now().date();
    return isKnown ? std::optional(GetAge(birthday)) : std::nullopt;
}

quint32 BitUtil::SetBit(quint32 number, int position, bool value) {
    // Positions wrap at 32: 33 means bit 1.
    quint32 bit = 1u << (position & 31);
    return value ? number | bit : number & ~bit;
}

static quint32 maskOf(int n, int m) {
    if (n < 0 || n > m || m > 31) throw std::invalid_argument("Invalid bit range.");
    // For 4 to 7, the shift by 28 leaves 0xF, moved up to 0xF0. Building it from the right shift
    // also covers 0 to 31, where 1u << 32 would be undefined.
    return 0xFFFFFFFFu >> (31 - (m - n)) << n;
}

quint32 BitUtil::GetBitsInRange(quint32 number, int n, int m) { return (number & maskOf(n, m)) >> n; }

quint32 BitUtil::SetBitsInRange(quint32 number, int n, int m, quint32 newValue) {
    quint32 mask = maskOf(n, m);
    // What doesn't fit the range is cut off: 0x1C put into bits 4 to 7 of 0xAB gives 0xCB.
    return (number & ~mask) | (newValue << n & mask);
}
