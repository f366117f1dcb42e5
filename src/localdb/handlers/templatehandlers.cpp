// Check templates: an operator's named selections of checks. State 0 is listed, 1 deleted, 2 without items.

#include "core/logger.h"
#include "localdb/handlers/handlers.h"
#include "patients/subcheckenum.h"
#include "platform/clock.h"

// The row is taken by value, so the three names set for each item never reach the caller's copy.
// Any other name in the statement, such as :templateid, must already stand in it. An empty list
// executes nothing.
static void forEachItem(SqlConnection& database, const QString& statement, SqlRow values,
                        const QList<REQ_cmd_usernewchecktemplate_req_CheckItem>& items) {
    for (const auto& item : items) {
        values.set(u"checktype"_s, item.Id);
        values.set(u"is_selected"_s, item.IsSelect);
        values.set(u"sort"_s, item.Sort);
        database.execute(statement, values);
    }
}

// Needs userid, templatename, templatesort and now in the row. It stores the template first and
// its items after it, because each item row carries the template's id in its checkid column.
void addCheckTemplate(SqlConnection& database, SqlRow values,
                      const QList<REQ_cmd_usernewchecktemplate_req_CheckItem>& items) {
    values.set(u"state"_s, items.isEmpty() ? 2 : 0);
    // Every template of the operator moves up by one, the deleted ones too. This has to come
    // before the INSERT, or the new template would be raised as well. With templatesort 1 the new
    // one ends up lowest, which the list shows last, since it sorts downwards.
    database.execute(
        u"UPDATE kdvex_usertemplate SET templatesort = templatesort + 1 WHERE userid = :userid"_s, values);
    database.execute(
        uR"(
        INSERT INTO kdvex_usertemplate (userid, templatename, templatesort, createtime, updatetime, state)
        VALUES (:userid, :templatename, :templatesort, :now, :now, :state))"_s,
        values);
    // Read here, before the item rows are inserted, because those inserts produce ids of their
    // own.
    values.set(u"templateid"_s, database.insertedId());
    forEachItem(database,
                uR"(
        INSERT INTO kdvex_usertemplatelist (userid, checkid, checktype, is_selected, sort, createtime)
        VALUES (:userid, :templateid, :checktype, :is_selected, :sort, :now))"_s,
                values, items);
}

// Gives an operator the standard templates once. The count takes in rows of every state, and
// deletion only sets state 1, so an operator who has deleted all templates doesn't get these
// again.
void addFirstTemplates(SqlConnection& database, quint32 userid) {
    int count = database.scalar<int>(u"SELECT count(*) FROM kdvex_usertemplate WHERE userid = ?"_s, userid);
    Logger::Log(format(u"查询结果: {0}", count));
    if (count != 0) return;

    // Each template enters at templatesort 1 and lifts the earlier ones: the first ends at 3, the
    // second at 2, the third at 1. As the list sorts downwards, the operator sees them in the
    // order written here.
    const std::pair<QString, QList<quint32>> templates[] = {
        {u"调节模板"_s, {1, 2, 3, 4, 5, 6}},
        {u"三级视功能模板"_s, {7, 10, 11}},
        {u"视功能全套"_s, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13}},
    };
    SqlRow values;
    values.set(u"userid"_s, userid);
    values.set(u"templatesort"_s, 1);
    values.set(u"now"_s, Clock::now());
    for (const auto& [name, chosen] : templates) {
        QList<REQ_cmd_usernewchecktemplate_req_CheckItem> items;
        // Every check gets a row, chosen or not, because changeTemplate() only updates rows and
        // could not add a missing one later. In the second template, id 10 is stored as selected
        // with sort 9, and id 9 as not selected with sort 8.
        for (quint32 id = SubCheckEnum::NearVision; id <= SubCheckEnum::TitmusCheck; ++id)
            items.emplaceBack().set(id, chosen.contains(id), id - 1);
        values.set(u"templatename"_s, name);
        addCheckTemplate(database, values, items);
    }
}

// The cast is unchecked. It holds because the table below pairs this function with
// cmd_usernewchecktemplate_req alone; changeTemplate() relies on its own entry in the same way.
static Replies newTemplate(SqlConnection& database, const SqlRow& values, const TcpRequest& request) {
    addCheckTemplate(database, values, static_cast<const REQ_cmd_usernewchecktemplate_req&>(request).list);
    return {newReply(cmd_usernewchecktemplate_suc)};
}

// An item without a stored row matches nothing and is passed over without an error.
static Replies changeTemplate(SqlConnection& database, const SqlRow& values, const TcpRequest& request) {
    forEachItem(database,
                uR"(
        UPDATE kdvex_usertemplatelist SET is_selected = :is_selected, sort = :sort
        WHERE userid = :userid AND checkid = :templateid AND checktype = :checktype)"_s,
                values, static_cast<const REQ_cmd_changechecktemplate_req&>(request).list);
    database.execute(
        uR"(
        UPDATE kdvex_usertemplate SET templatename = :templatename
        WHERE userid = :userid AND state = 0 AND id = :templateid)"_s,
        values);
    return {operatorReply(cmd_changechecktemplate_suc, values)};
}

std::span<const OfflineHandler> templateHandlers() {
    // Shared by the rows and the closing query. Each item row repeats the template's name, hence
    // LIMIT 1 there. A template without item rows yields no name, and so no closing message.
    static const QString items =
        uR"(
        kdvex_usertemplatelist i LEFT JOIN kdvex_usertemplate t ON t.id = i.checkid
        WHERE i.checkid = :templateid AND i.userid = :userid)"_s;
    // One request places two templates. Filled with "" the statement uses :sort and :templateid,
    // filled with "1" it uses :sort1 and :templateid1.
    constexpr QStringView move =
        uR"(
        UPDATE kdvex_usertemplate SET templatesort = :sort{0}, updatetime = :now
        WHERE userid = :userid AND id = :templateid{0})";
    static const OfflineHandler handlers[] = {
        {cmd_userchecktemplate_req,
         ListHandler{
             .items = cmd_userchecktemplate_suc,
             .columns = u"userid, id AS templateid, templatename, templatesort"_s,
             .from = u"kdvex_usertemplate WHERE userid = :userid AND state = 0"_s,
             .order = u"templatesort DESC, id"_s,
             .rows = ListHandler::Page,
         }},
        {cmd_userchecktemplateid_req,
         ListHandler{
             .items = cmd_userchecktemplateid_suc,
             .columns = u"i.userid, checktype, is_selected, sort"_s,
             .from = items,
             .order = u"sort, i.rowid"_s,
             .closing = format(u"SELECT templatename FROM {0} LIMIT 1", items),
         }},
        {cmd_usernewchecktemplate_req, CodeHandler{newTemplate}},
        {cmd_changechecktemplate_req, CodeHandler{changeTemplate}},
        {cmd_userchecktemplatesort_req,
         ReplyHandler{
             .success = cmd_userchecktemplatesort_suc,
             .changes = {format(move, ""), format(move, "1")},
         }},
        {cmd_userchecktemplatedel_req,
         ReplyHandler{
             .success = cmd_userchecktemplatedel_suc,
             .changes =
                 {u"UPDATE kdvex_usertemplate SET state = 1 WHERE userid = :userid AND id = :templateid"_s},
         }},
    };
    return handlers;
}
