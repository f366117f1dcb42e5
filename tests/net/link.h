/*
 * Sets up both ends of a real TCP connection within one process. TestClinic listens on a loopback
 * address, cuts what arrives into requests and answers through `reply`. LinkTest prepares the
 * tablet's side: screens, timer, operator hooks, and a PlainServer that passes frames to the
 * socket and notes the calls made to it. Nothing moves by itself: a test acts and then calls
 * `runUntil`, which drives sockets and frames together until its condition holds. For a login,
 * `acceptLogins` has to come before `logIn`, since that waits for the clinic's answer.
 */
#pragma once

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QTcpServer>
#include <QTcpSocket>

#include "core/events.h"
#include "core/gametool.h"
#include "core/overlays/netwarnpanel.h"
#include "core/overlays/tippanel.h"
#include "core/versionconfig.h"
#include "net/dataholder.h"
#include "net/innernetbridge.h"
#include "net/link/clientserverproxy.h"
#include "net/link/netsockethelper.h"
#include "net/link/operatorlink.h"
#include "net/link/sockethelper.h"
#include "net/messages/patients.h"
#include "net/netconfig.h"
#include "support/screens.h"
#include "support/support.h"

// The other side: reads requests and writes replies with the same message table.
class TestClinic {
public:
    TestClinic() {
        QObject::connect(&m_server, &QTcpServer::newConnection, [this] {
            m_socket = m_server.nextPendingConnection();
            // Drops half a frame left from the link before, which would otherwise be taken for the
            // beginning of the new one.
            m_holder.Reset();
            ++connections;
            QObject::connect(m_socket, &QTcpSocket::readyRead, [this, socket = m_socket] { read(socket); });
            if (closesAtOnce) m_socket->close();
        });
        open();
    }

    // The first call passes port 0 and lets the system choose. The port is then kept, so after
    // `stop` the server comes back where the tablet looks for it.
    void open() {
        ASSERT_TRUE(m_server.listen(QHostAddress(host()), m_port));
        m_port = m_server.serverPort();
    }
    // Ends the listening only; a link that is already up stays until `cut`.
    void stop() { m_server.close(); }
    void cut() { m_socket->abort(); }
    // Of this process alone: on a shared one, another test may get the port while this server is stopped.
    static QString host() {
        // The process id fills the lower part of a loopback address: 4660 is 0x1234 and gives the
        // ending 18.52. Ids below 0x800000 stay within the loopback range.
        return QHostAddress(0x7F80'0000 + static_cast<quint32>(QCoreApplication::applicationPid()))
            .toString();
    }
    quint16 port() const { return m_port; }
    QTcpSocket& link() const { return *m_socket; }

    // Flushed so that the bytes leave now and not on the next turn of the event loop.
    void write(const QByteArray& bytes) { m_socket->write(bytes), m_socket->flush(); }
    void reply(int protocol, quint16 index, const Record& model = EmptyModel(), quint16 code = 0) {
        write(frameOf(writeReply(protocol, index, code, model)));
    }

    // What it heard, as "10121 4" for protocol and index.
    QStringList heard;
    QList<std::shared_ptr<TcpRequest>> requests;
    std::function<void(const TcpRequest&)> onRequest = [](auto&) {};
    int connections = 0;
    bool closesAtOnce = false;

private:
    // Takes the socket that signalled, which needn't be the newest in `m_socket`.
    void read(QTcpSocket* socket) {
        QByteArray bytes = socket->readAll();
        m_holder.PushData(bytes, bytes.size());
        for (; m_holder.IsFinished(); m_holder.RemoveFromHead()) {
            auto request = std::static_pointer_cast<TcpRequest>(readRequest(m_holder.mRecvData));
            heard += format(u"{0} {1}", request->GetProtocol(), request->TcpIndex);
            requests += request;
            // Comes last, so the callback finds its request already in `heard` and `requests`.
            onRequest(*request);
        }
    }

    QTcpServer m_server;
    QTcpSocket* m_socket = nullptr;
    DataHolder m_holder;
    quint16 m_port = 0;
};

// Sends everything to the clinic server and notes what it is told to keep.
struct PlainServer : AServer {
    // Reports readiness at once, within the call.
    void Init(std::function<void()> callback) override { callback(); }
    void UnInit() override {}
    void SendMessage(const std::shared_ptr<TcpRequest>&, const QByteArray& frame) override {
        NetSocketHelper::GetInstance().SendMessage(frame);
    }
    void EndTraining(quint32, const QString&, quint32) override {}
    void EndCheck(quint32) override {}
    void PeopleCheckMsgUpSucEnd(const Model_cmd_peoplecheckmsgup_suc&) override {}
    void AddCacheReq(const TcpRequest& request) override { calls += format(u"keep {0}", request.TcpIndex); }
    Routine SendCacheReq() override {
        calls += u"replay"_s;
        // Makes this a coroutine, as the return type asks, though it waits for nothing.
        co_return;
    }
    void DealCache(quint16 protocol, quint16 index, quint16 code) override {
        calls += format(u"answered {0} {1} {2}", protocol, index, code);
    }
    void SendCacheDelayUSendReq(quint32, std::function<void()> callback) override {
        calls += u"upload"_s;
        // An empty std::function would throw when called.
        if (callback) callback();
    }
    bool willUpload(const TcpRequest& request) const override { return request.Sign == 1; }
    QStringList calls;
};

// The tablet's side with its screens, its timer and an operator.
struct LinkTest : testing::Test, Owner {
    LinkTest() {
        // Static because `openScreens` is given pointers to the screens, not copies.
        static const Screen strip = withoutPictures(NetWarnScreen);
        static const Screen* const screens[] = {&TipPanelScreen, &strip};
        openScreens(screens);
        Frames::instance().add({this, &LinkTest::tickTimer});

        // The hooks stand in for the operator's data and work on `login` of this fixture. Each new
        // fixture replaces them with its own.
        operatorLink.Init = [this](auto& model) { login = {model.account, model.password}; };
        operatorLink.login = [this] { return login; };
        operatorLink.ForgetPassword = [this] { login.password.clear(); };
        ClientServerProxy::online = []() -> AServer* { return &plain; };
        ClientServerProxy::Init([] {});
        SocketHelper::Instance().Init();
        auto& config = VersionCtr::OutVersionConfig.Config;
        config.Host = clinic.host();
        config.Port = clinic.port();
        for (auto command : {PanelEvents::PANEL_CONTROLCOMMON_CLOSE, PanelEvents::PANEL_LOGIN_VIEW_OPEN,
                             PanelEvents::CHECK_UPDATE_COMPLETE, PanelEvents::LOGIN_FAILED})
            PanelEventsCenter::sNotifier.Regist(command, {this, &LinkTest::note});
        // Drops what the set-up has logged, so a test sees only its own lines.
        takeLog();
    }

