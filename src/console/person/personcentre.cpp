// The fourth tab: the operator who is logged in, and the buttons that lead to his settings.

#include "console/devicetools/scanneddevice.h"
#include "console/form.h"
#include "console/logout.h"
#include "console/logupload.h"
#include "console/person/personscreens.h"
#include "core/deployment.h"
#include "core/logger.h"
#include "core/overlays/dialogs.h"
#include "core/versionconfig.h"
#include "patients/usermanager.h"

namespace {

// Keeps no copy of the operator's data: OnShow reads it from UserManager each time. Two commands
// refresh the view in between. For UPDATENAME_PERSON, showName reads UserManager again, so the new
// name must be stored there before the command is sent. For CHANGE_HEAD, the picture's index comes
// with the command.
class PersonMianView : public BasePanel {
public:
    using BasePanel::BasePanel;

    // The database of a tablet without a clinic server is the only copy of its records.
    void Init() override { mBackupBt.setActive(Deployment::flag("offline")); }

    void OnShow() override {
        HeadImg.setPicture(PChangeHeadParame::GetHeadIcon(static_cast<int>(UserManager::Faceid)));
        showName();
        mVersionBt.setText(u"Res V:"_s + VersionCtr::GetAPKVersion());
        // Tests the same value as mayUploadLogs, so the mark beside the version is shown just when
        // a press gets past the permission check.
        m_versionNext.setActive(UserManager::CanUpLog != 0);
    }

    void showName() { mName.setText(UserManager::UserName); }
    // Changes only the picture on the screen. The next OnShow draws UserManager::Faceid again, so
    // the new index lasts only if it is stored there as well.
    void HeadChange(qint32 index) {
        Logger::Log(format(u"HeadChange index:{0}", index));
        HeadImg.setPicture(PChangeHeadParame::GetHeadIcon(index));
    }

    // Nothing needs to be said when the answer is no: mayUploadLogs has by then logged the missing
    // permission or told the operator about the network.
    void OnVersionClick() {
        if (mayUploadLogs()) TabletLog::Instance().askToUpload();
    }
    // Returns before anything is decided. The routine behind it first looks for results not yet
    // uploaded, then puts the question, and only a confirmation there leads to the logout.
    void OnBackBt() { askToLogOut(); }
    void OnClearBt() {
        CommonTools::TwoBtnTip(u"提示"_s, u"清除数据后将找不到以往的数据，您确认清除吗？"_s, u"确定"_s,
                               u"取消"_s, CommonTools::justClose);
    }

private:
    // These paths must match the objects in the prefab. PersonMianScreen names some of them again
    // for its buttons: HeadImg is both the picture and the button that opens the choice of
    // pictures, so a renamed object has to be changed in both places.
    Child<Image> HeadImg{this, "WhiteBgImg/GrayBGimg/HeadImg"};
    Child<Text> mName{this, "WhiteBgImg/GrayBGimg/Name"};
    Child<Text> mVersionBt{this, "WhiteBgImg/CenterBts/VersionBt"};
    Child<> m_versionNext{this, "WhiteBgImg/CenterBts/VersionBt/Next"};
    Child<> mBackupBt{this, "WhiteBgImg/CenterBts/BackupBt"};
};

// Adds no behaviour of its own: it hands ScannedDeviceView the names of three children, and the
// rest comes from that class.
class PRechargeRecordCellView : public ScannedDeviceView {
public:
    explicit PRechargeRecordCellView(const Screen& screen)
        : ScannedDeviceView(screen, "UserCellTx", "rechargeCellTime", "rechargeCellNum") {}
};

}  // namespace

