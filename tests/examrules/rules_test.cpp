// What follows from results: the plan's items, and the report's words.

#include <QRegularExpression>

#include "examrules/examinationhandlers.h"
#include "examrules/plan.h"
#include "examrules/subchecks.h"
#include "localdb/offline.h"
#include "localdb/sql/rows.h"
#include "net/messages/examinations.h"

namespace {

// "left=1.0 picsize=2". The counts of facility that aren't named weren't measured.
SqlRow result(quint32 check, const char* values) {
    SqlRow row;
    // Set before the named values, so that a value the case does name takes the place of its 999.
    if (check == 5)
        for (const QString& eye : {u"left"_s, u"right"_s, u"eyes"_s}) row.set(eye, 999);
    for (const auto& [name, value] : columnsOf(QString::fromUtf8(values))) row.set(name, value);
    return row;
}

// "code seconds picture": then the eye, the lenses and what else isn't 0.
std::string planned(quint32 check, const char* values) {
    // A field that isn't listed here is shown under its whole name, as in "levelpos-8". The short
    // name of traintype is empty, so that its code stands alone.
    static const QHash<QString, QString> shortNames = {
        {u"eyeNMT"_s, u"eye"_s},          {u"lefteyepositive"_s, u"L+"_s},
        {u"lefteyenegative"_s, u"L-"_s},  {u"righteyepositive"_s, u"R+"_s},
        {u"righteyenegative"_s, u"R-"_s}, {u"tj_responsetime"_s, u"t"_s},
        {u"picsize"_s, u"p"_s},           {u"negpicsize"_s, u"n"_s},
        {u"sumtime"_s, u"s"_s},           {u"traintype"_s, {}}};
    // At age 10 the lowest amplitude is 15 - 0.25 * 10 = 12.5, so in check 6 a value of 12.25 is
    // short and 12.5 is not. The picture sizes differ, so an item that took the wrong eye's size
    // would show.
    const PlanFacts patient{
        .age = 10, .levelpos = u"-8"_s, .verticalpos = u"0"_s, .leftpicsize = 3, .rightpicsize = 5};
    QStringList items;
    for (const PlannedItem& item : subCheck(check)->plan(result(check, values), patient)) {
        SqlRow row = SqlRow::of(item);
        QStringList words;
        // Goes through all columns of the item, so a field that should have stayed 0 turns up in
        // the text and fails the case.
        for (qsizetype i = 0; i < row.size(); ++i)
            if (row.at(i).text() != u"0")
                words += shortNames.value(row.name(i), row.name(i)) + row.at(i).text();
        items += words.join(u' ');
    }
    return items.join(u"; "_s).toStdString();
}

// Many cases lie just on either side of a limit. In check 2 with picture 2, a value of 1.5 gives
// lens 2 for 240 seconds, while 1.75 gives lens 3 for 120 seconds with picture 1. A result without
// left and right is planned for both eyes. In check 5, pictures 2 and 4 still allow item 13 for
// both eyes together, but 2 and 5 lie too far apart and nothing is planned.
TEST(PlanRules, PrescribeByTheirLimits) {
    // In check 10 a sepbreak up to 16 and a cvgbreak up to 14 are weak: 16 with 15 gives item 31,
    // 17 with 14 gives 32, 16 with 14 gives 33 and 17 with 15 gives nothing. The targets are the
    // measured values plus 2, so 16 becomes 18, but 999 stays as it is. In check 11 anything above
    // 60 gives item 41, except 999; the value is fitted to what the item can have, 80 becoming 100
    // and 1400 becoming 800.
    const std::tuple<quint32, const char*, const char*> cases[] = {
        {2, "result=+1.2 picsize=2", "211 s240 p2 L+2; 213 s240 eye2 p2 R+2"},
        {2, "left=1.5 leftpicsize=2 right=1.75 rightpicsize=2", "211 s240 p2 L+2; 213 s120 eye2 p1 R+3"},
        {2, "left=3.0 leftpicsize=0 right=3.0 rightpicsize=3", "211 s120 L+4; 213 s240 eye2 p3 R+4"},
        {2, "left=0 leftpicsize=4 right=-0.5", "211 s240 p4"},
        {4, "result=-2.0 picsize=2", "212 s120 eye1 p1 L-3; 214 s120 eye3 p1 R-3"},
        {4, "left=-1.5 leftpicsize=2 right=-3.25 rightpicsize=5",
         "212 s240 eye1 p2 L-2; 214 s240 eye3 p5 R-6"},
        {4, "result=0.5 left=-9.75 leftpicsize=5", "212 s240 eye1 p5 L-16"},
        {5, "leftpicsize=3 rightpicsize=3 eyepicsize=3", ""},
        {5, "left=12 leftpicsize=4", "211 s240 p4 L+4 t4; 212 s240 eye1 p4 L-4 t4; 11 s180 p4 L+4 L-4 t4 n4"},
        {5, "right=5 rightpicsize=2", "12 s180 eye1 p3 R+3 R-3 t4 n3"},
        {5, "eyes=6 eyepicsize=4",
         "213 s240 eye2 p4 R+3 t4; 214 s240 eye3 p4 R-3 t4; 211 s240 p4 L+3 t4; 212 s240 eye1 p4 L-3 t4"},
        {5, "eyes=8 eyepicsize=1 leftpicsize=2 rightpicsize=4", "13 s180 eye2 p1 L+4 L-4 R+4 R-4 t4 n1"},
        {5, "eyes=8 eyepicsize=1 leftpicsize=2 rightpicsize=5", ""},
        {5, "left=3 leftpicsize=0", ""},
        {6, "left=12.25 right=12.5(重影) eyes=-", "211 s300 p3; 212 s300 eye1 p3"},
        {6, "eyes=8(重影)", "211 s300 p3; 212 s300 eye1 p3; 213 s300 eye2 p5; 214 s300 eye3 p5"},
        {7, "result=0", "21 s600 levelpos-8"},
        {7, "result=1", "22 s600 eye1 levelpos-8"},
        {7, "result=2", ""},
        {8, "horizontal=-6,2", "32 s600 fusiontype1 speed8 fusionconverge25 levelpos-8"},
        {8, "horizontal=3", "31 s600 speed8 fusiondivide18 levelpos-8"},
        {8, "horizontal=-5.5", ""},
        {8, "horizontal=2.5", ""},
        {8, "horizontal=999", ""},
        {8, "", ""},
        {10, "sepbreak=16 cvgbreak=15", "31 s600 speed8 fusiondivide18 fusionconverge17 levelpos-8"},
        {10, "sepbreak=17 cvgbreak=14",
         "32 s600 fusiontype1 speed8 fusiondivide19 fusionconverge16 levelpos-8"},
        {10, "sepbreak=16 cvgbreak=14",
         "33 s600 fusiontype2 speed8 fusiondivide18 fusionconverge16 levelpos-8"},
        {10, "sepbreak=10 cvgbreak=999", "31 s600 speed8 fusiondivide12 fusionconverge999 levelpos-8"},
        {10, "sepbreak=17 cvgbreak=15", ""},
        {11, "result=60", ""},
        {11, "result=61", "41 s600 stere61"},
        {11, "result=80", "41 s600 stere100"},
        {11, "result=999", ""},
        {11, "result=1400", "41 s600 stere800"},
        {13, "squareresult=140\"", "41 s600 stere200"},
        {13, "squareresult=-", ""},
    };
    // An empty text means that the plan has no items at all, not that an item has only zeroes.
    for (auto [check, values, items] : cases)
        EXPECT_EQ(planned(check, values), items) << check << ": " << values;
}

TEST(PlanRules, FacilityHasItsTwoTables) {
    // For pictures 1 to 6, at both ends of each range of cycles: how many items, their lens, their picture
    auto table = [](const QString& cycles, const QString& picture) {
        std::string cells;
        // The bar is added in the loop's step, so it closes the seven cells of one picture size.
        for (int size = 1; size <= 6; ++size, cells += '|')
            for (int count : {0, 4, 5, 7, 8, 11, 12}) {
                QByteArray values = format(u"{0}={1} {2}={3}", cycles, count, picture, size).toUtf8();
                // Only one count is named and result() sets the other two to 999, so the items
                // come from this count alone. last() needs at least one item, which each of these
                // counts gives.
                PlannedItems items = plans::facility(result(5, values), {});
                cells +=
                    format(u" {0}{1}{2}", items.size(), items.last().lefteyenegative, items.last().picsize)
                        .toStdString();
            }
        return cells;
    };
    // In the cell 344, for 12 cycles at picture 4, there are 3 items, and the last has negative
    // lens 4 and picture 4. That is the plan of "left=12 leftpicsize=4" in the test above. Cells
    // are equal within the ranges 0 to 4, 5 to 7 and 8 to 11; from picture 5 on, the cycles make
    // no difference.
    EXPECT_EQ(table(u"left"_s, u"leftpicsize"_s),
              " 111 111 121 121 131 131 141| 323 323 133 133 132 132 142| 324 324 334 334 333 333 343|"
              " 214 214 224 224 234 234 344| 204 204 204 204 204 204 204| 204 204 204 204 204 204 204|");
    // Both eyes together have a table of their own: 5 or 7 cycles at picture 4 give 434, four
    // items of which the last has lens 3, where the left eye alone has 334.
    EXPECT_EQ(table(u"eyes"_s, u"eyepicsize"_s),
              " 111 111 121 121 141 141 141| 523 523 132 132 142 142 142| 524 524 534 534 543 543 543|"
              " 414 414 434 434 544 544 544| 404 404 404 404 404 404 404| 404 404 404 404 404 404 404|");
}

// A conclusion goes to two places: its words into the block, its advice into the report. The
// caller passes the report in, so it can set the age and read the advice afterwards.
ResultBlock concluded(quint32 check, const char* values, Report& report) {
    ResultBlock block;
    subCheck(check)->conclusion(result(check, values), block, report);
    return block;
}

// Limits show as neighbouring cases. In check 1, 0.4 asks for another check and 0.5 says nothing.
// In check 3, +0.25 to +0.75 match, 0 is too early and +1.00 lags. In check 9, 3 and 5 are in
// balance while 2.9 and 5.1 are not. A value of 999 leaves these checks without words, but two
// break points of 999 in check 10 ask for the check to be repeated.
TEST(Conclusions, TurnAtTheirLimits) {
    // The conclusion, in which "…" stands for any text, and the advice
    const std::tuple<quint32, const char*, const char*, const char*> cases[] = {
        {1, "left=0.4 right=1.0", "建议再次进行近视力检查。", ""},
        {1, "left=0.5 right=0.5", "", ""},
        {2, "left=+1.50 right=+2.50 result=+2.75",
         "您的(右眼)调节放松能力处于正常范围。\n您的(左眼)调节放松能力不足…\n您的(双眼)调节功能或屈光…",
         "调节放松"},
        {2, "left=2 right=2 result=-0.5", "您的(左眼、右眼)调节放松能力处于正常范围。\n", ""},
        {4, "left=-1.75 right=-1.50", "您的(左眼)看近处时动用调节能力正常。\n您的(右眼)存在调节异常…",
         "调节紧张"},
        {3, "result=0", "调节超前…", ""},
        {3, "result=+0.25", "调节反应与调节刺激相匹配。", ""},
        {3, "result=+0.75", "调节反应与调节刺激相匹配。", ""},
        {3, "result=+1.00", "调节滞后…", ""},
        {3, "result=999", "", ""},
        {3, "result=-", "", ""},
        {5, "left=11 right=10 eyes=8", "您的(左眼、双眼)调节灵敏度正常。\n您的(右眼)调节灵敏度异常…注解：…",
         "调节"},
        {5, "left=11 rightpicsize=3", "您的(左眼)调节灵敏度正常。近视力需重点关注。…分析。\n注解：…", "调节"},
        {5, "left=11 leftpicsize=3", "您的(左眼)调节灵敏度正常。\n注解：…", "调节"},
        {5, "leftpicsize=2 rightpicsize=5", "由于您双眼视差较大，建议优先进行单眼调节灵敏度检查。\n", ""},
        {5, "leftpicsize=2 rightpicsize=4", "\n注解：…", "调节"},
        {6, "left=12(重影) right=11.75 eyes=-", "您的(左眼)调节能力正常。您的(右眼)调节储备能力不足…",
         "调节（镜片阅读）"},
        {7, "result=1", "右眼被抑制，建议右眼脱抑制训练。", "右眼脱抑制"},
        {7, "result=6", "…左上斜等情况。\n", ""},
        {7, "result=7", "", ""},
        {8, "horizontal=-6,1 vertical=1", "外斜视可能，建议集合训练。您的垂直眼位正常。\n", "集合"},
        {8, "horizontal=3 vertical=-1.5", "内斜视可能，建议散开训练。垂直斜视可能。\n", "散开"},
        {8, "horizontal=2.5 vertical=999", "您的水平眼位正常。", ""},
        {8, "horizontal=999 vertical=999", "", ""},
        {9, "result=2.9", "…较弱…", ""},
        {9, "result=3", "眼睛的调节和集合功能处于协调状态。", ""},
        {9, "result=5", "眼睛的调节和集合功能处于协调状态。", ""},
        {9, "result=5.1", "…较强…", ""},
        {9, "result=999", "", ""},
        {9, "", "", ""},
        {10, "sepbreak=16 cvgbreak=15", "您的双眼散开功能异常…头痛等，建议融合（散开）训练。",
         "融合（散开）"},
        {10, "sepbreak=17 cvgbreak=14", "您的双眼集合功能异常…", "融合（集合）"},
        {10, "sepbreak=16 cvgbreak=14", "您的双眼散开和集合功能异常…", "融合（调节）"},
        {10, "sepbreak=999 cvgbreak=999", "为确保检查数据真实可靠，建议重新检查本项。", ""},
        {10, "sepbreak=999 cvgbreak=15", "您的双眼融合范围正常。", ""},
        {11, "result=60", "您的双眼立体视功能正常。\n", ""},
        {11, "result=61", "您的双眼立体视功能异常…", "立体视"},
        {11, "result=999", "", ""},
        {12, "result=13 divide=3", "您的聚散灵敏度正常。\n注解：…", ""},
        {12, "result=12 divide=0 converge=0", "…对散开、集合刺激…", ""},
        {12, "result=12 divide=2.3 converge=2.4", "…对集合刺激…", ""},
        {12, "result=12 divide=2.3 converge=2.3", "注解：…", ""},
        {12, "result=999 divide=999 converge=999", "注解：…", ""},
        {12, "divide=- converge=-", "注解：…", ""},
        {13, "flyresult=7200\"(+) animalresult=100\" squareresult=60\"", "您的立体视功能正常。", ""},
        {13, "animalresult=0 squareresult=40\"", "您的立体视功能异常…能力下降。", ""},
        {13, "flyresult=7200\"(-) animalresult=- squareresult=-", "您的立体视功能异常…能力下降。", ""},
        {13, "squareresult=80\"", "…能力下降，建议进行立体视功能训练。", "立体视"},
        {13, "squareresult=999", "", ""},
    };
    for (auto [check, values, words, advice] : cases) {
        // The second value is the age: at 12 the lowest amplitude is 15 - 0.25 * 12 = 12, so check
        // 6 accepts 12 and finds 11.75 short. Each case has a report of its own, because advice
        // gathers in it.
        Report report{ofExamination, 12};
        QString said = concluded(check, values, report).suggestion;
        // Escaping makes the brackets and other signs of the expected words literal. It also puts
        // a backslash before "…", which is why the pair is replaced by ".*" afterwards. The
        // pattern is anchored, so empty words accept nothing but silence, and the dot has to match
        // line breaks because conclusions run over several lines.
        QRegularExpression expected(
            QRegularExpression::anchoredPattern(
                QRegularExpression::escape(QString::fromUtf8(words)).replace(u"\\…"_s, u".*"_s)),
            QRegularExpression::DotMatchesEverythingOption);
        EXPECT_TRUE(said.contains(expected)) << check << ": " << values << ": " << said.toStdString();
        EXPECT_EQ(report.advice.join(u' ').toStdString(), advice) << check << ": " << values;
    }
}

TEST(Conclusions, NameTheLensThatAnEyeHasTroubleWith) {
    // Code 1 is the positive lens, 2 the negative, 3 both and 0 neither. Two times of 5 give 3,
    // but 5 with 4.9 gives only 1. For shorter times the gap decides: 2.73 against 2 gives 1, and
    // 2.72 against 2 gives 0. A negative time of 0 counts against the negative lens, times of 999
    // count against both, and an eye with 11 cycles gets 0 even at 6 and 6.
    const std::pair<const char*, quint32> cases[] = {
        {"left=8 leftpostime=5 leftnegtime=5", 3},     {"left=8 leftpostime=5 leftnegtime=4.9", 1},
        {"left=8 leftpostime=2.73 leftnegtime=2", 1},  {"left=8 leftpostime=2.72 leftnegtime=2", 0},
        {"left=8 leftpostime=3.0 leftnegtime=0", 2},   {"left=8 leftpostime=2 leftnegtime=2.8", 2},
        {"left=8 leftpostime=999 leftnegtime=999", 3}, {"left=11 leftpostime=6 leftnegtime=6", 0},
        {"eyes=7 bothpostime=3.7 bothnegtime=3", 0},   {"eyes=7 bothpostime=3.8 bothnegtime=3", 1}};
    for (auto [values, code] : cases) {
        Report report{ofExamination};
        ResultBlock block = concluded(5, values, report);
        // Each case measures either the left eye or both together, so one of the two codes is 0
        // and the sum is the other.
        EXPECT_EQ(block.leftdif + block.eyesdif, code) << values;
    }
}

// Patient 1, whose left eye is the better one, with examination 1 and an old plan.
struct Examined : Offline {
    void SetUp() override {
        Offline::SetUp();
        addHandlers(examinationHandlers());
        // Born on 1 January ten years back, so the patient is 10 on whatever day the test runs,
        // and the lowest amplitude stays at 12.5.
        execute(
            uR"(INSERT INTO kd_people (peopleid, realname, birthday, llefteye, lrighteye, hospitalcode)
                    VALUES (1, '周', datetime('now', 'localtime', 'start of year', '-10 years'), '0.8', '0.5', 'MZ1'))"_s);
        execute(
            u"INSERT INTO kdvex_peoplecheckhis (id, peopleid, createtime) VALUES (1, 1, '2024-03-01 08:00:00')"_s);
        execute(u"INSERT INTO kdvex_peopletrain (peopleid, traintype, sumtime) VALUES (1, 121, 60)"_s);
    }
    void took(quint32 number, const char* values) {
        SqlRow row = result(number, values);
        row.set(u"checkindex"_s, 1);
        // In a table that several checks share, checktype alone tells their rows apart. Checks 2
        // and 4 share one, with 2002 and 2004.
        if (subCheck(number)->sharesTable) row.set(u"checktype"_s, checkGameType(number));
        execute(insertStatement(subCheck(number)->table, row));
    }
    void inOrder(const char* checks) {
        // Plan and report follow this list and not the order in which the results were stored. A
        // stored result whose check isn't listed is passed over.
        execute(format(u"UPDATE kdvex_peoplecheckhis SET realsortarg = '{0}'", checks));
    }
    std::string planAfter(const char* checks) {
        inOrder(checks);
        // The plan may be read only after the transaction has ended, hence the wait.
        await(database.TransactionAsync([](SqlConnection& connection) { rebuildPlan(connection, 1, 1); }));
        // The inner query puts the items in the order of sort before they are joined. An empty
        // plan gives an empty text.
        return text(
                   uR"(group_concat(traintype || ':' || sumtime, ' ')
                        FROM (SELECT * FROM kdvex_peopletrain ORDER BY sort))"_s)
            .toStdString();
    }
};

TEST_F(Examined, APlanIsReplacedWholeAndBeginsWithTheWeakerEye) {
    took(13, "squareresult=40");
    took(6, "left=9 right=9");
    took(5, "left=4 leftpicsize=3");
    took(7, "result=0");
    // Neither check has a result, so there is nothing to plan from and the old plan stays.
    EXPECT_EQ(planAfter("1,3"), "121:60");
    // Check 13 has a result, and a normal one: now the old plan goes, though nothing takes its
    // place.
    EXPECT_EQ(planAfter("13"), "");
    // Checks 6 and 5 both plan 211 and 212. Each is kept once, with the 240 seconds of check 5 and
    // not the 300 of check 6. The right eye is the weaker at 0.5, so its 213 and 214 come before
    // the left eye's 211 and 212.
    EXPECT_EQ(planAfter("7,6,5"), "213:300 211:240 214:300 212:240 11:180 21:600");
    // Four items of check 6, three of check 5 and one of check 7: the history counts them before
    // those with the same code are merged.
    EXPECT_EQ(count(u"kdvex_peopletrainhis"_s), 8);
    // Only the three items of check 5 are left. Check 7 is no longer listed, so 21 is gone
    // although its result is still stored.
    EXPECT_EQ(planAfter("5,6,10"), "211:240 212:240 11:180");
}

TEST_F(Examined, AReportHasABlockForEachResultInItsOrder) {
    execute(u"UPDATE kd_users_msg SET fuzzypoint = 7"_s);
    // Both 999 and "-" are shown as "-" in the texts below. A sepbreak of 12 is weak and a
    // cvgbreak of 21 isn't, so the advice is for divergence alone.
    took(10, "sepblur=999 sepbreak=12 seprecovery=8 cvgblur=- cvgbreak=21 cvgrecovery=11 sort=2");
    took(12, "result=12 divide=2.5 converge=2.1");
    took(6, "left=9");
    took(11, "result=200");
    took(13, "squareresult=200");
    // The empty entry is skipped. Check 3 has no stored result but still gets a block, which makes
    // six.
    inOrder("10,,12,6,3,11,13");
    auto report = askFor<Model_cmd_peoplecheckid_over, REQ_cmd_peoplecheckid_req>(1, 1);
    EXPECT_EQ(bodies.size(), 7);
    ASSERT_EQ(report.itemList.size(), 6);
    // Checks 11 and 13 both advise stereopsis training, and the report names it once. Check 12 is
    // below its limit but adds no advice.
    EXPECT_EQ(
        format(u"{0} {1} {2} {3}", report.realname, report.usernumber, report.totalnum, report.suggestion),
        u"周 MZ1 6 建议融合（散开）、调节（镜片阅读）、立体视训练。"_s);
    EXPECT_EQ(report.createtime, QDateTime({2024, 3, 1}, {8, 0}).toSecsSinceEpoch());
    EXPECT_EQ(report.itemList[0].leftpostime, u"-/12/8"_s);
    EXPECT_EQ(report.itemList[0].rightnegtime, u"-/21/11"_s);
    // 13 cycles would be normal, so 12 has the arrow.
    EXPECT_EQ(report.itemList[1].leftpostime, u"12cpm↓/BI:2.5sBO:2.1s"_s);
    EXPECT_EQ(report.itemList[2].leftrelaxvalue, u"最小调节幅度：12.50 (15-0.25*年龄)"_s);
    EXPECT_EQ(report.itemList[3].checktype, 2003u);
    EXPECT_EQ(report.itemList[3].suggestion, QString());

    // Without a birthday there is no age and so no limit to judge the amplitude by. The block
    // keeps the bare 9, and the advice that came from it disappears from the report.
    execute(u"UPDATE kd_people SET birthday = NULL"_s);
    report = askFor<Model_cmd_peoplecheckid_over, REQ_cmd_peoplecheckid_req>(1, 1);
    const ResultBlock& amplitude = report.itemList[2];
    EXPECT_EQ(format(u"{0}{1}{2}", amplitude.leftpostime, amplitude.leftrelaxvalue, amplitude.suggestion),
              u"9"_s);
    EXPECT_EQ(report.suggestion, u"建议融合（散开）、立体视训练。"_s);

    // Examination 1 belongs to patient 1. Asked for patient 2, the report names that patient but
    // has no blocks.
    report = askFor<Model_cmd_peoplecheckid_over, REQ_cmd_peoplecheckid_req>(2, 1);
    EXPECT_EQ(format(u"{0} {1} {2}", report.peopleid, report.itemList.size(), report.suggestion),
              u"2 0 无"_s);
}

TEST_F(Examined, ResultsSideBySideHaveTheirOwnWording) {
    took(12, "result=12 divide=2.5 converge=2.1");
    took(11, "result=200");
    took(13, "squareresult=200");
    took(9, "result=?");
    took(5, "left=12");
    took(1, "left=0.4");
    QList<CheckTypeIdItem> chosen;
    // Each choice names its examination and check itself, so no list of passed checks is needed
    // here, and the blocks come in the order chosen.
    for (int check : {12, 11, 13, 9, 5, 7, 1}) chosen.emplaceBack().set(1, check);
    auto report = askFor<Model_cmd_peoplecheckid_over, REQ_cmd_peoplechecktypelist_req>(1, chosen);
    ASSERT_EQ(report.itemList.size(), 7);
    // Checks 11 and 13 advise the same training, and here it is named twice, unlike in the report
    // of one examination.
    EXPECT_EQ(report.suggestion, u"建议立体视、立体视训练。"_s);
    EXPECT_EQ(report.itemList[0].leftpostime, u"12cpm↓ / BI:2.5s  BO:2.1s"_s);
    // These are check 9 with a result that is no number, check 5 with a normal count of 12, and
    // check 7, which has no result.
    for (int silent : {3, 4, 5}) EXPECT_EQ(report.itemList[silent].suggestion, QString()) << silent;
    EXPECT_EQ(report.itemList[6].suggestion, u"建议再次进行近视力检查。"_s);
}

}  // namespace
