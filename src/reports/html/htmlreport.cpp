/*
 * Builds the A4 report as one HTML page and sends it to the printer. GenerateFullReportHtml
 * collects heading, findings, charts and conclusion as rows of a single table and puts them under
 * the style sheet from head. The number of columns and their widths come from tableLayout, which
 * depends on the settings, so the rows built here take their colspans from it. SaveAndPrint
 * encodes the page and hands over a routine that writes the file in the background and prints it
 * once it is written.
 */
#include "reports/html/htmlreport.h"

#include <array>

#include "core/gametool.h"
#include "patients/usermanager.h"
#include "platform/folders.h"
#include "platform/log.h"
#include "platform/worker.h"
#include "records/clinicname.h"
#include "records/patientlines.h"
#include "reports/html/chartscripts.h"
#include "reports/html/resultrows.h"
#include "reports/printroad.h"

namespace {

// The table, the patient's line and the signatures are all this wide, and the width of the charts
// is worked out from it.
constexpr int reportWidth = 800;  // CSS pixels
constexpr QStringView signatures = u"责任医师：__________       检查者：__________";
// Closes one group and opens the next, so it fits only between rows, inside the first tbody and
// the last closing tag that GenerateFullReportHtml writes.
const Html nextGroup = html(u"</tbody><tbody>\n");  // of rows that stay on one sheet

// The widths have to fill the table: with advice 22 + 20 + 20 + 38 = 100, and without it 32 + 34 +
// 34 = 100, where the result's width counts twice because of the reference.
struct TableLayout {
    int columns;
    int check, result, advice;  // widths in per cent; the reference is as wide as the result
};
TableLayout tableLayout(const PrintSettings& settings) {
    return settings.isSuggest ? TableLayout{6, 22, 20, 38} : TableLayout{5, 32, 34, 34};
}

// The patient's name and number, and the date of the examination.
std::array<QString, 3> identityOf(const Model_cmd_peoplecheckid_over& record) {
    return {u"姓名:"_s + record.realname, u"用户ID:"_s + record.usernumber,
            u"检查日期:"_s + Tool::GetDateStr(record.createtime, u"yyyy-MM-dd HH:mm:ss"_s)};
}

Html titleLines(const Model_cmd_peoplecheckid_over& record) {
    const auto [name, number, date] = identityOf(record);
    return html(
        uR"(<label class='label1'>{0}检查报告单</label>
<label class='info-row'><span>{1}</span><span>性别:{2}</span><span>年龄:{3}</span>
<span>{4}</span><span>{5}</span></label>
)",
        clinicName(), name, sexText(record.sex), ageText(record.birthday), number, date);
}

// On every page, so that a loose one still says whose it is.
QString footOf(const Model_cmd_peoplecheckid_over& record) {
    const auto [name, number, date] = identityOf(record);
    // A patient without a number gets no number part, so that its label doesn't stand there with
    // nothing behind it.
    return (record.usernumber.isEmpty() ? QStringList{name, date} : QStringList{name, number, date})
        .join(u"　"_s);
}

// The text as a string in a style sheet, where HTML's entities don't work.
QString styleText(const QString& text) {
    // Letters and digits stay, and anything else becomes a hexadecimal escape, so a quote or line
    // break can't end the string early: a colon turns into "\3a ". The space closes the escape, or
    // a following digit would be read as part of it. Going by whole code points keeps a surrogate
    // pair in one escape.
    QString escaped;
    for (char32_t character : text.toUcs4())
        escaped += QChar::isLetterOrNumber(character) ? QString::fromUcs4(&character, 1)
                                                      : format(u"\\{0} ", QString::number(character, 16));
    return escaped;
}

// The parameters are taken by value, because the coroutine goes on after its caller has returned.
Routine writeAndPrint(QString path, QByteArray content, QString patient) {
    bool isWritten = co_await inBackground(writeWhole, path, content);
    // The result of the print replaces that of the write, so the message below covers a file that
    // couldn't be written as well as a print that reported failure.
    if (isWritten) guarded("PrintHtml: ", [&] { isWritten = WebViewPrinter::instance().PrintHtml(path); });
    if (!isWritten) PrintRoad::tellNotPrinted(patient);
}

}  // namespace

