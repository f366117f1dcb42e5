/*
 * Describes, as pieces of SQL, the lists of one patient's earlier results of fusion, stereopsis
 * and facility. Each list joins column expressions, a source with its conditions and a
 * newest-first order; ListHandler later runs the statement and builds the replies. The helpers
 * hold the tests for what counts as measured, so that selecting and filtering agree.
 */
#include "examrules/trendlists.h"

#include "patients/gametypes.h"

static const QString whoAndWhen =
    u":userid AS userid, peopleid, strftime('%s', r.createtime, 'utc') AS createtime, "_s;

// A column's number without its sign, as fusionPoint reads it. What is no number wasn't measured.
static QString breakPoint(QStringView column) {
    // The cap makes larger numbers count as not measured too. So -12.7 becomes 12, while a text or
    // NULL gives notMeasured itself.
    return format(u"iif(typeof({0}) IN ('integer', 'real'), CAST(min(abs({0} * 1.0), {1}) AS INT), {1})",
                  column, notMeasured);
}

static QString isMeasured(QStringView column, int least) {
    // The type test also drops NULL, texts and fractions. With a least of 1 a stored 0 is left
    // out, with 0 it is kept.
    return format(u"typeof({0}) = 'integer' AND {0} >= {1} AND {0} <> {2}", column, least, notMeasured);
}

static ListHandler pageOfResults(int items, const QString& columns, const QString& from,
                                 const QString& ties = u"r.rowid DESC"_s) {
    // Times can tie, and rows without a fixed order could turn up on two pages or on none, hence
    // the second key.
    return {.items = items,
            .columns = whoAndWhen + columns,
            .from = from,
            .order = u"r.createtime DESC, "_s + ties,
            .rows = ListHandler::Page,
            .total = ListHandler::Matching};
}

ListHandler fusionResults() {
    return pageOfResults(cmd_peopleronghelist_suc,
                         format(u"{0} AS exam_rh_fucou, {1} AS exam_rh_divide", breakPoint(u"cvgbreak"),
                                breakPoint(u"sepbreak")),
                         format(u"kdvex_peoplecheckfusion r WHERE peopleid = :peopleid AND {0} <> {1}",
                                breakPoint(u"cvgbreak"), notMeasured));
}

ListHandler stereoResults() {
    return pageOfResults(
        cmd_peoplelitishilist_suc, u"result AS exam_stere"_s,
        u"kdvex_peoplecheckstereopsis r WHERE peopleid = :peopleid AND "_s + isMeasured(u"result", 1));
}

static const QString facilityColumns = u"exam_period, eyeside, optotypesize"_s,
                     facilityTies = u"place DESC, eyeside"_s;

// A row for each eye that was measured. More conditions may follow.
static QString facilityByEye() {
    // The join turns an examination into three rows, for eyeside 0, 1 and 2, and the filter drops
    // those without a value. The rowid is named here because a subquery has none of its own.
    return uR"(
        (SELECT a.rowid AS place, peopleid, createtime, eyeside,
                CASE eyeside WHEN 0 THEN `left` WHEN 1 THEN `right` ELSE eyes END AS exam_period,
                CASE eyeside WHEN 0 THEN leftpicsize WHEN 1 THEN rightpicsize ELSE eyepicsize END AS optotypesize
         FROM kdvex_peoplecheckadjust a, (SELECT 0 AS eyeside UNION ALL SELECT 1 UNION ALL SELECT 2)) r
        WHERE peopleid = :peopleid AND )"_s +
           isMeasured(u"exam_period", 0);
}

ListHandler facilityResults() {
    return pageOfResults(cmd_peopleadjusteyelist_suc, facilityColumns,
                         facilityByEye() + u" AND eyeside = :eyeside AND optotypesize = :optotypesize"_s,
                         facilityTies);
}

Replies facilityOverview(SqlConnection& database, const SqlRow& values, const TcpRequest&) {
    // A pair has no time of its own: it carries the local clock, counted as if it were universal time.
    static const ListHandler pairs = {
        .items = cmd_peopleeyelist_suc,
        .columns =
            u"DISTINCT :userid AS userid, peopleid, strftime('%s', :now) AS createtime, eyeside, "
            "optotypesize"_s,
        .from = facilityByEye(),
        .order = u"eyeside, optotypesize"_s};
    // The twelve are cut off inside the subquery, before a page is taken from them. Both levels
    // call their source r, so one order text fits both; the outer one is needed since a subquery's
    // order isn't guaranteed.
    static const ListHandler newest = [] {
        ListHandler list = pageOfResults(cmd_peopleadjustlist_suc, facilityColumns, {}, facilityTies);
        list.from = format(u"(SELECT * FROM {0} ORDER BY {1} LIMIT 12) r", facilityByEye(), list.order);
        list.total = ListHandler::Sent;
        return list;
    }();
    return pairs(database, values) + newest(database, values);
}
