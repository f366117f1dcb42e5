#pragma once

#include <functional>

#include "net/request.h"
#include "net/resp.h"
#include "platform/handler.h"
#include "platform/routine.h"

// The interface between the code that sends requests and the server that answers them.

struct Model_cmd_peoplechecksql_over;
struct Model_cmd_peoplecheckmsgup_suc;
struct Model_cmd_peoplestarttrainpre_over;
struct Model_cmd_sqlupdate_over;

// The state with which a training day ends.
struct EndedBy {
    enum : quint32 { LastItem, Operator };
};

// The request server: decides which requests go to the clinic server and which are answered here, which
// replies reach their handlers, and what is kept until the server has it. Main thread only.
class AServer : public Owner {
public:
    virtual void Init(std::function<void()> callback) = 0;  // calls back when it is ready
    virtual void UnInit() = 0;

    // Connects to the server that answers: the clinic server, unless overridden. Calls one of the two in a
    // later frame, or onConnected at once when the connection is open already.
    virtual void Connect(const Handler<void()>& onConnected, const Handler<void()>& onFailed);
    virtual bool isConnect() const;
    virtual void connectAnew();

    virtual void SendMessage(const std::shared_ptr<TcpRequest>& request, const QByteArray& frame) = 0;
    virtual bool InvokeCmd(const Resp&) { return true; }  // may the handlers of this message run?
    virtual void LoginSuccess(quint32 /*userid*/) {}

    // A patient's examinations and training days. The models may be missing, when the reply was of another
    // kind. The answer to a start tells a refusal. Without type and record it only says that the wait is
    // over, also when the start was accepted.
    virtual void startRun(const std::shared_ptr<TcpUserRequest>& request, Answer<Resp> answer = {});
    virtual void cancelStart(quint32 /*peopleid*/) {}  // which isn't accepted yet: its patient is freed again
    // False: the start has been taken back, and nothing follows.
    virtual bool StartCheckOver(const Model_cmd_peoplechecksql_over* model) { return model; }
    virtual void StartTrainOver(const Model_cmd_peoplestarttrainpre_over*,
                                std::function<void(bool)> callback) {
        callback(true);
    }
    virtual void EndTraining(quint32 peopleid, const QString& mac, quint32 state) = 0;  // an EndedBy
    virtual void EndCheck(quint32 peopleid) = 0;
    virtual void PeopleCheckMsgUpSucEnd(const Model_cmd_peoplecheckmsgup_suc&) = 0;
    virtual void UpdateLocalSql(const Model_cmd_sqlupdate_over*) {}
    virtual Task<bool> hasExamination(quint32 /*peopleid*/, quint32 /*checkIndex*/) { co_return false; }
    // Is this the training result that was stored last for that device, also before the tablet restarted?
    virtual Task<bool> hasResult(QString /*mac*/, QString /*sign*/) { co_return false; }

    // Requests without an answer are kept, and go out again after the next login.
    virtual void AddCacheReq(const TcpRequest&) {}
    virtual Routine SendCacheReq() { co_return; }  // hands them to the link
    virtual void giveUp(const TcpRequest&) {}      // the request was repeated in vain

    // Uploads are kept too: results and ends of work, which were answered here. The server gets them later.
    virtual void SendCacheDelayUSendReq(quint32 /*peopleid, 0: of all*/,
                                        std::function<void()> /*callback, once they are queued*/ = {}) {}
    virtual Task<bool> hasUploads(quint32 /*peopleid, 0: of anybody*/) { co_return false; }

    // A request of either kind was answered with this code, or isn't awaited any more (0). It needn't be
    // kept, unless the code says that the server hasn't taken it yet.
    virtual void DealCache(quint16 /*protocol*/, quint16 /*tcpIndex*/, quint16 /*code*/) {}

    // Is this a request that the link itself needn't send again after a login?
    virtual bool isAnsweredHere(const TcpRequest&) const { return false; }
    virtual bool willUpload(const TcpRequest&) const { return false; }  // comes again from the kept uploads
};

// Answers nothing.
struct NoServer : AServer {
    void Init(std::function<void()>) override {}
    void UnInit() override {}
    void SendMessage(const std::shared_ptr<TcpRequest>&, const QByteArray&) override {}
    bool InvokeCmd(const Resp&) override { return false; }
    void EndTraining(quint32, const QString&, quint32) override {}
    void EndCheck(quint32) override {}
    void PeopleCheckMsgUpSucEnd(const Model_cmd_peoplecheckmsgup_suc&) override {}
};

struct ClientServerProxy {
    static inline AServer* (*online)() = nullptr;  // the one to use; set by the application

    static void Init(std::function<void()> callback);
    static AServer& Current();  // before Init one that does nothing and says so in the log
};
