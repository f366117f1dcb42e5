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
#include <future>
#include <thread>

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

// True also where the system has no such lock.
static bool lock(int folder) { return flock(folder, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK; }

// The system gives the lock back when the process ends. The folder is open in a thread of its own, which
// shares its open files with no other: otherwise a thread that hangs on a drive would keep the lock.
bool Folders::claim() {
    std::promise<bool> answer;
    std::future<bool> isOurs = answer.get_future();
    std::thread([answer = std::move(answer), path = QFile::encodeName(persistent())]() mutable {
        close_range(3, ~0u, CLOSE_RANGE_UNSHARE);
        const int folder = open(path.constData(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
        int tries = 50;  // the previous process may just be ending
        while (!lock(folder) && --tries > 0) QThread::msleep(100);
        answer.set_value(tries > 0);
        while (true) pause();
    }).detach();
    return isOurs.get();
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
