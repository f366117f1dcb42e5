// The operator changes his name, his avatar or his password.

#include "console/form.h"
#include "console/person/personscreens.h"
#include "core/logger.h"
#include "core/overlays/dialogs.h"
#include "core/sounds.h"
#include "core/ui/objecttool.h"
#include "net/messages/account.h"
#include "patients/usermanager.h"
#include "platform/intent.h"

// Ids count from 0 and the pictures from 1: id 0 gives touxiang_1 and id 9 gives touxiang_10. Ids
// such as -1 or 10 are logged and give an empty path.
QString PChangeHeadParame::GetHeadIcon(int index) {
    if (index >= 0 && index < count) return format(u"UI/Sprites/Head/touxiang_{0}", index + 1);
    Logger::LogError(format(u"index{0}", index));
    return {};
}

namespace {

class PChangeDataView : public FormView {
public:
    using FormView::FormView;

    // Fills both fields again at each showing, so text that was typed and not confirmed doesn't
    // survive. The clinic's name is for display: OnConfirmBt doesn't read it.
    void OnShow() override {
        UserNameInput.setText(newestName());
        HospitalNameInput.setText(UserManager::HospitalName);
    }

    void OnConfirmBt() {
        QString name = UserNameInput.text();
        // A blank name, or the one that already counts as newest, sends nothing. The trimming
        // serves the test alone; the name goes out as typed.
        if (!name.trimmed().isEmpty() && name != newestName()) submit(start(*this, change(name)));
    }

private:
    // A name in the operator's own change request goes before the stored one. With "A" stored and
    // a request for "B" found, the field shows "B", confirming "B" sends nothing, and confirming
    // "A" sends a request to go back.
    static QString newestName() {
        auto change = ownChange<REQ_cmd_updateusername_req>();
        return change ? change->Realname : UserManager::UserName;
    }

    // The name is a copy held by the coroutine, so edits made during the wait don't alter what is
    // stored afterwards.
    Routine change(QString name) {
        const Intent press;
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_updateusername_req>(name));
        Resp reply = co_await answer;
        if (!isGranted(reply, cmd_updateusername_suc)) co_return;
        // Must come before the command below: the shell answers UPDATENAME_PERSON by reading
        // UserManager::UserName again, and would otherwise show the old name.
        UserManager::ChangeUserName(name);
        sendCommand(PanelEvents::UPDATENAME_PERSON);
        // The name is already stored whether or not the press still holds; this decides just the
        // change of screen.
        if (press.holds()) leaveFor(PanelEvents::PANEL_PERSONMIAN_OPEN);
    }

    Child<InputField> UserNameInput{this, "PChangeDataGo/UserNameInput"};
    Child<InputField> HospitalNameInput{this, "PChangeDataGo/HospitalNameInput"};
};

// A grid of avatars with one mark. The mark is a single object that moves from picture to picture,
// and m_face remembers where it is until the choice is confirmed.
class PChangeHeadView : public FormView {
public:
    using FormView::FormView;

    void Init() override {
        // Loaded before the call of choose at the end of Init, which switches it on or off and
        // moves it.
        selectHeadObj = GameObjectTool::AddChild(Root, u"UI/PresonUI/selectHeadObj"_s);
        for (quint32 face = 0; face < heads.size(); ++face) {
            heads[face].setPicture(PChangeHeadParame::GetHeadIcon(static_cast<int>(face)));
            // Captures face by value, so that each button keeps its own id after the loop has
            // moved on.
            heads[face].as<Button>().onClick([this, face] {
                SourceManager::Instance().PlayButtonAudio();
                choose(face);
            });
        }
        choose(newestFace());
    }

    void OnConfirmBt() {
        if (m_face != newestFace()) submit(start(*this, change(m_face)));
    }

private:
    // As with the name, the face in a change request goes before the stored one, so confirming it
    // a second time sends nothing.
    static quint32 newestFace() {
        auto change = ownChange<REQ_cmd_updateuserface_req>();
        return change ? change->faceid : UserManager::Faceid;
    }

    // A face beyond the grid, such as 10, hides the mark but is still kept in m_face. Confirming
    // without a new choice then compares equal to newestFace and leaves that id alone. The type is
    // unsigned, so no test for negatives is needed.
    void choose(quint32 face) {
        m_face = face;
        selectHeadObj.setActive(face < heads.size());
        if (face < heads.size()) GameObjectTool::SetParentAndReset(selectHeadObj, heads[face]);
    }

    Routine change(quint32 face) {
        const Intent press;
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_updateuserface_req>(face));
        Resp reply = co_await answer;
        if (!isGranted(reply, cmd_updateuserface_suc)) co_return;
        // Stored before listeners are told, so one that reads UserManager::Faceid in response
        // finds the new id. The event carries the id as well.
        UserManager::ChangeFace(face);
        PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::CHANGE_HEAD, static_cast<qint32>(face));
        if (press.holds()) leaveFor(PanelEvents::PANEL_PERSONMIAN_OPEN);
    }

    Children<Image, PChangeHeadParame::count> heads{this, "ChangeHead/HeadGridGroup/head{0}", 1};
    SceneObject selectHeadObj;
    quint32 m_face = 0;  // the avatar that has the mark
};

