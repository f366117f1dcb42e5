/*
 * Fills and logs the requests that carry examination results, and lists the messages about
 * examinations. A device reports a check in a record of its own, while the server takes the
 * results of these checks in one common set of request fields. A table says for each check type
 * which record is expected and which of its values goes into which field; the copying goes by
 * field name through JSON. The type must therefore be set before a result is put in.
 */
#include "net/messages/examinations.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "core/gametool.h"
#include "core/logger.h"
#include "core/records/json.h"
#include "net/messages/catalogue.h"

namespace {

// The request fields in which the values of a device's result record travel. The fields keep their names,
// whatever a check puts into them.
struct CheckResult {
    // The check types that share this row. These lists don't own their elements: they last because
    // the rows are initialised in place as static data, so don't build such a row in a function
    // and return it.
    std::initializer_list<Int32> checktypes;
    // The class name that the record must report, compared letter by letter.
    const char* record;
    std::initializer_list<std::pair<const char*, const char*>> values;  // request field, record field
};

// The field names say little about the values. For 2001, leftpostime takes LeftEyeResult,
// leftnegtime takes RightEyeResult and rightpostime takes BothEyeResult; for 2002 and 2004, the
// same leftnegtime takes LeftResult. Each type stands in one row. Names on both sides are matched
// with their case, as in LeftPicsize for 2005 but leftpicsize for 2006, and a misspelt one is not
// noticed by the compiler.
const CheckResult checkResults[] = {
    {{2001},
     "SubGameVisualCheckSaveData",
     {{"leftpostime", "LeftEyeResult"},
      {"leftnegtime", "RightEyeResult"},
      {"rightpostime", "BothEyeResult"}}},
    {{2002, 2004},
     "SubGameNRAPRANewCheckSaveData",
     {{"leftpostime", "BothResult"},
      {"leftnegtime", "LeftResult"},
      {"rightpostime", "RightResult"},
      {"rightpicsize", "RightPicsize"},
      {"leftpicsize", "LeftPicsize"},
      {"eyepicsize", "BothPicsize"}}},
    {{2003}, "SubGameBCCCheckSaveData", {{"leftpostime", "bcc"}}},
    {{2005},
     "SubGameAdjustCheckSaveData",
     {{"left", "LeftAdjustCPM"},
      {"right", "RightAdjustCPM"},
      {"eyes", "BothAdjustCPM"},
      {"leftpos", "LeftPosCorrect"},
      {"leftneg", "LeftNegCorrect"},
      {"rightpos", "RightPosCorrect"},
      {"rightneg", "RightNegCorrect"},
      {"eyespos", "EyesPosCorrect"},
      {"eyesneg", "EyesNegCorrect"},
      {"leftpostime", "LeftPosAveResTime"},
      {"leftnegtime", "LeftNegAveResTime"},
      {"rightpostime", "RightPosAveResTime"},
      {"rightnegtime", "RightNegAveResTime"},
      {"bothpostime", "BothPosAveResTime"},
      {"bothnegtime", "BothNegAveResTime"},
      {"rightpicsize", "RightPicsize"},
      {"leftpicsize", "LeftPicsize"},
      {"eyepicsize", "BothPicsize"},
      {"checktime", "Adjusttime"}}},
    {{2006},
     "SubGameAMPCheckSaveData",
     {{"leftpostime", "leftEyeResult"},
      {"leftnegtime", "rightEyeResult"},
      {"rightpostime", "DoubleEyeResult"},
      {"rightpicsize", "rightpicsize"},
      {"leftpicsize", "leftpicsize"},
      {"eyepicsize", "eyepicsize"},
      {"sort", "Sort"}}},
    {{2007}, "SubGameSimultaneousCheckSaveData", {{"left", "exam_tongshishi"}}},
    {{2008},
     "SubGameEyePosCheckSaveData",
     {{"leftpostime", "levelpos"}, {"leftnegtime", "verticalpos"}, {"IsSkipCheckResult", "isSkip"}}},
    {{2009},
     "SubGameACACheckSaveData",
     {{"leftpostime", "leftpostime"}, {"leftnegtime", "leftnegtime"}, {"IsSkipCheckResult", "isSkip"}}},
    {{2010},
     "SubGameBlendCheckSaveData",
     {{"leftpostime", "exam_rh_divide_MH"},
      {"leftnegtime", "exam_rh_fucou_MH"},
      {"rightpostime", "exam_rh_divide_FL"},
      {"rightnegtime", "exam_rh_fucou_FL"},
      {"bothpostime", "exam_rh_divide_HF"},
      {"bothnegtime", "exam_rh_fucou_HF"},
      {"sort", "Sort"},
      {"IsSkipCheckResult", "isSkip"}}},
    {{2011}, "SubGameStereoCheckSaveData", {{"left", "Stere"}, {"IsSkipCheckResult", "isSkip"}}},
    {{2012},
     "SubGameSensitivityCheckSaveData",
     {{"left", "CPMResult"},
      {"leftpostime", "SeparateResult"},
      {"leftnegtime", "ConvergeResult"},
      {"IsSkipCheckResult", "isSkip"}}},
    {{2013},
     "SubGameTitmusCheckSaveData",
     {{"leftpostime", "Result1"},
      {"leftnegtime", "Result2"},
      {"rightpostime", "Result3"},
      {"IsSkipCheckResult", "isSkip"}}},
};

}  // namespace

