#pragma once

#include <QFile>

// The log of a device as it comes in: in pieces, to one file.
class LogReceiver {
public:
    bool isOpen() const { return m_file.isOpen(); }

    // The first piece begins the file anew, and the one that makes it as long as told ends it. Throws when
    // it can't be written.
    void receive(const QString& mac, qint64 total, QByteArrayView bytes);
    void close() { m_file.close(); }

private:
    void open(const QString& mac);

    QFile m_file;
};