// Changes the password after local checks of the old one and of the repetition. Unlike the name
// and the avatar, a change that is under way blocks the next one.
class PChangePasswordView : public FormView {
public:
    using FormView::FormView;

    void OnConfirmBt() {
        // A second change would go out with the password that the first one replaces, and be refused.
        if (m_change && m_change->running()) return CommonTools::tell(u"密码正在修改，请稍后。"_s);
        QString old = OriginalPasswordInput.text(), password = NewPasswordInput.text();
        // Tested against the password held here, so a typing error is answered without a request
        // to the server.
        if (old != UserManager::Password) return CommonTools::tell(u"原密码不正确"_s);
        if (!checkPassword(password, ConfirmPasswordInput.text())) return;
        // Kept in m_change as well as handed to submit: the next press looks there to see whether
        // this one is still running.
        m_change = start(*this, change(password, old));
        submit(m_change);
    }

private:
    // The new password comes first and the old one second, in the request too. Both are QString,
    // so the compiler wouldn't notice an exchange.
    Routine change(QString password, QString old) {
        constexpr quint32 oldOneIsWrong = 1;
        const Intent press;
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_updateuserpwd_req>(password, old));
        Resp reply = co_await answer;
        const bool isChanged = isGranted(reply, cmd_updateuserpwd_suc);
        // Stored before the next wait, because OnConfirmBt compares the old password with this
        // value. From here on the new one must be typed as the original.
        if (isChanged) UserManager::ChangePassword(password);
        co_await CommonTools::untilRead();
        // The pointer is null when the reply is of another type. Refusals with a different
        // szDescribe get no message from this coroutine.
        if (auto* refusal = reply.as<Model_cmd_updateuserpwd_err>();
            refusal && refusal->szDescribe == oldOneIsWrong)
            CommonTools::tell(u"原始密码错误"_s);
        if (!isChanged) co_return;
        // The operator has gone on to something else: he is told of the success, and his present
        // screen is left alone.
        if (!press.holds()) co_return CommonTools::tell(u"修改密码成功"_s);
        Close();
        // The person page opens from the dialog's callback. The callback captures nothing, so it
        // doesn't depend on the view closed just above.
        CommonTools::tell(u"修改密码成功"_s, [] { sendCommand(PanelEvents::PANEL_PERSONMIAN_OPEN); });
    }

    // Null until the first change, hence the test for null before running().
    std::shared_ptr<Run> m_change;
    Child<InputField> OriginalPasswordInput{this, "PChangePasswordGo/OriginalPasswordInput"};
    Child<InputField> NewPasswordInput{this, "PChangePasswordGo/NewPasswordInput"};
    Child<InputField> ConfirmPasswordInput{this, "PChangePasswordGo/ConfirmPasswordInput"};
};

}  // namespace

const Screen PChangeDataScreen = {
    .logic = E_LogicName::PChangeDataLogic,
    .panel = UI_PANEL_NAME::PANEL_PCHANGEDATA_VIEW,
    .prefab = "UI/PresonUI/PChangeDataPanel"_L1,
    .open = PanelEvents::PANEL_PCHANGEDATA_OPEN,
    .close = PanelEvents::PANEL_PCHANGEDATA_CLOSE,
    .buttons = {leavesFor("TitleImg/BackBt", PanelEvents::PANEL_PERSONMIAN_OPEN),
                press("PChangeDataGo/ConfirmBt", &PChangeDataView::OnConfirmBt)},
    .newView = newView<PChangeDataView>,
};

const Screen PChangeHeadScreen = {
    .logic = E_LogicName::PChangeHeadLogic,
    .panel = UI_PANEL_NAME::PANEL_PCHANGEHEAD_VIEW,
    .prefab = "UI/PresonUI/ChangeHeadPanel"_L1,
    .open = PanelEvents::PANEL_PCHANGEHEAD_OPEN,
    .close = PanelEvents::PANEL_PCHANGEHEAD_CLOSE,
    .buttons = {press("ChangeHead/CloseBt", &BasePanel::Close),
                press("ChangeHead/ConfirmBt", &PChangeHeadView::OnConfirmBt)},
    .newView = newView<PChangeHeadView>,
};

const Screen PChangePasswordScreen = {
    .logic = E_LogicName::PChangePasswordLogic,
    .panel = UI_PANEL_NAME::PANEL_PCHANGEPASSWORD_VIEW,
    .prefab = "UI/PresonUI/PChangePasswordPanel"_L1,
    .open = PanelEvents::PANEL_PCHANGEPASSWORD_OPEN,
    .close = PanelEvents::PANEL_PCHANGEPASSWORD_CLOSE,
    .buttons = {leavesFor("TitleImg/BackBt", PanelEvents::PANEL_PERSONMIAN_OPEN),
                press("PChangePasswordGo/ConfirmBt", &PChangePasswordView::OnConfirmBt)},
    .newView = newView<PChangePasswordView>,
};
