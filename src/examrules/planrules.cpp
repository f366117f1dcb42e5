/*
 * Turns the results of single checks into trainings. Each function in plans reads the columns of
 * one result, decides by fixed limits or tables, and has its items built by small helpers, which
 * also work out the item's code. The rules keep no state, but the order of items matters: of two
 * with the same code the later one counts, so relative() and plans::facility() add the results of
 * the single eyes last. GetNextSort() then gives an item its place in the plan.
 */
#include "examrules/planrules.h"

#include <cmath>

#include "examrules/values.h"

namespace {

// The values matter: they are added to base codes, used in array indexes and compared with stored
// results, so the order must stay.
enum Eye { Left, Right, Both };
enum Sign { Plus, Minus };

constexpr quint32 DEFAULT_TRAIN_DURATION = 240, SHORT_TRAIN_DURATION = 120, SMALL_PIC_SIZE = 2;
constexpr double LENS_STEP = 0.5, MAX_LENS_VALUE = 2.5, MAX_MINUS_LENS_VALUE = 8.5;

quint32 number(const SqlRow& result, QStringView column) { return result[column].to<quint32>(); }

// Codes 211 to 214
PlannedItem reading(Eye eye, Sign sign, quint32 lens, quint32 picture, quint32 seconds) {
    // Right and Minus give 2 * 1 + 1 = 3, so code 214 and righteyenegative. `lenses` must keep
    // this order, and Both must not come in here, as it would index past the end.
    quint32 variant = 2 * eye + sign;
    PlannedItem item(211 + variant, seconds);
    item.eyeNMT = variant;
    item.picsize = picture;
    Int32* lenses[] = {&item.lefteyepositive, &item.lefteyenegative, &item.righteyepositive,
                       &item.righteyenegative};
    *lenses[variant] = lens;
    return item;
}

// Codes 11 to 13
PlannedItem accommodation(Eye eye, quint32 lens, quint32 picture) {
    PlannedItem item(11 + eye, 180);
    item.eyeNMT = eye;
    item.picsize = item.negpicsize = picture;
    if (eye != Right) item.lefteyepositive = item.lefteyenegative = lens;
    if (eye != Left) item.righteyepositive = item.righteyenegative = lens;
    return item;
}

// A training of ten minutes, with the pictures placed for the position of this patient's eyes.
PlannedItem binocular(quint32 code, const PlanFacts& patient) {
    PlannedItem item(code, 600);
    item.levelpos = patient.levelpos;
    item.verticalpos = patient.verticalpos;
    return item;
}

enum Vergence { Divergence, Convergence, Either };

// Codes 31 to 33
PlannedItem fusionItem(Vergence vergence, quint32 divide, quint32 converge, const PlanFacts& patient) {
    PlannedItem item = binocular(31 + vergence, patient);
    item.fusiontype = vergence;
    item.speed = 8;
    item.fusiondivide = divide;
    item.fusionconverge = converge;
    return item;
}

PlannedItems stereoItem(int seconds) {
    if (seconds <= coarsestStereopsis || seconds == notMeasured) return {};
    PlannedItem item(41, 600);
    // Beyond the first test, 140 becomes 200 and 80 becomes 100; other values stay as they are, up
    // to 800.
    item.stere = seconds == 140 ? 200 : seconds == 80 ? 100 : std::min(seconds, 800);
    return {item};
}

// Relative accommodation

// Reading through the next lens at or above the power that was reached. A patient who reached more than 1.5 D
// with small pictures reads smaller ones, for half the time.
PlannedItem readingAfter(Eye eye, Sign sign, double power, quint32 picture) {
    bool isHard = picture <= SMALL_PIC_SIZE && power > 1.5;
    // With Plus, 1.75 D and picture 2: 1.75 / 0.5 = 3.5, rounded up to 4, so lens 3, which has 2.0
    // D, with picture 1 for 120 seconds. With Plus, 3 D is cut to 2.5 D and ends at lens 4. A
    // power of 0 would give -1, which max() lifts to 0 before the conversion to an unsigned
    // number.
    double steps =
        std::ceil(std::min(power, sign == Plus ? MAX_LENS_VALUE : MAX_MINUS_LENS_VALUE) / LENS_STEP);
    return reading(eye, sign, static_cast<quint32>(std::max(steps - 1, 0.0)),
                   isHard && picture > 0 ? picture - 1 : picture,
                   isHard ? SHORT_TRAIN_DURATION : DEFAULT_TRAIN_DURATION);
}

PlannedItems relative(const SqlRow& result, Sign sign) {
    // An eye's own result comes after that of both eyes, so that its item replaces the other one.
    static constexpr struct {
        Eye eye;
        QStringView power, picture;
    } measurements[] = {{Left, u"result", u"picsize"},
                        {Right, u"result", u"picsize"},
                        {Left, u"left", u"leftpicsize"},
                        {Right, u"right", u"rightpicsize"}};
    PlannedItems items;
    for (auto [eye, column, picture] : measurements) {
        QString text = result[column].text();
        // Results for Minus are expected to be negative and are turned round here, so that
        // readingAfter() gets an amount. A result of the opposite sign gives nothing; a text that
        // isn't a number counts as 0 and gives the weakest lens.
        double power = decimal(text).value_or(0) * (sign == Plus ? 1 : -1);
        if (!text.isEmpty() && power >= 0) items += readingAfter(eye, sign, power, number(result, picture));
    }
    return items;
}

// Accommodative facility

// Reading through the plus and the minus lens (R), accommodation (A) or both, with this lens and picture.
struct Cell {
    int trainings;
    quint32 lens, picture;
};
// These are bits, so that a single & tells whether a training belongs to a cell.
constexpr int R = 1, A = 2, RA = R | A;

// Rows: the picture size of the check, from 1 to 5 and more. Columns: its cycles a minute.
// clang-format off
constexpr Cell oneEye[5][4] = {
    // to 4      5 to 7      8 to 11     from 12
    {{A,  1, 1}, {A,  2, 1}, {A,  3, 1}, {A,  4, 1}},
    {{RA, 2, 3}, {A,  3, 3}, {A,  3, 2}, {A,  4, 2}},
    {{RA, 2, 4}, {RA, 3, 4}, {RA, 3, 3}, {RA, 4, 3}},
    {{R,  1, 4}, {R,  2, 4}, {R,  3, 4}, {RA, 4, 4}},
    {{R,  0, 4}, {R,  0, 4}, {R,  0, 4}, {R,  0, 4}},
};
constexpr Cell bothEyes[5][3] = {
    // to 4      5 to 7      from 8
    {{A,  1, 1}, {A,  2, 1}, {A,  4, 1}},
    {{RA, 2, 3}, {A,  3, 2}, {A,  4, 2}},
    {{RA, 2, 4}, {RA, 3, 4}, {RA, 4, 3}},
    {{R,  1, 4}, {R,  3, 4}, {RA, 4, 4}},
    {{R,  0, 4}, {R,  0, 4}, {R,  0, 4}},
};
// clang-format on

PlannedItems HandleAdjustmentTraining(Eye eye, quint32 cycles, quint32 picture) {
    // Picture 0 has to leave here, since 0 - 1 would wrap round to a huge row.
    if (cycles == notMeasured || picture == 0) return {};
    quint32 row = std::min(picture, 5u) - 1;
    // The comparisons add up to the column: 9 cycles give 1 + 1 = 2, and 13 cycles of a single eye
    // give 3. The left eye with 6 cycles and picture 3 lands on {RA, 3, 4}, so it gets codes 211,
    // 212 and 11 with lens 3 and picture 4.
    int column = (cycles >= 5) + (cycles >= 8);
    const Cell& cell = eye == Both ? bothEyes[row][column] : oneEye[row][column + (cycles >= 12)];

    PlannedItems items;
    for (Eye reader : {Right, Left})
        for (Sign sign : {Plus, Minus})
            if (cell.trainings & R && (eye == reader || eye == Both))
                items += reading(reader, sign, cell.lens, cell.picture, DEFAULT_TRAIN_DURATION);
    if (cell.trainings & A) items += accommodation(eye, cell.lens, cell.picture);
    // Set here for the readings too, because reading() also serves rules that leave this field
    // alone.
    for (PlannedItem& item : items) item.tj_responsetime = 4;
    return items;
}

}  // namespace

