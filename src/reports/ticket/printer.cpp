/*
 * Passes calls on to the printer's service and turns a refusal or an exception into false. What
 * the service reports later takes the opposite way: the listener hands it to the main thread,
 * where it goes out as PANEL_PRINTER_STATE_CHANGE for the connecting dialog. Printer::Error is the
 * one way to the operator, for this code and for the dialog alike.
 */
#include "reports/ticket/printer.h"

#include "core/gamecontrol.h"
#include "core/logger.h"
#include "core/overlays/dialogs.h"

void AndroidPrinterListener::OnError(const QString& content) {
    Logger::LogError(u"OnError content:"_s + content);
}

void AndroidPrinterListener::OnConnectedSucc() {
    // Panels react to the state change, so it is sent from the main thread and not from within the
    // service's callback.
    GameControl::Instance().AddActionToMainThread(Printer::ConnectedSucc);
}

void AndroidPrinterListener::OnConeectedFail() {
    GameControl::Instance().AddActionToMainThread(Printer::ConnectedFail);
}

// With a text for a refusal, the service's "false" is a failure too, and the operator reads that text.
template <class Call>
static bool callPrinterService(Call call, const QString& refusal = {}) {
    try {
        if (call(PrinterService::instance())) return true;
        if (!refusal.isEmpty()) Printer::Error(refusal);
    } catch (const std::exception& failure) {
        // An exception is shown even for calls without a refusal text; only their plain "false"
        // stays silent.
        Printer::Error(QString::fromUtf8(failure.what()));
    }
    return false;
}

bool Printer::Init() {
    Logger::Log(u"AndroidPrinter Init"_s);
    return callPrinterService(
        [&](auto& service) { return service.SetPrinterListener(&mAndroidPrinterListener); });
}

bool Printer::HadPrinterConnected() {
    // No refusal text here: "false" is an ordinary answer to this question and must not open a
    // dialog.
    return callPrinterService([](auto& service) { return service.HadPrinterConnected(); });
}

bool Printer::ConnectPrinter(const QString& mac) {
    return callPrinterService([&](auto& service) { return service.ConnectPrinter(mac); },
                              u"现在无法连接热敏打印机，请稍后重试。"_s);
}

bool Printer::DisconnectedPrinter() {
    return callPrinterService([](auto& service) { return service.DisconnectedPrinter(); });
}

bool Printer::PrinterContent(TicketType printType, const QString& jsonPD) {
    // The service takes the kind of ticket as a number, so the values of TicketType are part of
    // its interface and must not be renumbered.
    return callPrinterService(
        [&](auto& service) { return service.PrinterContent(static_cast<int>(printType), jsonPD); },
        u"小票没有打印出来，请检查打印机和存储空间后重试。"_s);
}

void Printer::Error(const QString& content, std::function<void()> callback) {
    CommonTools::OneBtnTip(u"失败"_s, content, u"退出"_s, std::move(callback));
}

void Printer::ConnectedSucc() {
    PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::PANEL_PRINTER_STATE_CHANGE,
                                                PrinterState::Connected);
}

// The dialog closes its own overlay: when the answer comes late, an open one belongs to another screen.
void Printer::ConnectedFail() {
    PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::PANEL_PRINTER_STATE_CHANGE,
                                                PrinterState::Failed);
}
