/*
 * Stands in for two printers with files and a browser. Connecting only checks the form of the
 * address and reports to the listener from a worker; the connected flag set there decides whether
 * ticket jobs are accepted, and each accepted job becomes a file of its own. A web page is copied,
 * adapted to the desktop and opened, and a script in the copy starts the printing.
 */
#include "platform/printers.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QRegularExpression>

#include "platform/clock.h"
#include "platform/folders.h"
#include "platform/text.h"
#include "platform/worker.h"
#include "platform/writtenfiles.h"

bool PrinterService::SetPrinterListener(ExPrinterListener* listener) {
    m_listener = listener;
    return true;
}

bool PrinterService::HadPrinterConnected() { return m_isConnected; }

bool PrinterService::ConnectPrinter(const QString& mac) {
    // Upper-case digits only: "0A:1B:2C:3D:4E:5F" connects, "0a:1b:2c:3d:4e:5f" makes the listener
    // hear a failure.
    static const QRegularExpression wellFormed(u"\\A[0-9A-F]{2}(:[0-9A-F]{2}){5}\\z"_s);
    runOnWorker([this, connects = wellFormed.match(mac).hasMatch()] {
        m_isConnected = connects;
        // Read once, so that the test and the call see the same pointer.
        ExPrinterListener* listener = m_listener;
        if (!listener) return;
        if (connects)
            listener->OnConnectedSucc();
        else
            listener->OnConeectedFail();
    });
    return true;
}

// True only when there was a connection to end.
bool PrinterService::DisconnectedPrinter() { return m_isConnected.exchange(false); }

bool PrinterService::PrinterContent(int printType, const QString& json) {
    if (!m_isConnected) return false;
    static int jobs = 0;
    QString folder = Folders::persistent() + u"/Tickets"_s;
    // The time is exact to the second only; the counter keeps two jobs of the same second apart.
    QString path = format(u"{0}/{1}-{2}.txt", folder, Clock::now().toString(u"yyyyMMdd-HHmmss"_s), ++jobs);
    if (!QDir().mkpath(folder) || !writeWhole(path, format(u"{0}\n{1}\n", printType, json).toUtf8()))
        return false;
    WrittenFiles::say(path);
    return true;
}

// Waits up to five seconds for the charts, and prints the page without them if they don't come.
static constexpr char printWhenDrawn[] = R"(<script>
addEventListener('load', async () => {
  const waiting = () => window.Chart && [...document.querySelectorAll('canvas')].some(c => !Chart.getChart(c));
  for (let tries = 50; tries > 0 && waiting(); --tries) await new Promise(go => setTimeout(go, 100));
  print();
});
</script>)";

bool WebViewPrinter::PrintHtml(const QString& path) {
    QFile page(path);
    if (!page.open(QIODevice::ReadOnly)) return false;
    QByteArray copy = page.readAll();
    // The pattern stops before the closing quote, which stays in the page and ends the new address
    // too.
    copy.replace("src='" + chartScript.toUtf8(), "src='file:///usr/share/javascript/chart.js/chart.min.js");
    copy.replace("media='print'", "media='all'");  // the page stays in sight behind the print dialog
    copy.replace("</body>", printWhenDrawn + QByteArray("</body>"));

    QFileInfo original(path);
    // In the same folder, relative links of the page still lead to their files.
    QString beside = original.dir().filePath(original.completeBaseName() + u".print.html"_s);
    if (!writeWhole(beside, copy)) return false;
    WrittenFiles::open(beside);
    return true;
}
