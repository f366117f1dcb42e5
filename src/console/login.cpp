#include "console/login.h"

#include "console/connecting.h"
#include "console/savedlogins.h"
#include "console/shell.h"
#include "core/deviceserver.h"
#include "core/gamecontrol.h"
#include "core/gametool.h"
#include "core/overlays/dialogs.h"
#include "core/ui/panelmanager.h"
#include "core/versionconfig.h"
#include "device/subgamedatamanager.h"
#include "net/ask.h"
#include "net/innernetbridge.h"
#include "net/link/clientserverproxy.h"
#include "net/link/operatorlink.h"
#include "net/link/pendingrequests.h"
#include "net/messages/account.h"
#include "patients/usermanager.h"
#include "platform/native.h"

namespace {

class LoginView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void Init() override {
        mLogins.GetLocalLoginInfo();
        if (!mLogins.loginInfos.isEmpty()) fill(mLogins.loginInfos.last());
        SetAccountDropdown();
    }
    void InitEvent() override {
        AccountDropdown.onChoose([this](int index) { OnAccountDropdownChanged(index); });
        AccountInput.onEndEdit([this](const QString&) { emptyRemembered(); });
        PasswordInput.onEdit([this](const QString& password) {
            if (!password.contains(m_remembered.password))
                m_remembered.password.clear();  // a typed password stays when the account changes
        });
        RememberPassword.onToggle([this](bool isOn) {
            emptyRemembered();  // the operator may still be typing the account
            RememberPassword.setOn(isOn);
        });
    }
    void OnShow() override {
        endAttempt();
        CheckAndOpenHotspotSettings();
    }
    void OnHide() override { endAttempt(); }

    // The update check is over: requests can be answered from now on.
    void OnComplete(const EventArguments& arguments) {
        auto* value = arguments.param.as<const IntValue>();
        if (value && *value == 0) ClientServerProxy::Init(Handler<void()>(this, &LoginView::OnActive));
    }
    void OnActive() {
        msk.setActive(false);
        OnUpdateVersion({});
    }
    void OnUpdateVersion(const EventArguments&) {
        VersionText.setText(u"Res V:"_s + VersionCtr::GetAPKVersion());
    }

    void OnBeginButton() {
        mConnectFailedTimes = 0;
        if (!DeviceServer::current->IsStart()) DeviceServer::current->StartServer();
        TryConnectAgain();
    }
    void OnMissPasswordBt() {
        Close();
        sendCommand(PanelEvents::PANEL_PASSWORD_VIEW_OPEN);
    }
    void OnRegisterBt() {
        Close();
        sendCommand(PanelEvents::PANEL_REGISTER_VIEW_OPEN);
    }

    // The link also logs in by itself. This screen ignores that.
    void OnLogonScuess(const EventArguments&) {
        if (m_attempt != LoggingIn) return;
        m_attempt = Entering;
        ClearPreLoginInfo();
        SendRequest<REQ_cmd_gameinfo_req>();
        awaitAnswer();
    }
    void OnLogonFialed(const EventArguments&) { endAttempt(); }
    // Established, and without a caller: the link itself tells the operator (LoginReplies)
    void OnLogonSqueeze() { CommonTools::tell(u"账号在另一台设备上登录已被挤下线"_s); }
    void OnInitBluetoothFail() { GameControl::Instance().AppQuit(); }
    void ClearPreLoginInfo() { preLoginInfo.reset(); }

