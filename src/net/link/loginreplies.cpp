#include "net/link/loginreplies.h"

#include "core/events.h"
#include "core/overlays/dialogs.h"
#include "net/innernetbridge.h"
#include "net/link/clientserverproxy.h"
#include "net/link/netsockethelper.h"
#include "net/link/operatorlink.h"
#include "net/link/statuscodes.h"
#include "net/messages/account.h"

void LoginReplies::listen() {
    InnerNetBridge::Instance().Regist({
        {cmd_login_scuess, {this, &LoginReplies::OnLogonScuess}},
        {cmd_login_fialed, {this, &LoginReplies::OnLogonFailed}},
        {cmd_logoned_squeeze, {this, &LoginReplies::OnLogonSqueeze}},
        {cmd_msg_sent, {this, &LoginReplies::OnServerMsg}},
    });
    PanelEventsCenter::sNotifier.Regist(PanelEvents::PANEL_LOGIN_VIEW_OPEN,
                                        {this, &LoginReplies::OnLoginScreen});
}

void LoginReplies::OnLogonScuess(const Resp& reply) {
    auto* model = reply.as<Model_cmd_login_scuess>();
    if (!model || NetSocketHelper::GetInstance().isOutdated(reply)) return;
    operatorLink.Init(*model);
    ClientServerProxy::Current().LoginSuccess(model->userid);
    sendCommand(PanelEvents::LOGIN_SUCCESS, reply);
    NetSocketHelper::GetInstance().OnLoggedIn();
}

// Forgets the password, or the link would log in with it again and again.
static void tellAndLeave(const QString& text) {
    operatorLink.ForgetPassword();
    auto param = TipPanelParam::Get();
    param->Init(u"提示"_s, text, u"确认"_s, LogInAgain);
    param->OnLeave = LogInAgain;
    sendCommand(PanelEvents::PANEL_TIP_OPEN, param);
}

void LoginReplies::OnLogonFailed(const Resp& reply) {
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
    auto& link = NetSocketHelper::GetInstance();
    if (link.awaits(cmd_updateuserpwd_req))  // its answer may have been lost with the link
        text += u"\n修改密码时网络中断，新密码可能已经生效。"_s;
    if (link.isOwnLogin(reply))
        tellAndLeave(text);
    else
        CommonTools::tell(text);
    sendCommand(PanelEvents::LOGIN_FAILED, reply);
}

// Somebody logged in with this account on another tablet.
void LoginReplies::OnLogonSqueeze(const Resp&) {
    if (!operatorLink.hasNobody()) tellAndLeave(u"账号在另一台设备上登录已被挤下线"_s);
}

void LoginReplies::OnServerMsg(const Model_cmd_msg_sent& message) {
    if (!operatorLink.hasNobody()) CommonTools::OneBtnTip(u"提示"_s, message.msg, u"确定"_s);
}

// Every way out of the operator's screens leads here.
void LoginReplies::OnLoginScreen(const EventArguments&) {
    operatorLink.ForgetPassword();
    // A waiting change of the password would go out after the operator's next login. The password that he has
    // just given the link would then be wrong.
    NetSocketHelper::GetInstance().forget(cmd_updateuserpwd_req);
}
