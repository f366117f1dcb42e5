#include "platform/folders.h"
#include "platform/text.h"

#include <QDir>
#include <QSaveFile>
#include <QStandardPaths>

static QString root;

static QString made(const QString& path) {
    QDir().mkpath(path);
    return path;
}

void Folders::setRoot(const QString& folder) { root = QDir(folder).absolutePath(); }

QString Folders::persistent() {
    return made(root.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::AppDataLocation)
                               : root + u"/files"_s);
}

QString Folders::temporary() {
    return made(root.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::CacheLocation)
                               : root + u"/cache"_s);
}

QString Folders::packaged() { return u":/packaged"_s; }

bool writeWhole(const QString& path, const QByteArray& content) {
    QSaveFile file(path);
    // Qt's commit() overlooks it when the last, buffered bytes find no room.
    return file.open(QIODevice::WriteOnly) && file.write(content) == content.size() && file.flush() &&
           file.commit();
}
