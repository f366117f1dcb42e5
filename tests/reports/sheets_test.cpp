/*
 * Runs whole report jobs and inspects the pictures they produce. The fixture registers itself as
 * the UTool, so scanFile() is called for a sheet while its scene still stands, and notes which
 * blocks and texts it shows. A test starts a job, calls finish() to wait until the loading overlay
 * closes, and then compares the notes, the picture files and, for printed jobs, the PDF. finish()
 * clears the notes first, so one job must be finished before the next begins.
 */
#include <gmock/gmock.h>

#include <QProcess>
#include <QThreadPool>

#include "core/overlays/dialogs.h"
#include "core/overlays/loadingpanel.h"
#include "patients/usermanager.h"
#include "platform/capture.h"
#include "platform/folders.h"
#include "platform/pdfprinter.h"
#include "reports/printroad.h"
#include "reports/sheets/reportviewscreenshot.h"
#include "support/examinations.h"
#include "support/fulldisk.h"
#include "support/screentest.h"

namespace {

using testing::ElementsAre;

const std::string savedTip = "报告保存成功，请去VQ相册中查看！！";

// Looks at each sheet when the album hears of it: it still stands as it was captured.
struct Sheets : ScreenTest, UTool {
    struct Written {
        QString path;
        std::vector<std::string> blocks;  // from the top; one that is cut has a "~" behind its name
        QString texts;
        double from, to;  // in the column; up to 0: all the rest
    };

    Sheets() : ScreenTest({&LoadingScreen}) {
        UTool::replace(this);
        UserManager::HospitalName = u"青禾市儿童医院\\n视光中心"_s;
        UserManager::Fuzzypoint = 7;
        Scene::window()->resize(1280, 800);  // a sheet doesn't depend on the window
    }

    static SceneObject sheet() { return Scene::find(u"CanvasScreenshot/ReportViewScreenshot"_s); }
    // Walks the tree depth first in the order of the children and skips an inactive object with
    // all below it. Each text ends in "|", so a search that includes the bar matches up to the end
    // of a text.
    static QString textsIn(const SceneObject& object) {
        if (!object.activeInHierarchy()) return {};
        if (auto text = object.as<Text>()) return text.text() + u'|';
        QString texts;
        for (const SceneObject& child : object.children()) texts += textsIn(child);
        return texts;
    }
    void scanFile(const QString& path) override {
        Written& page = written.emplaceBack(Written{path,
                                                    {},
                                                    textsIn(sheet()),
                                                    sheet().property("from").toDouble(),
                                                    sheet().property("to").toDouble()});
        const double end = page.to > 0 ? page.to : page.from + 2904;  // with the closing line
        for (const SceneObject& block : at("Dialog/DialogContent", sheet()).children().first().children()) {
            const double top = block.property("y").toDouble(), bottom = top + block.size().height();
            // The end itself is not part of the sheet. On one from 0 to 2900, a block from 2900 to
            // 3000 is left out, and one from 2800 to 3000 is noted with "~".
            if (!block.activeInHierarchy() || bottom <= page.from || top >= end) continue;
            const QString name = block.name().isEmpty() ? u"Title"_s : block.name();
            page.blocks.push_back(name.toStdString() + (top < page.from || bottom > end ? "~" : ""));
        }
        // Comes last, so that it can take back the note just made.
        if (afterSheet) afterSheet();
    }

