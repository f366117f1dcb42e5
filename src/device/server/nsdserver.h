#pragma once

#include "core/deployment.h"
#include "core/singleton.h"
#include "platform/nsdserverhelper.h"
#include "platform/text.h"

// Announces the tablet to the local network, under the name that the operator gave it.
class NsdServer : public VQSingleton<NsdServer>, public NsdListener {
public:
    QString serviceType = u"_mygame._tcp."_s;
    int servicePort = Deployment::integer("devicePort");

    Routine Start();
    void UnRegister();
    void ReRegister();  // the tablet has a new name
    void Dispose() override;

    void OnRegistrationSuccess(const QString& registeredName) override;
    void OnServiceUnregistered(const QString& text) override;
    void OnRegistrationFailed(const QString& errorCode) override;

private:
    void Initialize();
    void Register();

    NsdServerHelper* nsdServerHelper = nullptr;
    bool mIsReRegister = false;
};
