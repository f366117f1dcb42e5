/*
 * Checks the examination report from its markup to the printed sheet. The quick tests turn table
 * rows into short text sketches, look for chart data in the page, or make opening and writing fail
 * to see what the operator is told. The slow ones first call saveAndPrint, which leaves
 * report.print.html behind, then let Chromium or Firefox print that copy to PDF and measure its
 * text and pixels. Hospital name, reference side, advice and font size are static settings of
 * UserManager, so a test sets them before it generates its page.
 */
#include "reports/html/htmlreport.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <QProcess>
#include <QThreadPool>

#include "patients/usermanager.h"
#include "platform/folders.h"
#include "platform/writtenfiles.h"
#include "reports/html/resultrows.h"
#include "reports/printroad.h"
#include "support/examinations.h"
#include "support/fulldisk.h"
#include "support/screentest.h"

// These words name the layout tests and their picture files, so they must stay letters and differ
// between the parameters: LeftAdvice, RightAdvice, Left and Right. googletest looks the function
// up in the namespace of its argument's type, hence its place outside the unnamed one.
void PrintTo(const PrintSettings& layout, std::ostream* out) {
    *out << (layout.isLeftReference ? "Left" : "Right") << (layout.isSuggest ? "Advice" : "");
}

namespace {

using testing::HasSubstr;
using testing::Not;

// A year of getting better. Once nothing was measured, and some acuities are none of the axis's own.
TrendRows yearOfTrends() {
    TrendRows rows;
    quint32 month = 0;
    for (quint32 stereo : {1400, 800, 400, 300, 999, 200, 140, 100, 80, 60, 60, 40}) {
        // The month is raised here, before the lines below read it: the first record has month 1,
        // so its acuity value is 4 and its second fusion value 7. In the fifth month, that fusion
        // value is 999 like the stereo value.
        quint32 time = 1'742'000'000 + ++month * 2'600'000;
        bool isMeasured = stereo != 999;
        rows.VisionImproves.emplaceBack().set(1, 7, time, 3 + month, 1, 2);
        rows.BlendImproves.emplaceBack().set(1, 7, time, 10 + 2 * month, isMeasured ? 6 + month : 999);
        rows.StereopsisImproves.emplaceBack().set(1, 7, time, stereo);
    }
    return rows;
}

// Rows as "cell|cell", with "[…]" around what is red; "v3" behind a cell that spans three rows.
std::string sketchOf(const Html& rows) {
    QString text = rows.markup;
    // The order matters: a cell that spans rows must be rewritten while its closing tag still
    // stands, and the last step drops whatever tags are left. A cell with rowspan 3 that holds OU
    // becomes "OU v3|".
    const std::pair<QString, QString> steps[] = {{u"<span class='text-red'>(.*?)</span>"_s, u"[\\1]"_s},
                                                 {u"<td rowspan='(\\d+)'>(.*?)</td>"_s, u"\\2 v\\1|"_s},
                                                 {u"</td>"_s, u"|"_s},
                                                 {u"<.*?>"_s, {}}};
    for (const auto& [pattern, replacement] : steps) text.replace(QRegularExpression(pattern), replacement);
    // Of the entities, just the quote is turned back, so escaped angle brackets stay visible in a
    // sketch.
    return text.replace(u"&quot;"_s, u"\""_s).toStdString();
}

// How many columns each row covers, with the cells that reach down into it.
QList<int> rowWidths(const QString& page) {
    static const QRegularExpression cell(u"<td[^>]*>"_s), across(u"colspan='(\\d+)"_s),
        down(u"rowspan='(\\d+)"_s);
    const QStringList rows = page.split(u"<tr"_s).sliced(1);
    QList<int> widths(rows.size());
    for (qsizetype row = 0; row < rows.size(); ++row)
        for (const auto& tag : cell.globalMatch(rows[row])) {
            auto span = [&](const auto& kind) {
                // A missing attribute is captured as an empty text, which toInt() makes 0; it
                // counts as a span of 1.
                return qMax(1, kind.match(tag.captured()).captured(1).toInt());
            };
            // A cell that reaches below the last row makes this list longer than the number of
            // rows, which the layout test compares. A cell of two rows and one column adds 1 to
            // its own row and 1 to the next.
            widths.resize(qMax(widths.size(), row + span(down)));
            for (int i = 0; i < span(down); ++i) widths[row + i] += span(across);
        }
    return widths;
}

struct HtmlReport : ScreenTest {
    // googletest builds the fixture anew for each test, so these static settings start from the
    // same values. The name carries a backslash and an n as two characters, not a line break.
    HtmlReport() : ScreenTest({}) {
        UserManager::HospitalName = u"明眸眼科\\n视光中心"_s;
        UserManager::Fuzzypoint = 7;
    }

