/*
 * Builds the rows that bind button paths of live views to actions. The buttons that answer the
 * device go through answer, which checks pause and connection at the moment of the press;
 * direction and numbered only pick the message, and the pads combine directions. asking puts a
 * question before a finished button, and spread bypasses these checks.
 */
#include "views/answers.h"

#include "core/overlays/dialogs.h"
#include "core/sounds.h"
#include "net/netlink.h"

ButtonPress answer(const char* path, int flags, std::function<void(TrainningTypeBaseView&)> action) {
    auto pressed = [=](BasePanel& panel) {
        auto& view = static_cast<TrainningTypeBaseView&>(panel);
        if ((flags & Held) && view.isPaused()) return;
        // The picture may stand still because the network loses everything for some seconds. It would deliver
        // all answers at once, and only the first is for this picture.
        if (netLink.isOutOfEarshot(view.device->Mac)) return;
        // With both flags the sound is played here, after the checks; with Clicks alone the button
        // itself is told to click.
        if (flags == (Clicks | Held)) SourceManager::Instance().PlayButtonAudio();  // silent while paused
        action(view);
    };
    return {.path = QString::fromLatin1(path), .action = pressed, .clicks = flags == Clicks};
}

ButtonPress direction(const char* path, int flags, E_SIGN_DIR dir) {
    return sends<REQ_cmd_req_bt_A_recognition_result>(path, flags, static_cast<int>(dir));
}

ButtonPress numbered(const char* path, int flags, int index) {
    return sends<REQ_cmd_req_bt_bcc_check>(path, flags, index);
}

QList<ButtonPress> pad(const char* up, const char* down, const char* left, const char* right, int flags) {
    return {direction(up, flags, E_SIGN_DIR::UP), direction(down, flags, E_SIGN_DIR::DOWN),
            direction(left, flags, E_SIGN_DIR::LEFT), direction(right, flags, E_SIGN_DIR::RIGHT)};
}

QList<ButtonPress> pad(const char* folder, int flags) {
    // The joined paths are temporaries that last until the call returns, which is enough because
    // answer copies each into a QString.
    QByteArray in(folder);
    return pad(QByteArray(in + "/up"), QByteArray(in + "/down"), QByteArray(in + "/left"),
               QByteArray(in + "/right"), flags);
}

QList<ButtonPress> trainingPad() {
    return pad("AllBtn/UpButton", "AllBtn/DownButton", "AllBtn/LeftButton", "AllBtn/RightButton",
               Clicks | Held);
}

ButtonPress asking(const QString& question, ButtonPress button, Scope scope) {
    // Saved before the action is replaced, or the question would call itself. A yes runs it with
    // its own checks again.
    auto sure = button.action;
    button.action = [=](BasePanel& panel) {
        auto& view = static_cast<TrainningTypeBaseView&>(panel);
        auto yes = [=, &view, part = view.part(), shown = std::weak_ptr(view.whileShown.life())] {
            // The view is held by reference, so its life has to be tested before part() touches
            // it.
            if (shown.expired() || (scope == Scope::Part && part != view.part())) return;
            sure(view);
        };
        CommonTools::TwoBtnTip(u"提示"_s, question, u"确定"_s, u"取消"_s, yes);
    };
    return button;
}

ButtonPress spread(const char* path) {
    return {QString::fromLatin1(path), [](BasePanel& view) {
                sendCommand(PanelEvents::PANEL_GAMEITEM_OPEN, static_cast<DevicePanel&>(view).device);
            }};
}
