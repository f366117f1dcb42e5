/*
 * Puts pictures on one A4 page each and saves the document in the background, then opens it when
 * that worked.
 */
#include "platform/pdfprinter.h"

#include <QBuffer>
#include <QImage>
#include <QPainter>
#include <QPdfWriter>

#include "platform/folders.h"
#include "platform/text.h"
#include "platform/worker.h"
#include "platform/writtenfiles.h"

static bool writePdf(const QStringList& pictures, const QString& path) {
    QBuffer document;
    document.open(QIODevice::WriteOnly);
    QPdfWriter writer(&document);
    writer.setPageLayout({QPageSize(QPageSize::A4), QPageLayout::Portrait, {}});
    QPainter painter(&writer);
    painter.setRenderHint(QPainter::LosslessImageRendering);  // else letters get fringes
    for (bool isFirst = true; const QString& file : pictures) {
        QImage picture(file);
        // The writer begins with a page, so only the second picture and later ones ask for
        // another. One unreadable picture ends it all, and no file is written, as the document is
        // still in memory.
        if (picture.isNull() || (!std::exchange(isFirst, false) && !writer.newPage())) return false;
        painter.drawImage(painter.viewport(), picture);
    }
    // Ending the painter completes the document, so its data is read only afterwards.
    return painter.end() && writeWhole(path, document.data());
}

Task<bool> PDFPrinter::generateAndPrintPDF(QStringList paths) {
    QString file = Folders::persistent() + u"/report.pdf"_s;
    bool isWritten = co_await inBackground(writePdf, paths, file);
    if (isWritten) WrittenFiles::open(file);
    co_return isWritten;
}
