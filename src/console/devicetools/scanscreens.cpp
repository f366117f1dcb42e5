// Adding a device by a radio scan or by its address. Devices find the tablet by themselves, so nothing scans
// and nothing connects.

#include "console/devicetools/scanneddevice.h"
#include "console/devicetools/toolscreens.h"
#include "console/form.h"
#include "core/overlays/dialogs.h"
#include "core/ui/panellogic.h"
#include "core/ui/restool.h"
#include "device/devicedatamanager.h"
#include "platform/frames.h"

namespace {

// One found device in the list. The base class fills the texts; this class adds the signal picture
// and a turning mark that a press starts.
class TooleBtCellView : public ScannedDeviceView {
public:
    explicit TooleBtCellView(const Screen& screen = TooleBtCellScreen)
        : ScannedDeviceView(screen, "NameTx", "MacTx", "StateTx") {}

    // The base call also reaches the RefreshState below, since that is virtual, so a cell begins
    // with its mark hidden. A signal of -60 gives step 4 and so the picture xinhao_4.
    void OnShow() override {
        ScannedDeviceView::OnShow();
        m_signal.setPicture(
            ResTool::LoadNoInstantiate(format(u"UI/Textures/XinHao/xinhao_{0}", device().RssiIndex())));
    }

    // Hiding the mark is also what stops turnMark, which runs only while the mark is active.
    void RefreshState() override {
        ScannedDeviceView::RefreshState();
        m_loading.setActive(false);
    }

    // A paired device gets just a notice. For another one the mark starts to turn, and a second
    // press while it turns is ignored, as two routines would otherwise move the same mark.
    void OnClick() {
        if (devices().PairedCahceDict().ContainsKey(device().Mac))
            return CommonTools::tell(u"该设备已经配对，稍后设备将主动完成连接"_s);
        if (!m_loading.activeSelf()) start(whileShown, turnMark());
    }

private:
    // Shows the name that the device manager gives for this address instead of the one in the scan
    // record.
    QString name() const override { return devices().GetBluetoothDeviceName(device().Mac); }

    // The mark must be active before the loop, whose condition would otherwise fail at once. The
    // angle comes from the time passed and not from the number of frames, so the speed doesn't
    // depend on the frame rate: after 1.5 seconds it is 150 degrees.
    Routine turnMark() {
        constexpr double degreesASecond = 100;
        m_loading.setActive(true);
        for (double since = Frames::instance().time(); m_loading.activeSelf(); co_await nextFrame())
            m_loading.setTurn(degreesASecond * (Frames::instance().time() - since));
    }

    Child<Image> m_signal{this, "SignalImg"};
    Child<> m_loading{this, "LoadingImg"};
};

// Makes one cell for each device it is opened with and keeps the cells by address, so that an
// event about one device redraws that cell alone.
class ToolBtConnectView : public FormView {
public:
    using FormView::FormView;

    void OnShow() override {
        FormView::OnShow();
        // Cells of an earlier showing are dropped first, so that events reach just the devices of
        // the present list.
        m_cells.Clear();
        for (const DeviceData& device : *params<QList<DeviceData>>()) {
            auto cell = std::make_shared<TooleBtCellView>();
            // The parameters have to be set before the cell is shown, because its OnShow reads the
            // device from them.
            cell->SetParams(takes<DeviceData>(device));
            cell->ShowPanel(m_list.content());
            cell->Root.setPosition({0, 0});
            m_cells.Add(device.Mac, cell);
        }
    }

    // The two events carry different things, a whole record on connecting and a bare address on
    // disconnecting. Both end in refreshCell, which passes over an address that has no cell.
    void OnConnected(const ConnectedDeviceData& device) { refreshCell(device.Mac); }
    void refreshCell(const QString& mac) {
        if (auto cell = m_cells[mac]) cell->RefreshState();
    }

