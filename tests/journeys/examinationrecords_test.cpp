// What was examined can be read: at the end of the examination, and later in the patient's records.

#include <gmock/gmock.h>

#include <QDate>

#include "journeys/journey.h"

namespace {

// The space in Scroll View is written as %20, since a space ends the path in a command.
const QString checkList = u"Canvas/CheckRecordPanel/"_s, checkReport = u"Canvas/CheckRecordInfoPanel/"_s;
// Without a slash at its end, so that an index can follow: checkRows + [4] is the fifth row. The
// other paths end with one.
const QString checkRows = checkList + u"Scroll%20View/Viewport/Content/Item"_s,
              reportColumn = checkReport + u"Scroll%20View/Viewport/Content/"_s;

// Of one of the first five patients. The fourth has been examined for a year, the first never.
QString opensExaminationsOf(int patient) {
    // Rows count from 0, so patient 4 is Row[3]. The text has no line break at its end; a caller
    // that goes on must add one.
    return format(
        u"press Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row[{0}]/TrainViewBt\n"
        "press Canvas/RecordPanel/toggleGroup/toggle1",
        patient - 1);
}

// At both sizes of the window.
QString savesPictures(const char* name) {
    // The window stays at the larger size for the commands that follow.
    return format(u"size 1280 800\nshot {0}-small.png\nsize 1920 1080\nshot {0}.png", name);
}

TEST(ExaminationRecords, ShowWhatTheDeviceReportedAlsoWithTheServerAway) {
    // The table feeds both sides of the test: what the device is told to report, and what the
    // report on the screen must then show. The rows stand in the order in which the device begins
    // them, with the introduction 2000 before check 2005; it reports and shows nothing.
    const struct {
        int type;
        // shown holds pairs of path and text, divided by |. The right eye comes first: of 0.4 left
        // and 0.6 right, one shows 0.6 and two shows 0.4. In Adjust the lens follows the slower
        // side: 3.1 against 6.9 gives -, 15 against 4.5 gives +, and 6.5 against 8 gives ±. Of the
        // pairs in Eyepos only the first number is shown, so -16,999 becomes -16.
        const char *reported, *group, *shown;
    } checks[] = {
        {2001, R"({"LeftEyeResult":"0.4","RightEyeResult":"0.6","BothEyeResult":"0.8"})", "CRNearVision",
         "one/tx_result=0.6|two/tx_result=0.4|three/tx_result=0.8"},
        {2002, R"({"LeftResult":"1.00","RightResult":"1.25","BothResult":"2.75"})", "CRNRA",
         "one/tx_result=+1.25D↓|two/tx_result=+1.00D↓|three/tx_result=+2.75D↑"},
        {2003, R"({"bcc":"1.25"})", "BCC", "tx_result=1.25D"},
        {2004, R"({"LeftResult":"-0.75","RightResult":"-1.00","BothResult":"-1.50"})", "CRPRA",
         "one/tx_result=-1.00D↓|two/tx_result=-0.75D↓|three/tx_result=-1.50D↓"},
        {2000, "", "", ""},
        {2005,
         R"({"LeftAdjustCPM":4,"RightAdjustCPM":6,"BothAdjustCPM":3,"LeftPosAveResTime":"6.5",)"
         R"("LeftNegAveResTime":"8","RightPosAveResTime":"3.1","RightNegAveResTime":"6.9",)"
         R"("BothPosAveResTime":"15","BothNegAveResTime":"4.5","LeftPicsize":4,"RightPicsize":3,"BothPicsize":2})",
         "Adjust",
         "OD/tx_cycle=6cpm↓|OD/tx_time=+3.1S/-6.9S|OD/tx_lens=-|OD/tx_Esize=0.5(20/40)|OS/tx_cycle=4cpm↓|"
         "OS/tx_time=+6.5S/-8S|OS/tx_lens=±|OS/tx_Esize=0.4(20/50)|OU/tx_cycle=3cpm↓|OU/tx_time=+15S/-4.5S|"
         "OU/tx_lens=+|OU/tx_Esize=0.6(20/30)"},
        {2006, R"x({"leftEyeResult":"6.5","rightEyeResult":"7","DoubleEyeResult":"8(重影)"})x", "AMP",
         "tx_od=7↓|tx_os=6.5↓|tx_ou=8(重影)↓"},
        {2007, R"({"exam_tongshishi":4})", "Worth4", "tx_worth4=5点"},
        {2008, R"({"levelpos":"-16,999","verticalpos":"2,999"})", "Eyepos",
         "tx_eyepos_horizontal=-16Δ(眼位异常)|tx_eyepos_vertical=L/R 2Δ↑"},
        {2009, R"({"leftnegtime":"1.5"})", "ACA", "tx_result=1.5△/D↓"},
        {2010, R"({"exam_rh_divide_FL":12,"exam_rh_fucou_FL":9})", "Blend", "tx_spread=12△↓|tx_gather=9△↓"},
        {2011, R"({"Stere":400})", "Stereoscopic", "tx_stereoscopic=400\"↓"},
        {2012, R"({"CPMResult":5,"SeparateResult":"4","ConvergeResult":"7.25"})", "PolyacidSensitivity",
         "tx_result=5cpm↓/BI:4S BO:7.25S"},
        {2013, R"x({"Result1":"7200\"(-)","Result2":"400\"","Result3":"200\""})x", "Titmus",
         "tx_fly_result=无|tx_animal_result=400\"↓|tx_ring_result=200\"↓"},
    };
    Clinic clinic;
    Operator wang(clinic);
    Device device(clinic);
    // Used twice, first while the server is away and then from the patient's records, so both ways
    // to the report must give the same texts.
    auto readsAll = [&] {
        wang.does(format(u"wait {0}Signature 30\nexpect {1}topTitle/tx_name 姓名：李明轩", reportColumn,
                         checkReport));
        for (const auto& check : checks)
            for (const QString& value : QString::fromUtf8(check.shown).split(u'|', Qt::SkipEmptyParts)) {
                // The part before = is the path below the group: one/tx_result=+1.25D↓ in CRNRA is
                // read at CRNRA/one/tx_result and must be +1.25D↓. The empty text of row 2000
                // gives no values, since empty parts are skipped.
                QString path = format(u"{0}{1}/{2}", reportColumn, check.group, value.section(u'=', 0, 0));
                EXPECT_EQ(wang.does(u"text "_s + path).join(u' ').trimmed(), value.section(u'=', 1));
            }
    };
    wang.logsIn();
    wang.startsExamination(1, device, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13});
    // Stopped after the examination has begun, so the results can reach only the tablet, and the
    // first report has to come from there.
    clinic.stop();
    for (const auto& check : checks) {
        // The result belongs to the check that is running, so the device must have begun this one
        // before it gets the JSON of this row.
        wang.waitsUntil(u"the check"_s,
                        [&] { return !device.all(format(u"begins {0}", check.type)).isEmpty(); });
        device.finishes(QString::fromUtf8(check.reported));
    }
    wang.does(
        format(u"wait {0}ContentText 20\nexpect {0}ContentText 检查已结束，是否查看检查报告\n"
               "press {0}group/SureButton",
               dialog));
    readsAll();
    wang.does(savesPictures("report"));
    // The suggestion is typed and the charts are switched on while the server is still away; the
    // charts are awaited after its start.
    wang.does(
        format(u"press {0}BCC/tx_result\nshot middle.png\ntype {0}Suggestion/tx_suggestion 一个月后复查。\n"
               "shot end.png\npress {1}IsInsertChart",
               reportColumn, checkReport));

    // The server gets the examination, and its report says the same. It is the patient's first, so the charts
    // show no other.
    clinic.start();
    wang.does(
        format(u"wait {0}AdjustChart 30\nwait {0}RongheChart\nwait {0}3DEyeChart\npress {1}TitleImg/BackBt",
               reportColumn, checkReport));
    wang.does(format(u"gone TopCanvas/NetWarnPanel 30\npress {0}UserManagerBt", tabs));
    // The records are opened only when nothing waits to be sent, so that the server already has
    // this examination.
    wang.waitsUntil(u"the upload"_s,
                    [&] { return wang.ask(u"SELECT count(*) FROM cached_delayUSend_request"_s) == u"0"; });
    wang.does(opensExaminationsOf(1) + format(u"\npress {0}/Operate", checkRows));
    readsAll();
    EXPECT_THAT(wang.does(format(u"text {0}Suggestion/tx_suggestion", reportColumn)).join(u' ').toStdString(),
                testing::StartsWith("建议"));
}

