#include "platform/nsdserverhelper.h"

#include <gmock/gmock.h>

#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusObjectPath>
#include <QDBusVirtualObject>
#include <QProcess>

#include "platform/text.h"
#include "support/support.h"

using testing::ElementsAre;

namespace {

// Stands in for the mDNS service, on a bus of the test's own.
struct Mdns : QDBusVirtualObject {
    QString introspect(const QString&) const override { return {}; }
    bool handleMessage(const QDBusMessage& call, const QDBusConnection& connection) override {
        QString method = call.member();
        QVariantList arguments = call.arguments();
        calls += call.path() + u' ' + method;
        if (method == u"AddService") {
            name = arguments[3].toString();
            signature = call.signature();
            offered += format(u"{0} {1} {2}", name, arguments[4].toString(), arguments[7].toInt());
        }
        QVariant answer;
        if (method == u"EntryGroupNew") answer = QVariant::fromValue(QDBusObjectPath(u"/group"_s));
        if (method == u"GetAlternativeServiceName") answer = arguments[0].toString() + u" #2"_s;
        if (method == u"GetState") answer = looks++ % 2 ? (taken.contains(name) ? 3 : 2) : 1;
        return connection.send(answer.isValid() ? call.createReply(answer) : call.createReply());
    }
    QString name, signature;
    QStringList calls, offered, taken;
    int looks = 0;
};

struct NsdRecorder : NsdListener {
    void OnRegistrationSuccess(const QString& name) override { heard += name; }
    void OnServiceUnregistered(const QString&) override { heard += u"gone"_s; }
    void OnRegistrationFailed(const QString& code) override { heard += u"failed "_s + code; }
    QStringList heard;
};

struct Bus {
    Bus() {
        daemon.start(u"dbus-daemon"_s, {u"--session"_s, u"--nofork"_s, u"--print-address"_s,
                                        u"--address=unix:dir="_s + testFolder()});
        pumpUntil([&] { return daemon.canReadLine() || daemon.state() == QProcess::NotRunning; });
        address = QString::fromLatin1(daemon.readLine()).trimmed();
        qputenv("DBUS_SYSTEM_BUS_ADDRESS", address.toLatin1());
    }
    ~Bus() {
        daemon.kill();
        daemon.waitForFinished();
    }
    QProcess daemon;
    QString address;
};

TEST(NsdServerHelper, AnnouncesThroughTheMdnsServiceOfTheDesktop) {
    Bus bus;
    ASSERT_FALSE(bus.address.isEmpty());
    NsdRecorder listener;
    NsdServerHelper helper;
    helper.init(&listener);
    helper.registerService(u"Mendora"_s, u"_mygame._tcp."_s, 8888);
    auto isNoted = [log = QStringList()]() mutable {
        return !(log += takeLog()).filter(u"Mendora isn't announced"_s).isEmpty();
    };
    EXPECT_TRUE(tickUntil(isNoted));

    auto service = QDBusConnection::connectToBus(bus.address, u"service"_s);
    Mdns mdns;
    mdns.taken = QStringList{u"Mendora"_s};
    ASSERT_TRUE(service.registerVirtualObject(u"/"_s, &mdns, QDBusConnection::SubPath));
    ASSERT_TRUE(service.registerService(u"org.freedesktop.Avahi"_s));
    helper.registerService(u"Mendora"_s, u"_mygame._tcp."_s, 8888);
    ASSERT_TRUE(tickUntil([&] { return !listener.heard.isEmpty(); }));
    EXPECT_EQ(mdns.signature, u"iiussssqaay"_s);
    EXPECT_THAT(mdns.offered, ElementsAre(u"Mendora _mygame._tcp 8888"_s, u"Mendora #2 _mygame._tcp 8888"_s));

    helper.unregisterService();
    ASSERT_TRUE(tickUntil([&] { return listener.heard.size() == 2; }));
    EXPECT_THAT(listener.heard, ElementsAre(u"Mendora #2"_s, u"gone"_s));
    EXPECT_EQ(mdns.calls.last(), u"/group Free"_s);
}

}  // namespace
