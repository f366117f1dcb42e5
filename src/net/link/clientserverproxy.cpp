#include "net/link/clientserverproxy.h"

#include "core/logger.h"

static AServer* current = nullptr;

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