TEST(ExaminationRecords, AreFoundByTheirDatesAndPreviewedSideBySide) {
    Clinic clinic;
    Operator wang(clinic);
    wang.logsIn();
    wang.does(opensExaminationsOf(4));
    // With the dates as they open there is one examination. Beginning two years back there are at
    // least ten on the first page and exactly five on the second. The year is reckoned from today,
    // so the test does not age. Two of the five rows are then marked for the preview, each with
    // one of its items switched.
    wang.does(
        format(uR"(wait {1}
                         gone {1}[1]
                         choose {0}Top/Begin/DatePicker/Year {2}年
                         press {0}Top/SearchBt
                         wait {1}[9]
                         press {0}PageSet/Container/Item/TwoBt
                         wait {1}[4]
                         gone {1}[5]
                         press {1}[4]/bg
                         press {1}[4]/CkeckItems/CheckItemTg[10]
                         press {1}/bg
                         press {1}/CkeckItems/CheckItemTg[1])",
               checkList, checkRows, QDate::currentDate().year() - 2));
    wang.does(savesPictures("list"));
    // The preview has no Adjust group, yet its chart has to appear once the charts are inserted.
    wang.does(
        format(uR"(press {0}Top/PreviewBt
                         expect {2}Stereoscopic/tx_stereoscopic 200"↓
                         expect {2}Blend/tx_gather 14△↓
                         gone {2}Adjust
                         press {1}IsInsertChart
                         wait {2}AdjustChart
                         wait {2}3DEyeChart
                         choose {2}AdjustChart/YanBieDropdown 双眼
                         press {2}RongheChart/LineChart)",
               checkList, checkReport, reportColumn));
    wang.does(savesPictures("preview"));
    // The end now lies two years back, before the patient's first examination, so the search must
    // find nothing.
    wang.does(
        format(uR"(press {1}TitleImg/BackBt
                         choose {0}Top/End/DatePicker/Year {2}年
                         press {0}Top/SearchBt
                         wait {0}NoFind)",
               checkList, checkReport, QDate::currentDate().year() - 2));
    wang.does(savesPictures("none"));
}

