#pragma once

#include "platform/native.h"

// The printers of the native side: the thermal one for tickets, and the A4 one for a web page.

// Hears the thermal printer's service, on a thread of the host and never on the main thread.
class ExPrinterListener {
public:
    virtual void OnError(const QString& content) = 0;
    virtual void OnConnectedSucc() = 0;
    virtual void OnConeectedFail() = 0;
};

// A desktop connects to any well-formed MAC, and writes each job to a file in "Tickets": its type in the
// first line, its JSON in the second.
class PrinterService : public NativeService<PrinterService> {
public:
    virtual bool SetPrinterListener(ExPrinterListener* listener);  // which stays to the end
    virtual bool HadPrinterConnected();
    virtual bool ConnectPrinter(const QString& mac);  // false: not tried, and the listener hears nothing
    virtual bool DisconnectedPrinter();
    virtual bool PrinterContent(int printType, const QString& json);  // false: not printed

private:
    std::atomic<ExPrinterListener*> m_listener = nullptr;
    std::atomic<bool> m_isConnected = false;
};

// A desktop prints with the person's browser, from a copy beside the page: "report.print.html".
class WebViewPrinter : public NativeService<WebViewPrinter> {
public:
    static constexpr QStringView chartScript =
        u"file:///android_asset/HTML/chart.min.js";  // for pages to name

    virtual bool PrintHtml(const QString& path);  // false: nothing will be printed
};