    void OnGetGameTypeGameInfoOver(const Resp& reply) {
        if (!goesOnWith(reply)) return;
        auto* model = reply.as<Model_cmd_gameinfo_over>();  // none when the server only sent an error
        if (model && model->totalnum != 0 && !model->itemList.isEmpty()) {
            SubGameDataManager::Instance().AddGameInfo(*model);
        } else if (model) {
            Logger::LogError(format(u"错误，OnGetGameTypeGameInfoOver.totalnum:{0},model.itemList.Count:{1}",
                                    model->totalnum, model->itemList.size()));
            CommonTools::tell(u"服务器数据异常，请重新登陆"_s, [] { GameControl::Instance().AppQuit(); });
        }
        start(whileShown, enter());
    }
    void OnReceivePrintArgSuccess(const Model_cmd_userprintarg_suc& settings) {
        UserManager::ChangePrintShowSuggest(settings.isSuggest);
        UserManager::ChangePrintRefValueLeft(settings.printref);
        UserManager::ChangePrintFontSize(settings.printfontsize);
    }

private:
    // An operator whose print settings the server refuses gets the defaults, not the last operator's.
    Routine enter() {
        awaitAnswer();
        Model_cmd_userprintarg_suc defaults;
        defaults.set(UserManager::UserId, 1, 1, 15);
        OnReceivePrintArgSuccess(defaults);
        Resp reply = co_await ask(NewRequest<REQ_cmd_userprintarg_req>());
        if (!goesOnWith(reply)) co_return;
        UIPanelManager::DestroyPanel(this);
        sendCommand(PanelEvents::PANEL_CONTROLCOMMON_OPEN, ControlCommonParame{CONTROL_ENUM::UserManager});
    }

    // Does this reply bring the running attempt further? Not one that will come again, nor one that demands a
    // new login.
    bool goesOnWith(const Resp& reply) {
        if (m_attempt != Entering || reply.Code & Error::SendAgain) return false;
        if (reply.Code & (Error::LogIn | Error::Quit)) endAttempt();
        return m_attempt == Entering;
    }

    void fill(const LoginInfo& login) {
        m_remembered = login.isRememberPassword ? login : LoginInfo();
        AccountInput.setText(login.account);
        PasswordInput.setText(m_remembered.password);
        RememberPassword.setOn(login.isRememberPassword);
    }
    // A remembered password and its tick belong to one account alone, and go when another one is typed.
    void emptyRemembered() {
        if (AccountInput.text().trimmed() == m_remembered.account) return;
        const LoginInfo left = std::exchange(m_remembered, {});
        if (!left.isRememberPassword) return;
        if (!left.password.isEmpty()) PasswordInput.setText({});
        RememberPassword.setOn(false);
    }

    void SetAccountDropdown() {
        QStringList accounts;
        for (const LoginInfo& login : mLogins.loginInfos)
            if (!login.account.isEmpty()) accounts.prepend(login.account);
        AccountDropdown.setOptions(accounts);
        AccountDropdown.setIndex(0);
    }

    void OnAccountDropdownChanged(int index) {
        LoginInfo chosen = *mLogins.GetLoginInfoByAccount(AccountDropdown.options()[index]);
        mLogins.UpdateLoginInfos(chosen);  // the file is written at the next login
        SetAccountDropdown();
        fill(chosen);
    }

    void TryConnectAgain() {
        if (!mIsOpen) return;           // a login came through after all, but its dialog stayed open
        operatorLink.ForgetPassword();  // or the link may log in the operator of an earlier attempt
        whileShown.endLife();           // or a late answer to that attempt may open the shell
        m_attempt = LoggingIn;
        LoginButton.setInteractable(false);
        connectThen({this, &LoginView::OnConnectSuccess}, {this, &LoginView::OnConnectFailed});
    }
    void endAttempt() {
        m_attempt = None;
        ClearPreLoginInfo();
        LoginButton.setInteractable(true);
    }

    void OnConnectSuccess() {
        if (m_attempt != LoggingIn) return;
        QString account = AccountInput.text(), password = PasswordInput.text();
        if (account.trimmed().isEmpty() || password.trimmed().isEmpty()) {
            endAttempt();
            CommonTools::tell(u"请正确输入账号或者密码"_s);
            return;
        }
        preLoginInfo.emplace().set(RememberPassword.isOn(), account, password);
        mLogins.UpdateLoginInfos(*preLoginInfo);
        mLogins.SetLocalLoginInfo();
        SendRequest<REQ_cmd_login_req>(account, password, Tool::GetDeviceInfo());
        awaitAnswer();
    }

