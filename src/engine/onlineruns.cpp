// What the online request server does at the start and at the end of examinations and trainings.

#include "core/gamecontrol.h"
#include "core/overlays/dialogs.h"
#include "device/subgamedatamanager.h"
#include "engine/onlineserver.h"
#include "engine/runends.h"
#include "net/messages/account.h"
#include "net/messages/trainings.h"
#include "patients/checkrecordinfo.h"
#include "patients/usermanager.h"

// The member pointer names the field that holds the SQL, since the replies differ: sql_statements
// at the start of a run, sql_statement in an update. The result keeps the order of the items.
template <class Item>
static QStringList statementsOf(const QList<Item>& items, QString Item::*statement) {
    QStringList statements;
    for (const Item& item : items) statements += item.*statement;
    return statements;
}

// Handed to TransactionAsync by runStatements, so all entries run in one transaction: one that
// throws also takes back those before it.
static void executeInOrder(SqlConnection& database, const QStringList& statements) {
    for (const QString& statement : statements) database.executeAll(statement);
}

// As the server sent them. False when one failed: then nothing has changed.
Task<bool> OnlineServer::runStatements(QStringList statements) {
    // An empty list starts no transaction and counts as a success. Callers learn of a failed
    // statement only through the result, as SqlFailed ends here.
    try {
        if (!statements.isEmpty()) co_await Helper.TransactionAsync(executeInOrder, statements);
        co_return true;
    } catch (const SqlFailed&) {
        co_return false;
    }
}

// The coroutine gets copies of the statements and of both numbers, so it doesn't need the model
// any more when the database answers.
void OnlineServer::StartCheckOver(const Model_cmd_peoplechecksql_over* model) {
    if (!model) return Logger::LogError(u"StartCheckOver model==null"_s);
    auto statements = statementsOf(model->itemList, &Model_cmd_peoplechecksql_sucItem::sql_statements);
    start(*this, startCheck(statements, model->peopleid, model->checkIndex));
}

// The next request is answered from the local database, see isAnsweredHere, so it may go out only
// when the server's rows are stored. If they couldn't be stored, the examination is ended again
// and the operator returns to the choice of examinations.
Routine OnlineServer::startCheck(QStringList statements, quint32 peopleid, quint32 checkIndex) {
    bool isWhole = co_await runStatements(statements);
    if (isWhole) co_return SendRequest<REQ_cmd_peoplenextcheckarg_req>(peopleid, checkIndex);
    EndCheck(peopleid);  // the server has begun it
    if (PlayerUnit* player = UserManager::GetPlayerUnit(peopleid))
        sendCommand(PanelEvents::PANEL_CHECK_CHOISE_OPEN, player);
    CommonTools::tell(u"数据异常"_s);
}

// Without a model there is nothing to store: the callback hears true at once, before this returns.
// Otherwise it runs later, with the outcome of the transaction.
void OnlineServer::StartTrainOver(const Model_cmd_peoplestarttrainpre_over* model,
                                  std::function<void(bool)> callback) {
    if (!model) return callback(true);
    auto statements = statementsOf(model->itemList, &Model_cmd_peoplestarttrainpre_sucItem::sql_statements);
    start(*this, startTrain(statements, std::move(callback)));
}

Routine OnlineServer::startTrain(QStringList statements, std::function<void(bool)> callback) {
    bool isWhole = co_await runStatements(statements);
    callback(isWhole);
}

void OnlineServer::UpdateLocalSql(const Model_cmd_sqlupdate_over* model) {
    if (!model) return Logger::LogError(u"model==null"_s);
    if (model->itemList.isEmpty()) return Logger::LogError(u"itemList == null || itemList.Count == 0"_s);
    start(*this, updateLocalSql(statementsOf(model->itemList, &Model_cmd_sqlupdate_sucItem::sql_statement)));
}

