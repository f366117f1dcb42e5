/*
 * Answers reads from a JSON object in memory and writes it back to one file in batches. The first
 * call of any function builds the store, which loads the file. Changes go through one method that
 * marks the object as changed and starts a timer; the timer, the end of the application or an
 * explicit call then saves it whole.
 */
#include "platform/preferences.h"

#include <QCoreApplication>
#include <QFile>
#include <QJsonDocument>
#include <QJsonObject>
#include <QTimer>

#include "platform/folders.h"
#include "platform/log.h"
#include "platform/text.h"

namespace {

class Store : public QObject {
public:
    Store() : m_path(Folders::persistent() + u"/preferences.json"_s) {
        read();
        m_delay.setSingleShot(true);
        m_delay.setInterval(500);
        connect(&m_delay, &QTimer::timeout, this, &Store::save);
        // Needs the application object, so the first use has to come after that is made.
        connect(qApp, &QCoreApplication::aboutToQuit, this, &Store::save);
    }

    const QJsonObject& values() const { return m_values; }

    void change(const QString& key, const QJsonValue& value) {
        // A missing key reads as Undefined, so removing one that isn't there also ends here and
        // causes no write.
        if (m_values.value(key) == value) return;
        if (value.isUndefined())
            m_values.remove(key);
        else
            m_values.insert(key, value);
        m_changed = true;
        // A running timer isn't restarted: changes at 0, 200 and 400 ms are written together at
        // 500 ms, and steady changes can't put off the save.
        if (!m_delay.isActive()) m_delay.start();
    }

    void save() {
        if (!m_changed) return;
        // After a failed write the mark stays, so the next save tries again.
        m_changed = !writeWhole(m_path, QJsonDocument(m_values).toJson());
        if (m_changed) writeLog(LogKind::Error, u"The preferences can't be written: "_s + m_path);
    }

private:
    void read() {
        QFile file(m_path);
        if (!file.exists()) return;
        // A file that can't be read counts as damaged.
        auto content = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
        auto document = QJsonDocument::fromJson(content);
        file.close();
        if (document.isObject()) {
            m_values = document.object();
            return;
        }
        QString aside = m_path + u".damaged"_s;
        // Renaming doesn't replace an existing file, so an older damaged copy has to go first.
        QFile::remove(aside);
        file.rename(aside);
        writeLog(LogKind::Error,
                 u"The preferences were damaged and start afresh; the old file is "_s + aside);
    }

    QString m_path;
    QJsonObject m_values;
    QTimer m_delay;
    bool m_changed = false;
};

Store& store() {
    static auto* store = new Store;  // the last save comes with aboutToQuit
    return *store;
}

}  // namespace

int Preferences::integer(const QString& key, int fallback) {
    return store().values().value(key).toInt(fallback);
}

QString Preferences::text(const QString& key, const QString& fallback) {
    return store().values().value(key).toString(fallback);
}

void Preferences::set(const QString& key, int value) { store().change(key, value); }
void Preferences::set(const QString& key, const QString& value) { store().change(key, value); }
bool Preferences::has(const QString& key) { return store().values().contains(key); }
QStringList Preferences::keys() { return store().values().keys(); }
void Preferences::remove(const QString& key) { store().change(key, QJsonValue::Undefined); }
void Preferences::save() { store().save(); }
