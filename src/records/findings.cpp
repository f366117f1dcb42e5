/*
 * Turns the stored results of eye checks into findings: lines with a label, a value, its marks for
 * abnormal parts and a reference. A whole record is sorted by kind of check, then each item goes
 * through a switch on its type that picks the fields to read and the rule to judge them by. The
 * rules take a number out of the stored text, compare it with limits and return a MarkedValue made
 * of pieces, so that one part can be marked without the others. Missing and unreadable results
 * keep a state of their own, apart from normal and abnormal ones.
 */
#include "records/findings.h"

#include <QRegularExpression>

#include "core/gametool.h"
#include "core/logger.h"
#include "patients/gametypes.h"
#include "patients/optiontables.h"
#include "patients/reportedvalues.h"
#include "platform/widgets.h"

QString MarkedValue::text() const {
    QString all;
    for (const Piece& piece : pieces) all += piece.text;
    return all;
}

QString MarkedValue::markup() const {
    QString all;
    for (const Piece& piece : pieces) {
        // Stored text goes through asMarkup before the colour mark is put around it, so that
        // nothing in it can pass for a mark.
        const QString text = asMarkup(piece.text);
        all += piece.isAbnormal ? format(u"<color=red>{0}</color>", text) : text;
    }
    return all;
}

// Tells of a value that is abnormal as a whole. One made of several pieces gives false here even
// when some are marked; those show in markup() alone.
bool MarkedValue::isAbnormal() const { return pieces.size() == 1 && pieces.first().isAbnormal; }

QList<FindingLine> Finding::measuredLines() const {
    QList<FindingLine> measured;
    std::ranges::copy_if(lines, std::back_inserter(measured), &FindingLine::isMeasured);
    return measured;
}

// An index beyond the table gives the error text instead of failing.
static QString entryOf(const QStringList& table, quint32 index) { return table.value(index, u"参数错误"_s); }

QString optotypeSizeText(quint32 index) {
    return index == notMeasured ? u"-"_s : entryOf(GameConfig::VISION_CARD_LIST, index);
}

