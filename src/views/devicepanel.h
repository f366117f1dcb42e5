#pragma once

#include <limits>

#include "core/ui/panel.h"
#include "device/connecteddevicedata.h"
#include "net/innernetbridge.h"
#include "net/messages/devicelink.h"

// The base of all that is shown for one device: live views and their popups.

struct SubGameBaseTrainingParam;

// What the device runs with, as it reported last; nullptr: nothing is known.
SubGameBaseTrainingParam* runningParam(const ConnectedDeviceData& device);

// The same, when it is of this kind.
template <class Param>
Param* runningParam(const ConnectedDeviceData& device) {
    return dynamic_cast<Param*>(runningParam(device));
}

// A view that has to do with one device.
class DevicePanel : public BasePanel {
public:
    using BasePanel::BasePanel;

    std::shared_ptr<ConnectedDeviceData> device;  // popups have it only from OnShow on

    bool isPaused() const { return device->State == DEVICE_STATE::GAME_PAUSE; }
    PlayerUnit* player() const;  // the device's patient; nullptr: none

    template <class Message, class... Values>
    void send(Values&&... values) const {
        NewDeviceRequest<Message>(device->Mac, std::forward<Values>(values)...)->Send();
    }
};

// Passes over the messages of other devices.
struct DeviceHandler : RespHandler {
    template <class View, class Model>
    DeviceHandler(View* view, void (View::*method)(const Model&))
        : RespHandler(view, method, [](View& view, auto method, const Resp& message) {
              auto* model = message.as<Model>();
              if (model && view.device && model->Mac == view.device->Mac) (view.*method)(*model);
          }) {}
};

// In the declaration of a DevicePanel: a message that it hears from its own device alone.
template <class View, class Model>
Subscription hearsDevice(NetProtocols protocol, void (View::*method)(const Model&)) {
    return subscription<DeviceHandler>(InnerNetBridge::Instance(), protocol, method);
}

// Which game has which DevicePanel.
struct GameView {
    static constexpr quint32 anyId = std::numeric_limits<quint32>::max();

    quint32 type;
    quint32 id;
    const Screen* screen;
};

// Every subsystem adds the rows of its own games when the application starts.
class GameViews {
public:
    void add(std::span<const GameView> rows);
    const QList<GameView>& all() const { return m_rows; }
    const Screen* find(quint32 type, quint32 id) const;  // nullptr: that game has none

    template <class Panel>
    std::unique_ptr<Panel> make(const std::shared_ptr<ConnectedDeviceData>& device) const {
        const Screen* screen = find(device->GameType, device->GameId);
        if (!screen) return nullptr;
        std::unique_ptr<Panel> panel(static_cast<Panel*>(screen->newView(*screen).release()));
        panel->device = device;
        return panel;
    }

private:
    QList<GameView> m_rows;
};
