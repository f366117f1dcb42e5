#pragma once

#include "net/link/clientserverproxy.h"
#include "platform/frames.h"

// The server may answer a list before it has the results that the tablet still keeps of that patient. If
// there are any, the list is asked for again once the server has taken them.
inline Routine afterUploads(quint32 peopleid, std::function<void()> askAgain) {
    for (bool waited = false;; waited = true) {
        bool areKept = co_await ClientServerProxy::Current().hasUploads(peopleid);
        if (!areKept && waited) askAgain();
        if (!areKept) co_return;
        co_await seconds(0.25);
    }
}
