/*
 * Turns the stored row of a check into its part of a report. Each function in namespace
 * conclusions reads columns of the SqlRow, writes values and normal ranges into the ResultBlock
 * and, except for randomDots, puts findings into block.suggestion. Trainings collect in
 * report.advice, which the blocks of one report share, so the order of the calls is the order of
 * the trainings, and adviceSentence() has to wait for the last call. Several functions append to
 * block.suggestion, so each check needs a fresh block. The Wording behind the report decides on
 * line ends, on text that is no number and on repeated stereo advice.
 */
#include "examrules/conclusions.h"

#include "core/logger.h"
#include "examrules/values.h"
#include "net/messages/examinations.h"

// With needsNumbers off, a text that is no number goes through the checks as 0 and still gets a
// conclusion.
const Wording ofExamination = {.afterNormal = {},
                               .afterLeftHyper = u"\n"_s,
                               .divergenceRanges = u"13±4/21±4/13±5"_s,
                               .keepsSpaces = false,
                               .needsNumbers = false,
                               .repeatsStereoAdvice = false};
// With needsNumbers on, judge(), facility() and vergenceFacility() return early when a number they
// need is missing, so such a block has no conclusion.
const Wording sideBySide = {.afterNormal = u"\n"_s,
                            .afterLeftHyper = {},
                            .divergenceRanges = u"-13±4/-21±4/-13±5"_s,
                            .keepsSpaces = true,
                            .needsNumbers = true,
                            .repeatsStereoAdvice = true};

// Without trainings the sentence is the single word 无; two trainings a and b give 建议a、b训练。
QString Report::adviceSentence() const {
    return advice.isEmpty() ? u"无"_s : format(u"建议{0}训练。", advice.join(u'、'));
}

namespace {

// Of the left eye, the right eye and both. Nothing: not measured.
using Values = std::array<std::optional<double>, 3>;

// What is no number counts as 0, unless it is empty.
std::optional<double> unlessEmpty(const QString& text) {
    return text.isEmpty() ? std::nullopt : std::optional(decimal(text).value_or(0));
}

// The third column has a parameter of its own because its name differs: "both" for near vision,
// "result" for NRA and PRA, "eyes" for amplitude. The reader decides which texts count as not
// measured. The order left, right, both must match the names in sayOfEyes().
Values valuesOf(const SqlRow& result, QStringView both, std::optional<double> (*read)(const QString&)) {
    return {read(result[u"left"].text()), read(result[u"right"].text()), read(result[both].text())};
}

// Adds the sentence, with the names of the eyes whose values fit. False: none fits.
bool sayOfEyes(ResultBlock& block, const Values& values, const std::function<bool(double)>& fits,
               const QString& sentence) {
    // The index into names is the index into Values. If the left eye and both eyes fit, the
    // sentence starts with 您的(左眼、双眼). Eyes without a value are passed over, so they appear neither
    // among the normal nor among the abnormal ones.
    static const QString names[] = {u"左眼"_s, u"右眼"_s, u"双眼"_s};
    QStringList eyes;
    for (size_t eye = 0; eye < values.size(); ++eye)
        if (values[eye] && fits(*values[eye])) eyes += names[eye];
    // Appends, so the order in which a check calls this function is the order of its sentences.
    if (!eyes.isEmpty()) block.suggestion += format(u"您的({0}){1}", eyes.join(u'、'), sentence);
    return !eyes.isEmpty();
}

// Fills the three text slots of the block in the order given, whatever the fields are called. An
// omitted column still overwrites its slot, with what the row gives for an empty name, so call
// this before setting a slot by hand.
void showValues(ResultBlock& block, const SqlRow& result, QStringView first, QStringView second = {},
                QStringView third = {}) {
    block.leftpostime = result[first].text();
    block.rightnegtime = result[second].text();
    block.bothpostime = result[third].text();
}

// The column for both eyes is a parameter because NRA and PRA keep that size in "picsize".
void showSizes(ResultBlock& block, const SqlRow& result, QStringView both = u"eyepicsize") {
    block.leftpicsize = result[u"leftpicsize"].to<quint32>();
    block.rightpicsize = result[u"rightpicsize"].to<quint32>();
    block.eyepicsize = result[both].to<quint32>();
}

// Compares the whole text of the training. The list spans the report, so a second NRA or PRA block
// with the same finding adds nothing.
void adviseOnce(Report& report, const QString& training) {
    if (!report.advice.contains(training)) report.advice += training;
}

// Shared by stereo() and titmus(), which advise the same training. If both fail,
// repeatsStereoAdvice decides whether it is listed twice.
void adviseStereo(Report& report) {
    const QString training = u"立体视"_s;
    if (report.wording.repeatsStereoAdvice || !report.advice.contains(training)) report.advice += training;
}

// Two orders meet here: the block shows "result", left, right, while the returned values run left,
// right, "result", as sayOfEyes() expects.
Values relativeValues(const SqlRow& result, ResultBlock& block) {
    showValues(block, result, u"result", u"left", u"right");
    showSizes(block, result, u"picsize");
    return valuesOf(result, u"result", unlessEmpty);
}

// One number with a normal range.
struct Range {
    QString shown;
    NormalRange normal;
    QString below, above, within;
};

// Writes the value and its normal range first, so they show even if no conclusion follows. An
// empty measurement leaves block.suggestion as it was. A text that is no number does the same
// under needsNumbers and is otherwise judged as 0. No training is added.
void judge(const SqlRow& result, ResultBlock& block, const Report& report, const Range& range) {
    showValues(block, result, u"result");
    block.leftrelaxvalue = range.shown;
    auto number = decimal(block.leftpostime);
    if (!hasValue(block.leftpostime) || (!number && report.wording.needsNumbers)) return;
    double value = number.value_or(0);
    block.suggestion = range.normal.isLow(value)    ? range.below
                       : range.normal.isHigh(value) ? range.above
                                                    : range.within;
}

// Accommodative facility of one eye, or of both.
struct Facility {
    // May hold notMeasured, which is larger than a real count. That is why isNormal() has an upper
    // bound as well: without it an eye that was not measured would pass as normal.
    quint32 cycles;
    QString plusTime, minusTime;  // seconds through each lens
    FacilityLimits limits;