Html HtmlReportGenerator::head(const QString& foot) const {
    TableLayout layout = tableLayout(m_settings);
    // In the smallest font, a report of all checks fits on a sheet with its signatures.
    const int cellPadding = m_settings.fontSize > PrintSettings::smallestFont ? 1 : 0;
    // The numbers in braces refer to the argument list at the end, not to the order in the text,
    // so a new argument goes last. The foot is passed twice: {7} is worded for the style sheet and
    // stands in the page margin, and {8} is plain text for the title. The signatures, {9}, are
    // needed only in the Firefox block, which hides .sign-row and puts them under the conclusion.
    // The styles apply to print alone.
    return html(
        uR"(<head>
<meta charset='utf-8'>
<title>{8}</title>
<script src='{0}' async></script>
<style type='text/css' media='print'>
@page { size: auto; margin: 8mm 5mm 8mm 5mm; @bottom-right { content: '{7}'; font-size: 12px; } }
body { margin: 0 !important; padding: 0 !important; font-family: 'Noto Sans CJK SC', sans-serif; }
table, table tr th, table tr td { border: 1px solid #000; font-size: {1}px; }
table { width: {2}px; height: auto; margin: 0 auto; min-height: 35px; line-height: min(24px, {1}px + 4px);
        text-align: center; border-collapse: collapse; page-break-inside: auto; margin-top: 6px; }
tr { page-break-inside: avoid !important; page-break-after: auto !important; break-inside: avoid !important; }
td, th { page-break-inside: avoid !important; break-inside: avoid !important; }
tbody { break-inside: avoid; }
td { white-space: pre-line; padding: {10}px 1px; }
.label1 { display: flex; justify-content: center; font-size: 25px; white-space: pre-line; text-align: center; }
.tr1-td1 { width: {3}%; }
.tr1-td2 { width: {4}%; }
.tr1-td3 { width: {5}%; }
.tr5 { height: auto; min-height: 80px; }
.tr5-td { text-align: left; overflow-wrap: anywhere; }
/* The conclusion claims the room of the signatures, so that they never stand on a page of their own. */
.tr5-td::after { content: ''; display: block; height: calc(30px + 1.5em); margin-bottom: calc(-30px - 1.5em); }
.text-red { color: red !important; }
.text-black { color: black !important; }
.info-row { width: {2}px; margin: 0 auto; margin-top: 10px; font-size: {1}px; display: flex;
            justify-content: space-between; flex-wrap: wrap; column-gap: 12px; }
.sign-row { width: {2}px; margin: 0 auto; margin-top: 30px; font-size: {1}px; display: flex;
            justify-content: flex-end; }
.chart-box { width: 100%; height: {6}px; max-height: {6}px; padding: 1px 0; overflow: hidden; }
.chart-box canvas { display: block; width: 100% !important; height: 100% !important;
                    max-height: {6}px !important; background: #fafafa; }
.no-print { display: none !important; }
/* Firefox draws no margin boxes, but the title above each page, and keeps only what stands in a row, or in a group
   of rows, together. It loses the character 如 of the sans-serif font, the upright lines of a table on two pages if
   borders collapse, and thinner lines in its preview. */
@supports (-moz-appearance: none) {
  @page { margin: 12mm 5mm 18mm; }
  body { font-family: 'Noto Serif CJK SC', serif; }
  table { border: 0; border-collapse: separate; border-spacing: 0; }
  table tr td { border: 0; outline: 1.5px solid #000; outline-offset: -0.75px; }
  .tr5-td::after { content: '{9}'; height: auto; margin: 12px 10px; text-align: right; }
  .sign-row { display: none; }
}
</style>
</head>)",
        WebViewPrinter::chartScript, m_settings.fontSize, reportWidth, layout.check, layout.result,
        layout.advice, htmlChartHeight, styleText(foot), foot, signatures, cellPadding);
}

// idstr has to be the id of the chart's HtmlChart, as its script looks the canvas up by it.
Html HtmlReportGenerator::GeneralChartHTML(const QString& title, const QString& idstr,
                                           const QString& subTitle) const {
    Html below =
        subTitle.isEmpty() ? Html() : html(u"<br><span style='font-size:15px;'>{0}</span>", subTitle);
    // The title takes two columns and the chart the others: three of five without advice, four of
    // six with it.
    return html(
        u"<tr><td colspan='2'><b>{0}</b>{1}</td>"
        u"<td colspan='{2}'><div class='chart-box'><canvas id='{3}'></canvas></div></td></tr>\n",
        title, below, tableLayout(m_settings).columns - 2, idstr);
}

// The label takes one column and the text all the others. The row sets its own line height, 5 px
// above the font size, so that long text stays readable.
Html HtmlReportGenerator::conclusionRow(const QString& conclusion) const {
    return html(
        u"<tr class='tr5' style='line-height: {0}px;'><td><b>结论：</b></td>"
        u"<td class='tr5-td' colspan='{1}'><p style='margin-left:20px;'>{2}</p></td></tr>\n",
        m_settings.fontSize + 5, tableLayout(m_settings).columns - 1, conclusion);
}

QString HtmlReportGenerator::GenerateFullReportHtml(const Model_cmd_peoplecheckid_over& mParam,
                                                    const TrendRows& trends, bool isInsertChart) const {
    // The heading gets no nextGroup in front and so shares the first group with the title lines.
    Html rows = headingRow(m_settings), scripts;
    // Each finding starts a group of its own, so a sheet ends between findings and not inside one
    // that would fit on the next.
    for (const Finding& finding : findingsOf(mParam, UserManager::Fuzzypoint))
        rows += nextGroup + resultRows(finding, m_settings);

    // The chart is as wide as the table without the check column: 800 * 78 / 100 = 624 px with
    // advice, and 800 * 68 / 100 = 544 px without.
    int chartWidth = reportWidth * (100 - tableLayout(m_settings).check) / 100;
    // Without charts an empty TrendRows is passed, for which htmlCharts returns nothing, so the
    // loop needs no test of its own.
    for (const HtmlChart& chart : htmlCharts(isInsertChart ? trends : TrendRows(), chartWidth)) {
        if (!mParam.itemList.isEmpty()) rows += nextGroup + GeneralChartHTML(chart.title, chart.id);
        scripts += chart.script;
    }

    // The conclusion comes last in the table, where its style keeps room for the signatures below.
    // The chart scripts share one element after the table.
    return html(
               uR"(<!DOCTYPE html>
<html lang='zh-CN'>
{0}
<body>
<table><tbody>
{1}{2}{3}</tbody></table>
<label class='sign-row'><span>{5}</span></label>
<script>{4}</script>
</body>
</html>
)",
               head(footOf(mParam)), titleLines(mParam), rows, nextGroup + conclusionRow(mParam.suggestion),
               scripts, signatures)
        .markup;
}

void HtmlReportGenerator::SaveAndPrint(const QString& htmlContent, const QString& fileName,
                                       const QString& patient) {
    QString path = Folders::persistent() + u'/' + fileName;
    // The byte order mark has to be the very first character of the file; it marks the content as
    // UTF-8 before the charset line is read.
    PrintRoad::write(writeAndPrint(path, (QChar(QChar::ByteOrderMark) + htmlContent).toUtf8(), patient));
}
