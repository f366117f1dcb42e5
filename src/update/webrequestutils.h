#pragma once

#include "platform/routine.h"
#include "platform/text.h"

// Fetches what stands at an address, with further attempts when one fails. It logs them to a file of their
// own in the data folder: what a clinic's network does to the tablet is seen nowhere else.
struct WebRequestUtils {
    static inline bool DiagnosticMode = true;
    static constexpr auto DiagnosticLogFileName = "webrequest_diagnostic.txt"_L1;

    // Each attempt asks twice, and has that many seconds each time. Throws a std::runtime_error that says
    // what went wrong at last.
    static Task<QByteArray> GetUrlBytes(QString url, int timeoutSeconds = 8, int maxRetries = 2);
    static Task<QString> GetUrlString(QString url, int timeoutSeconds = 8, int maxRetries = 2);

    static void WriteDiagnosticLog(const QString& line);
};
