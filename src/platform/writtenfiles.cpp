#include "platform/writtenfiles.h"

#include <QDesktopServices>
#include <QUrl>
#include <cstdio>

#include "platform/log.h"
#include "platform/text.h"

void WrittenFiles::say(const QString& path) {
    QString line = u"Written: "_s + path;
    std::fprintf(stderr, "%s\n", qUtf8Printable(line));
    writeLog(LogKind::Log, line);
}

void WrittenFiles::open(const QString& path) {
    say(path);
    if (hasPerson && !QDesktopServices::openUrl(QUrl::fromLocalFile(path)))
        writeLog(LogKind::Error, u"This desktop has no program that opens "_s + path);
}
