#include "views/livehost.h"

#include "core/logger.h"
#include "core/overlays/dialogs.h"
#include "core/ui/panelmanager.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "device/messages/trainings.h"
#include "device/subgamedatamanager.h"
#include "patients/gametypes.h"

std::unique_ptr<TrainningTypeBaseView> TypeBaseViewFactory::Create(
    const std::shared_ptr<ConnectedDeviceData>& device) const {
    static const QHash<quint32, QString> withGames = {{GAME_TYPE_ENUM::ADJUST, u"CreateAdjust"_s},
                                                      {GAME_TYPE_ENUM::SIMULTANEOUSVISION, u"CreateSim"_s},
                                                      {GAME_TYPE_ENUM::BLEND, u"CreateBlend"_s},
                                                      {GAME_TYPE_ENUM::FOLLOW_TRAIN, u"CreateFollow"_s}};
    auto view = make<TrainningTypeBaseView>(device);
    if (!view && withGames.contains(device->GameType))
        Logger::LogError(format(u"GameViewFactory {0} return Error gameID:{1}", withGames[device->GameType],
                                device->GameId));
    return view;
}

namespace {

class TrainingPanelView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        leave();
        m_device = params<ConnectedDeviceData>()->shared_from_this();
        Logger::Log(u"open training mac:"_s + m_device->Mac);
        enter();
        start(whileShown, watch());
    }
    void OnHide() override { leave(); }

    void OnSysGameInfo(const QString& mac) {
        if (mac != m_device->Mac) return Logger::Log(u"OnSysGameInfo no paired device mac:"_s + mac);
        followGame(true);
        if (shows(mac)) m_view->SysGameInfo();
    }
    void OnBeginConfirmed(const QString& mac) {
        if (shows(mac)) m_view->ReceiveBeginConfirmed();
    }
    void OnReceiveBOtherInfo(const Model_cmd_resp_bt_sys_b_other_info& model) {
        if (shows(model.Mac)) m_view->ReceiveBOtherInfo(model.OtherInfo);
    }
    void SysSpeechRecognize(const Model_cmd_resp_bt_e_identify_results& model) {
        if (shows(model.Mac)) m_view->SysSpeechRecognize(model);
    }
    void OnReConnectedMe() { close(); }

private:
    // What the device runs, and for which patient.
    struct Game {
        quint32 pid = 0, type = 0;
        const Screen* view = nullptr;
    };

    static void close() { sendCommand(PanelEvents::PANEL_TRAINING_CLOSE); }
    bool shows(const QString& mac) const { return m_view && m_device->Mac == mac; }

    Game running() const {
        return {m_device->Pid, m_device->GameType,
                TypeBaseViewFactory::Instance().find(m_device->GameType, m_device->GameId)};
    }

    void enter() {
        Logger::Log(format(u"gameType:{0},gameID:{1}", m_device->GameType, m_device->GameId));
        m_game = running();
        m_view = TypeBaseViewFactory::Instance().Create(m_device);
        if (!m_view) {
            Logger::LogError(format(u"mTrainningTypeBaseView==null gameType:{0},gameID:{1}", m_game->type,
                                    m_device->GameId));
            return CommonTools::OneBtnTip(u"内容暂时无法正常显示，您可以尝试重新连接网络或重启应用"_s, close);
        }
        SubGameDataManager::Instance().SetCurOpenTrainViewMac(m_device->Mac);
        m_view->ShowPanel(Root);
    }

    // What was opened from the view closes with it, but no dialog over another patient's report.
    void leave() {
        if (!std::exchange(m_game, std::nullopt)) return;
        SubGameDataManager::Instance().SetCurOpenTrainViewMac({});
        if (auto view = std::move(m_view)) view->HidePanel();
        games().closeLivePopups();
        if (!m_isCovered) sendCommand(PanelEvents::PANEL_TIP_CLOSE);
    }

    void followGame(bool hasReported) {
        Game now = running();
        if (now.pid != m_game->pid) return close();
        if (m_isCovered) return;  // the next view could open something of its own over the report
        if (now.type == m_game->type && now.view == m_game->view) return;
        // Between two games the last picture stays. A device may tell a game's type before its id.
        if (!now.view && (now.type == 0 || now.type == GAME_TYPE_ENUM::NONE || !hasReported)) return;
        leave();
        // leave() may have closed a dialog that logs the operator out, and thereby this screen.
        if (mIsOpen) enter();
    }

    Routine watch() {
        for (;;) {
            co_await nextFrame();
            m_isCovered = UIPanelManager::isCovered(screen.panel);
            // Without a view, only the button of a dialog leads out of this screen. Another dialog may have
            // replaced that one, so the screen closes when none is open.
            if (m_view || CommonTools::isDialogOpen())
                followGame(false);
            else
                close();
        }
    }

    std::shared_ptr<ConnectedDeviceData> m_device;
    std::optional<Game> m_game;  // while open
    std::unique_ptr<TrainningTypeBaseView> m_view;
    bool m_isCovered = false;  // in the last frame: a screen that closes has left the stack already
};

}  // namespace

const Screen TrainingPanelScreen = {
    .logic = E_LogicName::TrainingPanelLogic,
    .panel = UI_PANEL_NAME::PANEL_TRAINING_VIEW,
    .prefab = "UI/M_Prefabs/TrainingPanel"_L1,
    .open = PanelEvents::PANEL_TRAINING_OPEN,
    .close = PanelEvents::PANEL_TRAINING_CLOSE,
    .closeDestroys = true,
    .closesAlone = true,  // the device closes it while the operator reads another patient's report
    .takes = takes<ConnectedDeviceData>,
    .hears = {hears(PanelEvents::CHANGE_GAME_SYS_INFO, &TrainingPanelView::OnSysGameInfo),
              hears(PanelEvents::RECEIVE_B_BEGIN_CONFIRMED, &TrainingPanelView::OnBeginConfirmed),
              hears(Bluetooth_Event::sNotifier, Bluetooth_Event::BLUETOOTH_CONNECTEDME,
                    &TrainingPanelView::OnReConnectedMe),
              hears(Bluetooth_Event::sNotifier, Bluetooth_Event::BLUETOOTH_RECEIVE_B_OTHER_INFO,
                    &TrainingPanelView::OnReceiveBOtherInfo),
              hears(cmd_resp_bt_e_identify_results, &TrainingPanelView::SysSpeechRecognize)},
    .newView = newView<TrainingPanelView>,
};