PlannedItems plans::nra(const SqlRow& result, const PlanFacts&) { return relative(result, Plus); }

PlannedItems plans::pra(const SqlRow& result, const PlanFacts&) { return relative(result, Minus); }

PlannedItems plans::facility(const SqlRow& result, const PlanFacts&) {
    quint32 left = number(result, u"leftpicsize"), right = number(result, u"rightpicsize");
    PlannedItems items;
    // Picture sizes more than 2 apart, such as 1 and 4, drop the result of both eyes. The smaller
    // is taken from the larger because the numbers are unsigned and 1 - 4 would wrap.
    if (std::max(left, right) - std::min(left, right) <= 2)
        items = HandleAdjustmentTraining(Both, number(result, u"eyes"), number(result, u"eyepicsize"));
    return items + HandleAdjustmentTraining(Left, number(result, u"left"), left) +
           HandleAdjustmentTraining(Right, number(result, u"right"), right);
}

PlannedItems plans::amplitude(const SqlRow& result, const PlanFacts& patient) {
    // The result of both eyes is listed once for each eye, as reading() plans one eye at a time.
    static constexpr std::pair<QStringView, Eye> measurements[] = {
        {u"left", Left}, {u"right", Right}, {u"eyes", Left}, {u"eyes", Right}};
    PlannedItems items;
    for (auto [column, eye] : measurements) {
        auto dioptres = ExtractNumber(result[column].text());
        if (!dioptres || *dioptres >= leastAmplitude(patient.age)) continue;
        for (Sign sign : {Plus, Minus})
            items += reading(eye, sign, 0, eye == Left ? patient.leftpicsize : patient.rightpicsize, 300);
    }
    return items;
}