// The buttons made with sends leave this view open and only send the command for the next screen.
// VersionBt is wrapped in silent because mayUploadLogs plays the click sound itself, and only when
// uploading is permitted. With the button's own sound, a permitted press would be heard twice.
const Screen PersonMianScreen = {
    .logic = E_LogicName::PersonMianLogic,
    .panel = UI_PANEL_NAME::PANEL_PERSONMIAN_VIEW,
    .prefab = "UI/PresonUI/PersonMianPanel"_L1,
    .level = PanelLevel::Frist,
    .open = PanelEvents::PANEL_PERSONMIAN_OPEN,
    .close = PanelEvents::PANEL_PERSONMIAN_CLOSE,
    .hears = {hears(PanelEvents::UPDATENAME_PERSON, &PersonMianView::showName),
              hears(PanelEvents::CHANGE_HEAD, &PersonMianView::HeadChange)},
    .buttons = {sends("WhiteBgImg/GrayBGimg/HeadImg", PanelEvents::PANEL_PCHANGEHEAD_OPEN),
                sends("WhiteBgImg/GrayBGimg/ChangeNameBt", PanelEvents::PANEL_PCHANGEDATA_OPEN),
                sends("WhiteBgImg/GrayBGimg/ChangePasswordBt", PanelEvents::PANEL_PCHANGEPASSWORD_OPEN),
                sends("WhiteBgImg/GrayBGimg/ChangeTelePhoneBt", PanelEvents::PANEL_PCHANGEPHONE_OPEN),
                sends("WhiteBgImg/CenterBts/SettingBt", PanelEvents::PANEL_INPUTSETTING_OPEN),
                sends("WhiteBgImg/CenterBts/BanQuanBt", PanelEvents::PANEL_COPYRIGHT_OPEN),
                sends("WhiteBgImg/CenterBts/BackupBt", PanelEvents::PANEL_BACKUP_OPEN),
                silent(press("WhiteBgImg/CenterBts/VersionBt", &PersonMianView::OnVersionClick)),
                press("WhiteBgImg/CenterBts/ClearBt", &PersonMianView::OnClearBt),
                press("WhiteBgImg/BackBt", &PersonMianView::OnBackBt)},
    .newView = newView<PersonMianView>,
};

const Screen HospitalMianScreen = {
    .logic = E_LogicName::HospitalMianLogic,
    .panel = UI_PANEL_NAME::PANEL_HOSPITALMIAN_VIEW,
    .prefab = "UI/PresonUI/HospitalMianPanel"_L1,
    .open = PanelEvents::PANEL_HOSPITALMIAN_OPEN,
    .close = PanelEvents::PANEL_HOSPITALMIAN_CLOSE,
    .buttons = {sends("WhiteBgImg/SettingBt", PanelEvents::PANEL_INPUTSETTING_OPEN),
                sends("WhiteBgImg/BanQuanBt", PanelEvents::PANEL_COPYRIGHT_OPEN),
                onlyClicks("WhiteBgImg/GrayBGimg/ChangeNameBt"),
                onlyClicks("WhiteBgImg/GrayBGimg/ChangePasswordBt"),
                onlyClicks("WhiteBgImg/GrayBGimg/ChangeTelePhoneBt"), onlyClicks("WhiteBgImg/RechargeBt"),
                onlyClicks("WhiteBgImg/BackBt")},
};

// Its one button sends the screen's own close command, so no view method is needed. Nothing is
// opened afterwards.
const Screen CopyRightScreen = {
    .logic = E_LogicName::CopyRightLogic,
    .panel = UI_PANEL_NAME::PANEL_COPYRIGHT_VIEW,
    .prefab = "UI/PresonUI/CopyRightPanel"_L1,
    .level = PanelLevel::Second,
    .open = PanelEvents::PANEL_COPYRIGHT_OPEN,
    .close = PanelEvents::PANEL_COPYRIGHT_CLOSE,
    .closeDestroys = true,
    .buttons = {sends("TitleImg/BackBt", PanelEvents::PANEL_COPYRIGHT_CLOSE)},
};

const Screen HospitalCgDataScreen = {
    .logic = E_LogicName::HospitalCgDataLogic,
    .panel = UI_PANEL_NAME::PANEL_HOSPITALCGDATA_VIEW,
    .prefab = "UI/PresonUI/HospitalCgDataPanel"_L1,
    .open = PanelEvents::PANEL_HOSPITALCGDATA_OPEN,
    .close = PanelEvents::PANEL_HOSPITALCGDATA_CLOSE,
    .buttons = {onlyClicks("TitleImg/BackBt"), onlyClicks("HospitalCgDataGo/ConfirmBt")},
};

// Going back here takes two steps in a fixed order: the view closes, then the command that opens
// PersonMianScreen is sent. A plain sends would leave this screen open.
const Screen PRechargeRecordScreen = {
    .logic = E_LogicName::PRechargeRecordLogic,
    .panel = UI_PANEL_NAME::PANEL_PRECHARGERECORD_VIEW,
    .prefab = "UI/PresonUI/PRechargeRecordPanel"_L1,
    .open = PanelEvents::PANEL_PRECHARGERECORD_OPEN,
    .close = PanelEvents::PANEL_PRECHARGERECORD_CLOSE,
    .buttons = {leavesFor("TitleImg/BackBt", PanelEvents::PANEL_PERSONMIAN_OPEN)},
};

// Declared as a component and without open or close commands, so it can't be brought up by a
// command as the screens above are. Its view comes from newView.
const Screen PRechargeRecordCellScreen = {
    .prefab = "UI/PresonUI/TrianRecordCell"_L1,
    .type = EPanelType::Component,
    .fills = false,
    .newView = newView<PRechargeRecordCellView>,
};
