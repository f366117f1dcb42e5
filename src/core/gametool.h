#pragma once

#include <QDateTime>
#include <QString>
#include <optional>

// Small helpers that many parts share. Times are whole Unix seconds or local date-times.
struct GameTool {
    // The tablet's own addresses.
    static QString lanAddress();      // on which devices reach it; empty when there is none
    static QString GetHotspotIPv4();  // the same, if need be by a slow look-up: not for the main thread
    static bool IsHotspotConnectd();
    static QString GetIP();  // of the first wireless or wired interface; lanAddress() prefers the wireless
    static bool IsInternetValidated();

    static quint32 GetCurrentTimestamp();
    static bool IsOverTm(const QDateTime& tm, int overTm);  // more than so many whole seconds ago
    static QString sec_to_ms_unit(int duration);            // 3725 s: "62分05秒"
    static QString GetCurTime();                            // a unique stamp for file names

    static bool IsNthBitSet(int number, int n);

    // A protocol and the index of its request in one number.
    static quint32 CombineUshortToInt(quint16 protocol, quint16 tcpIndex) {
        return tcpIndex << 16 | protocol;
    }
    static void SplitIntToUshort(quint32 combined, quint16& protocol, quint16& tcpIndex) {
        protocol = static_cast<quint16>(combined);
        tcpIndex = static_cast<quint16>(combined >> 16);
    }
};

struct Tool {
    // What the server learns about this tablet at the login, as JSON.
    static QString GetDeviceInfo();

    static bool CheckPhoneIsAble(const QString& input);
    static QString MaskPhoneNumber(const QString& phone);  // 138****5678; unchanged unless it has 11 digits

    static QDateTime GetDateTime(qint64 s) { return QDateTime::fromSecsSinceEpoch(s); }
    static QString GetDateTime();  // now, as "2024年03月05日 07:08:09"
    static QString GetDateStr(qint64 s, const QString& format) { return GetDateTime(s).toString(format); }
    static quint32 GetSecondByDateTime(const QDateTime& d);
    static bool IsOverTm(const QDateTime& tm, int overTm) { return GameTool::IsOverTm(tm, overTm); }
    static QDateTime birthdayOf(quint32 seconds);  // days before 1970 travel as negative numbers
    static int GetAge(quint32 birthday);
    static std::optional<int> knownAge(quint32 birthday);  // none: no birthday stored, or one in the future
};

// Bits of 32-bit values; 0 is the lowest.
struct BitUtil {
    static bool GetBit(quint32 number, int position) { return number >> (position & 31) & 1; }
    static quint32 SetBit(quint32 number, int position, bool value);
    static quint32 GetBitsInRange(quint32 number, int n, int m);  // from n to m inclusive
    static quint32 SetBitsInRange(quint32 number, int n, int m, quint32 newValue);
};
