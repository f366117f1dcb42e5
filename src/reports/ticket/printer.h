#pragma once

#include "core/singleton.h"
#include "core/ui/screen.h"
#include "platform/printers.h"

// The thermal printer, and the dialog that connects it.

enum class TicketType { TrainingDay = 1, Examination = 2, ManualRecord = 3 };

// One job. The printer's service lays the ticket out from the keys of the JSON.
struct PrinterContentData {
    TicketType printerType;
    QString printerJson;
};

// What PANEL_PRINTER_STATE_CHANGE carries.
struct PrinterState {
    enum { Connected = 0, Failed = 1 };
};

class AndroidPrinterListener : public ExPrinterListener {
public:
    void OnError(const QString& content) override;
    void OnConnectedSucc() override;
    void OnConeectedFail() override;
};

// All calls of the printer's service, which alone knows whether a printer is connected. The operator is told
// of a call that fails.
class Printer : public VQSingleton<Printer> {
public:
    bool Init();
    bool HadPrinterConnected();
    bool ConnectPrinter(const QString& mac);  // true: PANEL_PRINTER_STATE_CHANGE will tell how it ends
    bool DisconnectedPrinter();
    bool PrinterContent(TicketType printType, const QString& jsonPD);

    static void Error(const QString& content, std::function<void()> callback = nullptr);
    static void ConnectedSucc();
    static void ConnectedFail();

private:
    AndroidPrinterListener mAndroidPrinterListener;
};

extern const Screen PrinterContentScreen;  // opens with the job that waits