    bool isNormal() const { return cycles >= limits.leastCycles && cycles < notMeasured; }

    // A time stored as 999 shows as a dash: "999" and "12" become -S/12S.
    QString times() const {
        auto shown = [](const QString& time) { return time == u"999" ? u"-"_s : time; };
        return format(u"{0}S/{1}S", shown(plusTime), shown(minusTime));
    }

    // The lens that the eye has trouble with.
    enum Difficulty { None, PlusLens, MinusLens, BothLenses };
    // Times from 5 seconds up are judged first; below that, the slower lens counts if it exceeds
    // longestTime. With plus 20 and minus 0, minus becomes 40 and the answer is BothLenses; with
    // plus 58 it becomes 2, which gives PlusLens; with plus 3 it becomes 57, which gives
    // MinusLens. Equal times below 5 give None. The block stores the result as a number, so the
    // order of the enumerators matters.
    Difficulty difficulty() const {
        if (cycles == notMeasured || isNormal()) return None;
        double plus = decimal(plusTime).value_or(0), minus = decimal(minusTime).value_or(0);
        if (minus == 0 && plus > 0) minus = 60 - plus;  // minus stayed blurred for the rest of the minute
        if (plus >= 5) return minus >= 5 ? BothLenses : PlusLens;
        if (plus > minus && plus > limits.longestTime) return PlusLens;
        return minus >= 5 || (minus > limits.longestTime && minus > plus) ? MinusLens : None;
    }

    // Puts a yes or no into Values so that sayOfEyes() can be used: 1 is normal, 0 is not, and
    // nothing means not measured.
    std::optional<double> normality() const {
        return cycles == notMeasured ? std::nullopt : std::optional<double>(isNormal());
    }
};

}  // namespace

// One eye at 0.4 or below is enough. The sentence is assigned, not appended, so three weak values
// still give it once. A text that is no number counts as 0 and therefore asks for a new check too.
void conclusions::nearVision(const SqlRow& result, ResultBlock& block, Report&) {
    showValues(block, result, u"left", u"right", u"both");
    for (std::optional<double> acuity : valuesOf(result, u"both", unlessEmpty))
        if (acuity && *acuity <= 0.4) block.suggestion = u"建议再次进行近视力检查。"_s;
}

