// The dialog that connects the thermal printer by its MAC, and then prints the job that waits.

#include <QRegularExpression>

#include "core/logger.h"
#include "core/overlays/loadingpanel.h"
#include "core/playerprefs.h"
#include "core/ui/panel.h"
#include "reports/ticket/printer.h"

namespace {

// One wrong character empties the field.
void setMacPair(const InputField& field, const QString& text) {
    // The anchors make the pattern cover the whole text, and empty text matches too. So "a1"
    // becomes "A1", while "a:" empties the field.
    static const QRegularExpression lettersAndDigits(u"\\A[a-zA-Z0-9]*\\z"_s);
    QString filtered = lettersAndDigits.match(text).hasMatch() ? text.toUpper() : QString();
    if (field.text() != filtered) field.setText(filtered);
}

// A wait consists of m_isWaiting, the routine under m_waiting and the loading overlay. They begin
// together in waitForPrinter() and end together in stopWaiting(), whichever comes first: a
// failure, a refusal, the time-out or the hiding of the panel.
class PrinterContentView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void InitEvent() override {
        for (const InputField& field : m_pairs)
            field.onEdit([field](const QString& text) { setMacPair(field, text); });
    }

    void OnShow() override {
        Logger::Log(format(u"mPrinterDataJson:{0},{1}", job().printerJson, job().printerType));
        QString stored = PlayerPrefsTool::Cache_PrinterMAC;
        if (stored.trimmed().isEmpty()) return;
        // value() gives an empty text for a piece that isn't there, so a stored "AA:BB" fills two
        // fields and empties the other four.
        QStringList pieces = stored.split(u':');
        for (int i = 0; const InputField& field : m_pairs) setMacPair(field, pieces.value(i++));
    }
    void OnHide() override { stopWaiting(); }

    void OnBack() { sendCommand(screen.close); }

    void OnConnect() {
        if (m_isWaiting) return;
        QStringList pieces;
        for (const InputField& field : m_pairs) pieces += field.text();
        QString mac = pieces.join(u':');
        // Stored before the outcome is known, so that the next showing offers the same address
        // again, even after a failed attempt.
        PlayerPrefsTool::Cache_PrinterMAC = mac;
        // The wait begins before the call, so that a refusal finds something to take back.
        // ConnectPrinter() has then already told the operator why.
        start(m_waiting, waitForPrinter());
        if (!Printer::Instance().ConnectPrinter(mac)) stopWaiting();
    }

    void PrinterStateChange(qint32 state) {
        if (state != PrinterState::Connected) {
            // A failure that comes when nothing waits any more stays silent: after a time-out the
            // operator has had a message already.
            if (stopWaiting()) Printer::Error(u"没有连上热敏打印机，请核对 MAC 地址，并确认打印机已开机。"_s);
            return;
        }
        // A copy, because job() refers to the panel's parameter and closing destroys the panel.
        // After the close command nothing of this object may be used.
        PrinterContentData waiting = job();
        sendCommand(screen.close);
        Printer::Instance().PrinterContent(waiting.printerType, waiting.printerJson);
    }

private:
    const PrinterContentData& job() const { return *params<PrinterContentData>(); }

    Routine waitForPrinter() {
        m_isWaiting = true;
        auto overlay = LoadingParame::Get();
        overlay->Init(u"正在连接热敏打印机，请稍后"_s, 0.5f, 0);
        sendCommand(PanelEvents::PANEL_LOADING_OPEN, overlay);
        co_await seconds(30);
        // Reached when 30 seconds pass without an answer. An earlier end of the wait ends the life
        // this routine was started under.
        stopWaiting();
        Printer::Error(u"热敏打印机没有回应，请确认打印机已开机后重试。"_s);
    }

    // False: it didn't wait.
    bool stopWaiting() {
        // The exchange lets one caller through for each wait, so the overlay's close command isn't
        // sent a second time, when it could hit another screen's overlay.
        if (!std::exchange(m_isWaiting, false)) return false;
        m_waiting.endLife();
        sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
        return true;
    }

    Children<InputField, 6> m_pairs{this, "{0}_InputField", 1};
    Owner m_waiting;
    bool m_isWaiting = false;
};

}  // namespace

const Screen PrinterContentScreen = {
    .logic = E_LogicName::PrinterContentLogic,
    .panel = UI_PANEL_NAME::PANEL_PRINTER_VIEW,
    .prefab = "UI/UserManager/PrinterConnectPanel"_L1,
    .open = PanelEvents::PANEL_PRINTER_OPEN,
    .close = PanelEvents::PANEL_PRINTER_CLOSE,
    .closeDestroys = true,
    .takes = takes<PrinterContentData>,
    .hears = {hears(PanelEvents::PANEL_PRINTER_STATE_CHANGE, &PrinterContentView::PrinterStateChange)},
    .buttons = {press("BackBt", &PrinterContentView::OnBack),
                press("ConnectButton", &PrinterContentView::OnConnect)},
    .newView = newView<PrinterContentView>,
};