    void OnFindBt() {
        if (m_searched.text().trimmed().isEmpty())
            CommonTools::OneBtnTip(u"提示"_s, u"请输入仪器蓝牙名称"_s, u"确认更新"_s);
    }

private:
    Child<InputField> m_searched{this, "WhiteBgImg/FindGo/Input"};
    Child<ScrollList> m_list{this, "WhiteBgImg/ScrollView"};
    XDictionary<QString, std::shared_ptr<TooleBtCellView>> m_cells;
};

}  // namespace

// Opened without a list, the view gets an empty one, and the loop in OnShow makes no cells.
const Screen ToolBtConnectScreen = {
    .logic = E_LogicName::ToolBtConnectLogic,
    .panel = UI_PANEL_NAME::PANEL_TOOLBTCONNECT_VIEW,
    .prefab = "UI/ToolUI/BtConnectPanel"_L1,
    .open = PanelEvents::PANEL_TOOLBTCONNECT_OPEN,
    .close = PanelEvents::PANEL_TOOLBTCONNECT_CLOSE,
    .takes = takesOrBlank<QList<DeviceData>>,
    .hears = {hears(Bluetooth_Event::sNotifier, Bluetooth_Event::BLUETOOTH_ONE_BLUETOOTH_CONNECTED,
                    &ToolBtConnectView::OnConnected),
              hears(Bluetooth_Event::sNotifier, Bluetooth_Event::BLUETOOTH_ONE_BLUETOOTH_DISCONNECTED,
                    &ToolBtConnectView::refreshCell)},
    .buttons = {leavesFor("TitleImg/BackBt", PanelEvents::PANEL_TOOLMAIN_OPEN),
                leavesFor("WhiteBgImg/IPBt", PanelEvents::PANEL_TOOLIPCONNECT_OPEN),
                press("WhiteBgImg/FindGo/Input/FindBt", &ToolBtConnectView::OnFindBt),
                onlyClicks("WhiteBgImg/UpdateBt")},
    .newView = newView<ToolBtConnectView>,
};

// A part and not a page: it has no open or close event, since ToolBtConnectView makes and shows
// the cells itself.
const Screen TooleBtCellScreen = {
    .prefab = "UI/ToolUI/BtContentCell"_L1,
    .type = EPanelType::Component,
    .fills = false,
    .buttons = {press("", &TooleBtCellView::OnClick)},
    .newView = newView<TooleBtCellView>,
};

// The buttons that lead elsewhere are described here in full, so no view class is needed.
const Screen ToolIPConnectScreen = {
    .logic = E_LogicName::ToolIPConnectLogic,
    .panel = UI_PANEL_NAME::PANEL_TOOLIPCONNECT_VIEW,
    .prefab = "UI/ToolUI/IPConnectPanel"_L1,
    .open = PanelEvents::PANEL_TOOLIPCONNECT_OPEN,
    .close = PanelEvents::PANEL_TOOLIPCONNECT_CLOSE,
    .buttons = {leavesFor("TitleImg/BackBt", PanelEvents::PANEL_TOOLMAIN_OPEN),
                leavesFor("WhiteBgImg/BtBt", PanelEvents::PANEL_TOOLBTCONNECT_OPEN),
                onlyClicks("WhiteBgImg/ConnectBt")},
};

// Both buttons lead back to the main list. Forgetting a device is the work of askToForget there,
// which asks in a dialog and doesn't use this screen.
const Screen ToolDeleteScreen = {
    .logic = E_LogicName::ToolDeleteLogic,
    .panel = UI_PANEL_NAME::PANEL_TOOLDELETE_VIEW,
    .prefab = "UI/ToolUI/DeletePanel"_L1,
    .open = PanelEvents::PANEL_TOOLDELETE_OPEN,
    .close = PanelEvents::PANEL_TOOLDELETE_CLOSE,
    .buttons = {leavesFor("Bg/ConfirmBt", PanelEvents::PANEL_TOOLMAIN_OPEN),
                leavesFor("Bg/CloseBt", PanelEvents::PANEL_TOOLMAIN_OPEN)},
};
