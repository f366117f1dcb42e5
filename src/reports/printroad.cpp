/*
 * Decides whether a new output may begin, and leads a ticket to the printer or to the dialog that
 * connects one. All screens share the time of the last output, its refusal window and the run that
 * last wrote a report. Starting a report through write() sets all three, while an output picked in
 * the printer dialog sets the time and the window once it says that it has begun.
 */
#include "reports/printroad.h"

#include "core/logger.h"
#include "patients/patientdialogs.h"

namespace {

// In seconds of the frame clock, which goes on evenly when the tablet's date is set.
double LastPrintTime = 0, refusalWindow = 0;
std::shared_ptr<Run> lastWriting;

void noteOutput(bool isPrint) {
    LastPrintTime = Frames::instance().time();
    refusalWindow = isPrint ? 5 : 2;  // a printer or a browser takes a while to show that it has begun
}

void beginOutput(const PrintRoad::Output& output) {
    // Another output may have begun while the dialog stood open, so the question is asked again. A
    // refused output isn't called, and one that gives false opens no window.
    if (!PrintRoad::refuses() && output()) noteOutput(true);
}

}  // namespace

bool PrintRoad::refuses() {
    bool isWriting = lastWriting && lastWriting->running();
    bool isTooSoon = isWriting || Frames::instance().time() < LastPrintTime + refusalWindow;
    if (isTooSoon) CommonTools::tell(u"操作过于频繁，请稍后重试！！"_s);
    return isTooSoon;
}

void PrintRoad::choosePrinter(Output thermal, Output a4) {
    CommonTools::TwoBtnTip(
        u"<b>提示</b>"_s, u"请选择打印方式！！"_s, u"热敏打印"_s, u"A4打印"_s,
        [thermal] { beginOutput(thermal); }, [a4] { beginOutput(a4); });
}

void PrintRoad::printTicket(const PrinterContentData& job) {
    if (job.printerType != TicketType::ManualRecord) Logger::Log(u"jsonPD=="_s + job.printerJson);
    Printer& printer = Printer::Instance();
    if (printer.HadPrinterConnected())
        printer.PrinterContent(job.printerType, job.printerJson);
    else
        sendCommand(PanelEvents::PANEL_PRINTER_OPEN, job);
}

void PrintRoad::write(Routine writing, bool isPrint) {
    // Made at the first call and not deleted, so leaving a screen can't end the writing.
    static const Owner& application = *new Owner;
    noteOutput(isPrint);
    lastWriting = start(application, std::move(writing));
}

void PrintRoad::tellNotPrinted(const QString& patient) {
    CommonTools::OneBtnTip(titleNaming(patient, u"提示"_s),
                           u"报告文件写入失败，没有打印。请检查存储空间后重试。"_s, u"确认"_s);
}

void PrintRoad::tellUnopened(const QString& path) {
    CommonTools::tell(u"报告已写好，但没有程序能打开它。请自行打开文件打印：\n"_s + path);
}
