#pragma once

#include <QTcpSocket>
#include <QTimer>
#include <functional>
#include <unordered_map>

#include "device/devicestate.h"
#include "net/dataholder.h"
#include "net/messages/devicelink.h"
#include "platform/text.h"

// A training device's link to the tablet, and the options that it runs with.

struct DeviceOptions {
    QString mac;
    QString name;
    QString tablet = u"127.0.0.1"_s;
    quint16 port = 8888;
    QString from = u"127.0.0.2"_s;  // the device's own address: the tablet keeps one connection for each
    quint16 protocol = 3;
    QString app = u"1.0.0"_s;
    quint16 firmware = 1;
    double speed = 1;  // how many of the device's seconds pass in a real one
    int checkSeconds = 20;
    int choiceSeconds = 3;  // that the patient takes to choose a game
    bool hold = false;      // the patient gives no answer, and no time ends a step
    QList<quint32> games;   // played in place of the others of their kind

    int milliseconds(double seconds) const { return std::max(1, static_cast<int>(1000 * seconds / speed)); }
};

// Who acts on which message of the tablet.
class MessageHandlers {
public:
    template <class Message, class C>
    void add(C* object, void (C::*method)(const Message&)) {
        m_handlers[Message::staticType()] = [=](const BluetoothRequest& message) {
            (object->*method)(static_cast<const Message&>(message));
        };
    }
    bool call(const BluetoothRequest& message) const {
        auto handler = m_handlers.find(&message.recordType());
        if (handler == m_handlers.end()) return false;
        handler->second(message);
        return true;
    }

private:
    std::unordered_map<const RecordType*, std::function<void(const BluetoothRequest&)>> m_handlers;
};

// A training device's end of its link to the tablet: says hello, acknowledges, answers heartbeats, and comes
// back when the link is lost.
class TabletLink {
public:
    explicit TabletLink(const DeviceOptions& options);
    ~TabletLink();

    DeviceOptions options;
    std::function<void(const QString& line)> happened = [](auto&) {};  // a line for each thing
    std::function<void()> greeted = [] {};
    std::function<void()> switchedOff = [] {};
    std::function<void(const BluetoothRequest&)> heard = [](auto&) {};  // every message, after its handler
    std::function<void(DataStream& chunk)> package = [](auto&) {};

    void connect();
    void restart();  // as when the device is switched off and on
    void cut() {
        m_socket.flush();  // what it has said so far arrives
        m_socket.abort();
        comeBack();
    }

    template <class Message, class C>
    void hear(C* object, void (C::*method)(const Message&)) {
        m_handlers.add(object, method);
    }

    template <class Message, class... Values>
    void tell(Values&&... values) {
        Message message;
        message.set(std::forward<Values>(values)...);
        tell(message);
    }
    void tell(BluetoothIModelCmd& message);  // under this device's MAC, whichever the message has
    void tell(DEVICE_STATE state);
    void write(const QByteArray& body);  // what has a layout of its own; no CR LF follows it

    // A result is told until the tablet acknowledges it, over a new link too: tellResults() after its login.
    void tellResult(std::shared_ptr<BluetoothIModelCmd> result);
    void tellResults();

private:
    struct Result {
        std::shared_ptr<BluetoothIModelCmd> message;
        QList<quint16> indexes = {};  // under which it was told
    };

    void receive();
    void read(const QByteArray& body);
    void hear(const BluetoothRequest& message);
    void comeBack();

    QTcpSocket m_socket;
    DataHolder m_received;
    MessageHandlers m_handlers;
    QList<Result> m_results;
    QTimer m_repeat;
    bool m_isLoggedIn = false;
    quint16 m_index = 0;
    QList<quint16> m_heard;  // the latest indexes: the tablet sends again what it thinks lost
    bool m_isWaiting = false;
};
