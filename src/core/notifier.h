#pragma once

#include <QString>
#include <unordered_map>

#include "core/containers.h"
#include "core/payload.h"
#include "platform/handler.h"

// A bus of events by name.

class Notifier;
struct EventArguments;

// A method for an event. It takes the arguments, nothing, or just what the event carries: an object by
// reference, a number without its box. A method that takes an object or a number isn't called for an event
// that carries something else.
struct Eventhandler : Handler<void(const EventArguments&)> {
    using Handler::Handler;

    template <class T, class Base, class... Carried>
    requires(!(std::is_same_v<Carried, const EventArguments&> || ...))
        Eventhandler(T* object, void (Base::*method)(Carried...))
        : Handler(object, method, [](Base& object, auto method, const auto& arguments) {
              [&](auto*... carried) {
                  if ((carried && ...)) (object.*method)(*carried...);
              }(arguments.param.template content<Carried>()...);
          }) {}
};

struct EventArguments {
    Payload param;
    Notifier* sender = nullptr;
    QLatin1StringView type;

    // Unregisters a handler from the event that it is being called for.
    void Remove(const Eventhandler& handler) const;
};

// A bus of named commands and events: a dispatch calls the handlers of the name at once, the newest first.
// What a handler registers or removes counts at the next dispatch. Names are constants. Main thread only.
//
//     bus.Regist(PanelEvents::PANEL_LOADING_CHANGE, {this, &LoadingView::OnChange});
//     bus.DispatchCmd(PanelEvents::PANEL_LOADING_CHANGE, text);  // to OnChange(const QString&)
class Notifier {
public:
    void Regist(QLatin1StringView type, const Eventhandler& handler);  // again: it becomes the newest
    void Remove(QLatin1StringView type, const Eventhandler& handler);
    void RemoveAll(QLatin1StringView type);

    bool DispatchCmd(QLatin1StringView type, const Payload& param = {});  // false: nobody heard it
    void DispatchCmdInt(QLatin1StringView type, qint32 value) { DispatchCmd(type, IntValue{value}); }
    void DispatchCmdUInt(QLatin1StringView type, quint32 value) { DispatchCmd(type, UIntValue{value}); }
    void DispatchCmdFloat(QLatin1StringView type, float value) { DispatchCmd(type, FloatValue{value}); }

private:
    std::unordered_map<QLatin1StringView, XArray<Eventhandler>> mMap;
};
