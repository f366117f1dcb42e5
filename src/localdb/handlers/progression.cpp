/*
 * Translates a device's result into a plan item's code and writes what was reached back into that
 * item. advancePlan first updates the item with the columns that reached picks for its code, then,
 * for reading items, lets graduates judge the plan as it now stands. If the eye qualifies,
 * graduate swaps its reading items for one accommodation item through putPlanItem. The update must
 * come first, because graduates reads the lenses from the table and not from the result.
 */
#include "localdb/handlers/progression.h"

#include "localdb/handlers/handlers.h"
#include "localdb/sql/tablerecords.h"
#include "patients/gametypes.h"

quint32 planItemCode(quint32 gameType, quint32 eyeNMT, quint32 fusiontype) {
    // An eyeNMT out of range gives 0 instead of running into another item's code: ADJUST with 1 is
    // 12, with 3 it is 0.
    auto oneOf = [&](quint32 first, quint32 count) { return eyeNMT < count ? first + eyeNMT : 0; };
    switch (gameType) {
        case GAME_TYPE_ENUM::ADJUST: return oneOf(11, 3);
        case GAME_TYPE_ENUM::SIMULTANEOUSVISION: return oneOf(21, 3);
        // Three codes an eye: eyeNMT 1 with fusiontype 2 gives 31 + 3 + 2 = 36.
        case GAME_TYPE_ENUM::BLEND: return eyeNMT < 2 && fusiontype < 3 ? 31 + 3 * eyeNMT + fusiontype : 0;
        case GAME_TYPE_ENUM::STEREO: return oneOf(41, 2);
        case GAME_TYPE_ENUM::AFTERIMAGE_TRAIN: return oneOf(111, 3);
        case GAME_TYPE_ENUM::WATCH_TRAIN: return 121;
        case GAME_TYPE_ENUM::SCAN_TRAIN: return 131;
        case GAME_TYPE_ENUM::FOLLOW_TRAIN: return 141;
        case GAME_TYPE_ENUM::PN_READING_TRAIN: return oneOf(211, 4);
        default: return 0;
    }
}

namespace {

struct Eye {
    quint32 plusReading;  // the item with the minus lens has the next code
    quint32 accommodation;
    quint32 eyeNMT;
    QString plus, minus;  // its lenses' columns
};
const Eye leftEye{211, 11, 0, u"lefteyepositive"_s, u"lefteyenegative"_s};
const Eye rightEye{213, 12, 1, u"righteyepositive"_s, u"righteyenegative"_s};

bool isReading(quint32 code) { return code >= 211 && code <= 214; }
// Expects a reading code: 211 and 212 belong to the left eye, 213 and 214 to the right.
const Eye& readingEye(quint32 code) { return code < rightEye.plusReading ? leftEye : rightEye; }

// What a result changes of its item, as a part of a statement.
QString reached(quint32 code) {
    if (code >= 11 && code <= 19)
        return uR"(
            lefteyepositive = :LeftPosMirror, lefteyenegative = :LeftNegMirror,
            righteyepositive = :RightPosMirror, righteyenegative = :RightNegMirror,
            picsize = :PPicSize, negpicsize = :NPicSize, stepspan = :stepspan)"_s;
    // A reported 0 counts as no value, so the item keeps its limit.
    if (code >= 31 && code <= 39)
        return uR"(
            fusiondivide = ifnull(nullif(:fusiondivide, 0), fusiondivide),
            fusionconverge = ifnull(nullif(:fusionconverge, 0), fusionconverge))"_s;
    if (code >= 41 && code <= 49) return u"stere = ifnull(nullif(:stere, 0), stere)"_s;
    // The empty text tells advancePlan to leave the plan alone.
    if (!isReading(code)) return {};
    // Devices report the lens in LeftNegMirror, whichever eye and sign it is for.
    const Eye& eye = readingEye(code);
    return format(u"{0} = :LeftNegMirror, picsize = :PPicSize, sightingmarktype = :sightingmarktype",
                  code == eye.plusReading ? eye.plus : eye.minus);
}

// Needs both lenses' items with sightingmarktype 1, an accuracy of at least 0.9 in this result,
// and a picsize of at most 1 in both.
bool graduates(SqlConnection& database, const Eye& eye, const SqlRow& values) {
    auto item = [&](quint32 code) {
        return database.querySingle<DB_kdvex_peopletrain>(
            uR"(
            SELECT * FROM kdvex_peopletrain WHERE peopleid = ? AND traintype = ? AND sightingmarktype = 1
            ORDER BY rowid)"_s,
            values[u"peopleid"], code);
    };
    auto plus = item(eye.plusReading), minus = item(eye.plusReading + 1);
    if (!plus || !minus) return false;
    auto lens = [](const Record& item, QStringView column) { return SqlRow::of(item)[column].to<qint32>(); };
    int neededMinus = minus->fusiontype != 0 ? 15 : 11;
    return values[u"accuracy"].real() >= 0.9 && lens(*plus, eye.plus) >= 4 &&
           lens(*minus, eye.minus) >= neededMinus && plus->picsize <= 1 && minus->picsize <= 1;
}

void graduate(SqlConnection& database, const Eye& eye, const SqlValue& patient) {
    QString replaced = format(u"kdvex_peopletrain WHERE peopleid = ? AND traintype IN ({0}, {1}, {2})",
                              eye.plusReading, eye.plusReading + 1, eye.accommodation);
    // min without a GROUP BY gives one row even when nothing matches, so the result can be
    // dereferenced. Places of 0 are ignored; the new item takes the first of the others.
    SqlRow item = *database.querySingle(
        uR"(
        SELECT min(nullif(sort, 0)) AS sort, 180 AS sumtime, 2 AS picsize, 2 AS negpicsize,
               4 AS tj_responsetime, 0 AS sightingmarktype, 0 AS tj_locksightingmarksize, 0 AS tj_lockglass,
               0 AS stepspan, 0 AS picsizetype, 0 AS lefteyepositive, 0 AS lefteyenegative,
               0 AS righteyepositive, 0 AS righteyenegative
        FROM )"_s +
            replaced,
        patient);
    // Must follow the query above, which reads the place from these rows.
    database.execute(u"DELETE FROM "_s + replaced, patient);
    item.set(u"peopleid"_s, patient);
    item.set(u"traintype"_s, eye.accommodation);
    item.set(u"eyeNMT"_s, eye.eyeNMT);
    item.set(eye.plus, 2);
    item.set(eye.minus, 2);
    putPlanItem(database, item);
}

}  // namespace

void advancePlan(SqlConnection& database, quint32 code, const SqlRow& values) {
    QString changes = reached(code);
    if (changes.isEmpty()) return;
    database.execute(format(uR"(
        UPDATE kdvex_peopletrain SET updatetime = :now, {0} WHERE peopleid = :peopleid AND traintype = {1})",
                            changes, code),
                     values);
    if (isReading(code) && graduates(database, readingEye(code), values))
        graduate(database, readingEye(code), values[u"peopleid"]);
}
