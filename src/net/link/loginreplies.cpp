// What the message pump does itself when the clinic server speaks of the operator's login.

#include "core/commontools.h"
#include "core/events.h"
#include "net/innernetbridge.h"
#include "net/link/clientserverproxy.h"
#include "net/link/netsockethelper.h"
#include "net/link/operatorlink.h"
#include "net/link/sockethelper.h"
#include "net/link/statuscodes.h"

void SocketHelper::listenToLogins() {
    InnerNetBridge::Instance().Regist({
        {cmd_login_scuess, {this, &SocketHelper::OnLogonScuess}},
        {cmd_login_fialed, {this, &SocketHelper::OnLogonFailed}},
        {cmd_logoned_squeeze, {this, &SocketHelper::OnLogonSqueeze}},
        {cmd_msg_sent, {this, &SocketHelper::OnServerMsg}},
    });
    PanelEventsCenter::sNotifier.Regist(PanelEvents::PANEL_LOGIN_VIEW_OPEN,
                                        {this, &SocketHelper::OnLoginScreen});
}

void SocketHelper::OnLogonScuess(const Resp& reply) {
    auto* model = reply.as<Model_cmd_login_scuess>();
    if (!model || NetSocketHelper::GetInstance().isOutdated(reply)) return;
    operatorLink.Init(*model);
    ClientServerProxy::Current().LoginSuccess(model->userid);
    sendCommand(PanelEvents::LOGIN_SUCCESS, reply);
    NetSocketHelper::GetInstance().DealCacheRequest();
}

void SocketHelper::OnLogonFailed(const Resp& reply) {
    if (NetSocketHelper::GetInstance().isOutdated(reply)) return;
    auto* model = reply.as<Model_cmd_login_fialed>();
    QString text = model ? model->szDescribe : QString();
    bool isNumber;
    int number = text.toInt(&isNumber);
    if (isNumber)
        text = number == 1 ? u"您的帐号不存在，请查证后再次尝试登录！"_s
                           : u"您的密码输入有误，请查证后再次尝试登录！"_s;
    else if (text.trimmed().isEmpty())
        text = u"登陆异常，请确认输入的登陆信息是否正确"_s;
    CommonTools::OneBtnTip(u"提示"_s, text, u"确认"_s);
    sendCommand(PanelEvents::LOGIN_FAILED, reply);
}

// Somebody logged in with this account on another tablet. Logging in again by itself would push him off, and
// his tablet this one.
void SocketHelper::OnLogonSqueeze(const Resp&) {
    operatorLink.ForgetPassword();
    auto param = TipPanelParam::Get();
    param->Init(u"提示"_s, u"账号在另一台设备上登录已被挤下线"_s, u"确认"_s, LogInAgain);
    param->OnLeave = LogInAgain;
    sendCommand(PanelEvents::PANEL_TIP_OPEN, param);
}

void SocketHelper::OnServerMsg(const Model_cmd_msg_sent& message) {
    CommonTools::OneBtnTip(u"提示"_s, message.msg, u"确定"_s);
}

// Every way out of the operator's screens leads here.
void SocketHelper::OnLoginScreen(const EventArguments&) { operatorLink.ForgetPassword(); }
