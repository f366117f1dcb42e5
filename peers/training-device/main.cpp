// The program training-device: its options, its search for a tablet, and the lines that it takes.

#include <unistd.h>

#include <QCoreApplication>
#include <QSocketNotifier>
#include <QUdpSocket>
#include <cstdio>

#include "core/records/json.h"
#include "device/server/udpbroadcastserver.h"
#include "platform/commandline.h"
#include "platform/log.h"
#include "training-device/trainingdevice.h"

// Waits until a tablet says where it is.
static void find(TrainingDevice& device) {
    constexpr quint16 port = UdpBroadcastServer::BroadcastPort;
    // The application owns the socket, which outlives this function and waits in the event loop.
    auto* socket = new QUdpSocket(QCoreApplication::instance());
    if (!socket->bind(QHostAddress(device.link.options.from), port))
        giveUp(format(u"{0}:{1} can't be used.", device.link.options.from, port));
    QObject::connect(socket, &QUdpSocket::readyRead, socket, [socket, &device] {
        // Each datagram has to be taken out, even a useless one, or readyRead isn't emitted for
        // the next.
        QByteArray datagram(socket->pendingDatagramSize(), Qt::Uninitialized);
        socket->readDatagram(datagram.data(), datagram.size());
        LanDiscoveryMessage tablet;
        // Anything that can't be read as a tablet's message is passed over, and the search goes on
        // with the next datagram.
        if (!fromJsonText(tablet, datagram) || tablet.ip.isEmpty()) return;
        device.link.happened(u"found the tablet "_s + tablet.device);
        device.link.options.tablet = tablet.ip;
        device.link.options.port = static_cast<quint16>(tablet.port);
        // The first tablet ends the search. The socket is in the middle of its own signal, so it
        // is deleted later, from the event loop.
        socket->deleteLater();
        device.link.connect();
    });
}

// With --hold, lines on the standard input work the device. "finish" ends the running step with a result, or
// starts the game that is being chosen. "finish {json}" ends a check with these findings. "choice" shows the
// device's own choice of trainings, or leaves it. "cut" breaks the link.
static void obey(TrainingDevice& device) {
    auto* input = new QSocketNotifier(STDIN_FILENO, QSocketNotifier::Read, QCoreApplication::instance());
    QObject::connect(input, &QSocketNotifier::activated, [input, &device] {
        char bytes[4096];
        ssize_t count = read(STDIN_FILENO, bytes, sizeof bytes);
        // At the end of the input the descriptor stays readable and the notifier would fire
        // without pause, so it is switched off.
        if (count <= 0) return input->setEnabled(false);
        for (const QByteArray& line : QByteArray(bytes, count).split('\n')) {
            // Seven characters are "finish" and the space after it. A plain "finish" leaves
            // nothing, and finishNow() then gets no findings.
            if (line.startsWith("finish")) device.games.finishNow(line.mid(7));
            if (line == "choice") device.games.toggleChoice();
            if (line == "cut") device.link.cut();
        }
    });
}

int main(int argc, char** argv) {
    // Has to exist before obey() and find(), which make it the parent of their notifier and
    // socket.
    QCoreApplication application(argc, argv);
    setConsoleLevel(LogKind::Warning);

    DeviceOptions options;
    // Defaults such as the address and the port come from options, so leaving an option out keeps
    // the value it has there.
    CommandLine parser({{u"mac"_s, {}, u"MAC"_s},
                        {u"name"_s, {}, u"NAME"_s},
                        {u"tablet"_s, {}, u"HOST:PORT"_s, format(u"{0}:{1}", options.tablet, options.port)},
                        {u"from"_s, {}, u"ADDRESS"_s, options.from},
                        {u"find"_s, {}},
                        {u"protocol"_s, {}, u"N"_s, QString::number(options.protocol)},
                        {u"app"_s, {}, u"VERSION"_s, options.app},
                        {u"firmware"_s, {}, u"N"_s, QString::number(options.firmware)},
                        {u"speed"_s, {}, u"X"_s, u"1"_s},
                        {u"check-seconds"_s, {}, u"N"_s, QString::number(options.checkSeconds)},
                        {u"choice-seconds"_s, {}, u"N"_s, QString::number(options.choiceSeconds)},
                        {u"game"_s, {}, u"ID"_s},
                        {u"hold"_s, {}}},
                       {u"mac"_s, u"name"_s},
                       u"training-device --mac MAC --name NAME [--tablet HOST[:PORT] | --find] "
                       "[--from 127.0.0.2] [--protocol 3] [--app VERSION] [--firmware N] [--speed X] "
                       "[--check-seconds 20] [--choice-seconds 3] [--game ID]... [--hold]"_s);
    options.mac = parser.value(u"mac"_s);
    options.name = parser.value(u"name"_s);
    QString tablet = parser.value(u"tablet"_s);
    options.tablet = tablet.section(u':', 0, 0);
    // HOST alone keeps the default port. A port that is no number or is above 65535 reads as 0,
    // which the next line refuses, as with host:70000.
    if (tablet.contains(u':')) options.port = tablet.section(u':', 1).toUShort();
    if (!options.port) giveUp(u"--tablet takes HOST or HOST:PORT."_s);
    options.from = parser.value(u"from"_s);
    options.protocol = static_cast<quint16>(parser.number(u"protocol"_s, 1, 65535));
    options.app = parser.value(u"app"_s);
    options.firmware = static_cast<quint16>(parser.number(u"firmware"_s, 0, 65535));
    options.speed = parser.number(u"speed"_s, 0.01, 1000);
    options.checkSeconds = static_cast<int>(parser.number(u"check-seconds"_s, 1, 65535));
    options.choiceSeconds = static_cast<int>(parser.number(u"choice-seconds"_s, 0, 65535));
    for (const QString& game : parser.values(u"game"_s)) options.games += game.toUInt();
    options.hold = parser.isSet(u"hold"_s);

    TrainingDevice device(options);
    if (options.hold) obey(device);
    // Has to be set before the search or the connection begins, since the code below reports
    // through it. The captured device lives until main() ends.
    device.link.happened = [&](const QString& line) {
        std::printf("%s\n", qUtf8Printable(line));
        // Without it, lines to a pipe would wait in the buffer until it is full or the program
        // ends.
        std::fflush(stdout);
        device.transfers.log += line.toUtf8() + '\n';
    };
    if (parser.isSet(u"find"_s)) {
        // Here connect() waits until a datagram has given the address, which takes the place of
        // the one from --tablet.
        find(device);
    } else {
        device.link.happened(format(u"waits for the tablet at {0}:{1}", options.tablet, options.port));
        device.link.connect();
    }
    return application.exec();
}
