#pragma once

#include "platform/native.h"
#include "platform/routine.h"

// Prints pictures as one document, each on a sheet of A4. A desktop writes "report.pdf" and shows it to the
// person.
class PDFPrinter : public NativeService<PDFPrinter> {
public:
    virtual Task<bool> generateAndPrintPDF(QStringList paths);  // false: there is no document
};