    static void saveAndPrint(const QString& page) {
        HtmlReportGenerator::SaveAndPrint(page, u"report.html"_s, u"李明轩"_s);
        // Waits for the work on the thread pool first, then runs the events it has posted, so that
        // the outcome of the writing is known when this returns.
        QThreadPool::globalInstance()->waitForDone();
        QCoreApplication::processEvents();
    }
};

TEST_F(HtmlReport, RowsOfEachShape) {
    // Each case gives the type of a check, its fields as name=value parted by "|", and the sketch
    // of its rows. An empty sketch means that no row is printed: 2005 with 999 in all three fields
    // has none, but with eyes=7 and a reaction time it has three. Worth-4点 is shown even so, with
    // a dash for its 999.
    const std::tuple<quint32, QString, const char*> cases[] = {
        {2001, u"leftpostime=0.6|suggestion="_s, "近视力 v1|OS|\\ v1|0.6|/ v1|\n"},
        {2002, u"bothpostime=x|rightnegtime=2.0|leftpostime=1.2|leftrelaxvalue=参"_s,
         "负相对调节(NRA) v2|OS|参 v2|+2.00D|建议2002 v2|\nOU|[+1.20D↓]|\n"},
        {2004, u"bothpostime=x"_s, ""},
        {2003, u"leftpostime=<i>"_s, "调节反应(BCC)|/|&lt;i&gt;|建议2003|\n"},
        {2005, u"right=999|left=999|eyes=999"_s, ""},
        {2005, u"right=999|left=999|eyes=7|eyesdif=2|bothpostime=3.5S/4S|bothcpmvalue=常|bothrelaxvalue=参"_s,
         "调节灵敏度（Flipper） v2|OU|常|[7cpm↓]|建议2005 v3|\n困难镜片|-|视标参数|1.0|\n"
         "(+)/(-)反应时间 v1|OU|参|+3.5S/[-4S]|\n"},
        {2007, u"left=999"_s, "Worth-4点|/|-|建议2007|\n"},
        {2008, u"leftpostime=999,999|rightnegtime=999,2|rightcpmvalue=参"_s,
         "远眼位(Pd) v1|垂直|参|[L/R 2Δ↑]|-- v1|\n"},
        {2010, u"left=2|leftpostime=8/20/-|rightnegtime=999"_s,
         "近融合(VA) v2|散开(BI)|/|[8△↓/]20△/-△|建议2010 v2|\n集合(BO)|/|-△|\n"},
        {2011, u"left=1400"_s, "随机点立体视（RDS）|/|无|建议2011|\n"},
        {2012, u"leftpostime=12cpm BI:2.5S BO:1.8S"_s,
         "聚散灵敏度|/|[12cpm↓]/[BI:2.5S] BO:1.8S |建议2012|\n"},
        {2013, u"rightnegtime=0|bothpostime=-"_s,
         "Titmus立体视 v3|苍蝇|/|/|建议2013 v3|\n动物|/|[无]|\n圆环|/|-|\n"},
    };
    // first() needs a finding even where the sketch is empty: such a check is still found, and it
    // is resultRows() that gives no rows for it.
    for (const auto& [type, fields, sketch] : cases)
        EXPECT_EQ(sketchOf(resultRows(findingsOf(reportItem(type, fields), 10, 7).first(), {true, true, 15})),
                  sketch);

    // Without advice and with the reference on the right, the reference cell follows the first
    // value and spans both rows, so the second row ends after its own value.
    auto nra =
        findingsOf(reportItem(2002, u"bothpostime=2|leftpostime=2|leftrelaxvalue=参"_s), 10, 7).first();
    EXPECT_EQ(sketchOf(headingRow({false, false, 15}) + resultRows(nra, {false, false, 15})),
              "检查项|检查结果|参考值|\n负相对调节(NRA) v2|OD|+2.00D|参 v2|\nOU|+2.00D|\n");
}

TEST_F(HtmlReport, HasTheChartsThatAreWantedAndHaveRows) {
    auto pageOf = [](const TrendRows& rows, bool isWanted) {
        return HtmlReportGenerator().GenerateFullReportHtml(fullExamination(), rows, isWanted).toStdString();
    };
    TrendRows rows = yearOfTrends();
    EXPECT_THAT(pageOf(rows, false), Not(HasSubstr("Chart")));

    std::string page = pageOf(rows, true);
    EXPECT_THAT(page, HasSubstr("label: '右眼（视标大小：0.6(20/30)）', data: [4,5,"));
    // The fifth month has 999 here, which becomes null in the data and not a number on the axis.
    EXPECT_THAT(page, HasSubstr("label: '散开', data: [7,8,9,10,null,12,"));
    EXPECT_THAT(page, HasSubstr("'400','300',null,'200'"));
    EXPECT_THAT(page, HasSubstr("['1400','1200','800','400','300','200','140','100','80','60','40','0']"));

    // With fusion rows alone, neither of the two other charts may leave a word in the page.
    page = pageOf({{}, rows.BlendImproves, {}}, true);
    EXPECT_THAT(page, HasSubstr("<canvas id='blendChart'>"));
    EXPECT_THAT(page, Not(testing::ContainsRegex("adjust|stereopsis")));
}

// Above each page, browsers print the title. Some know no other way to name the patient there.
TEST_F(HtmlReport, TheTitleSaysWhoseItIs) {
    auto record = fullExamination();
    record.realname = u"李<明>"_s;
    EXPECT_THAT(
        HtmlReportGenerator().GenerateFullReportHtml(record, {}, false).toStdString(),
        HasSubstr("<title>姓名:李&lt;明&gt;　用户ID:MZ2025031607　检查日期:2026-03-16 10:24:08</title>"));
}

TEST_F(HtmlReport, KeepsTheLinesOfAnAdviceButNoEmptyOnes) {
    const QString advice = u"suggestion=\n左眼正常。\n\n注解：一。\n二。\n"_s;
    const Finding finding = findingsOf(reportItem(2009, u"leftpostime=4|"_s + advice), 10, 7).first();
    // sketchOf() drops the tags, so the line breaks seen here are characters of the markup itself.
    // The empty first line, the blank one in the middle and the last newline are gone.
    EXPECT_EQ(sketchOf(resultRows(finding, {true, true, 15})),
              "调节性集合/调节(AC/A)|/|4△/D|左眼正常。\n注解：一。\n二。|\n");
}

TEST_F(HtmlReport, AFileThatNoProgramOpensIsTold) {
    const QString programs = testFolder() + u"/programs"_s;
    QDir().mkdir(programs);
    // A link to /bin/false, first in the PATH, takes the place of the desktop's opener and exits
    // with an error.
    ASSERT_TRUE(QFile::link(u"/bin/false"_s, programs + u"/xdg-open"_s));
    qputenv("PATH", programs.toUtf8() + ':' + qgetenv("PATH"));
    WrittenFiles::hasPerson = true;
    WrittenFiles::tellUnopened = PrintRoad::tellUnopened;

    saveAndPrint(u"第一位"_s);
    // The opener is a process of its own, so its failure can arrive some time after the file is
    // written.
    EXPECT_TRUE(pumpUntil([] { return dialogText() != ""; }));
    EXPECT_THAT(dialog(), HasSubstr((Folders::persistent() + u"/report.print.html"_s).toStdString()));
}

TEST_F(HtmlReport, AFileThatCannotBeWrittenIsTold) {
    const QString page = Folders::persistent() + u"/report.html"_s,
                  copy = Folders::persistent() + u"/report.print.html"_s;
    saveAndPrint(u"第一位"_s);
    EXPECT_EQ(contentOf(page), "\xEF\xBB\xBF第一位");
    EXPECT_EQ(dialog(), "");

    ASSERT_TRUE(QFile::remove(copy));
    onFullDisk([] { saveAndPrint(u"第二位"_s); });
    EXPECT_EQ(dialogTitle(), "提示 李明轩");
    EXPECT_THAT(dialog(), HasSubstr("写入失败"));
    EXPECT_FALSE(QFile::exists(copy)) << "the report of the patient before was printed";

    // A directory of that name can't be opened as a file, so the write fails although the disk has
    // room.
    QDir().mkdir(copy);
    saveAndPrint(u"第三位"_s);
    EXPECT_THAT(dialog(), HasSubstr("写入失败"));
}

// The whole way to paper, in a real browser. The pages stand in pictures/reports/ of the build folder.
struct HtmlOnPaper : HtmlReport {
    static QString run(const QString& program, const QStringList& arguments) {
        QProcess process;
        process.start(program, arguments);
        EXPECT_TRUE(process.waitForFinished(150'000) && process.exitCode() == 0)
            << program.toStdString() << ": " << process.readAllStandardError().constData();
        return QString::fromUtf8(process.readAllStandardOutput());
    }

    // The page that goes to the browser, for sheets of A4.
    static QString pageWith(const QByteArray& more) {
        const QString page = testFolder() + u"/page.html"_s;
        // Needs a report saved before, since it reads the copy that saveAndPrint() leaves. What is
        // added stands behind the end of the document, where browsers still take up styles and
        // scripts.
        writeWhole(page, contentOf(Folders::persistent() + u"/report.print.html"_s) +
                             "<style>@page { size: A4; }</style>" + more);
        return page;
    }

    // In place of the print dialog, the page says how many charts stood when it was called.
    static QString printedPdf() {
        const QString pdf = testFolder() + u"/report.pdf"_s;
        // The time budget lets the scripts and timers of the page run before the PDF is made. No
        // host name resolves, so anything the page fetched from the network would be absent on
        // paper.
        QStringList arguments =
            u"--disable-gpu --disable-dev-shm-usage --no-proxy-server "
            "--no-pdf-header-footer --virtual-time-budget=10000"_s.split(u' ');
        arguments += {u"--host-resolver-rules=MAP * ~NOTFOUND"_s,
                      u"--user-data-dir="_s + testFolder() + u"/browser"_s, u"--print-to-pdf="_s + pdf,
                      pageWith("<script>print = () => document.body.append("
                               "'charts:' + Object.keys(Chart.instances).length);</script>")};
        if (geteuid() == 0) arguments.prepend(u"--no-sandbox"_s);  // root can't have one
        run(u"chromium-headless-shell"_s, arguments);
        return pdf;
    }

    // Firefox prints when the page asks for it, and stays open. Its PDF holds no text that can be read.
    static QList<QImage> sheetsOfFirefox() {
        const QString profile = testFolder() + u"/firefox"_s, pdf = testFolder() + u"/firefox.pdf"_s;
        // format() puts the path in place of {0}; the settings hold no other braces. Firefox reads
        // user.js when it starts, so the file is written before that.
        const QString settings = format(
            uR"(
user_pref("print.always_print_silent", true);
user_pref("print_printer", "Mozilla Save to PDF");
user_pref("print.printer_Mozilla_Save_to_PDF.print_to_file", true);
user_pref("print.printer_Mozilla_Save_to_PDF.print_to_filename", "{0}");
user_pref("network.dns.disabled", true);
)",
            pdf);
        QDir().mkdir(profile);
        writeWhole(profile + u"/user.js"_s, settings.toUtf8());
        qputenv("HOME", testFolder().toUtf8());
        QProcess firefox;
        firefox.start(u"firefox-esr"_s, {u"--headless"_s, u"--profile"_s, profile, pageWith({})});
        // The file can exist before it is complete, so the wait is for the marker that ends a PDF.
        EXPECT_TRUE(pumpUntil([&] { return contentOf(pdf).endsWith("%%EOF\n"); }))
            << firefox.readAllStandardError().constData();
        firefox.terminate();
        firefox.waitForFinished();

        // At 96 dots per inch an A4 sheet is about 794 by 1123 pixels. The pictures are listed by
        // name, which is the order of the pages.
        run(u"pdftoppm"_s, {u"-gray"_s, u"-r"_s, u"96"_s, pdf, testFolder() + u"/firefox"_s});
        QList<QImage> sheets;
        for (const QFileInfo& file : QDir(testFolder()).entryInfoList({u"firefox*.pgm"_s}))
            sheets.emplaceBack(file.filePath());
        return sheets;
    }
};

// The advice is as long as that on poor findings.
Model_cmd_peoplecheckid_over poorExamination() {
    auto record = fullExamination();
    // The checks of fullExamination() may not outnumber these lengths, or the loop would read past
    // the end.
    constexpr int lengths[] = {12, 45, 22, 52, 175, 40, 18, 20, 53, 51, 45, 65, 47};
    for (qsizetype i = 0; i < record.itemList.size(); ++i)
        record.itemList[i].suggestion = u"调"_s.repeated(lengths[i]);
    return record;
}

TEST_F(HtmlOnPaper, APoorExaminationFitsOnASheetWithItsSignatures) {
    UserManager::ChangePrintFontSize(PrintSettings::smallestFont);
    saveAndPrint(HtmlReportGenerator().GenerateFullReportHtml(poorExamination(), {}, false));
    const QString printed = run(u"pdftotext"_s, {printedPdf(), u"-"_s});
    // pdftotext ends each page with a form feed, so the first section is the first sheet.
    EXPECT_TRUE(printed.section(u'\f', 0, 0).contains(u"责任医师"_s));
    EXPECT_EQ(sheetsOfFirefox().size(), 1);
}

// How many columns of a sheet have more dark pixels than that.
int darkColumns(const QImage& sheet, int pixels) {
    int columns = 0;
    for (int x = 0; x < sheet.width(); ++x) {
        int dark = 0;
        for (int y = 0; y < sheet.height(); ++y) dark += qGray(sheet.pixel(x, y)) < 128;
        columns += dark > pixels;
    }
    return columns;
}

TEST_F(HtmlOnPaper, FirefoxLosesNoUprightLine) {
    saveAndPrint(HtmlReportGenerator().GenerateFullReportHtml(fullExamination(), yearOfTrends(), true));
    const QList<QImage> sheets = sheetsOfFirefox();
    EXPECT_EQ(sheets.size(), 2);
    // Half a sheet is some 561 rows. Text has gaps between its lines and doesn't keep a column
    // dark that long, but an upright line of the table does.
    for (const QImage& sheet : sheets) EXPECT_GE(darkColumns(sheet, sheet.height() / 2), 3);
}

// Where the table's outermost upright line begins, on the left or on the right.
int topOfLine(const QImage& sheet, bool isLeft) {
    constexpr int longerThanText = 40;
    for (int i = 0; i < sheet.width(); ++i)
        for (int x = isLeft ? i : sheet.width() - 1 - i, y = 0, dark = 0; y < sheet.height(); ++y) {
            // A light pixel starts the run again. The row returned is that of the 40th dark pixel,
            // 39 below the true beginning; as this holds for both sides, it doesn't matter when
            // they are compared.
            dark = qGray(sheet.pixel(x, y)) < 128 ? dark + 1 : 0;
            if (dark == longerThanText) return y;
        }
    return -1;
}

// The rest of a check would stand on the next sheet without its name, and without the line on its left.
TEST_F(HtmlOnPaper, FirefoxBreaksNoCheck) {
    UserManager::ChangePrintFontSize(17);
    saveAndPrint(HtmlReportGenerator().GenerateFullReportHtml(poorExamination(), {}, false));
    // value(1) is a null image when there is no second sheet; topOfLine() then gives -1 and the
    // next line fails.
    const QImage second = sheetsOfFirefox().value(1);
    EXPECT_GT(topOfLine(second, true), 0);
    EXPECT_NEAR(topOfLine(second, true), topOfLine(second, false), 3);
}

// In the sans-serif font, Firefox would lose this character.
TEST_F(HtmlOnPaper, FirefoxLosesNoCharacter) {
    auto record = fullExamination();
    record.itemList.clear();
    record.suggestion = u"如"_s.repeated(1000);
    saveAndPrint(HtmlReportGenerator().GenerateFullReportHtml(record, {}, false));
    const QImage sheet = sheetsOfFirefox().value(0);
    // The same character stands in line below line, so its strokes add up in the same columns; if
    // it were lost, those columns would stay light.
    EXPECT_GT(darkColumns(sheet, 40), 100);
}

struct HtmlLayout : HtmlOnPaper, testing::WithParamInterface<PrintSettings> {};

TEST_P(HtmlLayout, HasEveryValueAndThreeSharpCharts) {
    const PrintSettings settings = GetParam();
    UserManager::ChangePrintRefValueLeft(settings.isLeftReference);
    UserManager::ChangePrintShowSuggest(settings.isSuggest);
    UserManager::ChangePrintFontSize(settings.fontSize);
    auto record = fullExamination();
    // Holds markup, placeholders in braces and a back-reference, none of which may be taken for
    // more than text on the way into the page.
    record.realname = u"<b>&{suggest}{1}'\\9"_s;
    if (!settings.isSuggest) record.suggestion += u"\n预约："_s + u"abcdefghij"_s.repeated(20);
    const QString page = HtmlReportGenerator().GenerateFullReportHtml(record, yearOfTrends(), true);
    // The advice takes a column of its own, so rows are 6 wide with it and 5 without. As many
    // widths as rows means that no cell reaches below the last row.
    EXPECT_THAT(rowWidths(page), testing::Each(settings.isSuggest ? 6 : 5));
    EXPECT_EQ(rowWidths(page).size(), page.count(u"<tr"_s));

    saveAndPrint(page);
    const QString pdf = printedPdf();
    const QString pictures = QCoreApplication::applicationDirPath() + u"/../pictures/reports/"_s;
    QDir().mkpath(pictures);
    run(u"pdftoppm"_s, {u"-png"_s, u"-r"_s, u"96"_s, pdf,
                        pictures + u"a4-"_s + QString::fromStdString(testing::PrintToString(settings))});

    // A cell may wrap anywhere, and a font may give a character as its look-alike.
    auto squeezed = [](const QString& text) {
        return text.normalized(QString::NormalizationForm_KC).simplified().remove(u' ').toStdString();
    };
    const QString printed = run(u"pdftotext"_s, {u"-raw"_s, pdf, u"-"_s});
    const std::string text = squeezed(printed);
    QStringList expected = {u"明眸眼科视光中心检查报告单"_s,
                            u"姓名:"_s + record.realname,
                            u"性别:女"_s,
                            u"年龄:10"_s,
                            u"用户ID:MZ2025031607"_s,
                            u"检查日期:2026-03-16 10:24:08"_s,
                            record.suggestion,
                            u"责任医师"_s,
                            u"charts:3"_s};
    for (const Finding& finding : findingsOf(record, UserManager::Fuzzypoint)) {
        for (const FindingLine& line : finding.lines)
            expected += {line.value.text(), line.reference, line.size, line.times.text(), line.timeReference};
        if (settings.isSuggest) expected += finding.advice.left(8);
    }
    // An empty text is found in anything, so a line without, say, a size needs no case of its own.
    for (const QString& words : expected) EXPECT_THAT(text, HasSubstr(squeezed(words)));
    const std::string foot =
        squeezed(format(u"姓名:{0}用户ID:MZ2025031607检查日期:2026-03-16 10:24:08", record.realname));
    for (const QString& sheet : printed.split(u'\f', Qt::SkipEmptyParts))
        EXPECT_THAT(squeezed(sheet), HasSubstr(foot));
    EXPECT_EQ(text.find("建议2007") != std::string::npos, settings.isSuggest);
    EXPECT_EQ(printed.contains(u"训练。\n预约"), !settings.isSuggest);
    // The sheet with the signatures must carry the conclusion too.
    const QString signedPage = printed.split(u'\f').filter(u"医师"_s).value(0);
    EXPECT_THAT(squeezed(signedPage), HasSubstr("结论"));

    run(u"pdfimages"_s, {pdf, testFolder() + u"/chart"_s});
    int charts = 0;
    for (const QFileInfo& file : QDir(testFolder()).entryInfoList({u"chart*.ppm"_s})) {
        const QImage image(file.filePath());
        int inked = 0;
        // Looks at one pixel in four, so 1000 hits stand for about 4000 pixels of exactly this
        // colour. The width shows that the chart was drawn finely enough for paper.
        for (int y = 0; y < image.height(); y += 2)
            for (int x = 0; x < image.width(); x += 2) inked += image.pixel(x, y) == 0xFF4CAF50;
        charts += inked > 1000 && image.width() > 1500;
    }
    EXPECT_EQ(charts, 3);
}

// All four pairs of the two switches. The font size isn't in the names, so a further layout with
// the same switches would clash.
INSTANTIATE_TEST_SUITE_P(Layouts, HtmlLayout,
                         testing::Values(PrintSettings{true, true, 15}, PrintSettings{false, true, 24},
                                         PrintSettings{true, false, 18}, PrintSettings{false, false, 15}),
                         testing::PrintToStringParamName());

}  // namespace