TEST(ExaminationRecords, JudgeAPatientBornBefore1970ByHisAge) {
    Clinic clinic;
    // Changed before the application runs, which the first command starts, so the tablet never
    // sees the old date. A date before 1970 is a negative number of seconds in Unix time.
    clinic.change("UPDATE kd_people SET birthday = '1960-07-01 00:00:00' WHERE peopleid = 4");
    Operator wang(clinic);
    wang.logsIn();
    // Row[4] shows that the list of patients has arrived before a panel is opened for one of them.
    // The age is the difference of the years alone, also before the first of July.
    wang.does(
        format(uR"(wait Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row[4]
                         open PANEL_CHECKRECORDINFO_OPEN examination 4 1
                         expect {0}topTitle/tx_age 年龄：{2}岁
                         expect {1}AMP/tx_os 8.5
                         open PANEL_CHECKSELFRECORDINFO_OPEN manual 4 1
                         expect Canvas/CheckSelfRecordInfoPanel/ScrollView/Viewport/Content/info/tx_birthday 1960年07月01日)",
               checkReport, reportColumn, QDate::currentDate().year() - 1960));
}

TEST(ExaminationRecords, HaveChartsAndAManualFormThatNoButtonLeadsTo) {
    const QString charts = u"Canvas/CheckRecordChartPanel/"_s, manual = u"Canvas/CheckSelfRecordInfoPanel/"_s;
    Clinic clinic;
    Operator wang(clinic);
    wang.logsIn();
    wang.does(
        u"wait Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row[4]\nopen PANEL_CHECKRECORDCHART_OPEN patient 4"_s);
    // The first pair gives the list its type, which the other two take over. The spelling Panl
    // belongs to the paths. The name of the tab also names the pictures.
    for (auto [tab, panel] :
         {std::pair("Adjust", "AdjustPanl"), {"Ronghe", "RonghePanl"}, {"3DEye", "3DEyePanl"}}) {
        wang.does(
            format(u"press {0}WhiteBgImg/toggleGroup/{1}Toggle\nwait {0}WhiteBgImg/{2}\n"
                   "wait {0}PageSet/Container/Item/TwoBt",
                   charts, tab, panel));
        wang.does(savesPictures(tab));
    }
    wang.does(
        format(uR"(press {0}TitleImg/BackBt
                         open PANEL_CHECKSELFRECORDINFO_OPEN manual 4 1
                         expect {1}tx_hospitalName 视光中心检查结果记录表
                         expect {1}{2}tx_name 赵一诺
                         expect {1}{2}tx_AMP_OS 9)",
               charts, manual, u"ScrollView/Viewport/Content/info/"_s));
    wang.does(savesPictures("manual"));
    // Patient 5 has no manual form, so the panel that has just shown patient 4 must say so and not
    // keep the old one.
    wang.does(
        format(u"press {0}ScrollView/Viewport/Content/info/tx_WORTH_5M\nshot manual-end.png\n"
               "open PANEL_CHECKSELFRECORDINFO_OPEN manual 5 1\nwait {0}NoFind",
               manual));
}

