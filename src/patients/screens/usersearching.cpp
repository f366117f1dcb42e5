// A patient whom the server knows already is bound with a code that goes to their phone. The form stays open
// below these panels, and hears the answers to the search.

#include "console/phonecode.h"
#include "core/ui/panel.h"
#include "net/awaited.h"
#include "net/innernetbridge.h"
#include "net/messages/patients.h"
#include "patients/screens/patientfile.h"

namespace {

class SearchResultView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnClose() {
        Close();
        sendCommand(PanelEvents::PANEL_USERADDPARAME_OPEN);  // empty again
    }
};

class UserSearchingView : public SearchResultView {
public:
    using SearchResultView::SearchResultView;

    void Init() override {
        m_code.attach(child<Text>("Bg/AgainSendBt"));
        mCodeIpt.onEdit([this](const QString& text) { showCode(text); });
    }

    void OnShow() override {
        const QString& phone = found().phone;
        m_awaited.clear();
        m_code.endCountdown();
        m_code.sentTo(phone);
        phoneChangeTx.setMarkup(
            format(u"我们已将手机号“<color=#0F76FC>{0}****{1}</color>”发送4位数验证码，请将验证码填写在下方",
                   phone.left(3), phone.mid(7)));
        clearCode();
        mCodeIpt.takeFocus();
    }

    void OnSendAgain() {
        if (m_code.ask(found().phone)) SendRequest<REQ_cmd_peoplesome_req>(found().phone, found().name);
    }

    void OnConfirm() {
        if (m_code.accepts(found().phone, mCodeIpt.text()))
            return m_awaited.send(
                NewRequest<REQ_cmd_peoplesomebind_req>(found().pid, mCodeIpt.text(), found().codeId));
        CommonTools::tell(u"验证码错误"_s);
        clearCode();
    }

    void OnBound(const Resp& reply) {
        if (!m_awaited.isAnswer(reply)) return;
        tellSuccess(u"验证码正确，用户添加绑定成功"_s,
                    {PanelEvents::PANEL_USERSEARCHING_CLOSE, PanelEvents::PANEL_USERADDPARAME_CLOSE,
                     PanelEvents::PANEL_USERMAIN_REFRESH});
    }

    void OnRefused(const Resp& reply) {
        if (m_awaited.isAnswer(reply)) CommonTools::tell(u"验证码错误"_s);
    }

private:
    const UserSearchViewMod& found() const { return *params<UserSearchViewMod>(); }

    void clearCode() {
        mCodeIpt.setText({});
        showCode({});
    }

    void showCode(const QString& text) {
        for (int i = 0; i < PhoneCode::length; ++i) mCodeTxs[i].setText(text.mid(i, 1));
    }

    PhoneCode m_code{PhoneCode::Server};
    Awaited m_awaited;
    Child<Text> phoneChangeTx{this, "Bg/phoneChangeTx"};
    Child<InputField> mCodeIpt{this, "Bg/InputField"};
    Children<Text, PhoneCode::length> mCodeTxs{this, "Bg/codeTxs/code{0}"};
};

}  // namespace

const Screen UserSearchingScreen = {
    .logic = E_LogicName::UserSearchingLogic,
    .panel = UI_PANEL_NAME::PANEL_USERSEARCHING_VIEW,
    .prefab = "UI/UserManager/SearchingPanel"_L1,
    .open = PanelEvents::PANEL_USERSEARCHING_OPEN,
    .close = PanelEvents::PANEL_USERSEARCHING_CLOSE,
    .takes = takes<UserSearchViewMod>,
    .hears = {hears(cmd_peoplesomebind_suc, &UserSearchingView::OnBound),
              hears(cmd_peoplesomebind_err, &UserSearchingView::OnRefused)},
    .buttons = {press("Bg/CloseBt", &SearchResultView::OnClose),
                press("Bg/AgainSendBt", &UserSearchingView::OnSendAgain),
                press("Bg/ConfirmBt", &UserSearchingView::OnConfirm)},
    .newView = newView<UserSearchingView>,
};

const Screen UserNoSearchingScreen = {
    .logic = E_LogicName::UserNoSearchingLogic,
    .panel = UI_PANEL_NAME::PANEL_USERNOSEARCHING_VIEW,
    .prefab = "UI/UserManager/NoSearchingPanel"_L1,
    .open = PanelEvents::PANEL_USERNOSEARCHING_OPEN,
    .close = PanelEvents::PANEL_USERNOSEARCHING_CLOSE,
    .buttons = {press("Bg/CloseBt", &SearchResultView::OnClose), press("Bg/ConfirmBt", &BasePanel::Close)},
    .newView = newView<SearchResultView>,
};
