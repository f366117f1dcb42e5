// Findings, trends and the manual form in the parts of the view kit.

#include "records/reportfilling.h"

#include "support/examinations.h"
#include "support/screentest.h"

namespace {

struct ReportFilling : ScreenTest {
    ReportFilling() : ScreenTest({}) { page.setParent(Scene::root()); }
    // Runs after each test's body, so a complaint made while filling the template fails the test
    // that caused it.
    ~ReportFilling() override { EXPECT_EQ(complaints(), ""); }

    // What can be read in it, in the template's order. Red stands in brackets.
    static QStringList textsIn(const SceneObject& object) {
        // Red may come from a span around a part of the text or from the colour of the whole text;
        // both end up as brackets, so that the expected strings don't depend on which was used.
        static const QRegularExpression red(u"<span.*?>(.*?)</span>"_s);
        // A hidden object hides its children as well, so the search needn't go further down.
        if (!object.activeInHierarchy()) return {};
        // Only texts named tx_ hold filled-in values; others are passed over, though their
        // children are still searched.
        if (Text text = object.as<Text>(); text && object.name().startsWith(u"tx_")) {
            QString shown = text.text().replace(red, u"[\\1]"_s);
            if (shown.isEmpty()) return {};
            return {text.color() == Qt::red ? u'[' + shown + u']' : shown};
        }
        QStringList texts;
        for (const SceneObject& child : object.children()) texts += textsIn(child);
        return texts;
    }

    std::string shown(const QList<Finding>& findings) {
        // Clearing first lets a test call this again and again, with only the latest findings in
        // the column.
        clearFindings(column);
        for (const Finding& finding : findings) showFinding(column, finding);
        layOut();
        QStringList groups;
        // The first two children of the column aren't findings. Of each group only the text before
        // the first line break is compared.
        for (const SceneObject& group : column.children().mid(2)) {
            if (!group.activeInHierarchy()) continue;
            EXPECT_EQ(group.item()->x(), 0);
            groups += group.name() + u": "_s + textsIn(group).join(u' ').section(u'\n', 0, 0);
        }
        return groups.join(u'\n').toStdString();
    }

