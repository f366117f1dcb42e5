#pragma once

#include <QFile>
#include <atomic>
#include <memory>

// A package on its way to a device: one frame after the other, as fast as the device takes them.
class PackageSender {
public:
    PackageSender(qint32 kind, const QString& mac);

    QByteArray next();  // empty: all is sent; throws when the package can't be read

private:
    struct Progress {
        QString mac;
        std::atomic<qint64> sent = 0, total = 0;
        std::atomic<bool> isReported = false;  // the main thread will hear of it
    };
    void open();
    void report();

    const qint32 m_kind;
    const std::shared_ptr<Progress> m_progress;
    QFile m_file;
    int m_count = 0;
};
