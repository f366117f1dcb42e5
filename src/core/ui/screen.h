#pragma once

#include <functional>
#include <memory>
#include <span>

#include "core/events.h"

// A screen in one declaration.

class BasePanel;
class BasePanelLogic;

// Flags: the scenes in which a logic exists.
enum class E_LogicSceneType { None = 1, All = 2, Hall = 4, Training = 8 };

// Content and ContentTips stand on the content stack.
enum class EPanelType { Content = 0, ContentTips = 1, Tips = 2, Component = 3 };

struct PanelLevel {
    enum { Root = 1, Frist = 2, Second = 3, Third = 4, Fourth = 5 };
};

// What a screen was opened with. It lives as long as somebody holds it.
class ScreenParam {
public:
    ScreenParam() = default;
    template <class T>
    explicit ScreenParam(std::shared_ptr<T> object) : m_object(std::move(object)), m_type(&typeid(T)) {}

    explicit operator bool() const { return m_object != nullptr; }
    template <class T>
    T* as() const {
        return m_type && *m_type == typeid(T) ? static_cast<T*>(m_object.get()) : nullptr;
    }

private:
    std::shared_ptr<void> m_object;
    const std::type_info* m_type = nullptr;
};

// Something a screen listens to while it is shown, with a member function of its logic or of its view.
struct Subscription {
    std::function<void(BasePanelLogic&, bool on)> logic;
    std::function<void(BasePanel&, bool on)> view;
};

struct ButtonPress {
    QString path;
    std::function<void(BasePanel&)> action;
    bool clicks = true;  // with the click sound
};

// All that a screen is, in one declaration. Registering, unregistering and the click sound are done by the
// base classes; a class of its own is only needed for what only this screen does. The template that .prefab
// names stands below assets/Templates, and app/screens.cpp lists the screen. For example:
//
//     const Screen NoNetTipScreen = {
//         .logic = E_LogicName::NoNetTipPanelLogic,
//         .panel = UI_PANEL_NAME::PANEL_NONET_TIP_VIEW,
//         .prefab = "UI/Prefabs/NoNetTipPanel"_L1,
//         .type = EPanelType::Tips,
//         .open = PanelEvents::PANEL_NONET_TIP_OPEN,
//         .close = PanelEvents::PANEL_NONET_TIP_CLOSE,
//         .onTop = true,
//         .buttons = {press("BgUpFrame/SureButton", &BasePanel::Close)},
//     };
struct Screen {
    E_LogicName logic = E_LogicName::None;  // none: a part of other views, never opened by a command
    E_LogicSceneType scene = E_LogicSceneType::Hall;
    QLatin1StringView panel = {};
    QLatin1StringView prefab = {};
    EPanelType type = EPanelType::Content;
    int level = PanelLevel::Root;
    QLatin1StringView open = {};
    QLatin1StringView close = {};
    bool onTop = false;          // on the top canvas, over everything and outside the stack
    bool closeDestroys = false;  // the next open starts from a fresh template
    bool closesAlone = false;    // without the content screens over it, and stays when those under it close
    bool fills = true;           // else it keeps its template's size, and its host places it

    // Takes the parameter of the open command. A screen without this function ignores it.
    ScreenParam (*takes)(const Payload&) = nullptr;

    QList<Subscription> hears = {};
    QList<ButtonPress> buttons = {};

    std::unique_ptr<BasePanelLogic> (*newLogic)(const Screen&) = nullptr;  // newLogic<L>, or the base itself
    std::unique_ptr<BasePanel> (*newView)(const Screen&) = nullptr;        // likewise
};

// A parameter of type T: shared when the command brings a std::shared_ptr<T>. When it brings a T, a record
// that knows its owner (a patient, a device) arrives itself, and anything else as a copy.
template <class T>
ScreenParam takes(const Payload& payload) {
    if (auto* shared = payload.as<const std::shared_ptr<T>>())
        return *shared ? ScreenParam(*shared) : ScreenParam();
    if constexpr (requires(T & object) { object.weak_from_this(); }) {
        if (auto* object = payload.as<T>()) return ScreenParam(object->weak_from_this().lock());
    } else if constexpr (std::is_copy_constructible_v<T>) {
        if (auto* value = payload.as<const T>()) return ScreenParam(std::make_shared<T>(*value));
    }
    return {};
}

template <class L>
std::unique_ptr<BasePanelLogic> newLogic(const Screen& screen) {
    return std::make_unique<L>(screen);
}
template <class V>
std::unique_ptr<BasePanel> newView(const Screen& screen) {
    return std::make_unique<V>(screen);
}

// A button calls a method of the view, with these values.
template <class V, class... Parameters, class... Values>
ButtonPress press(QAnyStringView path, void (V::*method)(Parameters...), Values... values) {
    return {path.toString(), [=](BasePanel& view) { (static_cast<V&>(view).*method)(values...); }};
}
inline ButtonPress silent(ButtonPress button) {
    button.clicks = false;
    return button;
}

// While shown, `method` is registered for the event of the bus, as a Handler.
template <class Handler, class Bus, class Event, class C, class... Argument>
Subscription subscription(Bus& bus, Event event, void (C::*method)(Argument...)) {
    auto apply = [&bus, event, method](auto& target, bool on) {
        Handler handler(static_cast<C*>(&target), method);
        if (on)
            bus.Regist(event, handler);
        else
            bus.Remove(event, handler);
    };
    if constexpr (std::is_base_of_v<BasePanelLogic, C>)
        return {apply, nullptr};
    else
        return {nullptr, apply};
}

// An event of a bus; Eventhandler says what the method may take.
template <class C, class... Carried>
Subscription hears(Notifier& bus, QLatin1StringView event, void (C::*method)(Carried...)) {
    return subscription<Eventhandler>(bus, event, method);
}
// An event of the panel bus.
template <class C, class... Carried>
Subscription hears(QLatin1StringView event, void (C::*method)(Carried...)) {
    return hears(PanelEventsCenter::sNotifier, event, method);
}

// The one list of all screens, in their order; the application hands it over before it starts.
struct TypeExt {
    static void declare(std::span<const Screen* const> screens) { subTypes = screens; }
    static std::span<const Screen* const> SubTypes() { return subTypes; }

private:
    static inline std::span<const Screen* const> subTypes;
};
