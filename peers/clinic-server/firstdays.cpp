/*
 * Makes up the results of one training day and hands them to storeTrainingResult one by one.
 * addTrainingDay picks the items, either the patient's plan from the database or a fixed list, and
 * moves a clock forward through them. For each item trainingResult builds a full request row from
 * the visit, the item and invented answers, and reachedIn adds the values that depend on the kind
 * of game. daysBefore drives the progress: more right answers, fewer wrong ones.
 */
#include "clinic-server/firstdays.h"

#include "localdb/handlers/handlers.h"
#include "localdb/sql/rows.h"
#include "net/messages/trainings.h"
#include "patients/gametypes.h"

// Plan items, one of every kind.
static QList<SqlRow> itemsOfEveryKind() {
    static const QString items =
        uR"(
traintype=13 sumtime=300 eyeNMT=2 picsize=3 lefteyepositive=2 lefteyenegative=3 righteyepositive=2 righteyenegative=2
traintype=214 sumtime=240 eyeNMT=3 picsize=2 righteyenegative=4 sightingmarktype=1
traintype=23 sumtime=300 eyeNMT=2
traintype=33 sumtime=420 fusiontype=2 picsize=1 fusiondivide=8 fusionconverge=22
traintype=41 sumtime=300 stere=100
traintype=112 sumtime=180 eyeNMT=1 fusiontype=1
traintype=121 sumtime=180 picsize=2
traintype=131 sumtime=180 picsize=2
traintype=141 sumtime=180 picsize=2)"_s;
    QList<SqlRow> rows;
    for (const QString& line : items.split(u'\n', Qt::SkipEmptyParts)) {
        SqlRow& row = rows.emplaceBack();
        // The numbers become integers here, because the code below reads them with integer() and
        // to<int>(), as it does with rows from the database.
        for (const auto& [name, value] : columnsOf(line)) row.set(name, value.toInt());
    }
    return rows;
}

// What a device reports of an item's own values. The patient has begun a step below them.
static QString reachedIn(const SqlRow& item, quint32 gameType) {
    auto value = [&](QStringView name) { return item[name].integer(); };
    QString size = format(u"PPicSize={0} ", value(u"picsize"));
    switch (gameType) {
        case GAME_TYPE_ENUM::ADJUST:
            return size + format(
                              u"NPicSize={0} POriPicSize={1} NOriPicSize={1} LeftPosMirror={2} "
                              "LeftNegMirror={3} RightPosMirror={4} RightNegMirror={5}",
                              value(u"picsize"), value(u"picsize") + 1, value(u"lefteyepositive"),
                              value(u"lefteyenegative"), value(u"righteyepositive"),
                              value(u"righteyenegative"));
        // A fusiontype of 0 or 1 trains one direction, and the other is reported as notMeasured.
        // Any other value, such as the 2 in the list above, reports both.
        case GAME_TYPE_ENUM::BLEND: {
            enum { Divergence, Convergence };
            return size + format(u"exam_rh_divide={0} exam_rh_fucou={1}",
                                 value(u"fusiontype") == Convergence ? notMeasured : value(u"fusiondivide"),
                                 value(u"fusiontype") == Divergence ? notMeasured : value(u"fusionconverge"));
        }
        // Twice the number is the easier step: an item with stere=100 reports 200.
        case GAME_TYPE_ENUM::STEREO: return format(u"exam_stere={0}", 2 * value(u"stere"));
        case GAME_TYPE_ENUM::AFTERIMAGE_TRAIN: return format(u"fusiontraintype={0}", value(u"fusiontype"));
        case GAME_TYPE_ENUM::PN_READING_TRAIN: {
            constexpr QStringView lenses[] = {u"lefteyepositive", u"lefteyenegative", u"righteyepositive",
                                              u"righteyenegative"};
            // eyeNMT picks the one lens that is trained, in the order of the array. With eyeNMT=3
            // and righteyenegative=4 the report is LeftPosMirror=3 and LeftNegMirror=4; a lens of
            // 0 stays at 0 instead of going negative.
            qint64 lens = value(lenses[value(u"eyeNMT") % 4]);
            return size + format(u"LeftPosMirror={0} LeftNegMirror={1}", std::max<qint64>(lens - 1, 0), lens);
        }
        default: return size;
    }
}

static SqlRow trainingResult(const SqlRow& visit, const SqlRow& item, int daysBefore) {
    // Later values replace earlier ones: first the fields of the request, then the visit, then the
    // item. Null columns of the item are skipped, so that the request's own value stays.
    SqlRow values = SqlRow::of(REQ_cmd_peopletrainup_req());
    values.set(visit);
    for (qsizetype i = 0; i < item.size(); ++i)
        if (!item.at(i).isNull()) values.set(item.name(i), item.at(i));

    quint32 gameType = 1000 + PlanKind::of(item[u"traintype"].to<quint32>());
    values.set(u"traintype"_s, gameType);
    values.set(u"traintime"_s, item[u"sumtime"]);
    // Even numbers: half of the answers go to each lens.
    const int correct = 30 + 2 * (daysBefore + item[u"traintype"].to<int>() % 7);
    // Item 23 on day 0 has 30 + 2 * (0 + 2) = 34 right and 2 * 5 = 10 wrong answers, an accuracy
    // of 0.7727. The wrong ones shrink by 2 every second day and stop at 2.
    const int wrong = 2 * std::max(1, 5 - daysBefore / 2);
    QString accuracy = QString::number(static_cast<double>(correct) / (correct + wrong), 'f', 4);
    QString answers = format(
        uR"(
        correctcount={0} wrongcount={1} totalcount={2} score={0} accuracy={3} PosAccuracy={3} NegAccuracy={3}
        PosCorrectCount={4} NegCorrectCount={4} PosTotalCount={5} NegTotalCount={5} averageperiod={6}
        Relax=2.8 Nervous=3.4 levelpos=0 verticalpos=0 )",
        correct, wrong, correct + wrong, accuracy, correct / 2, (correct + wrong) / 2, 6 + daysBefore / 2);
    // The answers end with a space, which keeps their last pair apart from the first one of
    // reachedIn.
    for (const auto& [name, value] : columnsOf(answers + reachedIn(item, gameType))) values.set(name, value);
    return values;
}

void addTrainingDay(SqlConnection& database, SqlRow visit, QDateTime time, int daysBefore) {
    // The patients on the first page of the list have tried everything in their last days.
    bool triesEverything = visit[u"peopleid"].integer() <= 5 && daysBefore >= 6;
    const QList<SqlRow> items =
        triesEverything
            ? itemsOfEveryKind()
            : database.query(u"SELECT * FROM kdvex_peopletrain WHERE peopleid = :peopleid ORDER BY sort"_s,
                             visit);
    for (const SqlRow& item : items) {
        // The time moves on before the result is stored, so it marks the end of the item with a
        // minute's break: 300 seconds from 9:00 give 9:06.
        time = time.addSecs(item[u"sumtime"].integer() + 60);
        visit.set(u"now"_s, time);
        storeTrainingResult(database, trainingResult(visit, item, daysBefore));
    }
}
