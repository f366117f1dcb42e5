// The devices that the tablet knows, and what can be done with each and with the tablet itself.

#include "console/board/cardrules.h"
#include "console/connecting.h"
#include "console/devicetools/toolscreens.h"
#include "console/form.h"
#include "console/logupload.h"
#include "core/deviceserver.h"
#include "core/gametool.h"
#include "core/overlays/dialogs.h"
#include "core/playerprefs.h"
#include "core/ui/pagedlist.h"
#include "core/ui/panellogic.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "device/messages/packages.h"
#include "device/server/nsdserver.h"
#include "device/server/udpbroadcastserver.h"
#include "device/server/wifiserverhandler.h"
#include "net/innernetbridge.h"
#include "platform/worker.h"

namespace {

// Reads the stored name at each call, so a refresh is enough to show a new one.
QString tabletCaption() { return u"本机设备名："_s + QString(PlayerPrefsTool::DeviceName); }

// A device without a record counts as disconnected. For the others the state follows from the same
// facts as on the cards of the control board.
DEVICE_STATE stateOfKnown(const QString& mac) {
    auto device = devices().GetBluetoothConnectedData(mac);
    return device ? shownState(factsOf(device.get())) : DEVICE_STATE::DISCONNECTED_WHILE;
}

bool isAway(const QString& mac) { return stateOfKnown(mac) == DEVICE_STATE::DISCONNECTED_WHILE; }

// The states without a log are listed and all others give one, so a state that is added to the
// enum counts as able unless it is listed here.
bool canGiveItsLog(DEVICE_STATE state) {
    switch (state) {
        case DEVICE_STATE::DEFAULT:
        case DEVICE_STATE::CONNECTED:
        case DEVICE_STATE::DISCONNECTED_WHILE:
        case DEVICE_STATE::GAME_UPDATE:
        case DEVICE_STATE::NONE: return false;
        default: return true;
    }
}

// Without the permission, or in a state that gives no log, the press does nothing and no question
// appears.
void askForLog(const QString& mac) {
    if (!mayUploadLogs() || !canGiveItsLog(stateOfKnown(mac))) return;
    CommonTools::ask(u"确认需要提交该机器的日志吗？"_s,
                     [mac] { NewDeviceRequest<REQ_cmd_req_bt_need_giveme_log>(mac)->Send(); });
}

// Only a device that is away can be forgotten. That is asked twice, before the question and after
// the confirmation, because the device may connect while the dialog is open. The dialog gets its
// own copy of the address, and the refresh command makes the main list read the devices again.
void askToForget(const QString& mac) {
    if (!isAway(mac)) return;
    CommonTools::ask(u"确认要删除该仪器吗？"_s, [mac] {
        if (!isAway(mac)) return;  // it has come back meanwhile
        devices().DelPairedDevice(mac);
        sendCommand(PanelEvents::PANEL_TOOLMAIN_REFRESH);
    });
}

// The broadcast needs the tablet's address, so it waits for that work to end. Name and port are
// read after the wait and are therefore the current ones.
Routine announceTablet(bool toEachHost) {
    QString ip = co_await waitingWork(GameTool::GetHotspotIPv4);
    QString name = PlayerPrefsTool::DeviceName;
    int port = WifiServerHandler::Instance().port;
    if (toEachHost)
        UdpBroadcastServer::Instance().BroadcastByHotIp(ip, ip, port, name);
    else
        UdpBroadcastServer::Instance().BroadcastByGatWayIp(ip, port, name);
}

// One line of the device list. Its handlers read mac when they are pressed and not when they are
// set up, so they act on the device that show has put there last.
struct BluetoothGo : ListRow {
    using ListRow::ListRow;

    void prepare() {
        press("ChangeNameBt", [this] {
            sendCommand(PanelEvents::PANEL_TOOLCHANGENAME_OPEN, devices().PairedCahceDict()[mac]);
        });
        press("DleteBt", [this] { askToForget(mac); });
        // The name doubles as the button that asks for the device's log.
        yqNameTx.as<Button>().onClick([this] { askForLog(mac); });
    }

    // The address has to be set first, since followState looks up the state by it.
    void show(const DeviceSelfNameData& device) {
        mac = device.Mac;
        yqNameTx.setText(devices().GetBluetoothDeviceName(mac));
        followState();
    }

