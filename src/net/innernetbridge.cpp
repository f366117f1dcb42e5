/*
 * Dispatches a message in two stages: hand settles its request and runs the registered handlers,
 * then Invoke passes the message to whoever awaits the answer.
 */
#include "net/innernetbridge.h"

#include "net/ask.h"
#include "net/netlink.h"
#include "net/trace.h"

void InnerNetBridge::Regist(int protocol, const RespHandler& handler) {
    if (handler) mMap[protocol].AddDelay(handler);
}

void InnerNetBridge::Remove(int protocol, const RespHandler& handler) {
    auto handlers = mMap.find(protocol);
    if (handlers != mMap.end()) handlers->second.RemoveDelay(handler);
}

// An accepted reply whose type has a completeProtocol leaves the request open; a refusal ends it
// at once.
static bool isLastWord(const Resp& message) {
    return !message.isFromDevice() && !(message.type->completeProtocol && message.isAccepted());
}

void InnerNetBridge::Invoke(const Resp& message) {
    hand(message);
    if (isLastWord(message)) answered(message.type->answers, message);
}

// An exception skips the remaining handlers but not the second stage in Invoke.
void InnerNetBridge::hand(const Resp& message) try {
    int protocol = message.GetProtocol();
    if (message.model)
        Logger::Log(format(u"cmd resp:{0} {1} data:{2} index:{3}", protocol, message.type->name,
                           dataText(*message.model), message.Index));
    // Comes before release, so the request is settled even if its handlers may not run.
    if (isLastWord(message)) netLink.settle(message);
    if (!netLink.release(message)) return;

    auto registered = mMap.find(protocol);
    if (registered == mMap.end()) {
        Logger::Log(format(u"InnerNetBridge mMap not contain cmd:{0}", protocol));
        return;
    }
    // The loop has its own list, so a handler may change the map meanwhile.
    const QList<RespHandler> handlers = registered->second.Flush();
    for (const RespHandler& handler : handlers) handler(message);
} catch (const std::exception& failure) {
    Logger::LogException(failure);
}
