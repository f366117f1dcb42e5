#pragma once

#include <QHash>
#include <QString>

// What the links share. Main thread only.
struct NetConfig {
    static constexpr quint16 VERSION_ID = 9;  // of everything the tablet sends

    // TcpRequest::Sign: the clinic server, where there is one, gets the request as it is. The tablet neither
    // answers it nor completes it.
    static constexpr quint16 SEND_TO_SERVER_SIGN = 1;

    inline static quint16 TCPIndex = 0;      // the last message index given to a server request
    inline static int HadBackTCPIndex = -1;  // that of the last training result's answer; -1: none yet

    // The version in which the tablet writes to a device: that of the device's last message. Until the device
    // has sent one it is 0, which every device can read.
    static quint16 versionOf(const QString& mac) { return m_versions.value(mac, 0); }
    static void setVersionOf(const QString& mac, quint16 version) { m_versions.insert(mac, version); }

    // From now on the indexes go on where the last run left off, however it ended: the server takes a request
    // with the index and the content of an earlier one for its repetition.
    static void continueNumbering();

    static quint16 GetAutoIncrementTCPIndex();
    static void SetTCPIndex(quint16 index);
    // The numbers go round, so an index that is far higher than another one is older.
    static bool isOlder(quint16 index, quint16 than) { return static_cast<qint16>(index - than) < 0; }
    static void numberBehind(quint16 index);  // new requests get newer indexes
    static void SetHadBackTCPIndex(quint16 index);

private:
    inline static QHash<QString, quint16> m_versions;
};
