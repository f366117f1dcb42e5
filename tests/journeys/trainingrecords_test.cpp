// What was trained can be read: at the end of the day, and later in the patient's records.

#include <gmock/gmock.h>

#include <QDate>

#include "journeys/journey.h"

namespace {

// A path without an index means the first row. An index such as [3] counts from zero and gives the
// fourth.
const QString patientRows = u"Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row"_s;
const QString dayList = u"Canvas/TrianRecordPanel/"_s, dayReport = u"Canvas/TrainRecordInfoPanel/"_s;
const QString listed = u"Scroll%20View/Viewport/Content/Row"_s;

// Written as the list shows it, with two digits for the month and the day, since the tests compare
// the text.
QString daysAgo(int days) { return QDate::currentDate().addDays(-days).toString(u"yyyy年MM月dd日"_s); }

TEST(TrainingReport, ShowsWhatTheDeviceReportedAlsoWithTheServerAway) {
    // Each entry has the number that the device reports at the begin, the prescription, the middle
    // part of the block's name in the report, and the texts expected there as name=value pairs.
    // The pairs are split at spaces, so a value must not contain one.
    const struct {
        int type;
        const char *item, *block, *texts;
    } items[] = {
        {1001, "traintype=12 eyeNMT=1 picsize=3 negpicsize=4 righteyepositive=2 righteyenegative=4",
         "PanelAdjust",
         "tx_title=右眼调节训练 tx_glass_positive=+1.50D tx_glass_negative=-2.5D "
         "tx_end_E_positive=0.5(20/40) "
         "tx_start_E_negative=0.4(20/50) tx_sensitivity=9cpm/分钟 tx_relax_tension_negative=3.4"},
        {1002, "traintype=23 eyeNMT=2", "PanelSimultaneously", "tx_eye=(交替抑制)"},
        {1003, "traintype=32 fusiontype=1 fusiondivide=8 fusionconverge=25 picsize=1", "Panelblend",
         "tx_type=(集合) tx_gather=+25Δ tx_spread=- tx_picsize=3度"},
        {1004, "traintype=41 stere=200", "PanelLitishi", "tx_startSte=200\" tx_endSte=200\""},
        {1011, "traintype=112 eyeNMT=1 fusiontype=2", "PanelHouxiangi", "tx_eye=右眼后像 tx_kind=周边注视"},
        {1012, "traintype=121", "PanelZhushi", "tx_title=注视训练"},
        {1013, "traintype=131", "PanelSaoshi", "tx_title=扫视训练"},
        {1014, "traintype=141", "PanelGensui", "tx_title=跟随训练"},
        {1021, "traintype=214 eyeNMT=3 righteyenegative=5 picsize=1 sightingmarktype=1", "PaneRead",
         "tx_title=右眼负镜阅读训练 tx_start_glass=-3.0D tx_end_glass=-3.0D tx_E_size=0.8(三字符)"},
    };
    Clinic clinic;
    Operator wang(clinic);
    Device device(clinic);
    QStringList plan;
    // The 90 seconds come back in the report as 1.5 of 1.5 minutes.
    for (const auto& item : items) plan += format(u"{0} sumtime=90", item.item);
    clinic.prescribe(1, plan);
    wang.logsIn();
    wang.startsTraining(1, device);
    // The plan is on the tablet by now. From here to the report, the items and their results have
    // to do without the server.
    clinic.stop();
    for (const auto& item : items) {
        // The whole log is searched, so a begin that came before this wait counts as well.
        wang.waitsUntil(u"the item"_s,
                        [&] { return !device.all(format(u"begins {0}", item.type)).isEmpty(); });
        device.finishes();
    }
    wang.does(
        format(uR"(wait {0}ContentText 20
                         expect {0}ContentText 训练已结束，是否查看训练报告
                         press {0}group/SureButton
                         expect {1}topTitle/tx_name 姓名：李明轩
                         expect {1}topTitle/tx_sex 性别：男
                         shot report.png)",
               dialog, dayReport));
    // The report lists the newest item first. With nine items the first gets row 8 and the last
    // row 0. A tenth would move the first to row 9, and the [8] in the last script below would
    // have to follow.
    for (size_t row = std::size(items); const auto& item : items) {
        QString block = format(u"{0}{1}[{2}]/TrianRecord{3}Ceil/", dayReport, listed, --row, item.block);
        // The first = ends the name, and what follows it is the expected text, so tx_gather=+25Δ
        // asks for +25Δ in tx_gather.
        for (const QString& text : format(u"{0} tx_time=1.5/1.5(分钟)", item.texts).split(u' '))
            wang.does(format(u"expect {0}{1} {2}", block, text.section(u'=', 0, 0), text.section(u'=', 1)));
    }

