#include "net/link/clientserverproxy.h"

#include "core/logger.h"

namespace {

struct NoServer : AServer {
    void Init(std::function<void()>) override {}
    void UnInit() override {}
    void SendMessage(const std::shared_ptr<TcpRequest>&, const QByteArray&) override {}
    bool InvokeCmd(const Resp&) override { return false; }
    void EndTraining(quint32, const QString&, quint32) override {}
    void EndCheck(quint32) override {}
    void PeopleCheckMsgUpSucEnd(const Model_cmd_peoplecheckmsgup_suc&) override {}
};

AServer* current = nullptr;

}  // namespace

void ClientServerProxy::Init(std::function<void()> callback) {
    current = online();
    current->Init(std::move(callback));
}

AServer& ClientServerProxy::Current() {
    static NoServer none;
    if (current) return *current;
    Logger::LogWarning(u"No request server is in use yet"_s);
    return none;
}