    // The order of these two matters: column is looked up in page, and members are made in the
    // order of their declaration.
    SceneObject page = Scene::instantiate(u"Filled"_s), column = page.find(u"Content"_s);
};

TEST_F(ReportFilling, PutsEachValueBesideItsLabelAndReference) {
    // The record is read with a fuzzypoint of 7, so the fusion line has three points each way.
    // Each value is followed by its reference and advice, as in 9.5↓ against 12.50, the smallest
    // amplitude at the age of 10.
    EXPECT_EQ(shown(findingsOf(fullExamination(), 7)),
              R"x(CRNearVision: OD 0.8 OS 0.6 OU 1.0 /
Worth4: [5点] 4点 建议2007
Eyepos: [-8Δ↑] -6△~+3△ R/L 0.5Δ -1△~+1△ 建议2008
FarEyepos: -1Δ -1△~+1△ [L/R 1.5Δ↑] -1△~+1△
ACA: [2.5△/D↓] 3~5△/D 建议2009
Blend: 12△/20△/11△ 13±4/21±4/13±5 -△/[14△↓]/6△ 17±5/21±6/11±7 建议2010
Stereoscopic: [100"↓] ≤60" 建议2011
PolyacidSensitivity: [11cpm↓]/BI:2.1S [BO:3.35S]  ≥13cpm/≤2.3s 建议2012
Titmus: 7200"(+) 7200"(+) 100" 100" [80"↓] ≤60" 建议2013
CRNRA: OD [+1.50D↓] OS +2.00D OU [+2.75D↑] +1.50D~+2.50D 建议2002
BCC: [+1.00D] +0.25~+0.75D(非老视) 建议2003
CRPRA: OD [-1.25D↓] OS -1.75D OU -2.50D >-1.50D 建议2004
AMP: [9.5↓] 13 [10.5(重影)↓] 最小调节幅度：12.50 (15-0.25*年龄) 建议2006
Adjust: OD [9cpm↓] ≥11cpm 0.6(20/30) - OD +2.45S/[-4.2S] ≤2.72S OS 12cpm ≥11cpm 0.5(20/40) / OS +2.3S/-2.62S )x"
              R"x(≤2.72S OU [7cpm↓] ≥8cpm 0.4(20/50) ± OU [+5.1S/-5.5S] ≤3.75S 您的(左眼)调节灵敏度正常。)x");
}

TEST_F(ReportFilling, HasARowForEachMeasuredEyeAndNothingOfTheLastReport) {
    // Eyes that weren't measured have no row, but an unreadable value keeps its row with an empty
    // text, as OD of 2002 does. With no eye measured at all, the row of OU is left. In 2005 a
    // missing right eye takes its row of times along. The <b> comes from a record and must be
    // shown as typed, not turn text bold.
    const std::tuple<quint32, const char*, const char*> cases[] = {
        {2001, "leftpostime=0.6|bothpostime=0.8", "CRNearVision: OS 0.6 OU 0.8 建议2001"},
        {2002, "bothpostime=x|leftpostime=2", "CRNRA: OD OU +2.00D 建议2002"},
        {2004, "", "CRPRA: OU 建议2004"},
        {2006, "rightnegtime=9|bothpostime=11", "CRAMP: OD [9↓] OU 11 建议2006"},
        {2005, "right=999|left=9|eyes=9|leftpostime=2.5 S/3 S",
         "CRAdjust: OS [9cpm↓] 1.0 / OS +2.5S/[-3S] OU 9cpm 1.0 / OU -/- 建议2005"},
        {2005, "right=999|left=12|eyes=999", "CRAdjust: OS 12cpm 1.0 / OS -/- 建议2005"},
        {2010, "left=2|leftpostime=1/<b>/-|rightnegtime=20", "Blend: [1△↓]/&lt;\u2060b&gt;△/-△ 20△ 建议2010"},
    };
    // Fills every group once, so that rows left over from a full report would show up in the cases
    // after it.
    shown(findingsOf(fullExamination(), 7));
    for (auto [checktype, fields, expected] : cases)
        EXPECT_EQ(shown(findingsOf(reportItem(checktype, QString::fromUtf8(fields)), 20, 7)), expected);
}

TEST_F(ReportFilling, DrawsATrendAndHidesAnEmptyOne) {
    QList<Model_cmd_peopleronghelist_sucItem> rows(2);
    // The last two numbers are the two fusion values of a row, and 27 is the one looked for in the
    // second series.
    rows[0].set(1, 7, QDateTime({2026, 3, 9}, {8, 5, 0}).toSecsSinceEpoch(), 18, 27);
    rows[1].set(1, 7, 0, 9, 999);
    const SceneObject group = at("RongheChart", column), chart = at("LineChart", group);
    showTrend(group, trendOf(rows), GetIndexByBlendNew);
    layOut();
    EXPECT_TRUE(group.activeInHierarchy());
    EXPECT_EQ(chart.property("categories").toStringList().value(0), u"2026/03/09\n08:05:00");
    const QVariantMap divergence = chart.property("series").toList().value(1).toMap();
    // Heights are places on the axis as GetIndexByBlendNew gives them, here 3 for 27, while the
    // texts keep the value itself with a minus. The 999 of the second row is drawn at 0 and
    // labelled "-".
    EXPECT_EQ(divergence[u"heights"_s].toList(), (QVariantList{3, 0}));
    EXPECT_EQ(divergence[u"texts"_s].toStringList(), (QStringList{u"-27"_s, u"-"_s}));

    // The first 0 rows make an empty trend, and the group that was just shown must disappear.
    showTrend(group, trendOf(rows.first(0)), GetIndexByBlendNew);
    EXPECT_FALSE(group.activeInHierarchy());
}

TEST_F(ReportFilling, ShowsTheManualFormAndEmptiesIt) {
    Model_cmd_manualentryt_idsuc record;
    record.amparg = u"10;9;11;"_s;
    showManualForm(at("info", page), manualForm(record));
    EXPECT_EQ(textAt("info/tx_AMP_OS", page), "9");
    // Two parts instead of three leave the cell empty, and the 9 from the record before must not
    // stay in it.
    record.amparg = u"8;7"_s;
    showManualForm(at("info", page), manualForm(record));
    EXPECT_EQ(textAt("info/tx_AMP_OS", page), "");
    // Takes what was logged until now, ahead of the look for complaints in the destructor.
    takeLog();
    showManualForm(at("info", page), {});
    // An empty form removes the cells altogether and doesn't just blank them.
    EXPECT_FALSE(page.find(u"info/tx_AMP_OS"_s));
}

}  // namespace