    // The server gets the day, and the records list it.
    wang.does(format(u"press {0}TitleImg/BackBt\ngone {1}", dayReport, dayReport.chopped(1)));
    // The warning has to be gone before the records are opened, since the day must reach the
    // server first.
    clinic.start();
    wang.does(u"gone TopCanvas/NetWarnPanel 30"_s);
    // Row 8 is again the first item, this time reached through the records.
    wang.does(
        format(uR"(press {0}UserManagerBt
                         press {1}/TrainViewBt
                         wait {2}/Time 30
                         expect {2}/Time {3}
                         press {2}/Operate
                         expect {4}[8]/TrianRecordPanelAdjustCeil/tx_glass_negative -2.5D)",
               tabs, patientRows, dayList + listed, daysAgo(0), dayReport + listed));
}

// The fourth patient has trained every third day, lately with all nine kinds.
TEST(TrainingDayList, LeadsToEachDayOfTheChosenRange) {
    Clinic clinic;
    Operator wang(clinic);
    wang.logsIn();
    // The list opens with the days 3 and 6 days ago and no third. With its begin set two years
    // back it fills a page of six rows. The next page starts with the seventh day, so its second
    // row is the eighth, 8 * 3 = 24 days ago. Coming back from a report has to leave the list as
    // it was.
    wang.does(
        format(uR"(press {0}[3]/TrainViewBt
                         expect {1}{2}/Time {4}
                         expect {1}{2}[1]/Time {5}
                         gone {1}{2}[2]
                         choose {1}Top/Begin/DatePicker/Year {7}年
                         press {1}Top/SearchBt
                         wait {1}{2}[5]
                         shot days.png
                         size 1280 800
                         shot days-small.png
                         size 1920 1080
                         press {1}PageSet/Container/Item/NextPageBt
                         expect {1}{2}[1]/Time {6}
                         press {1}PageSet/Container/Item/OneBt
                         expect {1}{2}/Time {4}
                         press {1}{2}/Operate
                         expect {3}{2}/TrianRecordPanelGensuiCeil/tx_title 跟随训练
                         shot report.png
                         size 1280 800
                         press {3}{2}[8]/TrianRecordPanelAdjustCeil/tx_correct_rate_negative
                         shot report-small.png
                         press {3}TitleImg/BackBt
                         expect {1}{2}/Time {4})",
               patientRows, dayList, listed, dayReport, daysAgo(3), daysAgo(6), daysAgo(24),
               QDate::currentDate().year() - 2));
}

TEST(TrainingDayList, NeverShowsThePatientBeforeWithASlowServer) {
    // The delayed answers leave time in which rows of the patient before could still be seen.
    Clinic clinic({u"--delay"_s, u"300"_s});
    Operator wang(clinic);
    wang.logsIn();
    // The list opens at once when its tab is chosen. The fourth patient has days, the first has none.
    const QString opens =
        uR"(press {0}[{1}]/TrainViewBt
                              press Canvas/RecordPanel/toggleGroup/toggle2
                              press Canvas/RecordPanel/toggleGroup/toggle0)"_s;
    // The fourth patient is opened and left, then the first. Both go in one script, so nothing
    // waits in between for the fourth patient's list to fill.
    wang.does(format(opens, patientRows, 3) + u"\npress Canvas/RecordPanel/TitleImg/BackBt\n"_s +
              format(opens, patientRows, 0));
    wang.waitsUntil(
        u"the second patient's answer"_s,
        [&] {
            // Each look at the tree is a check of its own: a row of the patient before fails the
            // test even if it is gone by the next look. The wait ends with NoFind, which shows
            // that the answer has come and is empty.
            QStringList seen = wang.does(u"tree "_s + dayList.chopped(1));
            EXPECT_THAT(seen.filter(listed), testing::IsEmpty());
            return !seen.filter(u"NoFind"_s).isEmpty();
        },
        1);
    wang.does(u"shot none.png\nsize 1280 800\nshot none-small.png"_s);
}

}  // namespace
