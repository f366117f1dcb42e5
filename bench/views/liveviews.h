#pragma once

#include <QCoreApplication>

#include "device/connecteddevicedata.h"
#include "device/records/gamerecords.h"
#include "platform/frames.h"
#include "screens.h"

// A device without a link, whose live view is open as long as this lives.
struct BenchView {
    explicit BenchView(quint32 type, quint32 id = 0) {
        prepareScreens();
        device->GameType = static_cast<quint16>(type);
        device->GameId = static_cast<quint16>(id);
        device->State = DEVICE_STATE::GAME_PLAYING;
        sendCommand(PanelEvents::PANEL_TRAINING_OPEN, device);
    }
    ~BenchView() {
        sendCommand(PanelEvents::PANEL_TRAINING_CLOSE);
        drawFrame();
    }

    void report(const QString& json) const {
        device->SysData = readLiveState(device->GameType, device->GameId, json);
        sendCommand(PanelEvents::CHANGE_GAME_SYS_INFO, device->Mac);
    }

    // As the application does: the frame's work, and painting what has changed.
    static void drawFrame() {
        Frames::instance().tick(1.0 / 60);
        QEvent update(QEvent::UpdateRequest);
        QCoreApplication::sendEvent(Scene::window(), &update);
    }

    std::shared_ptr<ConnectedDeviceData> device =
        std::make_shared<ConnectedDeviceData>(u"bench"_s, u"bench"_s, u"host"_s);
};