    // Called for the rows in every frame, so it must be cheap when nothing has changed: exchange
    // stores the new state and hands back the old one, and equal states end the call. The empty
    // optional of a new row equals no state, so the first call draws.
    void followState() {
        DEVICE_STATE now = stateOfKnown(mac);
        if (std::exchange(state, now) == now) return;
        stateTx.setMarkup(DeviceUtil::GetBluetoothStateLanguage(now));
        // The same condition as in isAway, so the delete picture appears just when a press on that
        // button leads to the question.
        btnDelImg.setPicture(now == DEVICE_STATE::DISCONNECTED_WHILE
                                 ? u"UI/Sprites/Common/anniu_shanchu"_s
                                 : u"UI/Sprites/Common/anniu_weidianliang"_s);
    }

    QString mac;
    std::optional<DEVICE_STATE> state;
    Text yqNameTx = child<Text>("ToolnameTx");
    Text stateTx = child<Text>("StateTx");
    Image btnDelImg = child<Image>("DleteBt");
};

// Combines three ways of keeping up to date: events redraw the whole list, a routine compares the
// states of the rows in each frame, and another renews the address about once a second.
class ToolMainView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        m_list.open();
        mDeviceNameTx.setText(tabletCaption());
        start(whileShown, followStates());
        start(whileShown, followAddress());
    }

    void RefreshView() {
        m_list.refresh();
        mDeviceNameTx.setText(tabletCaption());
    }

    // The device tells its new name itself. The name is stored before the redraw, which reads the
    // names from the device manager.
    void OnChangeDeviceName(const Model_cmd_resp_bt_change_devicename& report) {
        devices().ChangePairedBluetoothName(report.Mac, report.Name);
        RefreshView();
    }

    void OnToolAddBt() { OpenHotspotSettings(); }

    // The command carries no device record, and that is how the name form knows that the tablet is
    // meant.
    void OnChangeDeviceBtn() {
        CommonTools::TwoBtnTip(u"修改本机设备名会影响与设备端之间连接,您确认要修改吗？"_s,
                               [] { sendCommand(PanelEvents::PANEL_TOOLCHANGENAME_OPEN); });
    }

    void OnRefreshDeviceBtn() {
        // Builds the callback for one button: true for the hotspot, false for the Wi-Fi. The
        // routine is started on the broadcast server and not on this view, so it isn't tied to the
        // time that the view is shown.
        auto announce = [](bool toEachHost) {
            return [=] { start(UdpBroadcastServer::Instance(), announceTablet(toEachHost)); };
        };
        CommonTools::TwoBtnTip(u"提示"_s, u"如果使用热点模式，请点击【刷新热点】，否则请点击【刷新Wifi】"_s,
                               u"刷新热点"_s, u"刷新Wifi"_s, announce(true), announce(false));
        // Stands outside both callbacks, so it doesn't depend on the button chosen. A server that
        // already runs is left alone.
        if (!DeviceServer::current->IsStart()) DeviceServer::current->StartServer();
    }

private:
    // Pages count from 1. If a page had 5 rows, page 2 would begin at index 5 and end at index 9,
    // or earlier where the list ends. The full count goes along with the rows because the pager
    // can't know it from one page.
    void RefreshList(int page) {
        constexpr int rows = GameConst::PLAYER_PAGE_ROW;
        const auto& known = devices().PairedCahceDict().GetList();
        // The pointers lead into the device manager's own list, so they serve for this one call
        // and must not be kept.
        QList<const DeviceSelfNameData*> shown;
        for (qsizetype i = (page - 1) * rows; i < std::ssize(known) && shown.size() < rows; ++i)
            shown += &known[i].Value;
        m_list.show(std::ssize(known), shown,
                    [](BluetoothGo& row, const DeviceSelfNameData* device) { row.show(*device); });
    }

    // No event tells of a link that has ended.
    Routine followStates() {
        for (;;) {
            co_await nextFrame();
            m_list.each([](BluetoothGo& row) { row.followState(); });
        }
    }

    Routine followAddress() {
        for (;;) {
            QString ip = co_await waitingWork(GameTool::GetHotspotIPv4);
            mIpAddressTx.setText(u"本机IP地址："_s + ip);
            // The pause begins after the answer, so a slow lookup is never overtaken by the next
            // one.
            co_await seconds(1);
        }
    }

    Child<Text> mDeviceNameTx{this, "WhiteBgImg/DeviceNameTx"};
    Child<Text> mIpAddressTx{this, "WhiteBgImg/IpAddressTx"};
    // RefreshList is reached only through this callback, so opening, refreshing and turning pages
    // all go through m_list.
    PagedList<BluetoothGo> m_list{
        this,
        {.row = "MainContentCell", .rows = "WhiteBgImg/ToolContent", .pager = {0, 135}},
        [this](int page) { RefreshList(page); },
        &BluetoothGo::prepare};
};

