#pragma once

#include "engine/requestserver.h"

// The request server of a tablet without a clinic server: its own database answers everything, and nothing
// is sent anywhere.
class OfflineServer : public RequestServer {
public:
    static OfflineServer& Instance();

    void Init(std::function<void()> callback) override;
    void Connect(const Handler<void()>& onConnected, const Handler<void()>&) override { onConnected(); }
    bool isConnect() const override { return true; }
    void connectAnew() override {}

    void SendMessage(const std::shared_ptr<TcpRequest>& request, const QByteArray& frame) override;
    bool InvokeCmd(const Resp& message) override;
    void LoginSuccess(quint32 userid) override;
    void SendCacheDelayUSendReq(quint32 peopleid, std::function<void()> callback = {}) override;

    // Gives the first operator's account and password; both are empty when there is no operator.
    void SearchAccount(std::function<void(const QString& account, const QString& password)> callback);

    std::function<void()> whenOpen;  // set by the application

private:
    Furnishing furnishing() const override;
    QString lostWithDatabase() const override { return u"原有的用户和记录"_s; }
    void OnDatabaseSetAside() override;
    bool isReachable() const override { return true; }
    OfflineResp::Around keptWithResult(const TcpRequest& request) const override;
};
