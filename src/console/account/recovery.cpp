// A forgotten password: a code confirms the account's phone number, and then a new password is set.

#include "console/account/accountscreens.h"
#include "console/connecting.h"
#include "console/form.h"
#include "core/logger.h"
#include "core/overlays/dialogs.h"
#include "net/messages/account.h"

namespace {

// First of three steps. The reply to the code request tells whose number it is; OnLastBt compares
// the typed code and hands that user id on to AgainPasswordView.
class PasswordView : public CodeFormView {
public:
    explicit PasswordView(const Screen& screen) : CodeFormView(screen, u"PasswordGo"_s) {}

    void OnFindCodeBt() { start(whileShown, findCode()); }

    void OnLastBt() {
        if (!checkPhone(TelephoneInput.text())) return;
        // The number may have been edited since the code was requested, and userid would then
        // belong to a different number.
        if (!m_code.isKnownFor(TelephoneInput.text())) return CommonTools::tell(u"请先获取验证码"_s);
        if (CodeInput.text().isEmpty()) return CommonTools::tell(u"验证码不能为空"_s);
        if (!checkCode(u"验证码错误"_s)) return;
        // This view stays open beneath the next step, so a code that has served is dropped before
        // moving on.
        m_code.forget();
        sendCommand(PanelEvents::PANEL_AGAINPASSWORD_VIEW_OPEN, UIntValue{userid});
    }

private:
    Routine findCode() {
        co_await untilConnected();
        // Tested after the wait, because the number may have been edited or a countdown begun in
        // the meantime. A press during the countdown ends here without a message.
        if (m_code.isCountingDown() || !checkPhone(TelephoneInput.text())) co_return;
        auto owner = co_await askForCode<REQ_cmd_telphonecode_req, Model_cmd_telphonecode_suc>();
        // Without an owner in the answer, userid keeps its earlier value.
        if (!owner) co_return;
        userid = *owner;
        if (userid != 0) co_return;
        // Id 0 stands for a number without an account. The code is forgotten so that OnLastBt
        // can't go on to set a password for user 0.
        m_code.forget();
        CommonTools::tell(u"手机号码未注册"_s);
    }

    quint32 userid = 0;  // whose number the code went to
};

class AgainPasswordView : public FormView {
public:
    using FormView::FormView;

    void OnShow() override {
        FormView::OnShow();
        Logger::Log(format(u"open.userid{0}", userid()));
    }

    void OnConfirmBt() {
        // The password is passed by value into the routine, so typing while it waits for the
        // connection doesn't alter what is sent.
        if (checkPassword(NewPasswordInput.text(), ConfirmPasswordInput.text()))
            submit(start(whileShown, setPassword(NewPasswordInput.text())));
    }

private:
    // Needs the UIntValue with which OnLastBt opens this screen; without one there is nothing to
    // dereference.
    quint32 userid() const { return *params<UIntValue>(); }

    Routine setPassword(QString password) {
        co_await untilConnected();
        auto request = NewRequest<REQ_cmd_changepwd_req>(password);
        // The password is the request's only other content given here, so the id from the first
        // step says whose it is.
        request->OperatorId = userid();
        Resp reply = co_await ask(request);
        if (reply.is(cmd_changepwd_suc)) leaveFor(PanelEvents::PANEL_SUCCSEPASSWORD_VIEW_OPEN);
    }

    Child<InputField> NewPasswordInput{this, "AgainPasswordGO/NewPasswordInput"};
    Child<InputField> ConfirmPasswordInput{this, "AgainPasswordGO/ConfirmPasswordInput"};
};

// The second step was opened on top of the first, so confirming here has to close that one as well
// before the login appears.
class SuccsePasswordView : public FormView {
public:
    using FormView::FormView;

    void OnConfirmBt() {
        sendCommand(PanelEvents::PANEL_PASSWORD_VIEW_CLOSE);  // the first step still stands below
        leaveFor(PanelEvents::PANEL_LOGIN_VIEW_OPEN);
    }
};

}  // namespace

const Screen PasswordScreen = {
    .logic = E_LogicName::PasswordLogic,
    .panel = UI_PANEL_NAME::PANEL_PASSWORD_VIEW,
    .prefab = "UI/Login/PasswordPanel"_L1,
    .open = PanelEvents::PANEL_PASSWORD_VIEW_OPEN,
    .close = PanelEvents::PANEL_PASSWORD_VIEW_CLOSE,
    .buttons = {leavesFor("TitleImg/BackBt", PanelEvents::PANEL_LOGIN_VIEW_OPEN),
                press("PasswordGo/FindCodeBt", &PasswordView::OnFindCodeBt),
                press("PasswordGo/LastBt", &PasswordView::OnLastBt)},
    .newView = newView<PasswordView>,
};

const Screen AgainPasswordScreen = {
    .logic = E_LogicName::AgainPasswordLogic,
    .panel = UI_PANEL_NAME::PANEL_AGAINPASSWORD_VIEW,
    .prefab = "UI/Login/AgainPasswordPanel"_L1,
    .open = PanelEvents::PANEL_AGAINPASSWORD_VIEW_OPEN,
    .close = PanelEvents::PANEL_AGAINPASSWORD_VIEW_CLOSE,
    .takes = takes<UIntValue>,
    .buttons = {leavesFor("TitleImg/BackBt", PanelEvents::PANEL_PASSWORD_VIEW_OPEN),
                press("AgainPasswordGO/ConfirmBt", &AgainPasswordView::OnConfirmBt)},
    .newView = newView<AgainPasswordView>,
};

// Back leads to the first step and not to the second, which could be opened only with a user id.
const Screen SuccsePasswordScreen = {
    .logic = E_LogicName::SuccsePasswordLogic,
    .panel = UI_PANEL_NAME::PANEL_SUCCSEPASSWORD_VIEW,
    .prefab = "UI/Login/SuccsePasswordPanel"_L1,
    .open = PanelEvents::PANEL_SUCCSEPASSWORD_VIEW_OPEN,
    .close = PanelEvents::PANEL_SUCCSEPASSWORD_VIEW_CLOSE,
    .buttons = {leavesFor("TitleImg/BackBt", PanelEvents::PANEL_PASSWORD_VIEW_OPEN),
                press("SuccsePasswordGO/ConfirmBt", &SuccsePasswordView::OnConfirmBt)},
    .newView = newView<SuccsePasswordView>,
};