namespace {

using CheckItem = Model_cmd_peoplecheckid_sucItem;
using Piece = MarkedValue::Piece;

// Which field holds which eye's result. The names of these fields are right for accommodative facility alone.
using EyeTexts = std::array<QString CheckItem::*, 3>;
// The position in this array is the eye's position in usualEyes, relativeEyes and facilityEyes
// too. The loops go through them together, so their orders must stay the same.
const QString eyeLabels[] = {u"OD"_s, u"OS"_s, u"OU"_s};
constexpr EyeTexts usualEyes = {&CheckItem::rightnegtime, &CheckItem::leftpostime, &CheckItem::bothpostime},
                   relativeEyes = {&CheckItem::bothpostime, &CheckItem::rightnegtime,
                                   &CheckItem::leftpostime};

// Pointers to the fields of one eye, which let a single loop in facilityLines read all three. The
// text with the times comes from usualEyes.
struct FacilityEye {
    quint32 CheckItem::*cycles, CheckItem::*lens, CheckItem::*size;
    QString CheckItem::*normal, CheckItem::*timeReference;
    FacilityLimits limits;
};
constexpr FacilityEye facilityEyes[] = {
    {&CheckItem::right, &CheckItem::rightdif, &CheckItem::rightpicsize, &CheckItem::rightcpmvalue,
     &CheckItem::rightrelaxvalue, facilityOfOneEye},
    {&CheckItem::left, &CheckItem::leftdif, &CheckItem::leftpicsize, &CheckItem::leftcpmvalue,
     &CheckItem::leftrelaxvalue, facilityOfOneEye},
    {&CheckItem::eyes, &CheckItem::eyesdif, &CheckItem::eyepicsize, &CheckItem::bothcpmvalue,
     &CheckItem::bothrelaxvalue, facilityOfBothEyes},
};

// Marks a value without an arrow, for results that have no direction; judged() adds one.
MarkedValue whole(const QString& text, bool isAbnormal = false) { return {{{text, isAbnormal}}}; }
MarkedValue unmeasured(const QString& text = u"-"_s) { return {{{text}}, MarkedValue::NotMeasured}; }
MarkedValue unreadable(const QString& text) { return {{{text}}, MarkedValue::Unreadable}; }
MarkedValue noStereopsis() { return whole(u"无"_s, true); }

Piece arrowed(const QString& text, bool isLow, bool isHigh = false) {
    // Low wins if both are set. The arrow is part of the text, so it also shows where the colour
    // doesn't.
    return {text + (isLow ? u"↓"_s : isHigh ? u"↑"_s : QString()), isLow || isHigh};
}
MarkedValue judged(const QString& text, bool isLow, bool isHigh = false) {
    return {{arrowed(text, isLow, isHigh)}};
}

// What the rule makes of a text's number, if it has one.
MarkedValue byNumber(const QString& text, const std::function<MarkedValue(double)>& rule) {
    // The order matters: a missing result isn't an error, while a text that is there but holds no
    // number is kept as it is and called unreadable.
    if (!hasValue(text)) return unmeasured();
    auto number = decimal(text);
    return number ? rule(*number) : unreadable(text);
}

// The first group of the pattern.
std::optional<double> numberIn(const QString& text, const QRegularExpression& pattern) {
    return decimal(pattern.match(text).captured(1));
}

// The seconds with the plus lens and with the minus lens: "2.5S/3S", or "-S/3S" where one is missing.
std::array<std::optional<double>, 2> ExtractTimes(const QString& text) {
    static const QRegularExpression seconds(uR"((\d+(\.\d+)?)\s*S)"_s);
    // The first half ends after the slash, or after the first S where there is no slash. For
    // "2.5S/3S" the slash is at 4, so middle is 5 and the halves are "2.5S/" and "3S". With
    // neither character middle is 0, and no time is found.
    qsizetype middle = text.indexOf(text.contains(u'/') ? u'/' : u'S') + 1;
    std::array times = {numberIn(text.left(middle), seconds), numberIn(text.mid(middle), seconds)};
    // The number that stands for "not measured" can be written out in the text as well, and counts
    // as no time.
    for (auto& time : times)
        if (time == notMeasured) time.reset();
    return times;
}

QStringList SplitByDoubleVision(const QString& text) {
    const QString remark = u"(重影)"_s;
    QStringList parts;
    // The remark is taken out wherever it stands and put last, so that the number comes first:
    // "8.5(重影)" gives "8.5" and "(重影)". A text of the remark alone has it first, and no number.
    for (const QString& part : text.split(remark))
        if (!part.trimmed().isEmpty()) parts += part.trimmed();
    if (text.contains(remark)) parts += remark;
    return parts;
}

QStringList SplitByChineseComma(const QString& text) { return text.split(u',', Qt::SkipEmptyParts); }

// Cycles, BI and BO of "12cpm↓/BI:2.3sBO:2s"; 0 for what it lacks.
std::array<double, 3> ParseString(const QString& text) {
    static const QRegularExpression cycles(uR"(^(\d+))"_s), baseIn(uR"(BI:(\d+(\.\d+)?))"_s),
        baseOut(uR"(BO:(\d+(\.\d+)?))"_s);
    return {numberIn(text, cycles).value_or(0), numberIn(text, baseIn).value_or(0),
            numberIn(text, baseOut).value_or(0)};
}

QString signedDioptres(double power) {
    // 1.5 becomes "+1.50D" and -2 becomes "-2.00D", which brings its own sign. The inner test
    // turns a negative zero into a plain one, so that it isn't shown as "-0.00D".
    return format(u"{0}{1}D", power > 0 ? "+" : "", QString::number(power == 0 ? 0 : power, 'f', 2));
}

MarkedValue nraValue(const QString& text) {
    auto power = decimal(text);
    // Unlike byNumber, this drops a text without a number and gives an unreadable value with an
    // empty text. An empty field doesn't get here: byEye answers for it.
    return power ? judged(signedDioptres(*power), isLowNRA(*power), isHighNRA(*power)) : unreadable({});
}

MarkedValue praValue(const QString& text) {
    auto power = decimal(text);
    return power ? judged(signedDioptres(*power), isLowPRA(*power)) : unreadable({});
}

MarkedValue bccValue(const QString& text) {
    // A lag outside of the normal range is marked on either side, without an arrow.
    return byNumber(text, [&](double lag) { return whole(text + u'D', !normalBCC.has(lag)); });
}

MarkedValue acaValue(const QString& text) {
    return byNumber(text, [&](double ratio) {
        return judged(text + u"△/D"_s, normalACA.isLow(ratio), normalACA.isHigh(ratio));
    });
}

MarkedValue amplitudeValue(const QString& text, std::optional<int> age) {
    QStringList parts = SplitByDoubleVision(text);
    auto dioptres = decimal(parts.value(0));
    if (!dioptres) return unreadable(text);
    // Without an age there is no limit to compare with, and the value is never marked. The remark
    // about double vision, if there is one, is shown between the number and the arrow.
    return judged(parts[0] + parts.value(1), age && *dioptres < leastAmplitude(*age));
}

MarkedValue worthValue(quint32 index) {
    static const QStringList dots = u"2点 3点 4点 5点 5点 5点 5点"_s.split(u' ');
    constexpr quint32 fourDots = 2;
    if (index == notMeasured) return unmeasured();
    // Index 2 is the one normal answer. 3 gives "5点" and is marked; 7 is past the table, and its
    // error text isn't marked as a result.
    return whole(entryOf(dots, index), index != fourDots && index < dots.size());
}

MarkedValue stereoValue(quint32 seconds) {
    // Zero seconds are no possible result, so they count as not measured too.
    if (seconds == notMeasured || seconds == 0) return unmeasured();
    // More seconds mean coarser stereopsis, so a value above the limit gets the arrow down.
    return seconds == secondsForNoStereopsis
               ? noStereopsis()
               : judged(format(u"{0}\"", seconds), seconds > coarsestStereopsis);
}

MarkedValue reactionTimes(const QString& text, double longest) {
    auto timeOf = [&](char16_t lens, std::optional<double> time) {
        // A missing time is a dash and not abnormal; a time of zero or less is abnormal just as
        // one that is too long.
        return time ? Piece{lens + format(u"{0}S", *time), *time > longest || *time <= 0} : Piece{u"-"_s};
    };
    auto [plusTime, minusTime] = ExtractTimes(text);
    Piece plus = timeOf(u'+', plusTime), minus = timeOf(u'-', minusTime);
    // Two times that are judged alike become one piece, so that isAbnormal() holds when both are
    // abnormal. "2.5S/3S" within the limit gives "+2.5S/-3S". If they differ, each stays a piece
    // and the slash between them is unmarked.
    if (plus.isAbnormal == minus.isAbnormal) return whole(plus.text + u'/' + minus.text, plus.isAbnormal);
    return {{plus, {u"/"_s}, minus}};
}

QList<FindingLine> facilityLines(const CheckItem& item) {
    static const QStringList lenses = {u"/"_s, u"+"_s, u"-"_s, u"±"_s};
    Logger::Log(u"item.leftpostime = "_s + item.leftpostime);
    QList<FindingLine> lines;
    for (size_t i = 0; i < usualEyes.size(); ++i) {
        const FacilityEye& eye = facilityEyes[i];
        // Cycles and times are judged apart: a line without cycles can still show its times.
        quint32 cycles = item.*eye.cycles;
        lines += {.label = eyeLabels[i],
                  .value = cycles == notMeasured
                               ? unmeasured()
                               : judged(format(u"{0}cpm", cycles), cycles < eye.limits.leastCycles),
                  .reference = item.*eye.normal,
                  .size = optotypeSizeText(item.*eye.size),
                  .lens = entryOf(lenses, item.*eye.lens),
                  .times = reactionTimes(item.*usualEyes[i], eye.limits.longestTime),
                  .timeReference = item.*eye.timeReference};
    }
    return lines;
}

MarkedValue deviation(const QString& text, double prism, bool isAbnormal) {
    // From 15 on, in either direction, the note replaces the arrow. Below that the arrow up stands
    // for any abnormal value, since the sign tells the direction and not the amount.
    return qAbs(prism) >= 15 ? whole(text + u"Δ(眼位异常)"_s, true) : judged(text + u'Δ', false, isAbnormal);
}

// The far position is marked by the limits of the near one.
QList<FindingLine> eyePositionLines(const QString& horizontal, const QString& vertical,
                                    const QString& horizontalReference, const QString& verticalReference) {
    auto across = [&](double prism) {
        // A stored "5" is shown as "+5"; a sign that is already there isn't doubled.
        bool lacksSign = prism > 0 && !horizontal.contains(u'+');
        return deviation(lacksSign ? u'+' + horizontal : horizontal, prism, !normalAcross.has(prism));
    };
    auto upwards = [](double prism) {
        // The sign becomes a name for the direction and the number loses it: 2 gives "L/R 2", -3
        // gives "R/L 3". The range is still asked with the sign.
        return deviation(format(u"{0} {1}", prism > 0 ? "L/R" : "R/L", qAbs(prism)), prism,
                         !normalUpwards.has(prism));
    };
    return {{u"水平"_s, byNumber(horizontal, across), horizontalReference},
            {u"垂直"_s, byNumber(vertical, upwards), verticalReference}};
}

QList<Finding> eyePositions(const CheckItem& item) {
    // Each text holds the near value first and, if it was measured, the far one after the comma.
    const QStringList horizontal = SplitByChineseComma(item.leftpostime),
                      vertical = SplitByChineseComma(item.rightnegtime);
    QList<Finding> distances = {
        {Finding::NearEyePosition,
         eyePositionLines(horizontal.value(0), vertical.value(0), item.leftrelaxvalue, item.rightrelaxvalue),
         item.suggestion}};
    // With one distance the finding stays even if nothing in it was measured. With two, those
    // without a measured line are taken out below, which may leave none.
    if (horizontal.size() <= 1) return distances;
    distances += {Finding::FarEyePosition,
                  eyePositionLines(horizontal[1], vertical.value(1), item.leftcpmvalue, item.rightcpmvalue)};
    distances.removeIf([](const Finding& distance) { return distance.measuredLines().isEmpty(); });
    return distances;
}

MarkedValue fusionValue(const QString& text, const FusionLimits& least, bool hasThreePoints) {
    if (saysNotMeasured(text)) return unmeasured(u"-△"_s);
    // A single number is the break point, and is compared with that limit alone.
    if (!hasThreePoints || !text.contains(u'/'))
        return byNumber(text, [&](double prism) { return judged(text + u'△', prism < least.breaks); });

    auto point = [](const QString& part, double limit) {
        // Each of the three points can be missing or hold no number by itself; such a point is
        // shown unmarked, and the others are still judged.
        if (saysNotMeasured(part)) return Piece{u"-△"_s};
        auto prism = decimal(part);
        return prism ? arrowed(format(u"{0}△", *prism), *prism < limit) : Piece{part + u'△'};
    };
    const QStringList parts = text.split(u'/');
    // The places tell blur, break and recovery apart, so any other number of parts can't be
    // assigned.
    if (parts.size() != 3) return unreadable(text);
    const Piece slash = {u"/"_s};
    return {{point(parts[0], least.blur), slash, point(parts[1], least.breaks), slash,
             point(parts[2], least.recovery)}};
}

QList<FindingLine> fusionLines(const CheckItem& item, quint32 fuzzypoint) {
    // The caller's setting and a bit of this item must both ask for three points. Here item.left
    // holds flags, not a result.
    bool hasThree = fuzzypoint == allFusionPoints && BitUtil::GetBit(item.left, 1);
    return {
        {u"散开(BI)"_s, fusionValue(item.leftpostime, leastDivergence, hasThree), item.leftrelaxvalue},
        {u"集合(BO)"_s, fusionValue(item.rightnegtime, leastConvergence, hasThree), item.rightrelaxvalue}};
}

MarkedValue vergenceFacilityValue(const QString& text) {
    // Only the numbers are used; an arrow in the stored text is dropped and judged anew.
    // "12cpm↓/BI:2.3sBO:2s" gives 12, 2.3 and 2, shown as "12cpm/BI:2.3S BO:2S" with the marks of
    // today's limits.
    auto [cycles, baseIn, baseOut] = ParseString(text);
    Logger::Log(format(u"聚散灵敏度检查结果 result.intValue:{0}  result.bi:{1}  result.bo:{2}", cycles,
                       baseIn, baseOut));
    if (cycles == notMeasured || !hasValue(text)) return unmeasured();
    auto timeOf = [](QStringView prism, double time) {
        // ParseString gives 0 for a time that is lacking, so it shows as "0S" and is marked.
        return Piece{format(u"{0}:{1}S", prism, time), time <= 0 || time > facilityOfVergence.longestTime};
    };
    const Piece blank = {u" "_s};
    return {{arrowed(format(u"{0}cpm", cycles), cycles < facilityOfVergence.leastCycles),
             {u"/"_s},
             timeOf(u"BI", baseIn),
             blank,
             timeOf(u"BO", baseOut),
             blank}};
}

// Without a limit, seconds of arc aren't judged.
MarkedValue titmusValue(const QString& text, QStringView failure, double coarsest = qInf()) {
    // A failed test is stored as a text of its own, which has to be recognised before any number
    // is looked for: "7200\"(-)" is no measured value.
    if (text == failure || text == u"无") return noStereopsis();
    QString plain = QString(text).remove(u'"');
    if (saysNotMeasured(plain)) return unmeasured();
    // The number is read without the quote that stands for seconds, but shown with it. A text
    // without a number counts as 0 and stays unmarked.
    return judged(text, decimal(plain).value_or(0) > coarsest);
}

// Each picture has its own text for failure. The fly has no limit, so it is marked only when it
// wasn't seen.
QList<FindingLine> titmusLines(const CheckItem& item) {
    return {{u"苍蝇"_s, titmusValue(item.leftpostime, u"7200\"(-)"), item.leftrelaxvalue},
            {u"动物"_s, titmusValue(item.rightnegtime, u"0", coarsestAnimals), item.rightrelaxvalue},
            {u"圆环"_s, titmusValue(item.bothpostime, u"无", coarsestStereopsis), item.bothrelaxvalue}};
}

// The part of a conclusion that explains the check itself, and holds whatever the result is.
QString noteIn(const QString& conclusion) {
    const QString note = u"注解："_s;
    // Keeps everything from the first note on. The marker is put back because section() leaves it
    // out.
    return conclusion.contains(note) ? note + conclusion.section(note, 1) : QString();
}

bool hasTexts(const CheckItem& item) {
    // Goes through the fields by the record's own description, so a text field added to it counts
    // as well. The kind is checked first, because the cast is right for texts alone.
    return std::ranges::any_of(item.recordType().fields(), [&](const Field& field) {
        return field.type.kind == ValueKind::Text && !static_cast<const QString*>(field.in(item))->isEmpty();
    });
}

}  // namespace

