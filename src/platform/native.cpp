#include "platform/native.h"

#include <fcntl.h>
#include <poll.h>

#include <QCoreApplication>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QFile>
#include <QStorageInfo>
#include <thread>

#include "platform/log.h"
#include "platform/text.h"

bool CommonService::SetCommomListener(ExCommonListener* listener) {
    m_listener = listener;
    return true;
}

bool CommonService::InitUSB() {
    if (m_watching) return true;
    int mounts = open("/proc/self/mounts", O_RDONLY | O_CLOEXEC);
    m_watching = mounts >= 0;
    if (!m_watching) return false;
    std::thread([this, mounts, known = GetUSBPaths().size()]() mutable {
        for (;;) {
            // The system marks the list of mounts when it changes.
            pollfd change{mounts, POLLPRI, 0};
            if (poll(&change, 1, -1) < 0) continue;
            auto before = std::exchange(known, GetUSBPaths().size());
            ExCommonListener* listener = m_listener;
            if (listener && known > before) listener->OnUSBConnected();
            if (listener && known < before) listener->OnUSBDisconnected();
        }
    }).detach();
    return true;
}

QStringList CommonService::GetUSBPaths() {
    QStringList paths;
    for (const auto& volume : QStorageInfo::mountedVolumes()) {
        QString path = volume.rootPath();
        if (path.startsWith(u"/media/") || path.startsWith(u"/run/media/")) paths += path;
    }
    return paths;
}

void CommonService::Toast(const QString& msg) { writeLog(LogKind::Log, u"Toast: "_s + msg); }

bool CommonService::AskManageExternalStorage() { return true; }

void UTool::installApk(const QString& path) { writeLog(LogKind::Log, u"installApk: "_s + path); }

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
    QDBusConnection::sessionBus().send(call);
}

void Tablet::openTetherSettings() { writeLog(LogKind::Log, u"The hotspot settings open"_s); }