void conclusions::nra(const SqlRow& result, ResultBlock& block, Report& report) {
    Values powers = relativeValues(result, block);
    block.leftrelaxvalue = u"+1.50D~+2.50D"_s;
    auto isNormal = [](double power) { return !isLowNRA(power) && !isHighNRA(power); };
    // Narrower than isLowNRA: a negative power that counts as low is neither normal nor low here
    // and gets no sentence from these two tests.
    auto isLow = [](double power) { return power >= 0 && isLowNRA(power); };
    sayOfEyes(block, powers, isNormal, u"调节放松能力处于正常范围。\n"_s);
    // The return value ties the training to the sentence: it is advised if at least one eye was
    // named.
    if (sayOfEyes(block, powers, isLow,
                  u"调节放松能力不足，存在调节痉挛、调节过度或假性近视可能，建议调节放松训练。\n"_s))
        adviseOnce(report, u"调节放松"_s);
    sayOfEyes(block, powers, isHighNRA, u"调节功能或屈光状态可能存在异常。\n"_s);
}

// Unlike NRA there are only two groups, and one is the negation of the other, so each measured eye
// is named in exactly one sentence.
void conclusions::pra(const SqlRow& result, ResultBlock& block, Report& report) {
    Values powers = relativeValues(result, block);
    block.leftrelaxvalue = u">-1.50D"_s;
    sayOfEyes(block, powers, std::not_fn(isLowPRA), u"看近处时动用调节能力正常。\n"_s);
    if (sayOfEyes(
            block, powers, isLowPRA,
            u"存在调节异常，可能有调节不足、调节不持久或不能产生有效调节等问题，建议调节紧张训练。\n"_s))
        adviseOnce(report, u"调节紧张"_s);
}

void conclusions::bcc(const SqlRow& result, ResultBlock& block, Report& report) {
    judge(result, block, report,
          {.shown = u"+0.25~+0.75D(非老视)"_s,
           .normal = normalBCC,
           .below = u"调节超前，调节精准度差，视疲劳及过度用眼可能。"_s,
           .above = u"调节滞后，调节精准度差，视疲劳及近视加深可能。"_s,
           .within = u"调节反应与调节刺激相匹配。"_s});
}

void conclusions::aca(const SqlRow& result, ResultBlock& block, Report& report) {
    judge(result, block, report,
          {.shown = u"3~5△/D"_s,
           .normal = normalACA,
           .below = u"眼睛的调节性集合相对于调节来说较弱，可能是集合功能不足，容易导致视疲劳、近视加深。"_s,
           .above = u"眼睛的调节性集合相对于调节来说较强，可能是眼睛的调节和集合功能协调性失衡，"
                    u"导致眼睛在看近处物体时过度集合。"_s,
           .within = u"眼睛的调节和集合功能处于协调状态。"_s});
}