QList<Finding> findingsOf(const CheckItem& item, std::optional<int> age, quint32 fuzzypoint) {
    // An item without a single text has no result. This holds for Worth and stereo too, though
    // their value is a number in item.left.
    if (!hasTexts(item)) return {};
    // The lambdas below see these by reference, so a case can change them before it builds its
    // finding.
    QString reference = item.leftrelaxvalue, advice = item.suggestion;
    auto of = [&](Finding::Kind kind, const QList<FindingLine>& lines) {
        return QList<Finding>{{kind, lines, advice}};
    };
    auto single = [&](Finding::Kind kind, const MarkedValue& value) {
        return of(kind, {{{}, value, reference}});
    };
    // A clinic's server may send a conclusion even for what wasn't measured.
    auto concluded = [&](Finding::Kind kind, const MarkedValue& value) {
        // A conclusion about a missing result would mislead; what explains the check stays. This
        // must come before single(), which puts the advice into the finding.
        if (value.state == MarkedValue::NotMeasured) advice = noteIn(advice);
        return single(kind, value);
    };
    auto byEye = [&](Finding::Kind kind, const EyeTexts& fields, const auto& rule) {
        QList<FindingLine> lines;
        for (size_t i = 0; i < fields.size(); ++i) {
            const QString& text = item.*fields[i];
            // An empty field keeps its line, so that the eyes stay in their places, but the rule
            // isn't asked.
            lines += {eyeLabels[i], text.isEmpty() ? unmeasured({}) : rule(text), reference};
        }
        return of(kind, lines);
    };

    using Type = GAME_TYPE_ENUM;
    switch (item.checktype) {
        case Type::NEAR_VISION_CHECK:
            reference.clear();
            return byEye(Finding::NearVision, usualEyes, [](const QString& text) { return whole(text); });
        case Type::NRA_CHECK: return byEye(Finding::NRA, relativeEyes, nraValue);
        case Type::BCC_CHECK: return concluded(Finding::BCC, bccValue(item.leftpostime));
        case Type::PRA_CHECK: return byEye(Finding::PRA, relativeEyes, praValue);
        case Type::ADJUST_CHECK: return of(Finding::Facility, facilityLines(item));
        case Type::AMP_CHECK:
            // With no age the amplitude isn't judged, so the stored reference and conclusion are
            // left out as well.
            if (!age) reference = advice = QString();
            return byEye(Finding::Amplitude, usualEyes,
                         [age](const QString& text) { return amplitudeValue(text, age); });
        case Type::SIMULTANEOUSVISION_CHECK: return single(Finding::Worth4, worthValue(item.left));
        case Type::EYE_POS_CHECK: return eyePositions(item);
        case Type::ACA_CHECK: return concluded(Finding::ACA, acaValue(item.leftpostime));
        case Type::BLEND_CHECK: return of(Finding::Fusion, fusionLines(item, fuzzypoint));
        case Type::STEREO_CHECK: return single(Finding::Stereo, stereoValue(item.left));
        case Type::POLYACID_SENSITIVITY_CHECK:
            return concluded(Finding::VergenceFacility, vergenceFacilityValue(item.leftpostime));
        case Type::TITMUSCHECK: return of(Finding::Titmus, titmusLines(item));
        default: return {};
    }
}

QList<Finding> findingsOf(const Model_cmd_peoplecheckid_over& record, quint32 fuzzypoint) {
    // A copy, so that the record keeps its own order.
    QList<CheckItem> items = record.itemList;
    // Stable, so that checks of equal rank stay in the order of the record.
    std::ranges::stable_sort(
        items, {}, [](const CheckItem& item) { return GameConfig::CHECK_SORT.value(item.checktype); });
    QList<Finding> findings;
    for (const CheckItem& item : items)
        findings += findingsOf(item, Tool::knownAge(record.birthday), fuzzypoint);
    return findings;
}
