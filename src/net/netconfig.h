#pragma once

#include <QtGlobal>

// What the links share. Main thread only.
struct NetConfig {
    static constexpr quint16 VERSION_ID = 9;  // of everything the tablet sends
    static constexpr quint16 SEND_TO_SERVER_SIGN =
        1;  // a request's Sign: to the server, even if answered here

    inline static quint16 B_VERSION_ID = 0;         // of the last device message received
    inline static quint16 TCPIndex = 0;             // the last message index given to a server request
    inline static quint16 HadBackTCPIndex = 65535;  // of the last training result's answer that was handled

    static quint16 GetAutoIncrementTCPIndex();
    static void SetTCPIndex(quint16 index);
    static void SetHadBackTCPIndex(quint16 index);
};