PlannedItems plans::worth(const SqlRow& result, const PlanFacts& patient) {
    quint32 suppressed = number(result, u"result");
    // The result is used as an Eye: 0 leads to code 21, 1 to code 22, and other values to nothing.
    if (suppressed != Left && suppressed != Right) return {};
    PlannedItem item = binocular(21 + suppressed, patient);
    item.eyeNMT = suppressed;
    return {item};
}

PlannedItems plans::eyePosition(const SqlRow& result, const PlanFacts& patient) {
    double deviation = ParseFirstValue(result[u"horizontal"].text()).value_or(notMeasured);
    if (turnsOutwards(deviation)) return {fusionItem(Convergence, 0, 25, patient)};
    if (turnsInwards(deviation)) return {fusionItem(Divergence, 18, 0, patient)};
    return {};
}

PlannedItems plans::fusion(const SqlRow& result, const PlanFacts& patient) {
    quint32 divide = fusionPoint(result[u"sepbreak"]), converge = fusionPoint(result[u"cvgbreak"]);
    if (!divergesPoorly(divide) && !convergesPoorly(converge)) return {};
    // The goal lies 2 above the point that was reached, so 10 becomes 12. The special value for
    // "not measured" must not be shifted, or it would pass for a measurement.
    auto goal = [](quint32 reached) { return reached == notMeasured ? reached : reached + 2; };
    // At least one of the two is poor at this point. So if convergence isn't, divergence must be;
    // if both are, the item trains either.
    Vergence vergence = !convergesPoorly(converge) ? Divergence
                        : divergesPoorly(divide)   ? Either
                                                   : Convergence;
    return {fusionItem(vergence, goal(divide), goal(converge), patient)};
}

PlannedItems plans::stereo(const SqlRow& result, const PlanFacts&) {
    return stereoItem(result[u"result"].to<int>());
}

PlannedItems plans::titmus(const SqlRow& result, const PlanFacts&) {
    return stereoItem(arcSeconds(result[u"squareresult"].text()).value_or(0));
}

quint32 GetNextSort(quint32 traintype, const PlanFacts& patient) {
    // The item of one eye has the other place when the right eye comes first.
    static constexpr struct {
        quint32 code, place, otherPlace = 0;
    } places[] = {{211, 1, 2}, {213, 2, 1}, {212, 3, 4}, {214, 4, 3}, {11, 11, 12}, {12, 12, 11}, {13, 13},
                  {111, 21},   {112, 22},   {113, 23},   {121, 31},   {131, 32},    {141, 33},    {21, 41},
                  {22, 42},    {23, 43},    {31, 51},    {32, 52},    {33, 53},     {41, 61}};
    // When the left eye is the better one, 213 moves to place 1 and 211 to place 2; equal acuities
    // keep the left eye first. An otherPlace of 0 marks a code with one fixed place.
    for (auto [code, place, otherPlace] : places)
        if (code == traintype)
            return otherPlace && patient.leftAcuity > patient.rightAcuity ? otherPlace : place;
    return 0;
}
