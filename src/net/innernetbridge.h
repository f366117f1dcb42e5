#pragma once

#include <concepts>
#include <unordered_map>

#include "core/containers.h"
#include "core/singleton.h"
#include "core/ui/screen.h"
#include "net/resp.h"

// Hands each decoded message to those who listen to its protocol.

// Takes a method for the whole message, or for just the record that it carries. The latter isn't called for a
// message without a record, such as the end of a list that the server refuses.
struct RespHandler : Handler<void(const Resp&)> {
    using Handler::Handler;

    template <class T, class Base, std::derived_from<Record> Model>
    RespHandler(T* object, void (Base::*method)(const Model&))
        : Handler(object, method, [](Base& object, void (Base::*method)(const Model&), const Resp& message) {
              if (auto* model = message.as<Model>()) (object.*method)(*model);
          }) {}

    // To keep the record
    template <class T, class Base, std::derived_from<Record> Model>
    RespHandler(T* object, void (Base::*method)(const std::shared_ptr<const Model>&))
        : Handler(object, method, [](Base& object, auto method, const Resp& message) {
              if (auto model = std::dynamic_pointer_cast<const Model>(message.model)) (object.*method)(model);
          }) {}

    // Whatever the message says
    template <class T, class Base>
    RespHandler(T* object, void (Base::*method)())
        : Handler(object, method, [](Base& object, auto method, const Resp&) { (object.*method)(); }) {}
};

// Handlers are called in the order of their registration. What one of them registers or removes counts from
// the next message on. A routine that awaits the answer (net/ask.h) goes on after them.
//
//     InnerNetBridge::Instance().Regist(cmd_peopleinfo_suc, {this, &PatientView::OnInfo});
//     void PatientView::OnInfo(const Model_cmd_peopleinfo_suc& reply) { show(reply); }
class InnerNetBridge : public VQSingleton<InnerNetBridge> {
public:
    void Regist(int protocol, const RespHandler& handler);
    void Regist(std::initializer_list<std::pair<int, RespHandler>> handlers) {
        for (const auto& [protocol, handler] : handlers) Regist(protocol, handler);
    }
    void Remove(int protocol, const RespHandler& handler);
    void ClearAll() { mMap.clear(); }
    void Invoke(const Resp& message);

private:
    void hand(const Resp& message);

    std::unordered_map<int, XArray<RespHandler>> mMap;
};

// In a screen's declaration: a reply or a device message that it hears while shown.
template <class C, class... Message>
Subscription hears(NetProtocols protocol, void (C::*method)(Message...)) {
    return subscription<RespHandler>(InnerNetBridge::Instance(), protocol, method);
}
