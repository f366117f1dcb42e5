// How results read: every rule at its limits.

#include "records/findings.h"

#include <gtest/gtest.h>

#include "support/examinations.h"

namespace {

// Abnormal pieces stand in brackets; "?" follows what is unreadable and "~" what wasn't measured.
QString bracketed(const MarkedValue& value) {
    // The state is used as an index into the list of marks below, so the order of its values
    // matters: 0 adds nothing, 1 adds "~" and 2 adds "?".
    QString text;
    for (const auto& piece : value.pieces) text += piece.isAbnormal ? u'[' + piece.text + u']' : piece.text;
    return text + QStringList{{}, u"~"_s, u"?"_s}[value.state];
}

// The values of all lines, and " | " between two findings.
std::string valuesOf(quint32 checktype, const char* fields, quint32 fuzzypoint = 0) {
    // Reads a single item at the age of 20, on which the amplitude's limit depends. Lines of one
    // finding are joined by "; " in the order in which they come, which needn't be the order of
    // the fields.
    QStringList findings;
    for (const Finding& finding :
         findingsOf(reportItem(checktype, QString::fromUtf8(fields)), 20, fuzzypoint)) {
        QStringList values;
        for (const FindingLine& line : finding.lines) values += bracketed(line.value);
        findings += (finding.kind == Finding::FarEyePosition ? u"far "_s : QString()) + values.join(u"; "_s);
    }
    return findings.join(u" | "_s).toStdString();
}

TEST(Findings, AreMarkedByTheirLimits) {
    // Each case has a checktype, its fields and the expected lines. Which field feeds which line
    // differs by type: 2001 and 2006 read rightnegtime, leftpostime, bothpostime, but 2002 and
    // 2004 read bothpostime, rightnegtime, leftpostime, and 2013 begins with leftpostime. Values
    // come in pairs around a limit: for 2002, 1.50 is already too low, 2.50 is still fine and 2.51
    // is too high. For 2006 the limit at 20 is 15 - 0.25 * 20 = 10, so 10 passes and 9.5 doesn't.
    // 999 and "-" mean not measured.
    const std::tuple<quint32, const char*, const char*> cases[] = {
        {2001, "rightnegtime=0.1|leftpostime=0.6", "0.1; 0.6; ~"},
        {2002, "bothpostime=1.5|rightnegtime=+2.5|leftpostime=2.51", "[+1.50D↓]; +2.50D; [+2.51D↑]"},
        {2002, "bothpostime=-0|rightnegtime=x", "[0.00D↓]; ?; ~"},
        {2004, "bothpostime=-1.5|rightnegtime=-1.75|leftpostime=3", "[-1.50D↓]; -1.75D; [+3.00D↓]"},
        {2003, "leftpostime=0.25", "0.25D"},
        {2003, "leftpostime=+0.75", "+0.75D"},
        {2003, "leftpostime=0.8", "[0.8D]"},
        {2003, "leftpostime=0", "[0D]"},
        {2003, "leftpostime=nan", "nan?"},
        {2003, "leftpostime=-", "-~"},
        {2005, "right=10|left=11|eyes=7", "[10cpm↓]; 11cpm; [7cpm↓]"},
        {2005, "right=999|left=10|eyes=8", "-~; [10cpm↓]; 8cpm"},
        {2006, "rightnegtime=10|leftpostime=9.5|bothpostime=8 (重影)", "10; [9.5↓]; [8(重影)↓]"},
        {2006, "rightnegtime=(重影)|bothpostime=12(重影)", "(重影)?; ~; 12(重影)"},
        {2007, "left=2", "4点"},
        {2007, "left=0", "[2点]"},
        {2007, "left=6", "[5点]"},
        {2007, "left=7", "参数错误"},
        {2007, "left=999", "-~"},
        {2008, "leftpostime=3|rightnegtime=0", "+3Δ; R/L 0Δ"},
        {2008, "leftpostime=+3.5|rightnegtime=1.50", "[+3.5Δ↑]; [L/R 1.5Δ↑]"},
        {2008, "leftpostime=-6|rightnegtime=-1", "-6Δ; R/L 1Δ"},
        {2008, "leftpostime=15|rightnegtime=-15", "[+15Δ(眼位异常)]; [R/L 15Δ(眼位异常)]"},
        {2008, "leftpostime=999", "-~; -~"},
        {2008, "leftpostime=x|rightnegtime= ", "x?; -~"},
        {2008, "leftpostime=-6.5,2|rightnegtime=1", "[-6.5Δ↑]; L/R 1Δ | far +2Δ; -~"},
        {2008, "leftpostime=2,999|rightnegtime=1,999", "+2Δ; L/R 1Δ"},
        {2008, "leftpostime=999,4|rightnegtime=999,999", "far [+4Δ↑]; -~"},
        {2008, "leftpostime=999,999|rightnegtime=1,0", "-~; L/R 1Δ | far -~; R/L 0Δ"},
        {2008, "leftpostime=999,999|rightnegtime=999,999", ""},
        {2009, "leftpostime=3", "3△/D"},
        {2009, "leftpostime=5", "5△/D"},
        {2009, "leftpostime=2.5", "[2.5△/D↓]"},
        {2009, "leftpostime=6", "[6△/D↑]"},
        {2009, "leftpostime=999", "-~"},
        {2009, "leftrelaxvalue=3~5△/D", "-~"},
        {2010, "leftpostime=17|rightnegtime=15", "17△; 15△"},
        {2010, "leftpostime=16.5|rightnegtime=14", "[16.5△↓]; [14△↓]"},
        {2010, "leftpostime=999|rightnegtime=-", "-△~; -△~"},
        {2010, "left=2|leftpostime=8/20/-|rightnegtime=x", "8/20/-?; x?"},
        {2011, "left=60", "60\""},
        {2011, "left=61", "[61\"↓]"},
        {2011, "left=1400", "[无]"},
        {2011, "left=999", "-~"},
        {2011, "left=0", "-~"},
        {2012, "leftpostime=12 BI:2.30 BO:0.00", "[12cpm↓]/BI:2.3S [BO:0S] "},
        {2012, "leftpostime=13cpm/BI:2sBO:2.31s", "13cpm/BI:2S [BO:2.31S] "},
        {2012, "leftpostime=999cpm/BI:999sBO:999s", "-~"},
        {2012, "leftpostime=-", "-~"},
        {2013, "leftpostime=7200\"(+)|rightnegtime=100\"|bothpostime=60\"", "7200\"(+); 100\"; 60\""},
        {2013, "leftpostime=7200\"(-)|rightnegtime=0|bothpostime=无", "[无]; [无]; [无]"},
        {2013, "leftpostime=3000|rightnegtime=200\"|bothpostime=80\"", "3000; [200\"↓]; [80\"↓]"},
        {2013, "leftpostime=-|rightnegtime=999|bothpostime=x", "-~; -~; x"},
        {2014, "left=60", ""},
        {2007, "suggestion=", ""},
        {2012, "suggestion=", ""},
    };
    // The checktype and fields are printed on a failure, since all cases share this one
    // expectation.
    for (auto [checktype, fields, expected] : cases)
        EXPECT_EQ(valuesOf(checktype, fields), expected) << checktype << " " << fields;
}

TEST(Findings, ConcludeNothingFromWhatWasNotMeasured) {
    // A suggestion about a value that wasn't measured is dropped, yet a note behind 注解 stays,
    // because it explains terms and concludes nothing. The advice of 2007 to check again is kept
    // just because there is no result.
    const std::tuple<quint32, const char*, const char*> cases[] = {
        {2003, "leftpostime=-|suggestion=调节滞后。", ""},
        {2003, "leftpostime=1|suggestion=调节滞后。", "调节滞后。"},
        {2009, "leftpostime=999|suggestion=过度集合。", ""},
        {2012, "leftpostime=999cpm/BI:999sBO:999s|suggestion=正常。\n注解：BI；BO。", "注解：BI；BO。"},
        {2012, "leftpostime=13cpm/BI:2sBO:2s|suggestion=正常。\n注解：BI；BO。", "正常。\n注解：BI；BO。"},
        {2007, "left=999|suggestion=重新检查。", "重新检查。"},
    };
    for (auto [checktype, fields, advice] : cases)
        EXPECT_EQ(findingsOf(reportItem(checktype, QString::fromUtf8(fields)), 20, 0).first().advice, advice)
            << fields;
}

TEST(Findings, WithoutAnAgeHaveNoLimitForTheAmplitude) {
    auto record = fullExamination();
    // A birthday of 0 stands for none, so no age and no smallest amplitude can be worked out. The
    // same 9.5 that is marked low with an age must then be plain, without arrow, reference or
    // advice.
    record.birthday = 0;
    const Finding amplitude = findingsOf(record, 7)[Finding::Amplitude];
    EXPECT_EQ(amplitude.advice, u"");
    for (const FindingLine& eye : amplitude.lines) {
        EXPECT_EQ(eye.reference, u"");
        EXPECT_FALSE(eye.value.isAbnormal()) << eye.value.text().toStdString();
    }
    EXPECT_EQ(amplitude.lines[0].value.text(), u"9.5");
}

TEST(Findings, HaveThreePointsOfFusionWhereTheOperatorMeasuresThem) {
    // With a fuzzypoint of 7 and left=2 the value holds three points divided by slashes, each with
    // a limit of its own. The first two cases stand on both sides of them: 9/17/8 is the least
    // that passes in the first line and 12/15/4 in the second. Two points instead of three are
    // unreadable as a whole, while an odd or missing point among three leaves the others readable.
    // With left=1 three points are unreadable, as they are in the test of the limits, where the
    // fuzzypoint is 0.
    const std::pair<const char*, const char*> cases[] = {
        {"left=2|leftpostime=9/17/8.0|rightnegtime=12/15/4", "9△/17△/8△; 12△/15△/4△"},
        {"left=2|leftpostime=8/16/7|rightnegtime=11/14/3", "[8△↓]/[16△↓]/[7△↓]; [11△↓]/[14△↓]/[3△↓]"},
        {"left=2|leftpostime=999/x/-|rightnegtime=12/15", "-△/x△/-△; 12/15?"},
        {"left=3|leftpostime=16|rightnegtime=-", "[16△↓]; -△~"},
        {"left=1|leftpostime=9/17/8|rightnegtime=20", "9/17/8?; 20△"},
    };
    for (auto [fields, expected] : cases) EXPECT_EQ(valuesOf(2010, fields, 7), expected) << fields;
}

TEST(Findings, ReadEachReactionTimeFromItsOwnSide) {
    // The first time belongs to the plus side and the second to the minus side. One eye may take
    // up to 2.72 seconds and both together 3.75, so 3S is marked for one eye only and 3.76 for
    // both. A time of 0 is marked too, but a missing one is not.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        // of one eye, of both
        {"2.72S/3S", "+2.72S/[-3S]", "+2.72S/-3S"},
        {"0S/1.50S", "[+0S]/-1.5S", "[+0S]/-1.5S"},
        {"3.75 S/3.76 S", "[+3.75S/-3.76S]", "+3.75S/[-3.76S]"},
        {"2S2.5S", "+2S/-2.5S", "+2S/-2.5S"},
        {"-S/3S", "-/[-3S]", "-/-3S"},
        {"2.6S/999S", "+2.6S/-", "+2.6S/-"},
        {"", "-/-", "-/-"},
    };
    for (auto [times, ofOne, ofBoth] : cases) {
        // The same times go to one eye and to both, so that any difference between the results
        // comes from the limits.
        auto item = reportItem(2005, format(u"leftpostime={0}|bothpostime={0}", times));
        const QList<FindingLine> lines = findingsOf(item, 20, 0).first().lines;
        EXPECT_EQ(bracketed(lines[1].times).toStdString(), ofOne) << times;
        EXPECT_EQ(bracketed(lines[2].times).toStdString(), ofBoth) << times;
    }
}