// Evaluates left, right and both with the same Facility rules but separate limits, then builds the
// text in a fixed order: normal eyes, warning on picture size, abnormal eyes, explanatory note.
void conclusions::facility(const SqlRow& result, ResultBlock& block, Report& report) {
    // Under needsNumbers one missing time is enough to leave the whole block untouched, before
    // values or ranges are written.
    for (const QString& time : {u"leftpostime"_s, u"leftnegtime"_s, u"rightpostime"_s, u"rightnegtime"_s,
                                u"bothpostime"_s, u"bothnegtime"_s})
        if (report.wording.needsNumbers && result[time].isNull()) return;

    auto of = [&](QStringView cycles, QStringView plus, QStringView minus, const FacilityLimits& limits) {
        return Facility{result[cycles].to<quint32>(), result[plus].text(), result[minus].text(), limits};
    };
    const Facility left = of(u"left", u"leftpostime", u"leftnegtime", facilityOfOneEye),
                   right = of(u"right", u"rightpostime", u"rightnegtime", facilityOfOneEye),
                   both = of(u"eyes", u"bothpostime", u"bothnegtime", facilityOfBothEyes);
    // The tuple's order has to match the std::tie calls below: cycles, times, difficulty. The
    // times go to leftpostime, rightnegtime and bothpostime, the same slots that showValues()
    // fills.
    auto show = [](const Facility& eye) { return std::tuple(eye.cycles, eye.times(), eye.difficulty()); };
    std::tie(block.left, block.leftpostime, block.leftdif) = show(left);
    std::tie(block.right, block.rightnegtime, block.rightdif) = show(right);
    std::tie(block.eyes, block.bothpostime, block.eyesdif) = show(both);
    showSizes(block, result);
    block.leftrelaxvalue = block.rightrelaxvalue = u"≤2.72S"_s;
    block.bothrelaxvalue = u"≤3.75S"_s;
    block.leftcpmvalue = block.rightcpmvalue = u"≥11cpm"_s;
    block.bothcpmvalue = u"≥8cpm"_s;

    const Values normality = {left.normality(), right.normality(), both.normality()};
    // Equality with an empty Values means that no eye was measured. The sizes are unsigned, so the
    // subtraction is widened first: 2 - 5 has to give -3, which qAbs turns into 3, and not wrap
    // round to a huge number.
    if (normality == Values() && qAbs(qint64{block.leftpicsize} - block.rightpicsize) >= 3) {
        block.suggestion = u"由于您双眼视差较大，建议优先进行单眼调节灵敏度检查。\n"_s;
        return;
    }
    // std::identity reads the 1 of normality() as true; std::logical_not below picks the zeros.
    sayOfEyes(block, normality, std::identity(), u"调节灵敏度正常。"_s + report.wording.afterNormal);
    // The state of one eye is judged with the picture size of the other eye.
    if ((left.isNormal() && block.rightpicsize >= 3) || (right.isNormal() && block.leftpicsize >= 3) ||
        (both.isNormal() && block.eyepicsize >= 3))
        block.suggestion += u"近视力需重点关注。可能存在调节系统不稳定，需结合其他检查分析。"_s;
    // Where afterNormal is empty, this is the only line break between the normal eyes and the
    // abnormal ones.
    block.suggestion += u'\n';
    sayOfEyes(block, normality, std::logical_not(),
              u"调节灵敏度异常，可能存在调节反应迟钝、聚焦速度慢、容易引起远近交替视物模糊及视觉疲劳、阅读障"
              u"碍等风险，"
              u"建议调节(灵敏度)训练。\n"_s);
    report.advice += u"调节"_s;
    block.suggestion +=
        u"注解：如果正镜通过异常，说明调节放松能力差，调节痉挛、调节紧张、假性近视可能。\n"
        u"如果负镜通过异常，说明调节紧张能力差，调节不足、老视、视疲劳可能。"_s;
}

void conclusions::amplitude(const SqlRow& result, ResultBlock& block, Report& report) {
    showValues(block, result, u"left", u"right", u"eyes");
    showSizes(block, result);
    // Without an age there is no limit to compare with, so only the values and picture sizes are
    // shown.
    if (report.age == 0) return;
    double least = leastAmplitude(report.age);
    // By the formula in the text, age 20 has a least amplitude of 10.00.
    block.leftrelaxvalue = format(u"最小调节幅度：{0} (15-0.25*年龄)", QString::number(least, 'f', 2));
    Values amplitudes = valuesOf(result, u"eyes", ExtractNumber);
    // The limit itself still counts as normal.
    auto isNormal = [least](double dioptres) { return dioptres >= least; };
    sayOfEyes(block, amplitudes, isNormal, u"调节能力正常。"_s + report.wording.afterNormal);
    if (sayOfEyes(block, amplitudes, std::not_fn(isNormal),
                  u"调节储备能力不足，视觉疲劳、新镜适应能力差，建议调节（镜片阅读）训练。"_s))
        report.advice += u"调节（镜片阅读）"_s;
}

// The stored result is an index into findings, so the order of that list is part of the data
// format: 0 and 1 are the suppressed eyes, 2 is normal, 3 to 6 are the deviations. Insert nothing
// in between.
void conclusions::worth(const SqlRow& result, ResultBlock& block, Report& report) {
    const QStringList findings = {u"左眼被抑制，建议左眼脱抑制训练。"_s,
                                  u"右眼被抑制，建议右眼脱抑制训练。"_s,
                                  u"您的双眼同时视功能正常。"_s,
                                  u"您的双眼可能存在复视、内斜视等情况。"_s,
                                  u"您的双眼可能存在复视、外斜视等情况。"_s,
                                  u"您的双眼可能存在复视、右上斜等情况。"_s,
                                  u"您的双眼可能存在复视、左上斜等情况。"_s + report.wording.afterLeftHyper};
    block.left = result[u"result"].to<quint32>();
    block.leftrelaxvalue = u"4点"_s;
    // value() gives an empty string for an index outside the list, where operator[] would be
    // invalid. The empty text then leads to the log entry.
    block.suggestion = findings.value(block.left);
    if (block.suggestion.isEmpty())
        Logger::Log_Yellow(format(u"DEBUG Unexpected result value: {0}", block.left));
    if (block.left <= 1) report.advice += block.left == 0 ? u"左眼脱抑制"_s : u"右眼脱抑制"_s;
}

