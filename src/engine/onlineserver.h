#pragma once

#include "core/networkqualityinfo.h"
#include "engine/requestserver.h"

// The request server of a tablet with a clinic server. Requests go to the clinic server, except for the
// course of examinations and trainings: those are answered from the local database, also while the link is
// up. What they change is uploaded afterwards.
class OnlineServer : public RequestServer {
public:
    static OnlineServer& Instance();

    void Init(std::function<void()> callback) override;
    void SendMessage(const std::shared_ptr<TcpRequest>& request, const QByteArray& frame) override;
    bool InvokeCmd(const Resp& message) override;
    void UpdateLocalSql(const Model_cmd_sqlupdate_over* model) override;

    // Kept requests stand in the local database, so they survive a restart.
    void AddCacheReq(const TcpRequest& request) override;
    Routine SendCacheReq() override;
    void giveUp(const TcpRequest& request) override;
    void DealCache(quint16 protocol, quint16 tcpIndex, quint16 code) override;
    void SendCacheDelayUSendReq(quint32 peopleid, std::function<void()> callback = {}) override;
    Task<bool> hasUploads(quint32 peopleid) override;
    bool isAnsweredHere(const TcpRequest& request) const override;
    bool willUpload(const TcpRequest& request) const override;
    static OfflineResp::Around AddCacheDelayUSendReq(const TcpRequest& request);

private:
    static bool IsNeedCacheUSendReq(int protocol) { return isResult(protocol); }
    QString lostWithDatabase() const override { return u"尚未上传的结果"_s; }
    bool isReachable() const override;
    OfflineResp::Around keptWithResult(const TcpRequest& request) const override {
        return AddCacheDelayUSendReq(request);
    }
    void OnNetworkQualityChanged(const NetworkQualityInfo& info);
    Routine updateLocalSql(QStringList statements);

    Routine remove(QString table, quint16 protocol, quint16 tcpIndex);
    Routine numberBehindKept();
    static bool isBehindAChange(const TcpRequest& result);
    Routine upload(quint32 peopleid, std::function<void()> callback);
    Routine tellOfLostChanges();

    QStringList m_lostChanges;  // that the operator is about to hear of
};
