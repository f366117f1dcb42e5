/*
 * Fills a page of the scene for each kind of report and lists the blocks that the page is cut
 * between. Each report takes a new page from newPagedReport, gets its head and its blocks in the
 * order in which they are to stand on paper, and goes to putOut, which writes it after the call
 * has returned. The charts for a single exercise share one template and differ in their group,
 * rows and mapper.
 */
#include "reports/sheets/reportviewscreenshot.h"

#include "patients/usermanager.h"
#include "records/clinicname.h"
#include "records/patientlines.h"
#include "records/reportfilling.h"
#include "records/trainingrecords.h"
#include "reports/sheets/sheetoutput.h"

namespace {

// A block is measured and captured after this wait, so too short a time would put an unfinished
// drawing on paper.
constexpr double drawingTime = 2;  // seconds that a chart or a form is given

// Gives the head, for the patient's lines.
SceneObject fillHead(const PagedReport& report, const QString& date, const QString& subject = {}) {
    // The subject follows the clinic's name without a space. The head is returned because the
    // patient's lines differ between reports and are filled by the caller.
    const SceneObject head = report.column.find(u"Title"_s);
    head.find<Text>(u"Title"_s).setText(clinicName() + subject);
    head.find<Text>(u"checkTimeTx"_s).setText(date);
    return head;
}

QString examinedOn(quint32 time) { return u"检查日期:"_s + Tool::GetDateStr(time, u"yyyy-MM-dd HH:mm:ss"_s); }

template <class Row>
void addChart(PagedReport& report, const QString& name, const QList<Row>& rows, const AxisMapper& mapper) {
    // Leaving here keeps an empty chart out of the blocks, and the labels below need a first row.
    if (rows.isEmpty()) return;
    const SceneObject group = report.column.find(name);
    showTrend(group, trendOf(rows), mapper);
    // Decided at compile time: rows without an eye side skip both labels, and a row type that has
    // one must have an optotype size too. The labels describe the first row alone, though the
    // chart shows them all.
    if constexpr (requires { rows.first().eyeside; }) {
        group.find<Text>(u"YanBieText"_s).setText(u"眼别:"_s + GetYBContent(rows.first().eyeside));
        group.find<Text>(u"ShiBiaoText"_s)
            .setText(u"视标大小："_s + optotypeSizeText(rows.first().optotypesize));
    }
    report.blocks += {.object = group, .settling = drawingTime};
}

// The name picks the chart's group within the column, so it must be one that the page has. Such a
// page has no date, and its head shows just the patient's name.
template <class Row>
void printChart(bool isPrint, const QString& realname, const QString& name, const QList<Row>& rows,
                const AxisMapper& mapper) {
    PagedReport report = newPagedReport(realname, u"ChartPage"_s, u"ChartInfo"_s);
    fillHead(report, {}).find<Text>(u"tx_name"_s).setText(u"姓名："_s + realname);
    addChart(report, name, rows, mapper);
    putOut(report, isPrint);
}

}  // namespace

void ReportViewScreenshot::PrintCheckRecordInfo(bool isPrint, bool isInsertChart,
                                                const Model_cmd_peoplecheckid_over& record,
                                                const TrendRows& trends) {
    PagedReport report = newPagedReport(record.realname, u"ReportPage"_s, u"CheckInfo"_s);
    showPatient(fillHead(report, examinedOn(record.createtime)), record);
    for (const Finding& finding : findingsOf(record, UserManager::Fuzzypoint)) {
        const SceneObject shown = showFinding(report.column, finding);
        // A check that the record has twice fills the same group again.
        report.blocks.removeIf([&](const SheetBlock& block) { return block.object == shown; });
        // A group that was filled twice has lost its earlier place by now and stands where the
        // later finding comes. Marking it as a result gives the sheet that ends before it the
        // closing line; the conclusion and the charts go without.
        report.blocks += {.object = shown, .isResult = true};
    }

    const SceneObject conclusion = report.column.find(u"Suggestion"_s);
    conclusion.find<Text>(u"tx_suggestion"_s).setText(record.suggestion);
    report.blocks += {.object = conclusion};
    if (isInsertChart) {
        // Each chart adds a block only if it has rows, so a patient without training gets none.
        // The mappers differ from those that the single charts further down use for the same
        // groups.
        addChart(report, u"AdjustChart"_s, trends.VisionImproves, GetIndexByVisionNew);
        addChart(report, u"RongheChart"_s, trends.BlendImproves, GetIndexByBlendNew);
        addChart(report, u"3DEyeChart"_s, trends.StereopsisImproves, GetIndexByStereNew);
    }
    // Must stay last and behind another block, since paging keeps the end of the block before it
    // on the same sheet. If the conclusion starts at 2500 and the signature brings the column to
    // 3000, over the 2900 of a sheet, the cut falls at 2500 and both move on together.
    report.blocks += {.object = report.column.find(u"Signature"_s), .isTail = true};
    putOut(report, isPrint);
}

void ReportViewScreenshot::PrintTrainRecord(bool isPrint, const Model_cmd_peopletraindaylist_sucItem& day,
                                            const Model_cmd_peopletrainlist_over& results) {
    PagedReport report = newPagedReport(results.realname, u"TrainingPage"_s, u"TrainInfo"_s);
    // The date comes from the chosen day, while the name and the results come from the other
    // message; the caller has to pass two that belong together.
    const QString date = u"训练日期："_s + Tool::GetDateStr(day.createtime, u"yyyy-MM-dd"_s);
    showPatient(fillHead(report, date, u"训练记录"_s), results);
    // A result for which no block comes back is passed over, and the others keep their order.
    for (const TrainingResult& result : results.itemList)
        if (SceneObject block = addTrainingBlock(report.column, result)) report.blocks += {.object = block};
    putOut(report, isPrint);
}

void ReportViewScreenshot::PrintCheckSelfRecordInfo(bool isPrint,
                                                    const Model_cmd_manualentryt_idsuc& record) {
    PagedReport report = newPagedReport(record.realname, u"ManualPage"_s, u"CheckSelfInfo"_s);
    showPatient(fillHead(report, examinedOn(record.createtime)), record);
    const SceneObject form = report.column.find(u"info"_s);
    showManualForm(form, manualForm(record));
    // The whole form is one block, so it is split over sheets only when it is taller than one.
    report.blocks += {.object = form, .settling = drawingTime};
    putOut(report, isPrint);
}

void ReportViewScreenshot::PrintAdjustCheckChart(bool isPrint, const QString& realname,
                                                 const QList<Model_cmd_peopleadjustlist_sucItem>& rows) {
    printChart(isPrint, realname, u"AdjustChart"_s, rows, GetIndexByVision);
}

void ReportViewScreenshot::PrintRongheCheckChart(bool isPrint, const QString& realname,
                                                 const QList<Model_cmd_peopleronghelist_sucItem>& rows) {
    printChart(isPrint, realname, u"RongheChart"_s, rows, GetIndexByBlend);
}

void ReportViewScreenshot::PrintLitiCheckChart(bool isPrint, const QString& realname,
                                               const QList<Model_cmd_peoplelitishilist_sucItem>& rows) {
    printChart(isPrint, realname, u"3DEyeChart"_s, rows, GetIndexByStere);
}