// Horizontal and vertical position are judged separately. The horizontal sentence is assigned and
// the vertical one appended, so this order must stay. Only a horizontal deviation adds a training.
void conclusions::eyePosition(const SqlRow& result, ResultBlock& block, Report& report) {
    showValues(block, result, u"horizontal", u"vertical");
    block.leftrelaxvalue = u"-6△~+3△"_s;
    block.rightrelaxvalue = block.leftcpmvalue = block.rightcpmvalue = u"-1△~+1△"_s;

    double horizontal = ParseFirstValue(block.leftpostime).value_or(0);
    if (turnsOutwards(horizontal)) {
        block.suggestion = u"外斜视可能，建议集合训练。"_s;
        report.advice += u"集合"_s;
    } else if (turnsInwards(horizontal)) {
        block.suggestion = u"内斜视可能，建议散开训练。"_s;
        report.advice += u"散开"_s;
    } else if (horizontal != notMeasured) {
        block.suggestion = u"您的水平眼位正常。"_s;
    }
    auto vertical = ParseFirstValue(block.rightnegtime);
    // An optional without a value also differs from notMeasured, so a vertical text without a
    // number reaches the second sentence; testing vertical first keeps it from being dereferenced.
    if (vertical != notMeasured)
        block.suggestion +=
            vertical && normalUpwards.has(*vertical) ? u"您的垂直眼位正常。\n"_s : u"垂直斜视可能。\n"_s;
}

void conclusions::fusion(const SqlRow& result, ResultBlock& block, Report& report) {
    block.left = result[u"sort"].to<quint32>();
    // Three points are shown only if the operator measures them and the row has sort 2. Otherwise
    // the break point stands alone, and the normal ranges switch with it.
    bool hasThree = report.hasThreePoints && block.left == 2;
    auto point = [&](QStringView column) {
        quint32 prism = fusionPoint(result[column]);
        return prism == notMeasured ? u"-"_s : QString::number(prism);
    };
    // Blur 13, break 21 and a recovery that was not measured give 13/21/-, or just 21 without
    // three points.
    auto points = [&](QStringView blur, QStringView breaks, QStringView recovery) {
        return hasThree ? format(u"{0}/{1}/{2}", point(blur), point(breaks), point(recovery)) : point(breaks);
    };
    block.leftpostime = points(u"sepblur", u"sepbreak", u"seprecovery");
    block.rightnegtime = points(u"cvgblur", u"cvgbreak", u"cvgrecovery");
    block.leftrelaxvalue = hasThree ? report.wording.divergenceRanges : u"≥21±4△"_s;
    block.rightrelaxvalue = hasThree ? u"17±5/21±6/11±7"_s : u"≥21±6△"_s;

    // The conclusion rests on the two break points alone; blur and recovery are only shown.
    quint32 divide = fusionPoint(result[u"sepbreak"]), converge = fusionPoint(result[u"cvgbreak"]);
    auto advise = [&](QStringView finding, const QString& training) {
        block.suggestion = format(u"{0}，建议{1}训练。", finding, training);
        report.advice += training;
    };
    // The combined case has to come first, or the test for divergence alone would catch it and the
    // convergence problem would go unmentioned.
    if (divergesPoorly(divide) && convergesPoorly(converge))
        advise(u"您的双眼散开和集合功能异常，长时间用眼容易出现重影、模糊、视疲劳、头痛等",
               u"融合（调节）"_s);
    else if (divergesPoorly(divide))
        advise(u"您的双眼散开功能异常，长时间看远容易出现重影、模糊、视疲劳、头痛等", u"融合（散开）"_s);
    else if (convergesPoorly(converge))
        advise(u"您的双眼集合功能异常，阅读和近距离工作稍久时，容易出现视物模糊、视疲劳、头痛等",
               u"融合（集合）"_s);
    else if (divide == notMeasured && converge == notMeasured)
        block.suggestion = u"为确保检查数据真实可靠，建议重新检查本项。"_s;
    else
        block.suggestion = u"您的双眼融合范围正常。"_s;
}

