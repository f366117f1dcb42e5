#pragma once

#include <QByteArray>
#include <QString>

// The application's folders. None ends in "/".
struct Folders {
    // All folders below this one, in place of the platform's own.
    static void setRoot(const QString& folder);

    // Reserves the folders for this process until it ends. False: another process has them, and hasn't ended
    // within seconds.
    static bool claim();

    static QString persistent();  // data that survives an update of the application
    static QString temporary();
    static QString packaged();  // read-only, part of the application
};

// A whole file that is either the old or the new one, whatever happens while it is written.
bool writeWhole(const QString& path, const QByteArray& content);
