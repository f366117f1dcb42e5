#include "net/link/statuscodes.h"

#include "core/events.h"
#include "core/gamecontrol.h"
#include "core/overlays/dialogs.h"
#include "net/link/netsockethelper.h"
#include "net/link/operatorlink.h"

// Sends the request again: at once, or a second later when the server keeps asking for that.
static void sendAgain(const std::shared_ptr<TcpRequest>& request) {
    static double last = -1;
    double now = Frames::instance().time();
    const float pause = now - last < 1 ? 1 : 0;
    last = now + pause;
    GlobalFunction::GTimer.SetTimeout([request](auto) { request->Send(); }, pause);
}

bool DealWithTCPCode(quint16 code, quint16 protocol, quint16 tcpIndex) {
    if (code == 0 || code == Error::AnsweredHere) return true;
    Logger::LogError(format(u"DealWithTCPCode protocol:{0},code:{1},{2}", protocol, code,
                            QString::number(code, 2).rightJustified(16, u'0')));

    Error::TCP_CODE_STATE state = Error::NORMAL;
    std::function<void()> action = [] {};
    if (code & Error::SendAgain) {
        // Taken now: the reply settles the request, so it would be gone when the operator presses the button.
        auto request = NetSocketHelper::GetInstance().GetCacheRequestAndRemove(protocol, tcpIndex);
        state = Error::REPEAT_SEND;
        if (request) action = [request] { sendAgain(request); };
    } else if (code & Error::LogIn) {
        state = Error::RELOGIN;
        action = LogInAgain;
    } else if (code & Error::Quit) {
        state = Error::QUIT_APP;
        action = [] { GameControl::Instance().AppQuit(); };
    }

    if (code & Error::ShowDialog) {
        auto dialog = TipPanelParam::Get();
        dialog->Init(u"错误"_s, Error::GetTcpErrorCodeString(state, code & Error::MessageNumber), u"确定"_s,
                     action);
        if (state == Error::REPEAT_SEND) dialog->OnLeave = action;  // only the dialog has the request now
        sendCommand(PanelEvents::PANEL_TIP_OPEN, dialog);
    } else {
        action();
    }
    return false;
}

void LogInAgain() {
    // What the open dialog asks belongs to the screens that close now.
    if (CommonTools::isDialogOpen()) sendCommand(PanelEvents::PANEL_TIP_CLOSE);
    sendCommand(PanelEvents::PANEL_CONTROLCOMMON_CLOSE);
    operatorLink.clearAway();
    sendCommand(PanelEvents::PANEL_LOGIN_VIEW_OPEN);
    PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::CHECK_UPDATE_COMPLETE, 0);
}