void conclusions::stereo(const SqlRow& result, ResultBlock& block, Report& report) {
    block.left = result[u"result"].to<quint32>();
    block.leftrelaxvalue = u"≤60\""_s;
    // Neither value is a measurement, so the block keeps its normal range but gets no conclusion.
    if (block.left == 0 || block.left == notMeasured) return;
    // Seconds of arc: a smaller number means finer stereopsis, so normal lies at or below the
    // limit.
    if (block.left <= coarsestStereopsis) {
        block.suggestion = u"您的双眼立体视功能正常。\n"_s;
        return;
    }
    block.suggestion =
        u"您的双眼立体视功能异常，可能对周围物体远近、距离、三维空间感知能力下降，建议立体视功能训练。"_s;
    adviseStereo(report);
}

void conclusions::vergenceFacility(const SqlRow& result, ResultBlock& block, Report& report) {
    QString divideTime = result[u"divide"].text(), convergeTime = result[u"converge"].text();
    if (report.wording.needsNumbers && !(decimal(divideTime) && decimal(convergeTime))) return;
    const SqlValue& cycles = result[u"result"];
    // An empty count becomes notMeasured rather than 0, which would look like a very slow result.
    block.left = hasValue(cycles.text()) ? cycles.to<quint32>() : notMeasured;
    bool isSlow = block.left < facilityOfVergence.leastCycles;
    block.leftpostime =
        format(u"{0}{1} / BI:{2}s  BO:{3}s", block.left, isSlow ? "cpm↓" : "cpm", divideTime, convergeTime);
    block.leftrelaxvalue = u"≥13cpm/≤2.3s"_s;

    double divide = decimal(divideTime).value_or(0), converge = decimal(convergeTime).value_or(0);
    // Two zeros mean that no time was taken for either side, so both stimuli are named although 0
    // exceeds no limit. A text that is no number counts as 0 here.
    bool neverFused = divide == 0 && converge == 0;
    QStringList stimuli;
    if (divide > facilityOfVergence.longestTime || neverFused) stimuli += u"散开"_s;
    if (converge > facilityOfVergence.longestTime || neverFused) stimuli += u"集合"_s;
    if (!isSlow && block.left != notMeasured)
        block.suggestion = u"您的聚散灵敏度正常。\n"_s;
    else if (isSlow && !stimuli.isEmpty())
        block.suggestion =
            format(u"您的聚散灵敏度异常，眼睛对{0}刺激的反应速度和精确度下降。\n", stimuli.join(u'、'));
    block.suggestion += u"注解：BI反应时间长，代表散开困难；BO反应时间长，代表集合困难。\n"_s;
}

void conclusions::titmus(const SqlRow& result, ResultBlock& block, Report& report) {
    showValues(block, result, u"flyresult", u"animalresult", u"squareresult");
    block.leftrelaxvalue = u"7200\"(+)"_s;
    block.rightrelaxvalue = u"100\""_s;
    block.bothrelaxvalue = u"≤60\""_s;

    // Empty text, a dash and notMeasured don't fail; other text without a number does. The lower
    // bound separates the callers: 0 seconds passes for the squares, whose bound is 0, but fails
    // for the animals, whose bound is 1.
    auto fails = [](const QString& text, int least, int most) {
        auto seconds = arcSeconds(text);
        if (text.isEmpty() || text == u"-" || seconds == notMeasured) return false;
        return !seconds || *seconds < least || *seconds > most;
    };
    int square = arcSeconds(block.bothpostime).value_or(0);
    // The fly has only two outcomes, so its text is compared directly, and just the negative one
    // fails.
    if (!fails(block.bothpostime, 0, coarsestStereopsis) && !fails(block.rightnegtime, 1, coarsestAnimals) &&
        block.leftpostime != u"7200\"(-)") {
        if (square != notMeasured) block.suggestion = u"您的立体视功能正常。"_s;
        return;
    }
    // Training depends on the squares alone. If they keep within the limit but the fly is
    // negative, the finding is abnormal, yet the sentence ends without advice and report.advice
    // stays unchanged.
    bool trains = square > coarsestStereopsis && square != notMeasured;
    block.suggestion = u"您的立体视功能异常，可能对周围物体远近、距离、三维空间感知能力下降"_s +
                       (trains ? u"，建议进行立体视功能训练。"_s : u"。"_s);
    if (trains) adviseStereo(report);
}

// Shows the value and its reference only; no conclusion is drawn and no training advised.
void conclusions::randomDots(const SqlRow& result, ResultBlock& block, Report&) {
    block.left = result[u"result"].to<quint32>();
    block.leftrelaxvalue = u"60\""_s;
}