// One form for two jobs: with an address it renames that device, without one it renames the
// tablet. OnShow and OnConfirmBt both decide this by mac().
class ToolChangeNameView : public FormView {
public:
    using FormView::FormView;

    void OnShow() override {
        FormView::OnShow();
        m_present.setText(mac().isEmpty() ? tabletCaption()
                                          : u"仪器名称："_s + devices().GetBluetoothDeviceName(mac()));
        NameInput.takeFocus();
    }

    void OnConfirmBt() {
        QString name = NameInput.text();
        // A name of blanks alone is refused and the form stays open. Any other name is kept just
        // as typed, since the trimmed copy serves only this check.
        if (name.trimmed().isEmpty()) return CommonTools::tell(u"名字不能为空"_s);
        if (mac().isEmpty()) {
            Logger::Log(u"设置本机名======================>"_s + name);
            // Stored before the service registers again, so that a registration that reads the
            // name finds the new one.
            PlayerPrefsTool::DeviceName = name;
            NsdServer::Instance().ReRegister();
        } else {
            // The local record changes at once, without waiting for the device. When the device
            // reports the name, ToolMainView::OnChangeDeviceName stores it again.
            NewDeviceRequest<REQ_cmd_req_bt_change_devicename>(mac(), name)->Send();
            devices().ChangePairedDeviceSelfName(mac(), name);
        }
        // The main list doesn't watch the names, so it has to be told to read them again.
        sendCommand(PanelEvents::PANEL_TOOLMAIN_REFRESH);
        Close();
    }

private:
    const QString& mac() const { return params<DeviceSelfNameData>()->Mac; }  // empty: the tablet itself

    Child<Text> m_present{this, "Bg/PresentTx"};
    Child<InputField> NameInput{this, "NameInput"};
};

}  // namespace

// Three events redraw the list: the refresh command, a new connection and a name reported by a
// device. A lost connection isn't among them; followStates finds it.
const Screen ToolMainScreen = {
    .logic = E_LogicName::ToolMainLogic,
    .panel = UI_PANEL_NAME::PANEL_TOOLMAIN_VIEW,
    .prefab = "UI/ToolUI/ToolMainPanel"_L1,
    .level = PanelLevel::Frist,
    .open = PanelEvents::PANEL_TOOLMAIN_OPEN,
    .close = PanelEvents::PANEL_TOOLMAIN_CLOSE,
    .hears = {hears(PanelEvents::PANEL_TOOLMAIN_REFRESH, &ToolMainView::RefreshView),
              hears(Bluetooth_Event::sNotifier, Bluetooth_Event::BLUETOOTH_ONE_BLUETOOTH_CONNECTED,
                    &ToolMainView::RefreshView),
              hears(cmd_resp_bt_change_devicename, &ToolMainView::OnChangeDeviceName)},
    .buttons = {press("WhiteBgImg/ToolAddBt", &ToolMainView::OnToolAddBt),
                press("WhiteBgImg/ChangeDeviceBtn", &ToolMainView::OnChangeDeviceBtn),
                press("WhiteBgImg/RefreshDeviceBtn", &ToolMainView::OnRefreshDeviceBtn)},
    .newView = newView<ToolMainView>,
};

// Opened without a record, the form works on a blank one, so mac() can read it without a check.
const Screen ToolChangeNameScreen = {
    .logic = E_LogicName::ToolChangeNameLogic,
    .panel = UI_PANEL_NAME::PANEL_TOOLCHANGENAME_VIEW,
    .prefab = "UI/ToolUI/ChangeNamePanel"_L1,
    .open = PanelEvents::PANEL_TOOLCHANGENAME_OPEN,
    .close = PanelEvents::PANEL_TOOLCHANGENAME_CLOSE,
    .takes = takesOrBlank<DeviceSelfNameData>,
    .buttons = {press("Bg/CloseBt", &BasePanel::Close),
                press("Bg/ConfirmBt", &ToolChangeNameView::OnConfirmBt)},
    .newView = newView<ToolChangeNameView>,
};
