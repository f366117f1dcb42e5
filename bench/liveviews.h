#pragma once

#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QQuickWindow>

#include "device/connecteddevicedata.h"
#include "device/records/gamerecords.h"
#include "goals.h"
#include "platform/frames.h"
#include "screens.h"

// What the measurements of live views share.

template <class Work>
double secondsOf(Work work) {
    QElapsedTimer clock;
    clock.start();
    work();
    return static_cast<double>(clock.nsecsElapsed()) / 1e9;
}

// The live view of a device without a link, open as long as this lives.
class OpenView {
public:
    OpenView(quint32 type, quint32 id, const QString& state) {
        prepareScreens();
        QCoreApplication::processEvents();  // nothing is drawn before the window has been shown
        device->GameType = static_cast<quint16>(type);
        device->GameId = static_cast<quint16>(id);
        device->State = DEVICE_STATE::GAME_PLAYING;
        device->SysData = readLiveState(type, id, state);
        sendCommand(PanelEvents::PANEL_TRAINING_OPEN, device);
        frame();
    }
    ~OpenView() { sendCommand(PanelEvents::PANEL_TRAINING_CLOSE); }

    void report(const QString& state) const {
        device->SysData = readLiveState(device->GameType, device->GameId, state);
        sendCommand(PanelEvents::CHANGE_GAME_SYS_INFO, std::as_const(device->Mac));
    }

    // Lets a frame pass, and draws what has changed in it.
    static void frame() {
        Frames::instance().tick(1.0 / 60);
        QEvent draw(QEvent::UpdateRequest);
        QCoreApplication::sendEvent(Scene::window(), &draw);
    }

    std::shared_ptr<ConnectedDeviceData> device =
        std::make_shared<ConnectedDeviceData>(u"00:00:00:00:00:01"_s, u"bench"_s, u"host"_s);
};
