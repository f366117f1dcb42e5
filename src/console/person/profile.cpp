// The operator changes his name, his avatar or his password.

#include "console/form.h"
#include "console/person/personscreens.h"
#include "core/logger.h"
#include "core/overlays/dialogs.h"
#include "core/sounds.h"
#include "core/ui/objecttool.h"
#include "net/innernetbridge.h"
#include "net/messages/account.h"
#include "patients/usermanager.h"

QString PChangeHeadParame::GetHeadIcon(int index) {
    if (index >= 0 && index < count) return format(u"UI/Sprites/Head/touxiang_{0}", index + 1);
    Logger::LogError(format(u"index{0}", index));
    return {};
}

namespace {

class PChangeDataView : public FormView {
public:
    using FormView::FormView;

    void OnShow() override {
        UserNameInput.setText(UserManager::UserName);
        HospitalNameInput.setText(UserManager::HospitalName);
    }

    void OnConfirmBt() {
        QString name = UserNameInput.text();
        if (!name.trimmed().isEmpty() && name != UserManager::UserName) submit(ConfirmBt, change(name));
    }

private:
    Routine change(QString name) {
        auto changing =
            changeAccount(NewRequest<REQ_cmd_updateusername_req>(name), cmd_updateusername_suc, [name] {
                UserManager::ChangeUserName(name);
                sendCommand(PanelEvents::UPDATENAME_PERSON);
            });
        bool isChanged = co_await changing;
        if (isChanged) leaveFor(PanelEvents::PANEL_PERSONMIAN_OPEN);
    }

    Child<InputField> UserNameInput{this, "PChangeDataGo/UserNameInput"};
    Child<InputField> HospitalNameInput{this, "PChangeDataGo/HospitalNameInput"};
    Child<Button> ConfirmBt{this, "PChangeDataGo/ConfirmBt"};
};

class PChangeHeadView : public FormView {
public:
    using FormView::FormView;

    void Init() override {
        selectHeadObj = GameObjectTool::AddChild(Root, u"UI/PresonUI/selectHeadObj"_s);
        for (quint32 face = 0; face < heads.size(); ++face) {
            heads[face].setPicture(PChangeHeadParame::GetHeadIcon(static_cast<int>(face)));
            heads[face].as<Button>().onClick([this, face] {
                SourceManager::Instance().PlayButtonAudio();
                choose(face);
            });
        }
        choose(UserManager::Faceid);
    }

    void OnConfirmBt() {
        if (m_face != UserManager::Faceid) submit(ConfirmBt, change(m_face));
    }

private:
    void choose(quint32 face) {
        m_face = face;
        selectHeadObj.setActive(face < heads.size());
        if (face < heads.size()) GameObjectTool::SetParentAndReset(selectHeadObj, heads[face]);
    }

    Routine change(quint32 face) {
        auto changing =
            changeAccount(NewRequest<REQ_cmd_updateuserface_req>(face), cmd_updateuserface_suc, [face] {
                UserManager::ChangeFace(face);
                PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::CHANGE_HEAD,
                                                            static_cast<qint32>(face));
            });
        bool isChanged = co_await changing;
        if (isChanged) leaveFor(PanelEvents::PANEL_PERSONMIAN_OPEN);
    }

    Children<Image, PChangeHeadParame::count> heads{this, "ChangeHead/HeadGridGroup/head{0}", 1};
    Child<Button> ConfirmBt{this, "ChangeHead/ConfirmBt"};
    SceneObject selectHeadObj;
    quint32 m_face = 0;  // that has the mark
};

class PChangePasswordView : public FormView {
public:
    using FormView::FormView;

    void OnConfirmBt() {
        QString old = OriginalPasswordInput.text(), password = NewPasswordInput.text();
        if (old != UserManager::Password) return CommonTools::tell(u"原密码不正确"_s);
        if (checkPassword(password, ConfirmPasswordInput.text())) submit(ConfirmBt, change(password, old));
    }

    void OnUpdateuserpwdFailed(const Resp& reply) {
        constexpr quint32 oldOneIsWrong = 1;
        if (reply.isAccepted() && reply.as<Model_cmd_updateuserpwd_err>()->szDescribe == oldOneIsWrong)
            CommonTools::tell(u"原始密码错误"_s);
    }

private:
    Routine change(QString password, QString old) {
        auto changing =
            changeAccount(NewRequest<REQ_cmd_updateuserpwd_req>(password, old), cmd_updateuserpwd_suc,
                          [password] { UserManager::ChangePassword(password); });
        bool isChanged = co_await changing;
        if (!isChanged) co_return;
        Close();
        CommonTools::tell(u"修改密码成功"_s, [] { sendCommand(PanelEvents::PANEL_PERSONMIAN_OPEN); });
    }

    Child<InputField> OriginalPasswordInput{this, "PChangePasswordGo/OriginalPasswordInput"};
    Child<InputField> NewPasswordInput{this, "PChangePasswordGo/NewPasswordInput"};
    Child<InputField> ConfirmPasswordInput{this, "PChangePasswordGo/ConfirmPasswordInput"};
    Child<Button> ConfirmBt{this, "PChangePasswordGo/ConfirmBt"};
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
    .hears = {hears(cmd_updateuserpwd_err, &PChangePasswordView::OnUpdateuserpwdFailed)},
    .buttons = {leavesFor("TitleImg/BackBt", PanelEvents::PANEL_PERSONMIAN_OPEN),
                press("PChangePasswordGo/ConfirmBt", &PChangePasswordView::OnConfirmBt)},
    .newView = newView<PChangePasswordView>,
};
