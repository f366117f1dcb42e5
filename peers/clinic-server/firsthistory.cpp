/*
 * Fills the histories of a fixed set of patients from texts of name=value pairs. addFirstHistory
 * goes through the patients and asks for each kind of history whether the table already has a row,
 * so a second run adds nothing to what is there. One row, visit, carries operator, patient and
 * time to the helpers, and its patient and time are overwritten as the loop goes on. The helpers
 * turn it into requests and pass these to the handlers' own storing functions. An examination has
 * to be inserted before its results, since they need its number.
 */
#include "clinic-server/firsthistory.h"

#include "clinic-server/firstdays.h"
#include "examrules/examinationhandlers.h"
#include "examrules/results.h"
#include "localdb/handlers/handlers.h"
#include "net/messages/examinations.h"
#include "net/messages/trainings.h"
#include "patients/gametypes.h"
#include "platform/clock.h"

namespace {

// Examinations, from poor to sound: a line for each check, with its number and what the device reported.
const QString examinations[] = {
    uR"-(
1 leftpostime=0.6 leftnegtime=0.8 rightpostime=0.8
2 leftpostime=+1.25 leftnegtime=+1.00 rightpostime=+1.50
3 leftpostime=+1.00
4 leftpostime=-1.25 leftnegtime=-1.00 rightpostime=-1.50
5 left=5 right=7 eyes=4 leftpos=5 leftneg=5 rightpos=7 rightneg=7 eyespos=4 eyesneg=4 leftpostime=4.2 leftnegtime=7.6 rightpostime=3.1 rightnegtime=5.3 bothpostime=6.4 bothnegtime=8.1 sort=0,1,2
6 leftpostime=8.5 leftnegtime=9.5 rightpostime=10.5(重影) sort=0,1,2
7 left=4
8 leftpostime=-9 leftnegtime=0 sort=6
9 leftpostime=-11 leftnegtime=2
10 leftpostime=9 rightpostime=14 bothpostime=8 leftnegtime=999 rightnegtime=11 bothnegtime=5 sort=2
11 left=200
12 left=6 leftpostime=3.8 leftnegtime=6.1
13 leftpostime=7200"(+) leftnegtime=200" rightpostime=140")-"_s,
    uR"(
5 left=9 right=11 eyes=7 leftpos=9 leftneg=9 rightpos=11 rightneg=11 eyespos=7 eyesneg=7 leftpostime=2.6 leftnegtime=3.9 rightpostime=2.5 rightnegtime=2.7 bothpostime=3.7 bothnegtime=4.6 sort=0,1,2
7 left=2
10 leftpostime=11 rightpostime=18 bothpostime=10 leftnegtime=10 rightnegtime=14 bothnegtime=8 sort=2
11 left=100)"_s,
    uR"-(
1 leftpostime=1.0 leftnegtime=1.0 rightpostime=1.0
2 leftpostime=+2.25 leftnegtime=+2.00 rightpostime=+2.25
3 leftpostime=+0.50
4 leftpostime=-2.75 leftnegtime=-2.50 rightpostime=-3.00
5 left=12 right=13 eyes=10 leftpos=12 leftneg=12 rightpos=13 rightneg=13 eyespos=10 eyesneg=10 leftpostime=2.3 leftnegtime=2.6 rightpostime=2.1 rightnegtime=2.4 bothpostime=2.8 bothnegtime=3.1 sort=0,1,2
6 leftpostime=14 leftnegtime=14.5 rightpostime=15 sort=0,1,2
7 left=2
8 leftpostime=-3 leftnegtime=0 sort=6
9 leftpostime=-7 leftnegtime=4
10 leftpostime=13 rightpostime=21 bothpostime=13 leftnegtime=17 rightnegtime=23 bothnegtime=12 sort=2
11 left=40
12 left=14 leftpostime=2.0 leftnegtime=2.2
13 leftpostime=7200"(+) leftnegtime=100" rightpostime=40")-"_s,
};

