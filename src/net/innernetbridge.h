#pragma once

#include <unordered_map>

#include "core/containers.h"
#include "core/singleton.h"
#include "net/resp.h"

using RespHandler = Handler<void(const Resp&)>;

// Hands decoded messages to whoever registered for their protocol, in the order of registration. Changes that
// a handler makes count from the next message on.
class InnerNetBridge : public VQSingleton<InnerNetBridge> {
public:
    void Regist(int protocol, const RespHandler& handler);
    void Remove(int protocol, const RespHandler& handler);
    void ClearAll() { mMap.clear(); }
    void Invoke(const Resp& message);

private:
    std::unordered_map<int, XArray<RespHandler>> mMap;
};
