/*
 * Reads and writes the results of checks in the tables that their SubCheck entries name.
 * storeResult() also copies chosen values into the patient's row.
 */
#include "examrules/results.h"

#include "examrules/progress.h"
#include "patients/gametypes.h"

std::optional<SqlRow> storedResult(SqlConnection& database, const SubCheck& check, qint64 examination) {
    if (check.table.isEmpty()) return std::nullopt;
    SqlRow key;
    key.set(u"checkindex"_s, examination);
    // NRA and PRA share a table; without the checktype one could get the other's row.
    if (check.sharesTable) key.set(u"checktype"_s, check.gameType);
    QList<SqlRow> rows = selectRows(database, check.table, key);
    return rows.isEmpty() ? std::nullopt : std::optional(rows.first());
}

std::vector<TakenResult> takenResults(SqlConnection& database, qint64 examination) {
    auto taken =
        database.scalar<QString>(u"SELECT realsortarg FROM kdvex_peoplecheckhis WHERE id = ?"_s, examination);
    std::vector<TakenResult> results;
    // Numbers without a check are passed over, while a check without a stored row stays in the
    // list with an empty `row`.
    for (const QString& entry : SplitString(taken))
        if (const SubCheck* check = subCheck(entry.toUInt()))
            results.push_back({*check, storedResult(database, *check, examination)});
    return results;
}

// Of an eye position, "near,far", the patient's row keeps the near one.
static QString GetFirstToken(const QString& text) {
    // "-3,5" gives "-3"; with nothing before the comma, as in ",5", the whole text is kept.
    QString first = text.section(u',', 0, 0);
    return first.trimmed().isEmpty() ? text : first;
}

void storeResult(SqlConnection& database, const SubCheck& check, const SqlRow& values) {
    static const auto common = columnsOf(u"checkindex peopleid userid mac createtime=now"_s);
    SqlRow result = rowOf(common + check.columns, values);
    if (check.gameType == GAME_TYPE_ENUM::BLEND_CHECK && result[u"cvgblur"].text() == u"999")
        result.set(u"cvgblur"_s, u"-"_s);
    insertRow(database, check.table, result);

    if (check.patient.isEmpty()) return;
    SqlRow kept;
    // Reads the request's values and not `result`, so the change to cvgblur above has no effect
    // here.
    for (const auto& [name, from] : check.patient) kept.set(name, GetFirstToken(values[from].text()));
    updateRows(database, u"kd_people"_s, kept, rowOf(columnsOf(u"peopleid"_s), values));
}