    // In place of the test's clinic.
    static void useServerAt(int port) {
        auto& config = VersionCtr::OutVersionConfig.Config;
        config.Host = u"127.0.0.1"_s;
        config.Port = port;
    }

    // Frames and sockets together, with the application's time five times as fast. A machine that
    // stands still for a while must not use up the time that a reply may take.
    static bool runUntil(const std::function<bool()>& condition) {
        QElapsedTimer sinceFrame;
        sinceFrame.start();
        // Ten milliseconds of real time count as 0.05 seconds. From 20 milliseconds on the limit
        // of 0.1 applies, so a stall of a whole second still advances the timers by one long frame
        // only.
        return pumpUntil([&] {
            constexpr double longestFrame = 0.1;  // seconds
            tick(1, std::min(static_cast<double>(sinceFrame.nsecsElapsed()) * 5e-9, longestFrame));
            sinceFrame.restart();
            return condition();
        });
    }
    void note(const EventArguments& command) {
        commands += command.type;
        // A command with a number is noted as its type, a blank and the number, one without as the
        // type alone.
        if (auto* value = command.param.as<IntValue>()) commands.last() += u' ' + QString::number(*value);
    }
    // Pictures stay in a cache to the end, which the sanitizers take for a leak.
    static Screen withoutPictures(Screen screen) {
        // Works on a copy, so the real screen table is unchanged. Without a view there is no
        // object whose methods the replies and buttons could call, so they go too.
        screen.hears.clear();
        screen.buttons.clear();
        screen.newView = nullptr;
        return screen;
    }
    void tickTimer(double seconds) { GlobalFunction::GTimer.Tick(static_cast<float>(seconds)); }

    // As the login screen does it.
    void logIn() {
        auto& config = VersionCtr::OutVersionConfig.Config;
        NetSocketHelper::GetInstance().Connect(config.Host, config.Port, {this, &LinkTest::sendLogin}, {});
        // `login` is filled by `operatorLink.Init`, so a name in it means that the reply has been
        // dealt with. `ForgetPassword` leaves the name, so at a second login this holds from the
        // start.
        ASSERT_TRUE(runUntil([&] { return !login.account.isEmpty(); }));
    }
    void sendLogin() { SendRequest<REQ_cmd_login_req>(u"zhang"_s, u"hunter2"_s, u"{}"_s); }
    void acceptLogins() {
        // Replaces a callback set before. Other requests are noted by the clinic but get no
        // answer.
        clinic.onRequest = [this](const TcpRequest& request) {
            if (request.GetProtocol() == cmd_login_req) acceptLogin(request);
        };
    }
    void acceptLogin(const TcpRequest& request) {
        Model_cmd_login_scuess model;
        model.userid = 42;
        model.account = static_cast<const REQ_cmd_login_req&>(request).Account;
        model.password = static_cast<const REQ_cmd_login_req&>(request).SzPassword;
        // Account and password go back as they came, under the request's index, by which the reply
        // is matched.
        clinic.reply(cmd_login_scuess, request.TcpIndex, model);
    }

    static bool isShown(QLatin1StringView panel) { return UIPanelManager::IsOpen(panel); }
    static QString dialog() {
        auto* view = UIPanelManager::panel(UI_PANEL_NAME::PANEL_TIP_VIEW);
        // Null if there is no such panel, and a closed one may still exist; both give an empty
        // text.
        if (!view || !view->mIsOpen) return {};
        auto* param = view->params<TipPanelParam>();
        return format(u"{0}/{1}/{2}", param->Title, param->Content, param->SureBtnStr);
    }
    static void press() { pressInDialog("group/SureButton"); }

    // On the heap and never deleted, so the pointer handed out by `ClientServerProxy::online`
    // outlives each fixture.
    static inline PlainServer& plain = *new PlainServer;
    // Built before the constructor's body runs, so its host and port are known when the
    // configuration is written.
    TestClinic clinic;
    OperatorLink::Login login;
    QStringList commands;  // of screens
};