    static bool isLoading() { return UIPanelManager::IsOpen(LoadingScreen.panel); }
    // Until the report that has begun is done. Gives what the operator is told.
    std::string finish() {
        written.clear();
        // Without an open overlay the wait below would end at once, with no sheet to look at.
        EXPECT_TRUE(isLoading());
        EXPECT_TRUE(pumpUntil(
            [] {
                QThreadPool::globalInstance()->waitForDone();  // rather than spin while a file is written
                tick(1, 0.5);
                return !isLoading();
            },
            120'000));
        EXPECT_FALSE(sheet());
        return dialog();
    }
    void keepPictures(const QString& name) const {
        const QString folder = QCoreApplication::applicationDirPath() + u"/../pictures/sheets/"_s;
        QDir().mkpath(folder);
        for (int number = 0; const Written& page : written)
            writeWhole(format(u"{0}{1}-{2}.png", folder, name, ++number), contentOf(page.path));
    }

    static QString pdf() { return Folders::persistent() + u"/report.pdf"_s; }
    // The document is on A4, and has these very pictures, one on each page.
    void pdfHasTheSheets() const {
        QProcess reader;
        reader.start(u"pdfinfo"_s, {pdf()});
        ASSERT_TRUE(reader.waitForFinished());
        const QString facts = QString::fromUtf8(reader.readAll()).simplified();
        // The blank behind the number keeps 2 pages from matching 20.
        EXPECT_TRUE(facts.contains(format(u"Pages: {0} ", written.size())) && facts.contains(u"(A4)"))
            << facts.toStdString();
        ASSERT_EQ(QProcess::execute(u"pdfimages"_s, {pdf(), testFolder() + u"/page"_s}), 0);
        // pdfimages numbers the pictures from 000 in the order of the pages. Two zeros are fixed
        // in the name, so this holds for up to ten sheets.
        for (int number = 0; const Written& page : written)
            EXPECT_TRUE(QImage(format(u"{0}/page-00{1}.ppm", testFolder(), number++)) == QImage(page.path));
    }

    static TrendRows trends() {
        TrendRows rows;
        // Twelve records about 15 days apart. The division comes before the shift, so stereo goes
        // 800, 400, 200, 100, three records each. The fourth fusion record has one unmeasured
        // value.
        for (quint32 i = 0, time = 1'760'000'000; i < 12; ++i, time += 1'300'000) {
            rows.VisionImproves.emplaceBack().set(1, 7, time, 2 + i, 1, 2);
            rows.BlendImproves.emplaceBack().set(1, 7, time, i == 3 ? 999 : 8 + i, 16 + i / 2);
            rows.StereopsisImproves.emplaceBack().set(1, 7, time, 800 >> i / 3);
        }
        return rows;
    }
    // A single line is painted together with a pale area below it, later than its points and labels.
    static bool hasChartLine(const QString& path) {
        const QImage picture(path);
        auto* dots = reinterpret_cast<const QRgb*>(picture.constBits());
        // Pale means full blue with a red of 236 to 238. The limit of 100,000 is about one in 80
        // of the 2380 by 3366 dots, which are read as one run of 32 bits each.
        auto isPale = [](QRgb dot) { return qBlue(dot) == 255 && std::abs(qRed(dot) - 237) <= 1; };
        return std::count_if(dots, dots + picture.width() * picture.height(), isPale) > 100'000;
    }
    static void printDay(bool isPrint, int records) {
        Model_cmd_peopletraindaylist_sucItem day;
        day.createtime = 1'773'800'000;
        Model_cmd_peopletrainlist_over results;
        results.realname = u"李明轩"_s;
        for (int i = 0; i < records; ++i) {
            auto& result = results.itemList.emplaceBack();
            fromJsonText(result, R"({"sumtime":300,"traintime":220,"eyeNMT":1,"picsize":2,"PicsizeType":1,
                "accuracy":"0.8723","PosAccuracy":"0.93","NegAccuracy":"0.8571","correct":41,"wrong":6,
                "exam_rh_fucou":16,"exam_rh_divide":999,"exam_stere":200,"stere":100,"Relax":"2.8"})");
            // The nine kinds start over with the tenth record, which also gets eyeNMT 2 instead of
            // 1. Each record is 300 seconds older than the one before.
            result.traintype = QList{1001, 1002, 1003, 1004, 1011, 1012, 1013, 1014, 1021}[i % 9];
            result.eyeNMT += i == 9;
            result.createtime = day.createtime - 300 * i;
            result.score = 1000 + i;
        }
        // One more record, of a kind that gets no block among those counted: a day of 20 still has
        // 20 whole ones.
        results.itemList.emplaceBack().traintype = 1005;
        ReportViewScreenshot::PrintTrainRecord(isPrint, day, results);
    }

    QList<Written> written;
    std::function<void()> afterSheet;
};

TEST_F(Sheets, OfAnExaminationHaveEachBlockOnceAndWhole) {
    ReportViewScreenshot::PrintCheckRecordInfo(false, true, fullExamination(), trends());
    // Six seconds are past the pause that follows a print, so it is the unfinished report that
    // refuses here.
    tick(1, 6);
    EXPECT_TRUE(PrintRoad::refuses());
    // The refusal has opened a dialog; it is taken away so that finish() gives the words on the
    // report instead.
    dialog();
    EXPECT_EQ(finish(), savedTip);
    EXPECT_EQ(dialogTitle(), "<b>提示</b> 周雨桐");
    keepPictures(u"examination"_s);
    EXPECT_EQ(complaints(), "");
    EXPECT_FALSE(QFile::exists(pdf()));

    ASSERT_GE(written.size(), 2);
    std::vector<std::string> blocks;
    for (const Written& page : written) {
        EXPECT_EQ(QImage(page.path).size(), QSize(2380, 3366));
        EXPECT_TRUE(page.path.startsWith(testFolder()) && page.path.contains(u"/ReportScreenshot/"));
        EXPECT_TRUE(page.texts.contains(u"姓名：周雨桐　检查日期:2026-03-16 10:24:08"));
        // downLine closes a sheet that is followed by another, so it is no block of the report. As
        // no name in the list below has a "~", no block is cut, and each comes once in this order.
        std::ranges::remove_copy(page.blocks, std::back_inserter(blocks), "downLine");
    }
    EXPECT_THAT(blocks, ElementsAre("Title", "xiangmu", "CRNearVision", "Worth4", "Eyepos", "FarEyepos",
                                    "ACA", "Blend", "Stereoscopic", "PolyacidSensitivity", "Titmus", "CRNRA",
                                    "BCC", "CRPRA", "AMP", "Adjust", "Suggestion", "AdjustChart",
                                    "RongheChart", "3DEyeChart", "Signature"));
    EXPECT_EQ(written[0].blocks.back(), "downLine");
    EXPECT_TRUE(written[0].texts.contains(u"青禾市儿童医院\n视光中心|"));
    EXPECT_TRUE(written[1].texts.contains(u"眼别:右眼|视标大小：0.6(20/30)|"));
    EXPECT_TRUE(hasChartLine(written[1].path));

    // Nothing of this report is left in the next one, which has no checks and wants no charts.
    auto bare = fullExamination();
    bare.itemList.clear();
    ReportViewScreenshot::PrintCheckRecordInfo(false, false, bare, trends());
    EXPECT_EQ(finish(), savedTip);
    ASSERT_EQ(written.size(), 1);
    EXPECT_THAT(written[0].blocks, ElementsAre("Title", "xiangmu", "Suggestion", "Signature"));
}

TEST_F(Sheets, CarryALongConclusionOnBetweenTwoOfItsLines) {
    auto record = fullExamination();
    record.itemList.resize(3);
    for (int line = 1; line <= 110; ++line)
        record.suggestion += format(u"\n第{0}行：每周训练三次，一个月后复查。", line);
    ReportViewScreenshot::PrintCheckRecordInfo(false, false, record, {});
    EXPECT_EQ(finish(), savedTip);
    keepPictures(u"conclusion"_s);

    ASSERT_EQ(written.size(), 3);
    EXPECT_EQ(written[0].blocks.back(), "Suggestion~");
    EXPECT_THAT(written[2].blocks, ElementsAre("Suggestion~", "Signature"));
    for (int i = 0; i < 2; ++i) {
        // The next sheet begins exactly where this one ends, so no row is lost or shown twice.
        EXPECT_EQ(written[i].to, written[i + 1].from);
        // No character reaches the cut, between the sides of the frame.
        const QImage picture(written[i].path);
        // The column starts at row 180 of the picture, and its end is not part of the sheet. From
        // 0 to 2900, the last row is 180 + 2900 - 1 = 3079.
        const int lastRow = 180 + static_cast<int>(written[i].to - written[i].from) - 1;
        for (int x = 160; x < 2200; ++x)
            ASSERT_EQ(picture.pixelColor(x, lastRow), Qt::white) << i << ' ' << x;
    }
}

// Each conclusion ends too near to the end of a sheet for the signatures.
TEST_F(Sheets, NeverHaveTheSignaturesAlone) {
    auto record = fullExamination();
    record.itemList.resize(3);
    // Lines, sheets, and how the conclusion stands on the last sheet. With 32 lines it moves there
    // whole; with 50 and 86 it is cut, and its last part goes along with the signatures.
    const std::tuple<int, int, const char*> cases[] = {
        {32, 2, "Suggestion"}, {50, 3, "Suggestion~"}, {86, 3, "Suggestion~"}};
    for (auto [lines, sheets, conclusion] : cases) {
        record.suggestion = u"每周训练三次。\n"_s.repeated(lines);
        ReportViewScreenshot::PrintCheckRecordInfo(false, false, record, {});
        finish();
        keepPictures(format(u"signatures{0}", lines));
        EXPECT_EQ(written.size(), sheets) << lines;
        EXPECT_THAT(written.last().blocks, ElementsAre(conclusion, "Signature")) << lines;
        for (const Written& page : written.first(written.size() - 1))
            EXPECT_THAT(page.blocks, testing::Not(testing::Contains(testing::HasSubstr("Signature"))))
                << lines;
    }
}

TEST_F(Sheets, OfADayArePrintedAsOneDocumentThatKeepsNothingForTheNext) {
    printDay(true, 20);
    EXPECT_EQ(finish(), "");
    keepPictures(u"day"_s);
    ASSERT_GE(written.size(), 2);
    EXPECT_TRUE(written[0].texts.contains(u"青禾市儿童医院\n视光中心训练记录|"));
    int whole = 0;
    for (const Written& page : written)
        whole += static_cast<int>(
            std::ranges::count_if(page.blocks, [](auto& name) { return name.ends_with("Ceil"); }));
    EXPECT_EQ(whole, 20);
    pdfHasTheSheets();

    // Follows a job of several sheets: a single sheet, a single page in the document and no trace
    // of the former name show that nothing was carried over.
    ReportViewScreenshot::PrintLitiCheckChart(true, u"陈思远"_s, trends().StereopsisImproves);
    EXPECT_EQ(finish(), "");
    keepPictures(u"3DEyeChart"_s);
    ASSERT_EQ(written.size(), 1);
    EXPECT_THAT(written[0].blocks, ElementsAre("Title", "3DEyeChart"));
    EXPECT_TRUE(written[0].texts.contains(u"姓名：陈思远") && !written[0].texts.contains(u"李明轩"));
    EXPECT_TRUE(hasChartLine(written[0].path));
    pdfHasTheSheets();
    EXPECT_EQ(complaints(), "");
}

TEST_F(Sheets, OfOnePageAreSavedLikeTheOthers) {
    auto saves = [this](const char* block, const QString& text) {
        EXPECT_EQ(finish(), savedTip);
        keepPictures(QString::fromLatin1(block));
        ASSERT_EQ(written.size(), 1);
        EXPECT_THAT(written[0].blocks, ElementsAre("Title", block));
        EXPECT_TRUE(written[0].texts.contains(text)) << written[0].texts.toStdString();
    };
    ReportViewScreenshot::PrintAdjustCheckChart(false, u"周雨桐"_s, trends().VisionImproves);
    saves("AdjustChart", u"眼别:右眼|视标大小：0.6(20/30)|"_s);
    ReportViewScreenshot::PrintRongheCheckChart(false, u"周雨桐"_s, trends().BlendImproves);
    saves("RongheChart", u"|集合|散开|"_s);

    Model_cmd_manualentryt_idsuc record;
    // Some values are lists parted by semicolons; 11.5, the third of amparg, has to come out as a
    // text of its own.
    fromJsonText(record, R"({"realname":"赵一诺","sex":"女","createtime":1773800000,"birthday":1350000000,
        "telphone":"18700136630","lrighteye":"0.12","jrighteye":"1.0","rds":"-4.50","amparg":"10;9;11.5;",
        "covertestarg":"正位;正位;外隐斜;正位;","crfrarg":"11;18;10;9;14;6;","bccarg":"+0.75"})");
    ReportViewScreenshot::PrintCheckSelfRecordInfo(false, record);
    saves("info", u"|11.5|"_s);
    EXPECT_EQ(complaints(), "");
}

// As when another patient's device has closed the overlay
TEST_F(Sheets, ThatAreSavedAreToldBehindTheOpenQuestion) {
    printDay(false, 1);
    // The question opens while the report is still being made, so finish() finds it in front. The
    // words on the saved report are held back and appear after it.
    CommonTools::ask(u"是否确认退出？"_s, CommonTools::justClose);
    EXPECT_EQ(finish(), "是否确认退出？");
    tick();
    EXPECT_EQ(dialog(), savedTip);
}

TEST_F(Sheets, ThatCannotBeWrittenAreToldToTheOperator) {
    printDay(false, 1);
    // finish() runs within onFullDisk(), since the files are written while it waits and not when
    // the job is started.
    EXPECT_EQ(onFullDisk([this] { return finish(); }), "报告保存失败，请检查存储空间后重试。");
    EXPECT_TRUE(QDir(Album::folder()).isEmpty());

    const std::string notPrinted = "报告文件写入失败，没有打印。请检查存储空间后重试。";
    printDay(true, 1);
    EXPECT_EQ(onFullDisk([this] { return finish(); }), notPrinted);
    EXPECT_EQ(dialogTitle(), "提示 李明轩");

    // There is room for the picture, but not for the document.
    QDir().mkpath(pdf());
    printDay(true, 1);
    EXPECT_EQ(finish(), notPrinted);
    QDir().rmdir(pdf());

    // The pages that there are get printed.
    afterSheet = [this, isFirst = true]() mutable {
        if (std::exchange(isFirst, false)) QFile::remove(written.takeLast().path);
    };
    // Empties the log, so that the complaint found below belongs to this job.
    takeLog();
    printDay(true, 12);
    EXPECT_EQ(finish(), "报告有页面写入失败，打印的报告不完整。请检查存储空间后重试。");
    EXPECT_THAT(complaints(), testing::HasSubstr("文件不存在："));
    pdfHasTheSheets();
}

}  // namespace
