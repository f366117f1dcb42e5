/*
 * Turns rows of the server's database into SQL text that a tablet can run on its own. Rows ties a
 * table to the columns that pick its rows, and replacement gives a DELETE followed by an INSERT
 * for each row. The starts of examinations and trainings send whole sets of rows this way.
 * ChangeWatch picks by request what to send: for some it compares the row before and after, for
 * others it replaces rows. It must be created before the change, and statements() called after it.
 */
#include "clinic-server/statements.h"

#include "examrules/subchecks.h"
#include "net/netprotocols.h"
#include "patients/gametypes.h"

// Tablet and server number their rows apart.
static SqlRow withoutId(const SqlRow& row) {
    SqlRow rest;
    for (qsizetype i = 0; i < row.size(); ++i)
        if (row.name(i) != u"id") rest.set(row.name(i), row.at(i));
    return rest;
}

QList<SqlRow> Rows::in(SqlConnection& database, const SqlRow& values) const {
    // The key names columns and the values to compare them with: "peopleid" takes the value of the
    // same name, "id=checkindex" compares the column id with the value checkindex.
    return selectRows(database, table, rowOf(columnsOf(key), values));
}

QStringList Rows::replacement(SqlConnection& database, const SqlRow& values) const {
    // The DELETE has to come first, or it would remove the new rows too. If the server has no such
    // rows it stands alone, and the tablet's rows go as well.
    QStringList statements{deleteStatement(table, rowOf(columnsOf(key), values))};
    for (const SqlRow& row : in(database, values)) statements += insertStatement(table, withoutId(row));
    return statements;
}

static const Rows patient{u"kd_people"_s, u"peopleid"_s}, user{u"kd_users_msg"_s, u"userid"_s};

QStringList patientStatements(SqlConnection& database, const SqlRow& values) {
    QStringList statements = user.replacement(database, values) + patient.replacement(database, values);
    for (const QString& table : {u"kd_peoplerelation"_s, u"kdvex_peoplecheckarg"_s, u"kdvex_peopletrain"_s,
                                 u"kdvex_peopletrainold"_s})
        statements += Rows{table, patient.key}.replacement(database, values);
    return statements;
}

QStringList examinationStatements(SqlConnection& database, const SqlRow& values) {
    // What a tablet has under this number or a later one is from another server's database.
    QStringList statements{format(u"DELETE FROM kdvex_peoplecheckhis WHERE peopleid = {0} AND id > {1}",
                                  values[u"peopleid"].integer(), values[u"checkindex"].integer())};
    for (const SubCheck& check : subChecks())
        if (!check.table.isEmpty())
            statements += deleteStatement(check.table, rowOf(columnsOf(u"checkindex"_s), values));
    // Several checks can share a table, and one DELETE for it is enough.
    statements.removeDuplicates();

    const Rows examination{u"kdvex_peoplecheckhis"_s, u"id=checkindex"_s};
    for (const SqlRow& row : examination.in(database, values))
        statements += insertStatement(examination.table, row);
    return statements;
}

struct ChangeWatch::Watched {
    enum Sent { ChangedColumns, WholeRows, PlanItem };

    int request;
    Rows rows;
    Sent sent;
};

ChangeWatch::ChangeWatch(SqlConnection& database, int request, const SqlRow& values)
    : m_database(database), m_values(values) {
    static const Rows planItem{u"kdvex_peopletrain"_s, u"peopleid traintype"_s};
    static const Watched all[] = {
        {cmd_peopleupdate_req, patient, Watched::ChangedColumns},
        {cmd_peoplechangejp_req, patient, Watched::ChangedColumns},
        {cmd_peoplelockscheme_req, patient, Watched::ChangedColumns},
        {cmd_peoplechangecontrol_req, user, Watched::ChangedColumns},
        {cmd_peoplecheckarg_up, {u"kdvex_peoplecheckarg"_s, u"peopleid checktype"_s}, Watched::WholeRows},
        {cmd_peopletrainchange_req, planItem, Watched::PlanItem},
        {cmd_peopletraindel_req, planItem, Watched::PlanItem},
    };
    auto* found = std::ranges::find(all, request, &Watched::request);
    if (found == std::end(all)) return;
    // The entry lies in a static array, so the pointer outlives the watch.
    m_watched = found;
    // Only a comparison needs the old row; the other kinds are read afresh afterwards. If there is
    // no row, value(0) gives an empty one.
    if (found->sent == Watched::ChangedColumns) m_before = found->rows.in(database, values).value(0);
}

QStringList ChangeWatch::statements() const {
    if (!m_watched) return {};
    const Rows& rows = m_watched->rows;
    if (m_watched->sent == Watched::WholeRows) return rows.replacement(m_database, m_values);
    if (m_watched->sent == Watched::PlanItem) {
        QStringList statements;
        SqlRow item = m_values;
        // A request names one traintype, but the change may concern every code of its place, so
        // each code is replaced. For a deleted item only the DELETE is left.
        for (quint32 each : codesOfPlace(m_values[u"traintype"].to<quint32>())) {
            item.set(u"traintype"_s, each);
            statements += rows.replacement(m_database, item);
        }
        return statements;
    }

    SqlRow after = rows.in(m_database, m_values).value(0), changed;
    // The values are compared in the form in which they are sent. If a row goes from a=1 b=2 to
    // a=1 b=3, only b ends up in the UPDATE.
    for (qsizetype i = 0; i < after.size(); ++i)
        if (sqlLiteral(after.at(i)) != sqlLiteral(m_before[after.name(i)]))
            changed.set(after.name(i), after.at(i));
    // An UPDATE without columns would not be valid SQL.
    if (changed.size() == 0) return {};
    return {updateStatement(rows.table, changed, rowOf(columnsOf(rows.key), m_values))};
}
