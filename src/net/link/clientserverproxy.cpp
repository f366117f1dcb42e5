/*
 * Gives AServer its default behaviour, which uses the clinic server's link in NetSocketHelper, and
 * holds the one request server in use. Init stores that server before initialising it, so Current
 * already finds it while its own Init runs.
 */
#include "net/link/clientserverproxy.h"

#include "core/logger.h"
#include "core/versionconfig.h"
#include "net/ask.h"
#include "net/link/netsockethelper.h"

void AServer::Connect(const Handler<void()>& onConnected, const Handler<void()>& onFailed) {
    const auto& server = VersionCtr::OutVersionConfig.Config;
    NetSocketHelper::GetInstance().Connect(server.Host, server.Port, onConnected, onFailed);
}

bool AServer::isConnect() const { return NetSocketHelper::GetInstance().isConnect(); }

// The parameters are copies, since the routine goes on after startRun has returned.
static Routine passOn(std::shared_ptr<TcpUserRequest> request, Answer<Resp> answer) {
    Resp reply = co_await ask(request);
    answer.give(reply);
}

void AServer::startRun(const std::shared_ptr<TcpUserRequest>& request, Answer<Resp> answer) {
    start(*this, passOn(request, answer));
}

void AServer::connectAnew() { NetSocketHelper::GetInstance().ReConnectAndLogin(); }

static AServer* current = nullptr;

void ClientServerProxy::Init(std::function<void()> callback) {
    // Called unchecked, so online must be set before.
    current = online();
    current->Init(std::move(callback));
}

AServer& ClientServerProxy::Current() {
    static NoServer none;
    if (current) return *current;
    Logger::LogWarning(u"No request server is in use yet"_s);
    return none;
}