// An examination between the poor one (share 0) and the sound one (share 1).
QString followUp(double share) {
    // Straight-line interpolation, which also works when the sound value is the smaller one.
    auto between = [share](double poor, double sound) { return poor + share * (sound - poor); };
    auto facility = [&](const char* eye, const char* times, int poor, int sound) {
        // The times follow from the rounded cycles, so that the numbers fit each other. For the
        // left eye at share 0.5, 8.5 rounds to 9 cycles, with 27 / 9 = 3.0 and 33 / 9 = 3.7
        // seconds.
        int cycles = qRound(between(poor, sound));
        return format(u" {0}={2} {0}pos={2} {0}neg={2} {1}postime={3} {1}negtime={4}", eye, times, cycles,
                      QString::number(27.0 / cycles, 'f', 1), QString::number(33.0 / cycles, 'f', 1));
    };
    // The steps aren't even, so the share picks a place in the list and not a value: 0.5 gives
    // place 3, which is 80. A share outside 0 to 1 would reach past the array.
    constexpr int stereo[] = {200, 140, 100, 80, 60, 50, 40};
    // The text has the form of the examinations above: one line for each check, with its number
    // first. Only checks 5, 10 and 11 are repeated.
    return u"5 sort=0,1,2"_s + facility("left", "left", 5, 12) + facility("right", "right", 7, 13) +
           facility("eyes", "both", 4, 10) +
           format(
               u"\n10 leftpostime={0} rightpostime={1} bothpostime={2} leftnegtime={3} rightnegtime={4} "
               "bothnegtime={5} sort=2\n11 left={6}",
               qRound(between(9, 13)), qRound(between(14, 21)), qRound(between(8, 13)),
               qRound(between(8, 17)), qRound(between(11, 23)), qRound(between(5, 12)),
               stereo[qRound(between(0, 6))]);
}

// A patient's examinations, the oldest first. One patient has been coming for a year.
QStringList examinationsOf(int patient) {
    // Odd patients get the first two examinations and even ones all three, so the odd ones end at
    // the middle stage.
    if (patient != 4)
        return QStringList(std::begin(examinations), std::end(examinations)).first(3 - patient % 2);
    QStringList year = {examinations[0]};
    // The shares run from 1/14 to 13/14. With the poor examination before them and the sound one
    // after them that makes 15.
    for (int visit = 1; visit < 14; ++visit) year += followUp(visit / 14.0);
    return year += examinations[2];
}

const QString manualRecord =
    uR"(
    covertest=1 covertestarg=正位;正位;外隐斜;正位; dlp=1 dlparg=-2;-1; nlp=1 nlparg=-8;-9; bcc=1 bccarg=+0.75
    nrapra=1 nrapraarg=+1.75;-1.50; amp=1 amparg=10;9;11; npc=1 npcarg=8 crfr=1 crfrarg=11;18;10;9;14;6;
    worth4=1 worth4arg=4;4;4;4;4;5;)"_s;

// The fields of a request, with the operator, the patient and the time, and the values that the text names.
template <class Request>
SqlRow valuesOf(const SqlRow& whoAndWhen, const QString& text = {}) {
    // The order matters: the request's defaults come first, then operator, patient and time, then
    // the text, and a later value replaces an earlier one of the same name.
    SqlRow values = SqlRow::of(Request());
    values.set(whoAndWhen);
    for (const auto& [name, value] : columnsOf(text)) values.set(name, value);
    return values;
}

void addExamination(SqlConnection& database, SqlRow visit, const QString& results) {
    const QStringList lines = results.split(u'\n', Qt::SkipEmptyParts);
    QStringList numbers;
    // The number is what stands before the first space, so a line must not begin with a space.
    for (const QString& line : lines) numbers += line.section(u' ', 0, 0);
    // The second examination above gives "5,7,10,11". The same list goes into three columns of the
    // new row.
    visit.set(u"checks"_s, numbers.join(u','));
    static const auto columns =
        columnsOf(u"peopleid createtime=now sortarg=checks realsortarg=checks temparg=checks"_s);
    // The number of the new row goes into the visit, from where valuesOf copies it into the
    // request of each result below.
    visit.set(u"checkindex"_s, insertRow(database, u"kdvex_peoplecheckhis"_s, rowOf(columns, visit)));

    for (const QString& line : lines) {
        // The pointer is used at once, so each number in the texts has to be one that subCheck
        // knows.
        const SubCheck& check = *subCheck(line.section(u' ', 0, 0).toUInt());
        visit.set(u"checktype"_s, check.gameType);
        QString reported =
            u"leftpicsize=2 rightpicsize=2 eyepicsize=2 checktime=60 "_s + line.section(u' ', 1);
        storeResult(database, check, valuesOf<REQ_cmd_peoplecheckmsgup_req>(visit, reported));
    }
}

