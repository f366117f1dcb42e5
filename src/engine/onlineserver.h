#pragma once

#include "core/networkqualityinfo.h"
#include "localdb/handlers/answering.h"
#include "net/link/clientserverproxy.h"

// The request server while an operator works. Requests go to the clinic server, except for the course of
// examinations and trainings: those are answered from the local database, also while the link is up. What
// they change is uploaded afterwards.
class OnlineServer : public AServer {
public:
    static OnlineServer& Instance();

    void Init(std::function<void()> callback) override;
    void UnInit() override { Helper.UnInit(); }
    void SendMessage(const std::shared_ptr<TcpRequest>& request, const QByteArray& frame) override;
    bool InvokeCmd(const Resp& message) override;

    void StartCheckOver(const Model_cmd_peoplechecksql_over* model) override;
    void StartTrainOver(const Model_cmd_peoplestarttrainpre_over* model,
                        std::function<void(bool)> callback) override;
    void EndTraining(quint32 peopleid, const QString& mac, quint32 state) override;
    void EndCheck(quint32 peopleid) override;
    void PeopleCheckMsgUpSucEnd(const Model_cmd_peoplecheckmsgup_suc& model) override;
    void UpdateLocalSql(const Model_cmd_sqlupdate_over* model) override;
    Task<bool> hasExamination(quint32 peopleid, quint32 checkIndex) override;
    Task<bool> hasResult(QString mac, QString sign) override;

    // Kept requests stand in the local database, so they survive a restart.
    void AddCacheReq(const TcpRequest& request) override;
    void SendCacheReq() override;
    void DealCache(quint16 protocol, quint16 tcpIndex, quint16 code) override;
    void SendCacheDelayUSendReq(quint32 peopleid, std::function<void()> callback = {}) override;
    Task<bool> hasUploads(quint32 peopleid) override;
    bool isAnsweredHere(const TcpRequest& request) const override;
    bool willUpload(const TcpRequest& request) const override;
    static OfflineResp::Around AddCacheDelayUSendReq(const TcpRequest& request);

private:
    static bool IsNeedCacheUSendReq(int protocol);
    void OnNetworkQualityChanged(const NetworkQualityInfo& info);

    Routine remove(QString table, quint16 protocol, quint16 tcpIndex);
    Routine numberBehindKept();
    Routine upload(quint32 peopleid, std::function<void()> callback);
    Routine replay();

    Task<bool> runStatements(QStringList statements);
    Routine startCheck(QStringList statements, quint32 peopleid, quint32 checkIndex);
    Routine startTrain(QStringList statements, std::function<void(bool)> callback);
    Routine updateLocalSql(QStringList statements);
    void endDay(quint32 peopleid, const QString& mac, quint32 state);
    Routine endDayWithoutResult(quint32 peopleid, QString mac, quint32 state);
    void uploadSoon(quint32 peopleid, std::function<void()> callback = {});

    SQLiteAsyncHelper& Helper = SQLiteAsyncHelper::Instance();
};
