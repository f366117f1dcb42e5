#include "engine/offlineserver.h"

#include "core/androidproxy.h"
#include "core/deployment.h"
#include "device/bindings.h"
#include "engine/runends.h"
#include "localdb/handlers/handlers.h"
#include "localdb/sql/queryrecords.h"
#include "localdb/sql/setup.h"
#include "net/link/netsockethelper.h"

OfflineServer& OfflineServer::Instance() {
    static auto& instance = *new OfflineServer;
    return instance;
}

void OfflineServer::Init(std::function<void()> callback) {
    AndroidCommonProxy::Instance().AskManageExternalStorage();
    start(*this, open([this, callback] {
        if (whenOpen) whenOpen();
        if (callback) callback();
    }));
}

// The operator gets a clinic of his own, since whoever registers joins the first one.
static void furnishForOneOperator(SqlConnection& database) {
    markAsOffline(database);
    if (!database.querySingle(u"SELECT 1 FROM kd_users"_s)) {
        database.execute(u"INSERT INTO kd_hospital (ho_name) VALUES ('')"_s);
        qint64 userid = addFirstOperator(database, u"医生"_s, database.insertedId());
        database.execute(u"UPDATE kd_users_msg SET manualentry = 1 WHERE userid = ?"_s, userid);
    }
    const QString clinic = Deployment::text("clinicName");  // it may have changed
    database.execute(u"UPDATE kd_hospital SET ho_name = ?"_s, clinic);
    database.execute(u"UPDATE kd_users_msg SET ho_name = ?"_s, clinic);
}

auto OfflineServer::furnishing() const -> Furnishing { return furnishForOneOperator; }

// The new database gives the same numbers to other patients, so old bindings would name the wrong ones.
void OfflineServer::OnDatabaseSetAside() { CacheUtil::forgetAllBindings(); }

void OfflineServer::SendMessage(const std::shared_ptr<TcpRequest>& request, const QByteArray&) {
    // Otherwise the link would connect when the answer is overdue, and send the request again after a login.
    neverSendAgain(*request);
    if (!holdBack(request)) answerHere(request);
}

// A device may bring a result whose work began in another database: the damaged one, or the clinic server's.
// In this one the same numbers are another patient's, now or later.
OfflineResp::Around OfflineServer::keptWithResult(const TcpRequest& request) const {
    QString itsWork;
    if (request.GetProtocol() == cmd_peoplecheckmsgup_req)
        itsWork = u"SELECT 1 FROM kdvex_peoplecheckhis WHERE peopleid = :peopleid AND id = :checkindex"_s;
    else if (request.GetProtocol() == cmd_peopletrainup_req)
        itsWork = u"SELECT 1 FROM kdvex_peopletrainold WHERE peopleid = :peopleid"_s;
    else
        return {};
    return [itsWork, values = SqlRow::of(request)](SqlConnection& database,
                                                   const std::function<Bodies()>& answer) {
        if (database.querySingle(itsWork, values)) return answer();
        Logger::LogError(u"A result isn't stored: its work didn't begin in this database"_s);
        return Bodies();
    };
}

// Nothing is uploaded here: whatever would wait for an upload goes on at once.
bool OfflineServer::InvokeCmd(const Resp& message) {
    afterUpload(message);
    return true;
}

void OfflineServer::SendCacheDelayUSendReq(quint32, std::function<void()> callback) {
    if (callback) callback();
}

void OfflineServer::LoginSuccess(quint32 userid) {
    Helper.TransactionAsync(addFirstTemplates, userid);
    RequestServer::LoginSuccess(userid);
}

static Routine searchAccount(SQLiteAsyncHelper& database,
                             std::function<void(const QString&, const QString&)> callback) {
    auto row = co_await database.QuerySingleAsync<DB_AccountInfo>(
        u"SELECT account, password FROM kd_users LIMIT 1"_s);
    callback(row ? row->account : QString(), row ? row->password : QString());
}

void OfflineServer::SearchAccount(std::function<void(const QString&, const QString&)> callback) {
    start(*this, searchAccount(Helper, std::move(callback)));
}
