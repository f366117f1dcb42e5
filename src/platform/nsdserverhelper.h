#pragma once

#include "platform/native.h"
#include "platform/routine.h"

// The announcement of a service to the local network.

// Hears on the main thread how an announcement goes.
class NsdListener {
public:
    virtual void OnRegistrationSuccess(const QString& registeredName) = 0;  // another when the name is taken
    virtual void OnServiceUnregistered(const QString& text) = 0;
    virtual void OnRegistrationFailed(const QString& errorCode) = 0;
};

// Announces one service to the local network. A desktop does it when its mDNS service is running.
class NsdServerHelper : public NativeService<NsdServerHelper>, public Owner {
public:
    virtual void init(NsdListener* listener) { m_listener = listener; }  // which stays to the end
    virtual void registerService(const QString& name, const QString& type, int port);
    virtual void unregisterService();
    virtual void cleanup() {}  // the service itself takes back what ended programs have announced

private:
    Routine announce(QString name, QString type, int port);
    Task<int> offer(QString name, QString type, int port);
    Routine takeBack();

    NsdListener* m_listener = nullptr;
    QString m_group;  // the service's object for what is announced
    std::shared_ptr<Run> m_run;
};