Routine OnlineServer::updateLocalSql(QStringList statements) {
    bool isWhole = co_await runStatements(statements);
    if (isWhole) Logger::Log(format(u"UpdateLocalSql over index:{0},itemList.Count:{0}", statements.size()));
}

// Both numbers have to match, so an examination with the same id that belongs to another patient
// gives false.
Task<bool> OnlineServer::hasExamination(quint32 peopleid, quint32 checkIndex) {
    const auto rows = co_await Helper.QueryAsync(
        u"SELECT id FROM kdvex_peoplecheckhis WHERE peopleid = ? AND id = ?"_s, peopleid, checkIndex);
    co_return !rows.isEmpty();
}

// The coroutine owns its copy of the action, which therefore outlives the caller during both
// waits.
static Routine soon(std::function<void()> action) {
    co_await endOfFrame();
    co_await seconds(0.3);
    action();
}

// When the local answer to the end is there.
void OnlineServer::uploadSoon(quint32 peopleid, std::function<void()> callback) {
    // The name contains the patient's number, such as DELAY_ONE_FRAME12 for patient 12, so that
    // the waits of two patients have different names.
    GameControl::Instance().UIStartCoroutine(format(u"DELAY_ONE_FRAME{0}", peopleid),
                                             soon([=, this] { SendCacheDelayUSendReq(peopleid, callback); }));
}

void OnlineServer::EndCheck(quint32 peopleid) {
    SendRequest<REQ_cmd_peoplecheckend_req>(peopleid);
    uploadSoon(peopleid);
}

// The device gets time for its result only if the day ends before the last item, a device is named
// and forceTrainingEnd returns true. That call stands last in the condition because it acts on the
// device: it must not run after the last item or without a mac.
void OnlineServer::EndTraining(quint32 peopleid, const QString& mac, quint32 state) {
    QString device = mac.trimmed();  // a copy: the patient's own is cleared on the way
    if (state != EndedBy::LastItem && !device.isEmpty() && forceTrainingEnd(peopleid, device))
        start(*this, endDayWithoutResult(peopleid, device, state));
    else
        endDay(peopleid, device, state);
}

// The end follows the device's result, but not a device that has gone before it could tell it.
Routine OnlineServer::endDayWithoutResult(quint32 peopleid, QString mac, quint32 state) {
    constexpr double patience = 10;  // seconds
    auto& games = SubGameDataManager::Instance();
    // The mark shows after the wait whether the day is still open. If endDay has run within the 10
    // seconds, the state is Requested, and no second end goes out.
    games.setDayEnd(peopleid, DayEnd::AwaitsResult);
    co_await seconds(patience);
    if (games.dayEnd(peopleid) == DayEnd::AwaitsResult) endDay(peopleid, mac, state);
}

// The state changes before the request is sent, so that a waiting endDayWithoutResult finds the
// end already made. The callback holds a copy of mac, though it is passed by reference here, and
// offers a report only after a day that reached its last item on a named device.
void OnlineServer::endDay(quint32 peopleid, const QString& mac, quint32 state) {
    SubGameDataManager::Instance().setDayEnd(peopleid, DayEnd::Requested);
    SendRequest<REQ_cmd_peopleendtrain_req>(peopleid, mac, state);
    uploadSoon(peopleid, [=] {
        if (state == EndedBy::LastItem && !mac.isEmpty()) offerTrainingReport(peopleid);
    });
}

// The lambda copies the two numbers, because the model is only a reference and the report may be
// opened after this has returned.
void OnlineServer::PeopleCheckMsgUpSucEnd(const Model_cmd_peoplecheckmsgup_suc& model) {
    SendCacheDelayUSendReq(model.peopleid);
    endExamination(model, [id = model.peopleid, check = model.checkindex] {
        CheckRecordInfoViewData report{.peopleid = id, .id = check};
        sendCommand(PanelEvents::PANEL_CHECK_RECORD_INFO_VIEW_OPEN, report);
    });
}
