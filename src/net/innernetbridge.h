#pragma once

#include <unordered_map>

#include "core/containers.h"
#include "core/screen.h"
#include "core/singleton.h"
#include "net/resp.h"

using RespHandler = Handler<void(const Resp&)>;

// Hands decoded messages to whoever registered for their protocol, in the order of registration. Changes that
// a handler makes count from the next message on.
//
//     InnerNetBridge::Instance().Regist(cmd_peopleinfo_suc, {this, &PatientView::OnInfo});
//     void PatientView::OnInfo(const Resp& reply) { show(*reply.as<Model_cmd_peopleinfo_suc>()); }
class InnerNetBridge : public VQSingleton<InnerNetBridge> {
public:
    void Regist(int protocol, const RespHandler& handler);
    void Remove(int protocol, const RespHandler& handler);
    void ClearAll() { mMap.clear(); }
    void Invoke(const Resp& message);

private:
    std::unordered_map<int, XArray<RespHandler>> mMap;
};

// In a screen's declaration: a reply or a device message that it hears while shown.
template <class C>
Subscription hears(NetProtocols protocol, void (C::*method)(const Resp&)) {
    return subscription(method, [protocol](const RespHandler& handler, bool on) {
        auto& bridge = InnerNetBridge::Instance();
        on ? bridge.Regist(protocol, handler) : bridge.Remove(protocol, handler);
    });
}
