/*
 * Keeps a card for each connected device in a dictionary by mac and redraws the cards when
 * devices, patients or parameters change. On showing, each device first gets back its remembered
 * patient, and then the cards are drawn. Patient data that is missing is requested from the
 * server, and the answers come back as events that end in RefreshView. Between events, Update lets
 * each card follow its own device. RefreshView runs for many events, so it reuses cards and can be
 * repeated at will.
 */
#include "console/board/controlboard.h"

#include "console/board/controlcard.h"
#include "core/overlays/dialogs.h"
#include "core/ui/panellogic.h"
#include "device/bindings.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "device/server/wifiserverhandler.h"
#include "net/innernetbridge.h"
#include "patients/usermanager.h"

namespace {

// Is enough known of the patient for his card?
bool isKnown(const PlayerUnit* p) {
    // An examination needs no training plan, so such a patient counts as known without one.
    return p && (p->ToWorking == Errand::Examination || p->TrainPlan.exists);
}

void reportUnknownPatient() { CommonTools::tell(u"数据异常"_s); }

// Gives the device the patient whom this operator has bound to it. Work that is under way goes on, also
// another operator's.
void restoreBinding(ConnectedDeviceData& device) {
    // Work under way decides which side wins. With patient 12 on the device and 7 remembered, a
    // busy device makes the memory 12, while an idle one is given 7.
    if (isUnderWay(factsOf(&device)))
        CacheUtil::SaveMacAndPid(device.Mac, device.Pid);
    else if (quint32 pid = CacheUtil::GetPidByMac(device.Mac); pid != device.Pid) {
        // The old patient is released before the new id is set.
        devices().unbind(device.Mac);
        device.SetPid(pid);
    }
    if (!device.HadPlayerUnit() || isKnown(UserManager::GetPlayerUnit(device.Pid))) return;
    // Both parts are requested, since either may be what isKnown misses.
    SendRequest<REQ_cmd_peopleinfo_req>(device.Pid);
    SendRequest<REQ_cmd_peopletraininfo_req>(device.Pid);
}

class MControlMainView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void Init() override { mMControlItemViewDict.Clear(); }

    void OnShow() override {
        mLogic->SetIsNeedUpdate(true);
        // A copy, because RefreshView clears its Param once the patient is bound.
        mControlControlUIParame = *params<ControlBaseParame>();
        for (const auto& [mac, device] : devices().BluetoothConnectedDeviceDataDict())
            restoreBinding(*device);
        RefreshView();
    }

    bool Update() override {
        if (!mIsOpen) return false;
        const auto& server = WifiServerHandler::Instance();
        // Read on each update, as no event in the list below reports a failed server. 0 means that
        // the port is open or hasn't failed.
        NoFindTx.setProperty("closedPort", server.hasFailed() ? server.port : 0);
        for (const auto& [mac, card] : mMControlItemViewDict) card->Update();
        return true;
    }

    // Cards that stay aren't hidden in between: a finger may be on one of their buttons.
    void RefreshView() {
        const auto& connected = devices().BluetoothConnectedDeviceDataDict();
        Logger::Log(format(u"MControlMainView RefreshView Count:{0}", connected.Count()));
        NoFindTx.setActive(connected.Count() == 0);
        Content.setProperty("count", static_cast<int>(connected.Count()));

        // This patient is offered for binding only once: after his work, the device is for the next one.
        PlayerUnit*& handedOver = mControlControlUIParame.Param;
        if (handedOver && !devices().BoundBluetoothDeviceMac(handedOver->Pid).isEmpty()) handedOver = nullptr;

        // Hidden but kept in the dictionary: if the device returns, its old card is shown again.
        for (const auto& [mac, card] : mMControlItemViewDict)
            if (!connected.ContainsKey(mac)) card->HidePanel();
        int place = 0;
        for (const auto& [mac, device] : connected) {
            if (!mMControlItemViewDict.ContainsKey(mac))
                mMControlItemViewDict.Add(mac, std::make_shared<MControlItemView>());
            auto card = mMControlItemViewDict[mac];
            // Comes before the drawing, which reads the device and the patient stored here.
            card->SetParams({device, mControlControlUIParame});
            if (card->mIsOpen)
                card->RefrshView();
            else
                card->ShowPanel(Content);
            // Keeps the cards in the order of the devices and moves just those that are out of
            // place. If the middle one of three devices goes, the third card moves from 2 to 1 and
            // the hidden one slips behind it.
            if (card->Root.siblingIndex() != place) card->Root.setSiblingIndex(place);
            ++place;
        }
    }

