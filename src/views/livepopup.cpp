/*
 * The popup over a live view lets the operator change the running game, read its help, restart the
 * glasses, open the device settings or leave the view. On show it takes the device's record and
 * builds a settings section that fits the running parameters; on hide it drops that section again.
 * Confirming hands control to the section and then closes the popup. Restarting and the device
 * settings need the patient's unit and do nothing without one.
 */
#include "views/livepopup.h"

#include "core/gametool.h"
#include "core/logger.h"
#include "core/overlays/dialogs.h"
#include "core/sounds.h"
#include "device/devicedatamanager.h"
#include "device/messages/trainings.h"
#include "device/records/checkparams.h"
#include "patients/gametypes.h"
#include "patients/lenses.h"
#include "patients/newestrecord.h"
#include "patients/optiontables.h"
#include "patients/playerunit.h"

namespace {

// Puts the game's description under a heading and, for most games, adds a note about speaking
// clearly.
QString helpFor(const ConnectedDeviceData& device) {
    bool isVariableVector =
        device.GameType == GAME_TYPE_ENUM::BLEND && device.GameId == TRAINING_GAME_ID::REDBLUE;
    // Chooses between several descriptions of one game. It stays 0 unless one of the two cases
    // below applies.
    quint32 sort = 0;
    if (auto* fusion = runningParam<SubGameExamTrainingParam>(device); fusion && isVariableVector)
        sort = fusion->Fusiontraintype;
    // One bit of Sort decides, turned round: set gives 0, clear gives 1. Text that isn't a number
    // reads as 0, so it also gives 1.
    if (auto* stereo = runningParam<SubGameStereoCheckParam>(device);
        stereo && device.GameType == GAME_TYPE_ENUM::STEREO_CHECK)
        sort = !BitUtil::GetBit(stereo->Sort.toUInt(), 1);

    QString help =
        u"<b>操作过程:</b>\n"_s + SubGameConfig::GetDescribeStrs(device.GameType, device.GameId, sort);
    if (isVariableVector || device.GameType == GAME_TYPE_ENUM::AFTERIMAGE_TRAIN) return help;
    return help + u"\n\n<b>注意事项：</b> \n请使用普通话，尽量口齿清晰和言语标准。"_s;
}

class GameItemView : public DevicePanel {
public:
    using DevicePanel::DevicePanel;

    void OnShow() override {
        device = params<ConnectedDeviceData>()->shared_from_this();
        // Whatever section is left from an earlier showing has to go first, because without
        // running parameters no new one would replace it.
        dropSection();
        if (runningParam(*device)) m_section = GameItemSections::Instance().make<GameItemSection>(device);
        if (m_section) m_section->ShowPanel(m_content);
        // An empty object stands for a missing section, which makes the height below 0 instead of
        // leaving that of a former game.
        SceneObject section = m_section ? m_section->Root : SceneObject();
        Root.setProperty("section", section ? section.size().height() : 0);
        section.setPosition({0, 0});
    }
    void OnHide() override {
        dropSection();
        sendCommand(PanelEvents::PANEL_GAMEITEM_DOING_HIDE);
    }

    void OnReConnectedMe() { sendCommand(PanelEvents::PANEL_GAMEITEM_CLOSE); }

    void OnConfirm() {
        // Comes before Close(), since hiding the popup drops the section.
        if (m_section) m_section->OnConfirm();
        Close();
    }

    void OnRestartGlass() {
        // A press too soon after the last accepted one is refused with a sound. It returns before
        // the time is stored, so refused presses don't prolong the wait. Before the first press
        // the time is invalid and nothing is refused.
        if (mLastClickRestartBt.isValid() && !Tool::IsOverTm(mLastClickRestartBt, 5)) {
            Logger::LogError(u"请勿重复点击"_s);
            return SourceManager::Instance().PlayTooQuick();
        }
        mLastClickRestartBt = Clock::now();
        PlayerUnit* unit = patient();
        if (!unit) return;
        const quint32 distance = newestRecord(*unit).pupillarydis;
        Logger::Log(format(u"RrstartGlass============通知B端重置镜片和瞳距,unit.Pupillarydis:{0}", distance));
        send<REQ_cmd_req_restart_check_train>(distance, GameConfig::PUPIL_DISTANCE_LOW);
    }

