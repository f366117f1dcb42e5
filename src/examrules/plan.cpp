/*
 * Derives a training plan from an examination and writes it over the patient's old one.
 * rebuildPlan() collects the facts about the patient, lets the rule of each taken check add its
 * items in the order of the checks, and only then touches kdvex_peopletrain.
 */
#include "examrules/plan.h"

#include "examrules/results.h"
#include "examrules/values.h"
#include "localdb/handlers/handlers.h"
#include "patients/gametypes.h"
#include "platform/clock.h"

static PlanFacts factsOf(SqlConnection& database, qint64 patient) {
    auto row = database
                   .querySingle(
                       uR"(
        SELECT date(birthday) AS birthday, levelpos, verticalpos, llefteye, lrighteye, leftpicsize, rightpicsize
        FROM kd_people p LEFT JOIN kdvex_peoplecheckarg a ON a.peopleid = p.peopleid AND a.checktype = ?
        WHERE p.peopleid = ?)"_s,
                       checkNumber(GAME_TYPE_ENUM::AMP_CHECK), patient)
                   .value_or(SqlRow());
    auto acuity = [&](QStringView eye) {
        // An acuity that is NULL counts as 1.0, but a text that isn't a number counts as 0.
        return row[eye].isNull() ? 1.0 : decimal(row[eye].text()).value_or(0);
    };
    auto position = [&](QStringView way) { return row[way].text().isEmpty() ? u"0"_s : row[way].text(); };
    QDate born = QDate::fromString(row[u"birthday"].text(), Qt::ISODate), today = Clock::now().date();
    // Takes off a year until the birthday has come: for a birth on 2015-09-10, the age on
    // 2024-03-05 is 2024 - 2015 - 1 = 8.
    bool isBeforeBirthday = std::pair(today.month(), today.day()) < std::pair(born.month(), born.day());
    return {.age = born.isValid() ? today.year() - born.year() - isBeforeBirthday : 0,
            .levelpos = position(u"levelpos"),
            .verticalpos = position(u"verticalpos"),
            .leftpicsize = row[u"leftpicsize"].to<quint32>(),
            .rightpicsize = row[u"rightpicsize"].to<quint32>(),
            .leftAcuity = acuity(u"llefteye"),
            .rightAcuity = acuity(u"lrighteye")};
}

// Nothing: no check has anything to say about the plan.
static std::optional<PlannedItems> DealWithRealsortarg(const std::vector<TakenResult>& results,
                                                       const PlanFacts& patient) {
    using Type = GAME_TYPE_ENUM;
    std::optional<PlannedItems> items;
    bool isreadtrain = false;  // a check has decided on lens reading, and says more than the amplitude would
    for (const auto& [check, row] : results) {
        // The amplitude is passed over only when one of the three checks below came earlier in the
        // results, even if that check's own row is missing.
        if (!check.plan || (isreadtrain && check.gameType == Type::AMP_CHECK)) continue;
        isreadtrain |= check.gameType == Type::NRA_CHECK || check.gameType == Type::PRA_CHECK ||
                       check.gameType == Type::ADJUST_CHECK;
        // The list exists from the first check with a rule on, even when its row is missing.
        // rebuildPlan() then clears the old plan although nothing may replace it, whereas without
        // such a check the old plan stays.
        if (!items) items.emplace();
        if (row) *items += check.plan(*row, patient);
    }
    return items;
}

void rebuildPlan(SqlConnection& database, qint64 patient, qint64 examination) {
    PlanFacts facts = factsOf(database, patient);
    auto items = DealWithRealsortarg(takenResults(database, examination), facts);
    if (!items) return;
    database.execute(u"DELETE FROM kdvex_peopletrain WHERE peopleid = ?"_s, patient);
    for (const PlannedItem& item : *items) {
        SqlRow row = SqlRow::of(item);
        row.set(u"peopleid"_s, patient);
        row.set(u"sort"_s, GetNextSort(item.traintype, facts));
        putPlanItem(database, row);
    }
}