    void OnRunningState(const Model_cmd_resp_bt_running_state& report) {
        // A result doesn't redraw the whole board; the card notices the changed state itself in
        // its next Update.
        if (static_cast<DEVICE_STATE>(report.State) != DEVICE_STATE::GAME_RESULT) RefreshView();
    }

    void OnReceiveBOtherInfo(const Model_cmd_resp_bt_sys_b_other_info& report) {
        // Concerns a single device, so the other cards are left alone. A device without a card, or
        // with a hidden one, is passed over.
        if (auto card = mMControlItemViewDict[report.Mac]; card && card->mIsOpen) card->RefrshView();
    }

    void OnPeopelInfoSuc(quint32 pid) {
        const PlayerUnit* p = UserManager::GetPlayerUnit(pid);
        if (!p) return reportUnknownPatient();
        if (isKnown(p)) return RefreshView();
        // The personal data has come but the plan is still missing. The answer arrives in
        // OnPeopleTrainInfoOver, which requests nothing further, so the two can't call each other
        // in a circle.
        SendRequest<REQ_cmd_peopletraininfo_req>(pid);
    }

    void OnPeopleTrainInfoOver(quint32 pid) {
        if (!UserManager::GetPlayerUnit(pid)) return reportUnknownPatient();
        RefreshView();
    }

private:
    Child<> Content{this, "Content"};
    Child<> NoFindTx{this, "NoFindTx"};
    XDictionary<QString, std::shared_ptr<MControlItemView>> mMControlItemViewDict{7};
    ControlBaseParame mControlControlUIParame;
};

}  // namespace

// Losing the link and being removed both redraw the board, but only a device that has left the
// dictionary of connected devices loses its card.
const Screen ControlBoardScreen = {
    .logic = E_LogicName::MControlMainLogic,
    .panel = UI_PANEL_NAME::PANEL_USERCONTROL_VIEW,
    .prefab = "UI/ControlUI/UserControlPanel"_L1,
    .level = PanelLevel::Frist,
    .open = PanelEvents::PANEL_USERCONTROL_OPEN,
    .close = PanelEvents::PANEL_USERCONTROL_CLOSE,
    .takes = takesOrBlank<ControlBaseParame>,
    .hears = {hears(Bluetooth_Event::sNotifier, Bluetooth_Event::BLUETOOTH_ONE_BLUETOOTH_CONNECTED,
                    &MControlMainView::RefreshView),
              hears(Bluetooth_Event::sNotifier, Bluetooth_Event::BLUETOOTH_ONE_BLUETOOTH_DISCONNECTED,
                    &MControlMainView::RefreshView),
              hears(Bluetooth_Event::sNotifier, Bluetooth_Event::BLUETOOTH_ONE_BLUETOOTH_DISCONNECTED_WHILE,
                    &MControlMainView::RefreshView),
              hears(Bluetooth_Event::sNotifier, Bluetooth_Event::BLUETOOTH_RECEIVE_B_OTHER_INFO,
                    &MControlMainView::OnReceiveBOtherInfo),
              hears(PanelEvents::PANEL_USERMAIN_REFRESH, &MControlMainView::RefreshView),
              hears(PanelEvents::PANEL_USERCONTROL_REFRESH, &MControlMainView::RefreshView),
              hears(PanelEvents::PANEL_CHANGE_OTG_PATTERN, &MControlMainView::RefreshView),
              hears(PanelEvents::EVENT_GET_PEOPLE_INFO, &MControlMainView::OnPeopelInfoSuc),
              hears(PanelEvents::EVENT_TRAININFO_REFRESH, &MControlMainView::OnPeopleTrainInfoOver),
              hears(cmd_resp_bt_running_state, &MControlMainView::OnRunningState),
              hears(cmd_resp_bt_begin_training_confirmed, &MControlMainView::RefreshView),
              hears(cmd_resp_bt_sys_cur_param, &MControlMainView::RefreshView)},
    .newView = newView<MControlMainView>,
};
