/*
 * Announces a service by mDNS through the Avahi daemon on the system bus, without blocking the
 * main thread. The routine announce gets an entry group from the daemon, and offer fills it,
 * commits it and asks for its state until that is settled. A name that is taken is exchanged for
 * another and offered again. The group's path in m_group links both to takeBack, which frees it.
 */
#include "platform/nsdserverhelper.h"

#include <QCoreApplication>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusMetaType>
#include <QDBusObjectPath>
#include <QDBusPendingCallWatcher>

#include "platform/frames.h"
#include "platform/log.h"
#include "platform/text.h"

// States of what is announced
enum { Registering = 1, Established = 2, Collision = 3 };

static Answer<QDBusMessage> call(const QString& path, const char* interface, const char* method,
                                 const QVariantList& arguments = {}) {
    const QString service = u"org.freedesktop.Avahi"_s;
    auto message = QDBusMessage::createMethodCall(
        service, path, service + u'.' + QString::fromLatin1(interface), QString::fromLatin1(method));
    message.setArguments(arguments);
    // The bus shall not start the daemon for this; when it isn't running, the reply is an error
    // message.
    message.setAutoStartService(false);
    Answer<QDBusMessage> answer;
    auto* watcher = new QDBusPendingCallWatcher(QDBusConnection::systemBus().asyncCall(message), qApp);
    // An error arrives as a reply, too, so callers must look at its type or name. The watcher
    // deletes itself later, because it is still sending its signal here.
    QObject::connect(watcher, &QDBusPendingCallWatcher::finished, [answer, watcher] {
        watcher->deleteLater();
        answer.give(watcher->reply());
    });
    return answer;
}

void NsdServerHelper::registerService(const QString& name, const QString& type, int port) {
    m_run = start(*this, announce(name, type, port));
}

void NsdServerHelper::unregisterService() {
    // Stopped first, so that an announcement still under way can't report success after it was
    // taken back.
    if (m_run) m_run->stop();
    m_run = start(*this, takeBack());
}

Routine NsdServerHelper::announce(QString name, QString type, int port) {
    QDBusMessage group = co_await call(u"/"_s, "Server", "EntryGroupNew");
    if (group.type() == QDBusMessage::ErrorMessage) {
        writeLog(LogKind::Log, format(u"{0} isn't announced: {1}", name, group.errorMessage()));
        co_return;
    }
    m_group = group.arguments().value(0).value<QDBusObjectPath>().path();
    int state = co_await offer(name, type, port);
    while (state == Collision) {
        // The group is emptied before the next offer, which adds the service anew under the name
        // that the daemon proposes. The listener gets the name that finally held.
        co_await call(m_group, "EntryGroup", "Reset");
        auto another = call(u"/"_s, "Server", "GetAlternativeServiceName", {name});
        name = (co_await another).arguments().value(0).toString();
        state = co_await offer(name, type, port);
    }
    if (state == Established)
        m_listener->OnRegistrationSuccess(name);
    else
        m_listener->OnRegistrationFailed(QString::number(state));
}

Task<int> NsdServerHelper::offer(QString name, QString type, int port) {
    constexpr int any = -1;  // interface, protocol
    // "_http._tcp." becomes "_http._tcp".
    if (type.endsWith(u'.')) type.chop(1);
    qDBusRegisterMetaType<QList<QByteArray>>();
    // The types make up the signature of the call, so the port must go as 16 bits and not as an
    // int.
    auto added =
        call(m_group, "EntryGroup", "AddService",
             {any, any, 0u, name, type, QString(), QString(), QVariant::fromValue(static_cast<quint16>(port)),
              QVariant::fromValue(QList<QByteArray>())});
    auto reply = co_await added;
    // A collision shows in two ways: at once as this error, or after the commit as a state.
    if (reply.errorName() == u"org.freedesktop.Avahi.CollisionError") co_return Collision;
    co_await call(m_group, "EntryGroup", "Commit");
    int state = Registering;
    while (state == Registering) {
        co_await seconds(0.2);
        // A failed call gives 0 here, which ends the loop and reaches the listener as a failed
        // registration.
        state = (co_await call(m_group, "EntryGroup", "GetState")).arguments().value(0).toInt();
    }
    co_return state;
}

Routine NsdServerHelper::takeBack() {
    // The path is cleared before the wait, so a second call doesn't free the group again.
    if (!m_group.isEmpty()) co_await call(std::exchange(m_group, {}), "EntryGroup", "Free");
    m_listener->OnServiceUnregistered({});
}