TEST(ExaminationRecords, NeverShowThePatientBeforeWithASlowServer) {
    // The delay lets the second request go out before the first is answered, so a late answer
    // could land on the wrong patient's screen.
    Clinic clinic({u"--delay"_s, u"300"_s});
    Operator wang(clinic);
    // Looks at the screen again and again: what must never be seen is checked in every round, also
    // in the one where the awaited text appears. A single look at the end could miss a short wrong
    // picture. The path loses its last slash for the tree command.
    auto watches = [&](const QString& screen, const QString& awaited, const QString& never) {
        wang.waitsUntil(
            awaited,
            [&] {
                QStringList seen = wang.does(u"tree "_s + screen.chopped(1));
                EXPECT_THAT(seen.filter(never), testing::IsEmpty());
                return !seen.filter(awaited).isEmpty();
            },
            1);
    };
    wang.logsIn();
    // Leaves the fourth patient's list at once for that of the first, who has no examinations. A
    // row here would be the other patient's.
    wang.does(opensExaminationsOf(4) + u"\npress Canvas/RecordPanel/TitleImg/BackBt\n"_s +
              opensExaminationsOf(1));
    watches(checkList, u"NoFind"_s, checkRows);

    // Of the two, only the fourth patient's newest examination has all checks.
    auto opensNewestOf = [&](int patient) {
        // The newest number is asked from the server's database. The line break at the end lets
        // two of these be joined into one run of commands.
        return format(
            u"open PANEL_CHECKRECORDINFO_OPEN examination {0} {1}\n", patient,
            clinic.ask(format(u"SELECT max(id) FROM kdvex_peoplecheckhis WHERE peopleid = {0}", patient)));
    };
    // Both are opened without a pause. The name belongs to patient 5, and a Titmus group could
    // only come from patient 4.
    wang.does(opensNewestOf(4) + opensNewestOf(5));
    watches(checkReport, u"孙浩然"_s, u"Titmus"_s);
}

}  // namespace