    void OnBackFullScreenBt() {
        Logger::Log(u"OnBackFullScreenBt gametype:"_s + gameTypeMember(device->GameType));
        auto leave = [this] {
            Close();
            sendCommand(PanelEvents::PANEL_TRAINING_CLOSE);
        };
        // Relies on the order of the enum: the game types between these two, both included, ask
        // before leaving. Others leave at once. Cancelling the question still closes this popup,
        // but the live view stays open.
        if (device->GameType < GAME_TYPE_ENUM::ADJUST_CHECK_PRE ||
            device->GameType > GAME_TYPE_ENUM::STEREO_CHECK)
            return leave();
        CommonTools::TwoBtnTip(u"提示"_s, u"检查过程中请勿退出"_s, u"仍要退出"_s, u"取消"_s, leave,
                               [this] { Close(); });
    }

    void OnDescribe() {
        constexpr int left = 1;
        auto param = TipPanelParam::Get();
        param->Init(u"<b>操作说明</b>"_s, helpFor(*device), u"确认"_s, u"取消"_s, {1000, 680}, left,
                    CommonTools::justClose, CommonTools::justClose);
        // The help text contains bold tags, so this has to be set before the dialog opens.
        param->isMarkup = true;
        sendCommand(PanelEvents::PANEL_TIP_OPEN, param);
    }

    // Serves two buttons; the screen below gives each the command that it sends. Both target
    // screens take the patient's unit, so without one nothing is opened.
    void OnSetting(QLatin1StringView open) {
        if (PlayerUnit* unit = patient()) sendCommand(open, unit);
    }

private:
    // Logs a missing patient and returns nullptr, which callers must check.
    PlayerUnit* patient() const {
        PlayerUnit* unit = player();
        if (!unit) Logger::LogError(format(u"OnSetting no pid PlayerUnit pid:{0}", device->Pid));
        return unit;
    }
    void dropSection() {
        // The member is emptied before HidePanel() runs, so anything that comes back here
        // meanwhile finds no section. Calling this without a section does nothing.
        if (auto section = std::move(m_section)) section->HidePanel();
    }

    Child<> m_content{this, "GameItemGo/Content"};
    std::unique_ptr<GameItemSection> m_section;
    QDateTime mLastClickRestartBt;  // one for all devices
};

}  // namespace

// hideBt closes the popup without calling the section's OnConfirm(), unlike ConfirmBt.
const Screen GameItemScreen = {
    .logic = E_LogicName::GameItemLogic,
    .panel = UI_PANEL_NAME::PANEL_GAMEITEM_VIEW,
    .prefab = "UI/M_Prefabs/GameItem"_L1,
    .type = EPanelType::Tips,
    .open = PanelEvents::PANEL_GAMEITEM_OPEN,
    .close = PanelEvents::PANEL_GAMEITEM_CLOSE,
    .onTop = true,
    .closeDestroys = true,
    .takes = takes<ConnectedDeviceData>,
    .hears = {hears(Bluetooth_Event::sNotifier, Bluetooth_Event::BLUETOOTH_CONNECTEDME,
                    &GameItemView::OnReConnectedMe)},
    .buttons = {press("hideBt", &BasePanel::Close), press("GameItemGo/ConfirmBt", &GameItemView::OnConfirm),
                press("GameItemGo/backFullScreenBt", &GameItemView::OnBackFullScreenBt),
                press("GameItemGo/Content/describeBt", &GameItemView::OnDescribe),
                press("GameItemGo/Content/restartBt", &GameItemView::OnRestartGlass),
                press("GameItemGo/Content/settingBt", &GameItemView::OnSetting,
                      PanelEvents::PANEL_PJSETTING_OPEN),
                press("GameItemGo/Content/soundBt", &GameItemView::OnSetting,
                      PanelEvents::PANEL_SOUNDSETTING_OPEN)},
    .newView = newView<GameItemView>,
};