    void OnConnectFailed() {
        if (m_attempt != LoggingIn) return;
        endAttempt();
        Logger::Log(format(u"OnConnectFailed mConnectFailedTimes:{0}", ++mConnectFailedTimes));
        if (mConnectFailedTimes == 1) offerAnotherAttempt();
    }

    // Each answer on the way to the shell has its own time. If the button came back while the server still
    // answers, another press would begin the login anew.
    void awaitAnswer() { GameControl::Instance().UIStartCoroutine(u"LOGIN"_s, followLogin(), whileShown); }

    // Nobody else waits for the answer to the login itself. The link repeats the requests after it.
    Routine followLogin() {
        AServer& server = ClientServerProxy::Current();
        const double until = Frames::instance().time() + PendingRequests::REQ_ERRO_OVER_TIME;
        while (!LoginButton.interactable() && server.isConnect() && Frames::instance().time() < until)
            co_await nextFrame();
        LoginButton.setInteractable(true);
        if (m_attempt != LoggingIn) co_return;
        endAttempt();
        if (server.isConnect()) server.connectAnew();  // or the next attempt would use the silent link
        offerAnotherAttempt();
    }

    void offerAnotherAttempt() { tellOfNetwork(Handler<void()>(this, &LoginView::TryConnectAgain)); }

    static void CheckAndOpenHotspotSettings() {
        if (!Tablet::instance().operatingSystem().startsWith(u"Android"_s)) return;
        CommonTools::TwoBtnTip(u"<b>提示</b>"_s,
                               u"如果使用热点模式，请确认热点是否已打开，如果使用wifi模式，请关闭热点！"_s,
                               u"忽略"_s, u"去设置"_s, CommonTools::justClose, OpenHotspotSettings);
    }

    Child<InputField> AccountInput{this, "AccountInput"};
    Child<InputField> PasswordInput{this, "PasswordInput"};
    Child<Button> LoginButton{this, "LoginBt"};
    Child<Dropdown> AccountDropdown{this, "AccountDropdown"};
    Child<Toggle> RememberPassword{this, "RememberPasswordTg"};
    Child<Text> VersionText{this, "VersionText"};
    Child<> msk{this, "msk"};

    SavedLogins mLogins;
    LoginInfo m_remembered;                 // the remembered login; no password once another is typed
    std::optional<LoginInfo> preLoginInfo;  // of the running attempt
    // From the press of the button to the server's answer, and from there to the shell.
    enum { None, LoggingIn, Entering } m_attempt = None;
    int mConnectFailedTimes = 0;  // since the press
};

}  // namespace

const Screen LoginScreen = {
    .logic = E_LogicName::LoginLogic,
    .panel = UI_PANEL_NAME::PANEL_LOGIN_VIEW,
    .prefab = "UI/Login/AccountPanel"_L1,
    .open = PanelEvents::PANEL_LOGIN_VIEW_OPEN,
    .close = PanelEvents::PANEL_LOGIN_VIEW_CLOSE,
    .closeDestroys = true,
    .hears = {hears(PanelEvents::CHECK_UPDATE_COMPLETE, &LoginView::OnComplete),
              hears(PanelEvents::UPDATE_LOCAL_VERSION, &LoginView::OnUpdateVersion),
              hears(PanelEvents::LOGIN_SUCCESS, &LoginView::OnLogonScuess),
              hears(PanelEvents::LOGIN_FAILED, &LoginView::OnLogonFialed),
              hears(cmd_gameinfo_over, &LoginView::OnGetGameTypeGameInfoOver),
              hears(cmd_userprintarg_suc, &LoginView::OnReceivePrintArgSuccess)},
    .buttons = {press("LoginBt", &LoginView::OnBeginButton),
                press("MissPasswordBt", &LoginView::OnMissPasswordBt),
                press("RegisterBt", &LoginView::OnRegisterBt)},
    .newView = newView<LoginView>,
};
