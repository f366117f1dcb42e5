#include "net/error.h"

#include "core/commontools.h"
#include "core/events.h"
#include "core/gamecontrol.h"
#include "core/panelmanager.h"
#include "net/netsockethelper.h"

QString Error::GetErrorContent(int code) {
    switch (code) {
        case 10104: return u"当前服务不支持"_s;
        case 10105: return u"没有权限,未通过服务端校验"_s;
        default: return format(u"错误，错误码{0}", code);
    }
}

QString Error::GetTcpErrorCodeString(TCP_CODE_STATE state, quint16 errorCode) {
    static const char* const names[] = {"NOME", "NORMAL", "REPEAT_SEND", "RELOGIN", "QUIT_APP"};
    if (state == NORMAL && errorCode == 21) return u"手机号码未注册"_s;
    return format(u"网络异常{0},{1}", names[state], errorCode);
}

// At once, but a server that keeps asking for it gets one a second.
static void sendAgain(const std::shared_ptr<TcpRequest>& request) {
    static double last = -1;
    double now = Frames::instance().time();
    const float pause = now - last < 1 ? 1 : 0;
    last = now + pause;
    GlobalFunction::GTimer.SetTimeout([request](auto) { request->Send(); }, pause);
}

bool Error::DealWithTCPCode(quint16 code, quint16 protocol, quint16 tcpIndex) {
    if (code == 0 || code == AnsweredHere) return true;
    Logger::LogError(format(u"DealWithTCPCode protocol:{0},code:{1},{2}", protocol, code,
                            QString::number(code, 2).rightJustified(16, u'0')));

    TCP_CODE_STATE state = NORMAL;
    std::function<void()> action = [] {};
    if (code & SendAgain) {
        // Taken now: the reply settles it before anybody presses a button.
        auto request = NetSocketHelper::GetInstance().GetCacheRequestAndRemove(protocol, tcpIndex);
        state = REPEAT_SEND;
        if (request) action = [request] { sendAgain(request); };
    } else if (code & LogIn) {
        state = RELOGIN;
        action = LogInAgain;
    } else if (code & Quit) {
        state = QUIT_APP;
        action = [] { GameControl::Instance().AppQuit(); };
    }

    if (code & ShowDialog)
        CommonTools::OneBtnTip(u"错误"_s, GetTcpErrorCodeString(state, code & MessageNumber), u"确定"_s,
                               action);
    else
        action();
    return false;
}

void Error::LogInAgain() {
    // What it asks belongs to the screens that close now.
    if (UIPanelManager::IsOpen(UI_PANEL_NAME::PANEL_TIP_VIEW)) sendCommand(PanelEvents::PANEL_TIP_CLOSE);
    sendCommand(PanelEvents::PANEL_CONTROLCOMMON_CLOSE);
    sendCommand(PanelEvents::PANEL_LOGIN_VIEW_OPEN);
    PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::CHECK_UPDATE_COMPLETE, 0);
}