TEST(Findings, GiveEachEyeOfFacilityItsOwnFields) {
    // Each field has a different value, so that a mix-up of eyes shows in the text. A size of 2
    // reads 0.6(20/30) and a lens of 1 reads +. 999 means not measured, while a size of 11 and a
    // lens of 4 are out of range and read 参数错误.
    auto item = reportItem(2005,
                           u"rightpicsize=2|leftpicsize=999|eyepicsize=11|rightdif=1|leftdif=3|eyesdif=4|"
                           "rightnegtime=1S/2S|rightcpmvalue=a|leftcpmvalue=b|bothcpmvalue=c|"
                           "rightrelaxvalue=d|leftrelaxvalue=e|bothrelaxvalue=f"_s);
    const Finding finding = findingsOf(item, 20, 0).first();
    QStringList lines;
    for (const FindingLine& line : finding.lines)
        lines += QStringList{line.label,        line.size,      line.lens,
                             line.times.text(), line.reference, line.timeReference}
                     .join(u' ');
    EXPECT_EQ(lines.join(u'\n').toStdString(),
              "OD 0.6(20/30) + +1S/-2S a d\nOS - ± -/- b e\nOU 参数错误 参数错误 -/- c f");
}

TEST(Findings, StandInTheOrderOfReports) {
    // Facility is the last kind, so the list runs over all of them from 0. The findings must come
    // one of each kind in this order, which also lets the lines below use a kind as an index.
    QList<int> kinds, inOrder(Finding::Facility + 1);
    std::iota(inOrder.begin(), inOrder.end(), 0);
    const QList<Finding> findings = findingsOf(fullExamination(), 7);
    for (const Finding& finding : findings) kinds += finding.kind;
    ASSERT_EQ(kinds, inOrder);
    // The near and far positions come from one item of 2008, and its advice stands with the near
    // one only.
    EXPECT_EQ(findings[Finding::NearEyePosition].advice, u"建议2008");
    EXPECT_EQ(findings[Finding::FarEyePosition].advice, u"");
    EXPECT_EQ(findings[Finding::FarEyePosition].lines[0].reference, u"-1△~+1△");
    // At the age of 10 the least is 15 - 0.25 * 10 = 12.5, so 10.5 is low here although it would
    // pass at 20.
    EXPECT_EQ(findings[Finding::Amplitude].lines[2].value.text(), u"10.5(重影)↓");  // at her age
}

}  // namespace
