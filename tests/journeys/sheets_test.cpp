// 保存 on each screen that has it. The sheets are kept beside the journey's other pictures.

#include <QDir>

#include "journeys/journey.h"

namespace {

// The fourth and the fifth patient have been examined and have trained.
struct SavedReport : testing::Test {
    Clinic clinic;
    Operator wang{clinic};
    // The oldest file comes first, as QDir::Time alone would put the newest first, so the sheets
    // are numbered in the order of their writing. It is built from wang.folder and therefore has
    // to be declared after wang.
    QDir album{wang.folder + u"/ReportScreenshot"_s, u"*.png"_s, QDir::Time | QDir::Reversed};

    void SetUp() override {
        wang.logsIn();
        wang.does(u"wait Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row[4]"_s);
    }

    // Gives the number of sheets.
    qsizetype saves(const QString& button, const char* name) {
        // The panel has to be seen first. Otherwise the wait for its absence below could end
        // before the saving has begun, and the sheets would be counted too early.
        wang.does(format(u"press {0}\nwait Canvas/LoadingPanel\nshot saving.png", button));
        wang.waitsUntil(
            u"the sheets"_s,
            [&] { return wang.does(u"pass 2\ntree Canvas"_s).filter(u"LoadingPanel"_s).isEmpty(); }, 1);
        wang.does(format(
            u"expect {0}ContentText 报告保存成功，请去VQ相册中查看！！\npress {0}group/SureButton\npass 5",
            dialog));
        // QDir keeps the entries that it has read, so without this a second call could count the
        // sheets of the first.
        album.refresh();
        const QFileInfoList sheets = album.entryInfoList();
        for (int number = 0; const QFileInfo& sheet : sheets) {
            QString kept = format(u"{0}/{1}-{2}.png", pictures(), name, ++number);
            // QFile::rename does not replace a file, so a picture left by an earlier run has to go
            // first. Moving the sheets also empties the album, and the next call counts just its
            // own.
            QFile::remove(kept);
            EXPECT_TRUE(QFile::rename(sheet.filePath(), kept));
        }
        return sheets.size();
    }
};

TEST_F(SavedReport, OfAnExaminationHasItsChartsAndThenAnotherPatientsChartHasOneSheet) {
    const QString report = u"Canvas/CheckRecordInfoPanel/"_s,
                  charts = u"Canvas/CheckRecordChartPanel/WhiteBgImg/"_s;
    // Of the fourth patient's examinations this takes the one with the longest realsortarg, and
    // the lowest id among equals.
    wang.does(
        format(uR"(open PANEL_CHECKRECORDINFO_OPEN examination 4 {2}
                         type {1}Suggestion/tx_suggestion 一个月后复查。
                         press {0}IsInsertChart
                         wait {1}AdjustChart
                         wait {1}3DEyeChart)",
               report, report + u"Scroll%20View/Viewport/Content/"_s,
               clinic.ask(u"SELECT id FROM kdvex_peoplecheckhis WHERE peopleid = 4 "
                          "ORDER BY length(realsortarg) DESC, id LIMIT 1"_s)));
    EXPECT_GE(saves(report + u"SaveBtn"_s, "examination"), 2);

    wang.does(format(u"open PANEL_CHECKRECORDCHART_OPEN patient 5\nwait {0}AdjustPanl", charts));
    EXPECT_EQ(saves(charts + u"SaveBt"_s, "chart"), 1);
}

TEST_F(SavedReport, OfADayAndOfAManualRecordHasOneSheetAndNoneBeforeItsRecord) {
    const QString day = u"Canvas/TrainRecordInfoPanel/"_s, manual = u"Canvas/CheckSelfRecordInfoPanel/"_s;
    wang.does(
        format(uR"(open PANEL_USERTRIANRECORD_OPEN patient 4
                         press Canvas/TrianRecordPanel/{1}/Operate
                         wait {0}{1}[8])",
               day, "Scroll%20View/Viewport/Content/Row"));
    EXPECT_EQ(saves(day + u"SaveBtn"_s, "day"), 1);

    // The fifth patient has no such record. The press on its save button must leave no sheet, or
    // the count below would be 2.
    wang.does(
        format(uR"(open PANEL_CHECKSELFRECORDINFO_OPEN manual 5 1
                         wait {0}NoFind
                         press {0}SaveBt
                         open PANEL_CHECKSELFRECORDINFO_OPEN manual 4 1
                         expect {0}ScrollView/Viewport/Content/info/tx_name 赵一诺)",
               manual));
    EXPECT_EQ(saves(manual + u"SaveBt"_s, "manual"), 1);
}

}  // namespace
