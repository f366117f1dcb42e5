// Adds a patient of another clinic to this one, with a code that goes to the patient's phone. The patient
// form stays open below these panels.

#include "console/phonecode.h"
#include "core/ui/panel.h"
#include "core/ui/saving.h"
#include "net/ask.h"
#include "net/messages/patients.h"
#include "patients/patientdialogs.h"
#include "patients/screens/patientfile.h"

namespace {

// Serves both the first search and a repeated one. Nothing opens if the operator has moved on
// since the press, or if the reply is neither a found patient nor cmd_peoplesome_err.
void openResult(const Resp& reply, const Intent& press) {
    if (!press.holds()) return;
    if (auto* found = reply.as<Model_cmd_peoplesome_suc>())
        sendCommand(PanelEvents::PANEL_USERSEARCHING_OPEN,
                    UserSearchViewMod{found->pid, found->codeId, found->phone, found->name});
    else if (reply.is(cmd_peoplesome_err))
        sendCommand(PanelEvents::PANEL_USERNOSEARCHING_OPEN);
}

// The base of both result panels; the panel for a failed search uses it as it is.
class SearchResultView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnClose() {
        Close();
        sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN);  // empty again
    }
};

// Takes the code and binds the found patient to this clinic. The patient, the phone and the codeId
// live in params, where renewCode can replace the codeId; bind sends the code together with that
// id, so the two must belong to the same message.
class UserSearchingView : public SearchResultView {
public:
    using SearchResultView::SearchResultView;

    void Init() override {
        m_code.attach(child<Text>("Bg/AgainSendBt"));
        // One input field takes the typing, while separate texts show one character each.
        mCodeIpt.onEdit([this](const QString& text) { showCode(text); });
    }

    void OnShow() override {
        const QString& phone = found().phone;
        // The view is used again for other patients, so a countdown left from the last one has to
        // end before the new phone is noted.
        m_code.endCountdown();
        m_code.sentTo(phone);
        // Hides the fifth to seventh digits and the fourth behind the stars: an 11-digit number
        // shows its first three and last four digits.
        const QString number = format(u"<color=#0F76FC>{0}****{1}</color>", phone.left(3), phone.mid(7));
        phoneChangeTx.setMarkup(format(PhoneCode::sendsMessages()
                                           ? u"我们已将手机号“{0}”发送4位数验证码，请将验证码填写在下方"
                                           : u"已找到手机号为“{0}”的用户，请将本门诊设置的验证码填写在下方",
                                       number));
        clearCode();
        mCodeIpt.takeFocus();
    }

    void OnSendAgain() {
        if (m_code.ask(found().phone)) start(whileShown, renewCode());
    }

    void OnConfirm() {
        // A code that m_code refuses is cleared here without asking the server. One that it
        // accepts can still be refused in the reply to bind.
        if (!m_code.accepts(found().phone, mCodeIpt.text())) {
            CommonTools::tell(u"验证码错误"_s);
            return clearCode();
        }
        // The binding belongs to the view and the cover to whileShown, so hiding the panel ends
        // the cover and not the handling of the reply.
        auto binding = start(*this, bind(found(), mCodeIpt.text()));
        start(whileShown, coverWhile(m_saving, binding));
    }

private:
    UserSearchViewMod& found() const { return *params<UserSearchViewMod>(); }

    // The new code counts, even when the operator has begun to type it before the reply arrives.
    Routine renewCode() {
        const Intent press;
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_peoplesome_req>(found().phone, found().name));
        Resp reply = co_await answer;
        // Without an answer there is no new code to wait for, so the countdown stops early.
        if (!reply.model) m_code.endCountdown();
        // If the operator has gone on typing, just the id is exchanged and the typed text stays.
        // Otherwise openResult sends the open command with the new data.
        if (auto* again = reply.as<Model_cmd_peoplesome_suc>(); again && !press.holds())
            found().codeId = again->codeId;
        else
            openResult(reply, press);
    }

    // Patient and code are copies, because params and the input can change during the wait.
    Routine bind(UserSearchViewMod patient, QString code) {
        const Intent press;
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_peoplesomebind_req>(patient.pid, code, patient.codeId));
        Resp reply = co_await answer;
        // Success closes this panel and the patient form below it and refreshes the patient list.
        // A wrong code leaves both open for another try.
        if (reply.is(cmd_peoplesomebind_suc))
            start(*this, tell({.text = u"验证码正确，用户添加绑定成功"_s,
                               .closes = {PanelEvents::PANEL_USERSEARCHING_CLOSE,
                                          PanelEvents::PANEL_USERADDPARAME_CLOSE},
                               .refreshes = {PanelEvents::PANEL_USERMAIN_REFRESH}},
                              press, patient.name));
        else if (reply.is(cmd_peoplesomebind_err))
            start(*this, tell({.text = u"验证码错误"_s}, press, patient.name));
        else
            start(*this, tellRefusal(reply, press, patient.name));
    }

    void clearCode() {
        mCodeIpt.setText({});
        showCode({});
    }

    void showCode(const QString& text) {
        // mid gives an empty string past the end, which also clears texts after a deletion: with
        // 12 typed, the first two show 1 and 2 and the rest are empty.
        for (int i = 0; i < PhoneCode::length; ++i) mCodeTxs[i].setText(text.mid(i, 1));
    }

    PhoneCode m_code{PhoneCode::Server};
    Child<> m_saving{this, "Bg/Saving"};
    Child<Text> phoneChangeTx{this, "Bg/phoneChangeTx"};
    Child<InputField> mCodeIpt{this, "Bg/InputField"};
    Children<Text, PhoneCode::length> mCodeTxs{this, "Bg/codeTxs/code{0}"};
};

}  // namespace

// Takes its strings by value, as they have to outlive the caller's while the routine waits.
Routine searchPatient(QString phone, QString name) {
    const Intent press;
    Answer<Resp> answer = ask(NewRequest<REQ_cmd_peoplesome_req>(phone, name));
    Resp reply = co_await answer;
    openResult(reply, press);
}

const Screen UserSearchingScreen = {
    .logic = E_LogicName::UserSearchingLogic,
    .panel = UI_PANEL_NAME::PANEL_USERSEARCHING_VIEW,
    .prefab = "UI/UserManager/SearchingPanel"_L1,
    .open = PanelEvents::PANEL_USERSEARCHING_OPEN,
    .close = PanelEvents::PANEL_USERSEARCHING_CLOSE,
    .takes = takes<UserSearchViewMod>,
    .buttons = {press("Bg/CloseBt", &SearchResultView::OnClose),
                press("Bg/AgainSendBt", &UserSearchingView::OnSendAgain),
                press("Bg/ConfirmBt", &UserSearchingView::OnConfirm)},
    .newView = newView<UserSearchingView>,
};

// The two buttons differ: CloseBt also sends the open command of the patient form, which empties
// it, while ConfirmBt closes just this panel and leaves the form's inputs for a correction.
const Screen UserNoSearchingScreen = {
    .logic = E_LogicName::UserNoSearchingLogic,
    .panel = UI_PANEL_NAME::PANEL_USERNOSEARCHING_VIEW,
    .prefab = "UI/UserManager/NoSearchingPanel"_L1,
    .open = PanelEvents::PANEL_USERNOSEARCHING_OPEN,
    .close = PanelEvents::PANEL_USERNOSEARCHING_CLOSE,
    .buttons = {press("Bg/CloseBt", &SearchResultView::OnClose), press("Bg/ConfirmBt", &BasePanel::Close)},
    .newView = newView<SearchResultView>,
};
