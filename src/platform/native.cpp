/*
 * Serves the tablet's native calls on a Linux desktop, through the list of mounts, sysfs, D-Bus,
 * programs of the desktop or just the log. For drives, InitUSB opens something of the kernel's
 * that can be waited for and hands watchDrives a function that blocks until it changes. A detached
 * thread then compares the number of paths before and after each wait and tells the listener,
 * which may be set before or after the watch begins.
 */
#include "platform/native.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/inotify.h>
#include <unistd.h>

#include <QCoreApplication>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDir>
#include <QFile>
#include <QProcess>
#include <QStorageInfo>
#include <algorithm>
#include <stdexcept>
#include <thread>

#include "platform/log.h"
#include "platform/text.h"
#include "platform/writtenfiles.h"

bool CommonService::SetCommomListener(ExCommonListener* listener) {
    m_listener = listener;
    return true;
}

void CommonService::watchDrives(std::function<void()> waitForChange) {
    m_watching = true;
    // The first count is taken on the caller's thread, so a drive that comes before the first wait
    // still shows as a difference later. The thread never ends and uses `this`, so the service
    // must live as long as the program.
    std::thread([this, waitForChange, known = GetUSBPaths().size()]() mutable {
        for (;;) {
            waitForChange();
            // Only the number matters: 1 to 2 is a connection, 2 to 0 a single disconnection, and
            // an equal number calls nobody.
            auto before = std::exchange(known, GetUSBPaths().size());
            ExCommonListener* listener = m_listener;
            if (listener && known > before) listener->OnUSBConnected();
            if (listener && known < before) listener->OnUSBDisconnected();
        }
    }).detach();
}

bool CommonService::InitUSB() {
    // A second call must not start a second thread, which would report each change twice. The flag
    // is set only in watchDrives, so a failed call can be repeated.
    if (m_watching) return true;
    int mounts = open("/proc/self/mounts", O_RDONLY | O_CLOEXEC);
    if (mounts < 0) return false;
    watchDrives([mounts] {
        pollfd change{mounts, POLLPRI, 0};  // the system marks the list of mounts when it changes
        poll(&change, 1, -1);
    });
    return true;
}

// An enciphered drive is a device of its own, on top of the hardware's device.
static bool isOnUsb(const QString& device) {
    // The link in sysfs resolves to the path of the hardware, which names the USB bus on the way.
    // For an enciphered drive such as dm-0 that path is virtual, so the devices in its "slaves"
    // folder are asked in turn.
    const QDir block(u"/sys/class/block/"_s + device), below(block.filePath(u"slaves"_s));
    return block.canonicalPath().contains(u"/usb") ||
           std::ranges::any_of(below.entryList(QDir::Dirs | QDir::NoDotAndDotDot), isOnUsb);
}

QStringList CommonService::GetUSBPaths() {
    QStringList drives, others;  // a desktop mounts the machine's own partitions there, too
    for (const auto& volume : QStorageInfo::mountedVolumes()) {
        const QString path = volume.rootPath();
        if (!path.startsWith(u"/media/") && !path.startsWith(u"/run/media/")) continue;
        // Resolves links such as /dev/mapper/name to /dev/dm-0, because sysfs knows the device
        // only by that last part.
        const QString device = QFileInfo(QFile::decodeName(volume.device())).canonicalFilePath();
        (isOnUsb(device.section(u'/', -1)) ? drives : others) += path;
    }
    return drives + others;
}

void CommonService::Toast(const QString& msg) { writeLog(LogKind::Log, u"Toast: "_s + msg); }

bool CommonService::AskManageExternalStorage() { return true; }

FolderDrive::FolderDrive(const QString& folder) : m_folder(QDir(folder).absolutePath()) {}

bool FolderDrive::InitUSB() {
    if (m_watching) return true;
    int changes = inotify_init1(IN_CLOEXEC);
    QByteArray parent = QFile::encodeName(QFileInfo(m_folder).path());
    // The parent is watched, since the folder itself may not exist yet; the parent must. Other
    // entries in it wake the thread too, but then the count stays equal.
    if (inotify_add_watch(changes, parent, IN_CREATE | IN_DELETE | IN_MOVE) < 0) {
        close(changes);
        return false;
    }
    watchDrives([changes] {
        // What happened isn't looked at; reading blocks until there is an event and takes it off
        // the queue. The buffer must hold at least one event with its name, or read would fail at
        // once and no longer wait.
        char events[4096];
        std::ignore = read(changes, events, sizeof events);
    });
    return true;
}

QStringList FolderDrive::GetUSBPaths() {
    return QFileInfo(m_folder).isDir() ? QStringList(m_folder) : QStringList();
}

void UTool::installApk(const QString& path) { writeLog(LogKind::Log, u"installApk: "_s + path); }

void UTool::scanFile(const QString& path) {
    writeLog(LogKind::Log, u"scanFile: "_s + path);
    WrittenFiles::say(path);
}

QString Tablet::model() {
    QFile product(u"/sys/class/dmi/id/product_name"_s);
    return product.open(QIODevice::ReadOnly) ? QString::fromUtf8(product.readAll()).trimmed()
                                             : QSysInfo::currentCpuArchitecture();
}

QString Tablet::operatingSystem() { return QSysInfo::prettyProductName(); }

int Tablet::sdkLevel() { return 0; }

bool Tablet::isPermitted(const QString&) { return true; }

void Tablet::askPermission(const QString&) {}

void Tablet::keepAwake() {
    auto call =
        QDBusMessage::createMethodCall(u"org.freedesktop.ScreenSaver"_s, u"/org/freedesktop/ScreenSaver"_s,
                                       u"org.freedesktop.ScreenSaver"_s, u"Inhibit"_s);
    call << QCoreApplication::applicationName() << u"Examinations and trainings are watched"_s;
    // Sent without waiting for the answer.
    QDBusConnection::sessionBus().send(call);
}

void Tablet::openTetherSettings() {
    const QString desktop = qEnvironmentVariable("XDG_CURRENT_DESKTOP");  // such as "ubuntu:GNOME"
    // startDetached gives false when a program can't be started, so the next one gets its turn,
    // down to the editor that belongs to no desktop.
    const bool isOpen =
        (desktop.contains(u"GNOME"_s) && QProcess::startDetached(u"gnome-control-center"_s, {u"wifi"_s})) ||
        (desktop.contains(u"KDE"_s) &&
         QProcess::startDetached(u"systemsettings"_s, {u"kcm_networkmanagement"_s})) ||
        QProcess::startDetached(u"nm-connection-editor"_s, {});
    if (!isOpen) throw std::runtime_error("this desktop has no program for them");
}
