#include "platform/folders.h"
#include "platform/text.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <QDir>
#include <QSaveFile>
#include <QStandardPaths>
#include <QThread>
#include <cerrno>
#include <cstdlib>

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

// The system gives the lock back, however the process ends. The file means nothing by itself.
bool Folders::claim() {
    const QByteArray path = QFile::encodeName(persistent() + u"/in-use"_s);
    static const int file = open(path.constData(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    for (int tries = 50; flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; --tries) {
        if (tries == 0) return false;
        QThread::msleep(100);  // the last one may just be ending
    }
    std::atexit([] { close(file); });  // a thread that hangs on a drive can keep the process
    return true;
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
