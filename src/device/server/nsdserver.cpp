/*
 * Registers the tablet as a network service through the platform's helper, which reports back
 * through the listener methods. Until Start() has set the helper up, the other calls don't reach
 * it.
 */
#include "device/server/nsdserver.h"

#include "core/logger.h"
#include "core/playerprefs.h"
#include "platform/frames.h"

Routine NsdServer::Start() {
    co_await seconds(0.5);
    Initialize();
    Register();
}

void NsdServer::Initialize() {
    guarded("NsdServer init failed: ", [this] {
        NsdServerHelper::instance().init(this);
        // After init(), so the pointer stays null if that throws.
        nsdServerHelper = &NsdServerHelper::instance();
    });
}

void NsdServer::Register() {
    QString name = PlayerPrefsTool::DeviceName;
    Logger::Log(u"Register=====================>"_s + name);
    if (nsdServerHelper) nsdServerHelper->registerService(name, serviceType, servicePort);
}

void NsdServer::UnRegister() {
    if (nsdServerHelper) nsdServerHelper->unregisterService();
}

void NsdServer::ReRegister() {
    mIsReRegister = true;
    UnRegister();
}

void NsdServer::OnServiceUnregistered(const QString&) {
    Logger::Log(u"服务Unregistered成功"_s);
    // The second half of ReRegister(), with the name as it is now. The flag is cleared at once, so
    // a later plain UnRegister() stays final.
    if (std::exchange(mIsReRegister, false)) Register();
}

void NsdServer::OnRegistrationSuccess(const QString& registeredName) {
    Logger::Log(u"服务注册成功，实际名称: "_s + registeredName);
}

void NsdServer::OnRegistrationFailed(const QString& errorCode) {
    Logger::LogError(u"服务注册失败，错误码: "_s + errorCode);
}

void NsdServer::Dispose() {
    if (nsdServerHelper) nsdServerHelper->cleanup();
}
