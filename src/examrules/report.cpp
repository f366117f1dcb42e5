/*
 * Puts stored results into words for the client. Both reports go the same way: newReport() sets up
 * a Report with the patient's age, blockOf() hands it to the conclusion of a check, and closing()
 * sends the number of blocks and the advice sentence of that same Report. The closing message
 * therefore has to be built after the last block. One report covers a whole examination, with a
 * reply for each check; the other puts chosen results into one list.
 */
#include "examrules/report.h"

#include "core/logger.h"
#include "examrules/results.h"
#include "net/messages/examinations.h"
#include "patients/gametypes.h"
#include "patients/reportedvalues.h"

// The columns have the names of the closing message's fields.
static const QString profile =
    uR"(
    :userid AS userid, realname, sex, strftime('%s', birthday, 'utc') AS birthday, telphone, jrighteye, jlefteye,
    ldc, lds, lquguang, rquguang, rdc, rds, hospitalcode AS usernumber)"_s;

static Report newReport(SqlConnection& database, const SqlRow& values, const Wording& wording) {
    // Counts calendar years, not birthdays: a patient born in December 2023 is 1 in January 2024.
    // Zero years count as 1.
    int age = database.scalar<int>(
        uR"(
        SELECT iif(years = 0, 1, years)
        FROM (SELECT strftime('%Y', :now) - strftime('%Y', birthday) AS years FROM kd_people
              WHERE peopleid = :peopleid))"_s,
        values);
    auto points =
        database.scalar<quint32>(u"SELECT fuzzypoint FROM kd_users_msg WHERE userid = :userid"_s, values);
    return {wording, age, points == allFusionPoints};
}

// Without a result the block has its type alone.
static ResultBlock blockOf(const SubCheck& check, const std::optional<SqlRow>& result, Report& report) {
    ResultBlock block;
    block.checktype = check.gameType;
    // Callers must have made sure that the check has a conclusion, as it isn't tested here.
    if (result)
        check.conclusion(*result, block, report);
    else
        Logger::LogError(u"未查询到任何记录。"_s);
    if (!report.wording.keepsSpaces)
        for (QString* value : {&block.leftpostime, &block.rightnegtime, &block.bothpostime})
            value->removeIf([](QChar c) { return c.isSpace(); });
    return block;
}

static Reply closing(int protocol, SqlRow head, const SqlRow& values, qsizetype blocks,
                     const Report& report) {
    // Taken from the request, because the head is empty when no row was found.
    head.set(u"peopleid"_s, values[u"peopleid"]);
    head.set(u"totalnum"_s, blocks);
    head.set(u"suggestion"_s, report.adviceSentence());
    return newReply(protocol, head);
}

Replies examinationReport(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
    Report report = newReport(database, values, ofExamination);
    auto head = database.querySingle(format(uR"(
        SELECT strftime('%s', h.createtime, 'utc') AS createtime, {0}
        FROM (SELECT peopleid, createtime FROM kdvex_peoplecheckhis WHERE id = :id AND peopleid = :peopleid) h
             JOIN kd_people USING (peopleid))",
                                            profile),
                                     values);
    Replies replies;
    if (head) {
        for (const auto& [check, result] : takenResults(database, values[u"id"].integer()))
            if (check.conclusion)
                replies += newPage(cmd_peoplecheckid_suc, QList{blockOf(check, result, report)});
    } else {
        Logger::LogError(format(u"未找到匹配的检查记录: peopleid={0}, id={1}", values[u"peopleid"].text(),
                                values[u"id"].text()));
    }
    // replies.size() is read before the closing message is appended, so totalnum counts the blocks
    // alone.
    replies += closing(cmd_peoplecheckid_over, head.value_or(SqlRow()), values, replies.size(), report);
    return replies;
}

Replies chosenResultsReport(SqlConnection& database, const SqlRow& values, const TcpRequest& request) {
    Report report = newReport(database, values, sideBySide);
    QList<ResultBlock> blocks;
    // The cast is unchecked, so this function may be called for that one type of request only.
    for (const CheckTypeIdItem& chosen : static_cast<const REQ_cmd_peoplechecktypelist_req&>(request).list) {
        const SubCheck* check = subCheck(static_cast<quint32>(chosen.Checktype));
        // storedResult() searches by the examination's id without the patient, so whether the two
        // belong together has to be settled here.
        bool isHis =
            database.scalar<bool>(u"SELECT 1 FROM kdvex_peoplecheckhis WHERE id = ? AND peopleid = ?"_s,
                                  chosen.Checkid, values[u"peopleid"]);
        // A choice that fails this test still gets a block with its type, so the client receives
        // as many blocks as it chose.
        if (isHis && check && check->conclusion)
            blocks += blockOf(*check, storedResult(database, *check, chosen.Checkid), report);
        else
            blocks.emplaceBack().checktype = checkGameType(static_cast<quint32>(chosen.Checktype));
    }
    // The results may come from several examinations, so the head bears the present time.
    auto head = database.querySingle(format(u"SELECT strftime('%s', :now, 'utc') AS createtime, {0} FROM "
                                            u"kd_people WHERE peopleid = :peopleid",
                                            profile),
                                     values);
    return {newPage(cmd_peoplechecktypelist_suc, blocks),
            closing(cmd_peoplechecktypelist_over, head.value_or(SqlRow()), values, blocks.size(), report)};
}