// A day of training that has begun, with its first item done.
void addOpenDay(SqlConnection& database, const SqlRow& visit, int state) {
    Replies start = prepareTraining(database, visit, REQ_cmd_peoplestarttrainpre_req());
    // Any other answer means that no day was begun, and then there is no item to finish and no
    // status to set.
    if (start.isEmpty() || start.first().protocol != cmd_peoplestarttrainpre_over) return;
    // Both assignments read the row as it was before, so an item with 300 seconds ends with
    // playtime 300 and sumtime 0. The inner query yields just its first row, the item with the
    // lowest sort.
    database.execute(
        uR"(
        UPDATE kdvex_peopletrainold SET playtime = sumtime, sumtime = 0
        WHERE rowid = (SELECT rowid FROM kdvex_peopletrainold WHERE peopleid = :peopleid ORDER BY sort))"_s,
        visit);
    database.execute(u"UPDATE kd_people SET trainstatuspro = ? WHERE peopleid = ?"_s, state,
                     visit[u"peopleid"]);
}

}  // namespace

void addFirstHistory(SqlConnection& database, qint64 userid) {
    SqlRow visit;
    visit.set(u"userid"_s, userid);
    visit.set(u"mac"_s, u"00:00:00:00:00:01"_s);
    visit.set(u"now"_s, Clock::now());
    // Looks at the patient that visit holds at the time of the call, so peopleid must be set
    // before it is asked.
    auto lacks = [&](QStringView table) {
        return !database.querySingle(format(u"SELECT 1 FROM {0} WHERE peopleid = :peopleid LIMIT 1", table),
                                     visit);
    };
    // Only an unset value becomes 1; an operator who has 0 keeps it.
    database.execute(u"UPDATE kd_users_msg SET manualentry = ifnull(manualentry, 1) WHERE userid = :userid"_s,
                     visit);
    addFirstTemplates(database, static_cast<quint32>(userid));

    // The three newest patients have no history.
    for (const SqlRow& row : database.query(uR"(
             SELECT peopleid FROM kd_people WHERE peopleid IN (4, 5, 8, 10, 11, 15, 18, 27, 35))"_s)) {
        int patient = row.at(0).to<int>();
        visit.set(u"peopleid"_s, patient);
        // Each patient has a time of day of their own, 13 minutes apart: patient 4 comes at 9:52
        // and patient 35 at 16:35.
        auto daysAgo = [&](int days) {
            return QDateTime(Clock::now().date().addDays(-days), QTime(9, 0).addSecs(patient * 780));
        };
        if (lacks(u"kdvex_peoplecheckhis")) {
            const QStringList all = examinationsOf(patient);
            // toCome counts the examinations that are still to follow. Three of them lie 54, 28
            // and 2 days back, and the 15 of patient 4 begin 366 days back.
            for (int toCome = static_cast<int>(all.size()); const QString& results : all) {
                visit.set(u"now"_s, daysAgo(2 + 26 * --toCome));
                addExamination(database, visit, results);
            }
        }
        if (lacks(u"kd_manualentry") && patient % 2 == 0) {
            visit.set(u"now"_s, daysAgo(28));
            addManualRecord(database, valuesOf<REQ_cmd_manualentry_req>(visit, manualRecord));
        }
        // Whoever has training days is done here, and gets no open day either.
        if (!lacks(u"kdvex_peopledaytrainlist")) continue;
        // Every third day, from 24 days ago to 3 days ago. The last one is the date that goes into
        // lasttraintime below, unless the patient has one.
        for (int day = 0; day < 8; ++day) addTrainingDay(database, visit, daysAgo(24 - 3 * day), day);
        database.execute(
            u"UPDATE kd_people SET lasttraintime = ifnull(lasttraintime, ?) WHERE peopleid = ?"_s, daysAgo(3),
            patient);
        constexpr int running = 1, paused = 2;
        if ((patient == 10 || patient == 15) && lacks(u"kdvex_peopletrainold"))
            addOpenDay(database, visit, patient == 10 ? running : paused);
    }
}