REQ_cmd_peoplecheckmsgup_req::REQ_cmd_peoplecheckmsgup_req(Int32 patient, Int32 check, Int32 examination,
                                                           const QString& device) {
    // Assigns pairwise by position: peopleid gets patient, checktype gets check, checkindex gets
    // examination and mac gets device. Three of them have the same type, so a changed order on one
    // side would still compile.
    std::tie(peopleid, checktype, checkindex, mac) = std::tie(patient, check, examination, device);
    cratetimestamp = GameTool::GetCurrentTimestamp();
}

// Picks the row by checktype, which the constructor has set. A type without a row copies nothing
// and throws nothing; just the time is renewed. A record of the wrong class throws before any
// field is changed.
void REQ_cmd_peoplecheckmsgup_req::SetCheckResult(const Record& saveData) {
    for (const CheckResult& result : checkResults) {
        // The search doesn't stop at a match, so a type entered in two rows would have to pass the
        // class check of both.
        if (std::ranges::count(result.checktypes, checktype) == 0) continue;
        if (qstrcmp(result.record, saveData.recordType().name()) != 0)
            throw std::invalid_argument("the result is that of another check");
        // Through JSON the values can be reached by the names in the table, whatever class the
        // record has.
        auto reported = toJson(saveData);
        nlohmann::ordered_json values;
        // For check 2003 this makes an object with one entry, leftpostime, holding the record's
        // bcc. at() throws when the record has no such field, so after a renaming there the table
        // must follow, or the result can't be sent.
        for (auto [field, source] : result.values) values[field] = reported.at(source);
        // Handed over in one go after the loop, so a missing source field leaves the request as it
        // was.
        fromJson(*this, values);
    }
    // Replaces the time from the constructor, so the request bears the moment when the result was
    // put in.
    cratetimestamp = GameTool::GetCurrentTimestamp();
}

void REQ_cmd_peoplecheck_up::writeBody(DataStream& writer) const {
    // The base class writes the fields; the override just adds a log entry with six of the values
    // and must keep this call, or the body would go out without them.
    TcpUserRequest::writeBody(writer);
    Logger::Log(
        format(u"exam_rh_fucou:{0},exam_rh_divide:{1},exam_rh_fuzzyfucou:{2},exam_rh_fuzzydivide:{3},"
               u"exam_rh_restorefucou:{4},exam_rh_restoredivide:{5},",
               exam_rh_fucou, exam_rh_divide, exam_rh_fuzzyfucou, exam_rh_fuzzydivide, exam_rh_restorefucou,
               exam_rh_restoredivide));
}

