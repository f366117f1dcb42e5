#pragma once

#include "engine/openwork.h"
#include "localdb/handlers/answering.h"
#include "net/link/clientserverproxy.h"
#include "net/messages/patients.h"

// What a request server does with the tablet's database, whether or not there is a clinic server: it answers
// requests from it, and sees that each examination and training day that starts also ends, once.
class RequestServer : public AServer {
public:
    void UnInit() override;
    void LoginSuccess(quint32 userid) override;

    void startRun(const std::shared_ptr<TcpUserRequest>& request, Answer<Resp> answer = {}) override;
    void cancelStart(quint32 peopleid) override;
    bool StartCheckOver(const Model_cmd_peoplechecksql_over* model) override;
    void StartTrainOver(const Model_cmd_peoplestarttrainpre_over* model,
                        std::function<void(bool)> callback) override;
    void EndTraining(quint32 peopleid, const QString& mac, quint32 state) override;
    void EndCheck(quint32 peopleid) override;
    void PeopleCheckMsgUpSucEnd(const Model_cmd_peoplecheckmsgup_suc& model) override;
    Task<bool> hasExamination(quint32 peopleid, quint32 checkIndex) override;
    Task<bool> hasResult(QString mac, QString sign) override;

    static bool isPlanChanging(quint32 pid);  // the operator has changed it, and nobody has answered yet
    static void neverSendAgain(const TcpRequest& request);

protected:
    static bool isResult(int protocol);  // of a check or an item, or the end of an examination or a day
    static quint32 patientOf(const TcpRequest& request);
    static bool changesPlanOf(quint32 pid, const TcpRequest& request);
    // What the reply tells of this patient; nullptr when it is about another one.
    template <class Model>
    static const Model* toldOf(const Resp& reply, quint32 pid) {
        auto* model = reply.as<Model>();
        return model && model->peopleid == pid ? model : nullptr;
    }

    Routine open(std::function<void()> callback);
    void answerHere(const std::shared_ptr<TcpRequest>& request);
    // True: the request changes a patient by a form, or his plan. It goes out later, when its other values
    // are known.
    bool holdBack(const std::shared_ptr<TcpRequest>& request);
    Task<bool> isStillDue(std::shared_ptr<TcpRequest> dayEnd);  // must the clinic server still hear of it?
    static void runStatements(SqlConnection& database,
                              const QStringList& statements);  // as a server sent them

    using Furnishing = void (*)(SqlConnection&);  // what a database needs beyond its set-up
    virtual Furnishing furnishing() const { return nullptr; }
    virtual QString lostWithDatabase() const = 0;  // what stays in a damaged database, for the operator
    virtual void OnDatabaseSetAside() {}
    virtual bool isReachable() const = 0;  // would the clinic server, or the database in its place, answer?
    virtual OfflineResp::Around keptWithResult(const TcpRequest&) const { return {}; }

    SQLiteAsyncHelper& Helper = SQLiteAsyncHelper::Instance();

private:
    // requestserver.cpp
    Task<bool> prepare();  // false: nothing can be stored
    Routine answerOnce(std::shared_ptr<TcpRequest> request);
    Routine storeResult(std::shared_ptr<TcpRequest> request);
    Routine tellOfStuckResults();
    static void tellThatNothingIsStored();

    // patientchanges.cpp
    Routine complete(std::shared_ptr<REQ_cmd_peopleupdate_req> change);
    Routine prescribe(std::shared_ptr<TcpUserRequest> change);
    Routine changePlan(std::shared_ptr<TcpUserRequest> change);
    void sendComplete(const std::shared_ptr<TcpUserRequest>& change,
                      const std::shared_ptr<TcpUserRequest>& whole);
    void leaveIncomplete(const std::shared_ptr<TcpUserRequest>& change, const Resp& refusal);

    // workstarts.cpp
    Routine begin(std::shared_ptr<TcpUserRequest> request, OwedEnd owed, Answer<Resp> answer);
    Task<bool> noteStart(OwedEnd owed);
    Routine sendStart(std::shared_ptr<TcpUserRequest> request, Answer<Resp> answer);
    bool accept(quint32 pid, OwedEnd::Kind kind, QStringList statements, std::function<void(bool)> callback);
    Routine storeStart(OwedEnd owed, QStringList statements, std::function<void(bool)> callback);
    bool isStarting(quint32 pid) const;
    bool withdrawStart(quint32 pid);  // false: there is none
    void takeBack(quint32 pid);
    Routine freePatient(OwedEnd owed);

    // workends.cpp
    Routine endDayWithoutResult(quint32 peopleid, QString mac, quint32 state);
    void endDay(quint32 peopleid, const QString& mac, quint32 state);
    Routine uploadLater(quint32 peopleid);
    void sendEnd(const std::shared_ptr<TcpUserRequest>& request, std::function<void()> callback = {});

    struct Start {
        std::shared_ptr<Run> run;
        bool isNoted = false;  // true: the server may have the start
        std::shared_ptr<TcpUserRequest> request = {};
    };
    QHash<quint32, Start> m_starts;                      // by patient
    QHash<quint32, std::shared_ptr<Run>> m_takeBacks;    // by patient
    QHash<quint16, std::shared_ptr<Run>> m_completions;  // of changes, by their index
    quint32 m_operator = 0;                              // who logged in last
    bool m_isOpen = false;
    bool m_isLoaded = false;  // the notes of earlier runs
    bool m_isReady = false;   // the database is set up
    int m_stuck = 0;          // results that can't be stored yet
    bool m_tellsOfStuck = false;
};
