// A new account for an operator, whose phone number a code confirms.

#include <QRegularExpression>

#include "console/account/accountscreens.h"
#include "console/connecting.h"
#include "console/form.h"
#include "core/overlays/dialogs.h"
#include "net/innernetbridge.h"
#include "net/messages/account.h"

namespace {

// A letter and then 5 to 15 further characters make 6 to 16 in all: "abc12" fails with 5, "abc123"
// passes with 6. \A and \z tie the rule to the whole text, so a space or a line break at either
// end fails too.
bool followsAccountRule(const QString& account) {
    static const QRegularExpression rule(uR"(\A[a-zA-Z][a-zA-Z0-9!@#$%^&*_+,\-./:;<=]{5,15}\z)"_s);
    return rule.match(account).hasMatch();
}

class RegisterView : public CodeFormView {
public:
    explicit RegisterView(const Screen& screen) : CodeFormView(screen, u"RegisterGO"_s) {}

    void OnFindCodeBt() { start(whileShown, findCode()); }

    // The checks run one after another and the first that fails ends the press, so the operator
    // gets one message at a time. The request is filled before the routine starts and keeps these
    // values while it waits for a connection.
    void OnRegisterBt() {
        QString account = RegisterInput.text(), name = NickNameInput.text(), password = PasswordInput.text();
        if (account.isEmpty()) return CommonTools::tell(u"请输入账户名"_s);
        if (!followsAccountRule(account))
            return CommonTools::tell(u"请输入字母加数字组合的账户名,以字母开头，不少于6个字符"_s);
        if (name.isEmpty()) return CommonTools::tell(u"请输入昵称"_s);
        if (!checkPassword(password) || !checkCode()) return;
        auto request = NewRequest<REQ_cmd_register_req>(account, name, password, TelephoneInput.text());
        submit(start(whileShown, enrol(request)));
    }

    // Reached through the screen's hears list and not from enrol, which acts on success alone.
    // Whatever reason differs from phoneIsTaken is reported as a user name that exists already.
    void OnRegisterFailed(const Resp& reply) {
        constexpr quint32 phoneIsTaken = 1;
        if (!reply.isAccepted()) return;  // the link tells the operator why
        bool isPhone = reply.as<Model_cmd_register_err>()->szDescribe == phoneIsTaken;
        CommonTools::tell(isPhone ? u"手机号码已注册"_s : u"已存在该用户名"_s);
    }

private:
    Routine findCode() {
        co_await untilConnected();
        if (m_code.isCountingDown() || !checkPhone(TelephoneInput.text())) co_return;
        co_await askForCode<REQ_cmd_newtelphonecode_req, Model_cmd_newtelphonecode_suc>();
    }

    // The request is shared, so it lives on across both waits after OnRegisterBt has returned.
    Routine enrol(std::shared_ptr<TcpRequest> request) {
        co_await untilConnected();
        Resp reply = co_await ask(request);
        if (reply.is(cmd_register_suc)) OnRegisterScuess();
    }

    void OnRegisterScuess() {
        m_code.forget();
        Close();
        // Captures nothing of the view, which is already closed when the dialog runs it. It serves
        // both as the button's action and as OnLeave, so either way out of the dialog ends at the
        // login.
        auto toLogin = [] { sendCommand(PanelEvents::PANEL_LOGIN_VIEW_OPEN); };
        auto dialog = TipPanelParam::Get();
        dialog->Init(u"提示"_s, u"注册成功！！"_s, u"确认"_s, toLogin);
        dialog->OnLeave = toLogin;  // no screen stands below it
        sendCommand(PanelEvents::PANEL_TIP_OPEN, dialog);
    }

    Child<InputField> RegisterInput{this, "RegisterGO/RegisterInput"};
    Child<InputField> NickNameInput{this, "RegisterGO/NickNameInput"};
    Child<InputField> PasswordInput{this, "RegisterGO/PasswordInput"};
};

}  // namespace

const Screen RegisterScreen = {
    .logic = E_LogicName::RegisterLogic,
    .panel = UI_PANEL_NAME::PANEL_REGISTER_VIEW,
    .prefab = "UI/Login/RegisterPanel"_L1,
    .open = PanelEvents::PANEL_REGISTER_VIEW_OPEN,
    .close = PanelEvents::PANEL_REGISTER_VIEW_CLOSE,
    .hears = {hears(cmd_register_err, &RegisterView::OnRegisterFailed)},
    .buttons = {leavesFor("TitleImg/BackBt", PanelEvents::PANEL_LOGIN_VIEW_OPEN),
                press("RegisterGO/FindCodeBt", &RegisterView::OnFindCodeBt),
                press("RegisterGO/RegisterBt", &RegisterView::OnRegisterBt)},
    .newView = newView<RegisterView>,
};
