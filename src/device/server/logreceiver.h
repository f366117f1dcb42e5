#pragma once

#include <QFile>

// The log of a device as it comes in, in pieces. The file of the device's last log stays until this one has
// ended, since it may still be on its way to the log server.
class LogReceiver {
public:
    bool isOpen() const { return m_file.isOpen(); }

    // The first piece begins the file anew, and the file ends when it has `total` bytes. Throws when it can't
    // be written.
    void receive(const QString& mac, qint64 total, QByteArrayView bytes);
    void close();

private:
    void open(const QString& mac);

    QString m_path;
    QFile m_file;  // beside that path
};
