/*
 * Writes a filled page into the album as one picture per sheet and, when asked, prints the
 * pictures as one PDF. putOut starts writeSheets on the print road; there cutIntoSheets calls
 * SaveImage for each finished sheet, and the paths gather in sheet order for PrintReport. A failed
 * sheet doesn't stop the others but is remembered, so that the operator hears of it at the end. A
 * report printed whole ends without a message.
 */
#include "reports/sheets/sheetoutput.h"

#include <QFile>

#include "core/gametool.h"
#include "core/logger.h"
#include "core/overlays/loadingpanel.h"
#include "patients/patientdialogs.h"
#include "platform/capture.h"
#include "platform/pdfprinter.h"
#include "platform/worker.h"
#include "reports/printroad.h"

namespace {

// The pictures of one report.
class ReportPictures {
public:
    explicit ReportPictures(const SceneObject& sheet) : m_sheet(sheet) {}

    Routine SaveImage() {
        const QString path = newPath();
        // Noted before the write, so PrintReport also comes across a sheet whose file is missing.
        printFilePaths += path;
        Logger::Log(u"保存路径===============》"_s + path);
        QImage picture = co_await captureOf(m_sheet);
        // The file is written away from the calling thread, but the next sheet waits for it;
        // newPath then finds the file and picks another name.
        bool isWritten = co_await inBackground(Album::write, picture, path);
        if (!isWritten) {
            m_areWhole = false;
            co_return Logger::LogError(u"A sheet of the report can't be written: "_s + path);
        }
        Logger::Log(format(u"截取报告单: {0}", path));
        announce(path);
    }

    // Prints the sheets whose files are there. False: nothing is printed.
    Task<bool> PrintReport() {
        Logger::Log(u"开始打印报告！！！！！！！！！！！"_s);
        QStringList present;
        // If the second of three files is missing, the first and third are still printed, and the
        // cleared flag makes the closing message say that the report is incomplete.
        for (const QString& path : printFilePaths) {
            if (QFile::exists(path)) {
                present += path;
            } else {
                m_areWhole = false;
                Logger::LogError(u"文件不存在："_s + path);
            }
        }
        if (present.isEmpty()) co_return false;
        try {
            co_return co_await PDFPrinter::instance().generateAndPrintPDF(present);
        } catch (const std::exception& error) {
            // A failure in the PDF or the printing counts as not printed, and the routine still
            // gets to close the overlay.
            Logger::LogException(error);
            co_return false;
        }
    }

    bool areWhole() const { return m_areWhole; }

private:
    // The stamp counts milliseconds, and a clock can be set back.
    static QString newPath() {
        const QString stem = Album::folder() + GameTool::GetCurTime();
        QString path = stem + u".png"_s;
        // If the plain name and the one ending in _2 are taken, the picture gets _3.
        for (int number = 2; QFile::exists(path); ++number) path = format(u"{0}_{1}.png", stem, number);
        return path;
    }

    static void announce(QString path) {
        path.remove(Album::sharedStorage);
        Logger::Log(u"FileName after replace:::"_s + path);
        try {
            // The picture is already written here, so a failed scan is logged and the sheet still
            // counts as saved.
            UTool::instance().scanFile(path);
        } catch (const std::exception& error) {
            Logger::Log(u"Message:::::"_s + QString::fromUtf8(error.what()));
        }
    }

    SceneObject m_sheet;
    QStringList printFilePaths;
    bool m_areWhole = true;
};

Routine writeSheets(PagedReport report, bool isPrint) {
    auto overlay = LoadingParame::Get();
    overlay->Init(u"正在生成报告，请稍候…"_s, 0.9f, 0);
    sendCommand(PanelEvents::PANEL_LOADING_OPEN, overlay);

    ReportPictures pictures(report.sheet);
    // Holds the pictures by reference, which works because this routine waits for the cutting to
    // end before they go.
    std::function<Routine()> write = [&pictures] { return pictures.SaveImage(); };
    co_await cutIntoSheets(report, write);
    // The last sheet has been captured by now, and printing needs just the files.
    report.sheet.destroy();
    bool isPrinted = false;
    if (isPrint) isPrinted = co_await pictures.PrintReport();
    sendCommand(PanelEvents::PANEL_LOADING_CLOSE);

    co_await CommonTools::untilRead();  // another patient's device may have closed the overlay
    if (isPrint && !isPrinted) co_return PrintRoad::tellNotPrinted(report.patient);
    QString outcome;
    if (!pictures.areWhole())
        outcome = isPrint ? u"报告有页面写入失败，打印的报告不完整。请检查存储空间后重试。"_s
                          : u"报告保存失败，请检查存储空间后重试。"_s;
    else if (!isPrint)
        outcome = u"报告保存成功，请去VQ相册中查看！！"_s;
    if (!outcome.isEmpty())
        CommonTools::OneBtnTip(titleNaming(report.patient, u"<b>提示</b>"_s), outcome, u"确定"_s);
}

}  // namespace

// The page stays in the scene until writeSheets destroys it, so a report made here has to be
// passed to putOut.
PagedReport newPagedReport(const QString& patient, const QString& prefab, const QString& column) {
    SceneObject sheet = Scene::instantiate(u"UI/Report/"_s + prefab);
    sheet.setName(u"ReportViewScreenshot"_s);
    sheet.setParent(Scene::find(u"CanvasScreenshot"_s));
    return {patient, sheet, sheet.find(u"Dialog/DialogContent/"_s + column), {}};
}

void putOut(PagedReport report, bool isPrint) {
    PrintRoad::write(writeSheets(std::move(report), isPrint), isPrint);
}