// The rows for running a check come first, then those for stored results, then manual entries.
std::span<const MessageType> examinationMessages() {
    // Some replies share a record: cmd_peoplechecking_suc has that of cmd_peoplecheck_suc, and the
    // type list uses the item and completing records of cmd_peoplecheckid, so a change to one of
    // these touches two messages. Names ending in _up are requests as well. Most pages have 0 as
    // their request and leave it to the completing row to name it; cmd_manualentryt_listsuc names
    // it itself.
    static const MessageType types[] = {
        REQUEST(cmd_peopleexam_req),
        REPLY(cmd_peoplecheck_suc, Model_cmd_peoplecheck_suc, cmd_peopleexam_req),
        REPLY(cmd_peoplecheck_err, Model_cmd_peoplecheck_err, cmd_peopleexam_req),
        REQUEST(cmd_peoplechecking_req),
        REPLY(cmd_peoplechecking_suc, Model_cmd_peoplecheck_suc, cmd_peoplechecking_req),
        REQUEST(cmd_peoplecheckend_req),
        REPLY(cmd_peoplecheckend_suc, Model_cmd_peoplecheckend_suc, cmd_peoplecheckend_req),
        REQUEST(cmd_peoplecheckarg_req),
        PAGE(cmd_peoplecheckarg_suc, Model_cmd_peoplecheckarg_sucItem, 0, cmd_peoplecheckarg_over),
        FINAL(cmd_peoplecheckarg_over, Model_cmd_peoplecheckarg_over, cmd_peoplecheckarg_req),
        REQUEST(cmd_peoplecheckarg_up),
        REPLY(cmd_peoplecheckargup_suc, Model_cmd_peoplecheckargup_suc, cmd_peoplecheckarg_up),
        REQUEST(cmd_peoplestartcheck_req),
        REPLY(cmd_peoplestartcheck_suc, Model_cmd_peoplestartcheck_suc, cmd_peoplestartcheck_req),
        REPLY(cmd_peoplestartcheck_err, Model_cmd_peoplestartcheck_err, cmd_peoplestartcheck_req),
        REQUEST(cmd_peoplenextcheckarg_req),
        REPLY(cmd_peoplenextcheckarg_suc, Model_cmd_peoplenextcheckarg_suc, cmd_peoplenextcheckarg_req),
        REQUEST(cmd_peoplechecksql_req),
        PAGE(cmd_peoplechecksql_suc, Model_cmd_peoplechecksql_sucItem, 0, cmd_peoplechecksql_over),
        FINAL(cmd_peoplechecksql_over, Model_cmd_peoplechecksql_over, cmd_peoplechecksql_req),
        REPLY(cmd_peoplechecksql_err, Model_cmd_peoplechecksql_err, cmd_peoplechecksql_req),
        REQUEST(cmd_peoplecheckmsgup_req),
        REPLY(cmd_peoplecheckmsgup_suc, Model_cmd_peoplecheckmsgup_suc, cmd_peoplecheckmsgup_req),

        REQUEST(cmd_peoplecheck_up),
        REPLY(cmd_peoplecheck_upsuc, Model_cmd_peoplecheck_upsuc, cmd_peoplecheck_up),
        REQUEST(cmd_peoplechecklist_req),
        PAGE(cmd_peoplechecklist_suc, Model_cmd_peoplechecklist_sucItem, 0, cmd_peoplechecklist_over),
        FINAL(cmd_peoplechecklist_over, Model_cmd_peoplechecklist_over, cmd_peoplechecklist_req),
        REQUEST(cmd_peoplecheckid_req),
        PAGE(cmd_peoplecheckid_suc, Model_cmd_peoplecheckid_sucItem, 0, cmd_peoplecheckid_over),
        FINAL(cmd_peoplecheckid_over, Model_cmd_peoplecheckid_over, cmd_peoplecheckid_req),
        REQUEST(cmd_peoplechecktypelist_req),
        PAGE(cmd_peoplechecktypelist_suc, Model_cmd_peoplecheckid_sucItem, 0, cmd_peoplechecktypelist_over),
        FINAL(cmd_peoplechecktypelist_over, Model_cmd_peoplecheckid_over, cmd_peoplechecktypelist_req),

        REQUEST(cmd_manualentry_req),
        REPLY(cmd_manualentryt_suc, EmptyModel, cmd_manualentry_req),
        REQUEST(cmd_manualentryt_listreq),
        PAGE(cmd_manualentryt_listsuc, Model_cmd_manualentryt_listsucItem, cmd_manualentryt_listreq,
             cmd_manualentryt_listover),
        FINAL(cmd_manualentryt_listover, Model_cmd_manualentryt_listover, cmd_manualentryt_listreq),
        REQUEST(cmd_manualentryt_idreq),
        REPLY(cmd_manualentryt_idsuc, Model_cmd_manualentryt_idsuc, cmd_manualentryt_idreq),
    };
    // The catalogue stores pointers into this array, which is why it is static.
    return types;
}
