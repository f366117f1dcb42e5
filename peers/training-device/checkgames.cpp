// The checks of an examination, as a device runs them.

#include <algorithm>
#include <nlohmann/json.hpp>

#include "core/gamedata.h"
#include "core/gametool.h"
#include "core/records/json.h"
#include "device/messages/control.h"
#include "device/messages/examinations.h"
#include "device/messages/trainings.h"
#include "device/records/checkstates.h"
#include "device/subgamecheckdatamanager.h"
#include "patients/gametypes.h"
#include "training-device/game.h"

namespace {

using Json = nlohmann::ordered_json;

// This number in a numbered order skips the whole check. A check whose state has no IsSkip takes
// it as an ordinary answer.
constexpr int endingAnswer = 999;

// The values whose bits are set in a Sort, from bit 1 on; the first value when no bit is set.
QList<int> chosenBy(const QString& sort, const QList<int>& values) {
    // The result keeps the order of values, whatever the Sort is. A Sort that isn't a number reads
    // as 0, so it also gives the first value. The list of values must not be empty.
    QList<int> chosen;
    for (int i = 0; i < values.size(); ++i)
        if (BitUtil::GetBit(sort.toUInt(), i + 1)) chosen += values[i];
    return chosen.isEmpty() ? values.first(1) : chosen;
}

// The same for a Sort that is a list: "1,0,".
QList<int> listedIn(const QString& sort) {
    // Order and repeats are kept: "1,0," gives 1, then 0. A key that isn't a number counts as 0.
    // An empty list means part 2, which is both eyes together in the checks that use this.
    QList<int> listed;
    for (const QString& key : sort.split(u',', Qt::SkipEmptyParts)) listed += key.toInt();
    return listed.isEmpty() ? QList{2} : listed;
}

// Two decimals in any case, so 0.5 gives "0.50". A minus is shown, a plus is not.
QString dioptres(double power) { return QString::number(power, 'f', 2); }

// A check runs in parts: one for each eye, mode or level. A part ends by its answers, which give its finding,
// or when its share of the time is over. Then the made-up finding stays.
template <class State, class Param = SubGameBaseTrainingParam>
class Check : public GameOf<State, Param> {
public:
    // The order matters: part() reads m_parts, so the parts must be known before the first one
    // begins. The overrides of parts() also sign up for their own orders here, before a first part
    // is shown.
    void begin() override {
        this->hear(this, &Check::takeNumbered);
        if constexpr (canBeSkipped) this->state().IsSkip = this->param().IsSkip;
        m_parts = parts();
        beginPart(part());
    }

    void passSecond() override {
        const DeviceOptions& options = this->link->options;
        // The parts share checkSeconds evenly. With 60 seconds and three parts they are due at 20,
        // 40 and 60: 20 * 3 >= 1 * 60. The seconds count from the start of the check and not of
        // the part, so a part that ends early leaves its time to the next one. With hold, time
        // ends nothing.
        bool isDue = this->seconds * m_parts.size() >= (m_done + 1) * options.checkSeconds;
        if (isDue && !options.hold) endPart();
    }

    // Without an override the part ends with no finding of its own.
    void cannotSee() override { endPart(); }

    // The keys of m_found must be the names of the result's fields.
    void complete(SubGameCheckSaveBaseData& result) override { fromJson(result, m_found); }

protected:
    // Asked once, from begin(). The list must not be empty, and its values are what beginPart()
    // and part() work with.
    virtual QList<int> parts() { return {0}; }
    virtual void beginPart(int) {}
    virtual void choose(int /*answer*/) {}

    // Valid once begin() has filled m_parts, so parts() itself can't use it. It still names the
    // last part when the check is over.
    int part() const { return m_parts[m_done]; }
    // Tells whether the part was asked for, not whether it has been reached.
    bool hasPart(int part) const { return m_parts.contains(part); }

    // A field of the result.
    void find(const char* field, const Json& value) { m_found[field] = value; }
    // The JSON library doesn't know QString, so the text goes in as UTF-8.
    void find(const char* field, const QString& text) { m_found[field] = text.toStdString(); }

    void endPart() {
        // After the last part m_done stays where it is. Code that runs later, such as complete(),
        // can therefore still call part().
        if (m_done + 1 == m_parts.size()) {
            this->isOver = true;
            return;
        }
        // Goes up first, so that part() already gives the new part inside beginPart().
        ++m_done;
        beginPart(part());
    }
    void tellOtherInfo(const QString& text) {
        this->link->template tell<Model_cmd_resp_bt_sys_b_other_info>(text);
    }
    // Each turn is a number from 0 to 3.
    QList<int> quarterTurns(int count) {
        QList<int> turns;
        while (turns.size() < count) turns += this->pick(0, 3);
        return turns;
    }

private:
    // Settled when the template is compiled. Code that touches IsSkip is left out for states
    // without such a field, which would not compile otherwise.
    static constexpr bool canBeSkipped = requires(State state) { state.IsSkip; };

    // A skip ends the check at once, with the parts still to come. Other numbers go to choose(),
    // where each check gives them its own meaning.
    void takeNumbered(const REQ_cmd_req_bt_bcc_check& order) {
        if (!canBeSkipped || order.arg != endingAnswer) return choose(order.arg);
        find("isSkip", 1);
        this->isOver = true;
    }

    QList<int> m_parts;
    int m_done = 0;
    // A result says "not skipped" unless the ending answer comes.
    Json m_found = {{"isSkip", 0}};
};

// With one part for each eye, and a field of the result for each, in the order of their numbers.
template <class State, class Param>
class EyeByEye : public Check<State, Param> {
protected:
    // The place of a field in the list is the number of its eye, and this order differs from check
    // to check. The value for an eye that isn't examined has to suit the type of the fields: a
    // text or a number.
    EyeByEye(const QList<const char*>& fields, Json unmeasured)
        : m_fields(fields), m_unmeasured(std::move(unmeasured)) {}

    void begin() override {
        Check<State, Param>::begin();
        // The eyes left out must not keep a made-up finding. This needs the parts, so it comes
        // after the begin() of Check.
        for (int eye = 0; eye < m_fields.size(); ++eye)
            if (!this->hasPart(eye)) this->find(m_fields[eye], m_unmeasured);
    }
    void beginPart(int eye) override { this->tellOtherInfo(QString::number(eye)); }
    void endEye(const auto& finding) {
        // The finding is stored before endPart(), which moves part() on to the next eye. For a
        // number beyond the list value() gives null; then the finding is dropped, but the part
        // still ends.
        if (const char* field = m_fields.value(this->part())) this->find(field, finding);
        this->endPart();
    }

private:
    QList<const char*> m_fields;
    Json m_unmeasured;
};

struct Guide : Check<SubGameSysAdjustCheckData, SubGameAdjustPreCheckParam> {
    void next() override {
        // The lens changes its sign here and the picture size is capped at 10. The eighth right
        // answer ends the check, and |= keeps an end that was set before.
        state().set(std::min<int>(param().BothPicsize, 10), !state().CurPositive);
        isOver |= correct == 8;
    }
};

// Row by row to the smaller optotypes, until the patient gets a row wrong twice.
struct NearVision : EyeByEye<SubGameSysVisualCheckData, SubGameVisuakExaminationCheckParam> {
    NearVision() : EyeByEye({"RightEyeResult", "LeftEyeResult"}, "") {}

    QList<int> parts() override {
        hear(this, &NearVision::reset);
        // The bits stand for the left eye (1), then the right (0), but the right one is examined
        // first, hence the reversal. Both bits give 0, 1; no bit gives the left eye alone.
        QList<int> eyes = chosenBy(param().Sort, {1, 0});
        return {eyes.rbegin(), eyes.rend()};
    }
    void beginPart(int eye) override {
        EyeByEye::beginPart(eye);
        showRow(4);
    }
    void reset(const REQ_cmd_req_bt_check_reset&) { showRow(4); }

    // Steps count towards larger optotypes: 0 is 1.2 and 4, where an eye begins, is 0.5. Mistakes
    // count within a row, so they start again here.
    void showRow(int step) {
        state().set(step, step == 0 ? 0 : 1, quarterTurns(5));
        mistakes = 0;
    }
    void patientActs() override {
        // An answer every other second, and about one in ten is wrong.
        if (seconds % 2 == 0) hearAnswer(pick(0, 9) > 0);
    }
    void takeDirection(int direction) override {
        using enum E_SIGN_DIR;
        // In the order of the quarter turns 0 to 3, so that a turn from the row can serve as the
        // index.
        constexpr E_SIGN_DIR ways[] = {RIGHT, UP, LEFT, DOWN};
        hearAnswer(static_cast<E_SIGN_DIR>(direction) == ways[state().dirs[state().curAnswerE]]);
    }
    // A row takes four answers, the 1.2 row five, and a first mistake uses up one of them. An eye
    // without mistakes goes through steps 4, 3, 2 and 1 and gets 1.0, or goes on to step 0 and 1.2
    // if IsOpen12E is 1.
    void hearAnswer(bool isRight) {
        answer(isRight);
        int step = state().curIndex, finest = param().IsOpen12E == 1 ? 0 : 1;
        if (!isRight && ++mistakes == 2) return cannotSee();
        if (++state().curAnswerE < (step == 0 ? 5 : 4)) return;
        if (step == finest) return hasRead(step);
        showRow(step - 1);
    }
    // The row on show was not read, so the next larger one counts: failing at 0.6 (step 3) gives
    // 0.5. Failing at the first row gives 0.4, the last entry of the list, which is why rows must
    // not begin above step 4.
    void cannotSee() override { hasRead(state().curIndex + 1); }
    void hasRead(int step) {
        static const QStringList acuities = u"1.2 1.0 0.8 0.6 0.5 0.4"_s.split(u' ');
        endEye(acuities[step]);
    }

    // Both eyes see as well as the better one.
    void complete(SubGameCheckSaveBaseData& result) override {
        // First, so that the two eyes below hold the findings of this run. An eye that wasn't
        // examined has an empty text, which sorts before an acuity, so the other eye decides.
        EyeByEye::complete(result);
        auto& found = dynamic_cast<SubGameVisualCheckSaveData&>(result);
        found.BothEyeResult = std::max(found.LeftEyeResult, found.RightEyeResult);
    }
    int mistakes = 0;
};

// The lenses grow from 0.75 by quarters, as long as the optotypes are clear.
struct RelativeAccommodation : EyeByEye<SubGameNRAPRANewCheckData, SubGameNRAPRACheckParam> {
    RelativeAccommodation() : EyeByEye({"RightResult", "LeftResult", "BothResult"}, "") {}

    QList<int> parts() override {
        // No bit means both eyes together. chosenBy() alone would fall back to the left eye.
        return param().Sort.toUInt() ? chosenBy(param().Sort, {1, 0, 2}) : QList{2};
    }
    void beginPart(int eye) override {
        EyeByEye::beginPart(eye);
        state().set(0, quarterTurns(3));
    }
    // At curIndex 0 the lens is 0.75, so the last clear one is a quarter below the lens that
    // blurs. Blur at curIndex 7, a lens of 2.50, gives "2.25", or "-2.25" when the check is for
    // minus lenses. Blur at the very first lens gives 0.50.
    void choose(int isClear) override {
        if (isClear) return state().set(state().curIndex + 1, quarterTurns(3));
        double lastClear = 0.5 + 0.25 * state().curIndex;
        endEye(dioptres(type == GAME_TYPE_ENUM::NRA_CHECK ? lastClear : -lastClear));
    }
    void patientActs() override {
        if (seconds % 2 == 0) choose(state().curIndex < 7);
    }
};

// Plus is added while the level lines are the clearer ones.
struct AccommodativeResponse : Check<SubGameSysBCCCheckData> {
    // The values are the numbers of the answers, so their order must stay.
    enum Clearer { Upright, Level, Neither };

    void choose(int lines) override {
        // Level adds a quarter, Upright takes one away: three times Level and once Upright make
        // 0.50. Neither leaves the lens as it is and ends the check with it; another number
        // changes nothing.
        lens += 0.25 * ((lines == Level) - (lines == Upright));
        if (lines != Neither) return;
        find("bcc", dioptres(lens));
        isOver = true;
    }
    double lens = 0;
};

struct AccommodativeFacility : EyeByEye<SubGameSysAdjustCheckData, SubGameAdjustCheckParam> {
    // Here 0 is the left eye and 1 the right, the other way round than in NearVision.
    AccommodativeFacility() : EyeByEye({"LeftAdjustCPM", "RightAdjustCPM", "BothAdjustCPM"}, notMeasured) {}

    QList<int> parts() override { return listedIn(param().Sort); }
    void next() override { state().CurPositive = !state().CurPositive; }
    void choose(int) override { endEye(0); }  // one of the lenses can't be cleared
};

// With each right answer the minus lens grows.
struct Amplitude : EyeByEye<SubGameSysAMPCheckData, SubGameAMPCheckParam> {
    Amplitude() : EyeByEye({"leftEyeResult", "rightEyeResult", "DoubleEyeResult"}, "") {}

    QList<int> parts() override { return listedIn(param().Sort); }
    void beginPart(int eye) override {
        EyeByEye::beginPart(eye);
        // The lens is worked out from the number of right answers, so the next eye must not
        // inherit them.
        correct = 0;
    }
    void cannotSee() override { endEye(amplitude()); }
    // Ends the eye at the same lens as cannotSee(), but marks the finding as one of double images.
    void choose(int) override { endEye(QString(amplitude() + u"(重影)"_s)); }

    // Six right answers give 4 + 2.5 + 6 * 0.25 = "8.00", or "9.50" with the half steps of
    // MirrorSpan.
    QString amplitude() const {
        constexpr double first = 4, readingDistance = 2.5;
        return dioptres(first + readingDistance + correct * (param().MirrorSpan ? 0.5 : 0.25));
    }
};

// A patient who sees five lights is also asked where they lie.
struct FourDots : Check<SubGameSysSimultaneousCheckData> {
    void takeDirection(int direction) override {
        // The -1, an arrow to the right, stands for five lights. It is no finding yet but leads to
        // the second question, whose answers are the findings 3 to 6.
        static const QList<int> byCount = {2, -1, 0, 1}, byPlace = {3, 4, 5, 6};  // left, right, up, down
        // Other directions are ignored, since they would index outside the lists.
        if (direction < 1 || direction > 4) return;
        int found = (state().Step == 0 ? byCount : byPlace)[direction - 1];
        isOver = found >= 0;
        if (isOver)
            find("exam_tongshishi", found);
        else
            state().Step = 1;
    }
};

// Six positions of an upright line, then six of a level one. Two of the arrows move the line, and one of the
// others confirms. The patient sees the line on the point when the distance between the two is the phoria.
template <class State, class Param>
struct LineAndPoint : Check<State, Param> {
    // Positions and phorias are whole multiples of this, so the line can meet the point exactly
    // and the comparisons with == hold.
    static constexpr int step = 18;  // pixels, and a prism dioptre

    void beginPart(int) override {
        this->hear(this, &LineAndPoint::tellWhere);
        measure(range().first);
    }
    // The first position and the one after the last: 0 to 5 have the upright line, 6 to 11 the
    // level one.
    virtual std::pair<int, int> range() const { return {0, 6}; }
    virtual void takeMean(bool isVertical, int prism) = 0;

    // In prism dioptres, at near
    virtual int phoria(bool isVertical) const {
        static constexpr int ofPatients[][2] = {{-4, 0}, {-2, 0}, {-8, 0}, {4, 1}, {0, 0}};
        // Chosen by the patient's number, so a patient keeps the same phoria from one check to the
        // next. Number 7 gives the row {-8, 0}.
        return ofPatients[this->param().PeopleId % std::size(ofPatients)][isVertical];
    }
    // In pixels. For a phoria of -8 this is -144 in the first three positions and 144 in the next
    // three.
    int seen() const { return step * side() * phoria(count >= 6); }

    // The line changes its colour, and so its eye, after three positions.
    int side() const { return count / 3 % 2 ? -1 : 1; }

    void measure(int number) {
        count = number;
        // The mean is taken over six positions, so the sum begins anew with the upright and with
        // the level line.
        if (count % 6 == 0) sum = 0;
        // Starts 54 to 108 pixels from the middle, on the negative side for even positions and on
        // the positive one for odd.
        away = step * this->pick(3, 6) * (count % 2 ? 1 : -1);
        tell();
    }
    void tell() {
        this->link->template tell<Model_cmd_resp_bt_eye_pos>(count, count < 6 ? away : 0,
                                                             count < 6 ? 0 : away);
        static const char* const places[2][2] = {{"left of", "right of"}, {"below", "above"}};
        this->link->happened(format(u"says: the line is {0} the point",
                                    away == seen() ? "on" : places[count >= 6][away > seen()]));
    }
    void confirm() {
        // side() undoes the change of eye, so the positions add up instead of cancelling out. With
        // -8 all six add -144, and -864 / 6 / 18 is -8 again.
        sum += side() * away;
        // Before endPart(), because a takeMean() may store its value under the current part.
        if (count % 6 == 5) takeMean(count >= 6, qRound(sum / 6.0 / step));
        if (count + 1 >= range().second) return this->endPart();
        measure(count + 1);
    }
    void tellWhere(const REQ_cmd_req_bt_eye_pos_move&) { tell(); }

    void takeDirection(int direction) override {
        using enum E_SIGN_DIR;
        auto way = static_cast<E_SIGN_DIR>(direction);
        if (way == (count < 6 ? UP : LEFT)) return confirm();
        // Right and up are positive. The arrow that neither moves nor confirms adds 0, and the
        // position is just told again.
        away += step * (count < 6 ? (way == RIGHT) - (way == LEFT) : (way == UP) - (way == DOWN));
        tell();
    }
    // One step a turn: from 108 to a phoria seen at -36 it takes eight steps, and the next turn
    // confirms.
    void patientActs() override {
        if (away == seen()) return confirm();
        away += away < seen() ? step : -step;
        tell();
    }

    int count = 0, away = 0, sum = 0;
};

// Through a lens of one dioptre the eye position changes by the ratio.
struct ConvergenceRatio : LineAndPoint<SubGameSysACACheckData, SubGameACACheckParam> {
    static constexpr int ratio = 4;

    // The phoria seen through the lens. One of -4 without it becomes 0.
    int phoria(bool) const override { return LineAndPoint::phoria(false) + ratio; }
    void beginPart(int part) override {
        // Findings for a check that ends by time before its six positions are done; takeMean()
        // replaces them.
        find("leftpostime", QString::number(phoria(false)));
        find("leftnegtime", QString::number(ratio));
        LineAndPoint::beginPart(part);
    }
    void takeMean(bool, int prism) override {
        find("leftpostime", QString::number(prism));
        // Horizontal is the phoria without the lens. With -4 there and 0 measured here, the ratio
        // is 4.
        find("leftnegtime", QString::number(prism - param().Horizontal.toDouble()));
    }
};

struct EyePosition : LineAndPoint<SubGameSysEyePosCheckData, SubGameEyePosCheckParam> {
    QList<int> parts() override {
        hear(this, &EyePosition::takeDirections);
        hear(this, &EyePosition::takeSure);
        for (bool isVertical : {false, true})
            for (bool isFar : {false, true}) found[isVertical][isFar] = phoriaAt(isFar, isVertical);
        // Part 0 is near and 1 is far: 2 asks for both, 0 for near, and another value for far.
        return param().BothPicsize == 2 ? QList{0, 1} : QList<int>{param().BothPicsize != 0};
    }
    void beginPart(int isFar) override {
        state().IsFar = isFar;
        LineAndPoint::beginPart(isFar);
    }
    std::pair<int, int> range() const override {
        QList<int> firsts = chosenBy(param().Sort, {0, 6});
        return {firsts.first(), firsts.last() + 6};
    }
    // The new choice is written into the parameter because range() reads it there, also later when
    // complete() decides which directions to report. The part starts over with the first position
    // of the new range.
    void takeDirections(const REQ_cmd_req_bt_botheye_check& order) {
        param().Sort = order.arg;
        measure(range().first);
    }
    int phoriaAt(bool isFar, bool isVertical) const {
        // Far away the horizontal phoria is half of that at near, so -8 becomes -4. The vertical
        // one stays.
        return LineAndPoint::phoria(isVertical) / (isFar && !isVertical ? 2 : 1);
    }
    int phoria(bool isVertical) const override { return phoriaAt(part(), isVertical); }
    void takeSure(const REQ_cmd_req_bt_eye_pos_sure&) { confirm(); }
    void takeMean(bool isVertical, int prism) override { found[isVertical][part()] = prism; }

    // Each direction as "near" or "near,far".
    void complete(SubGameCheckSaveBaseData& result) override {
        for (bool isVertical : {false, true}) {
            bool isChosen = isVertical ? range().second > 6 : range().first < 6;
            QStringList values;
            // A check of the far distance alone still has a near value in front, as not measured,
            // so that the second place means far.
            for (int isFar = 0; isFar <= hasPart(1); ++isFar)
                values +=
                    QString::number(isChosen && hasPart(isFar) ? found[isVertical][isFar] : notMeasured);
            find(isVertical ? "verticalpos" : "levelpos", values.join(u','));
        }
        // Last, because this is what carries the fields found above over to the result.
        LineAndPoint::complete(result);
    }
    // By direction, then by distance: [isVertical][isFar].
    int found[2][2] = {};
};

// The pictures diverge until their points are marked, and after a rest they converge. Random dots go a step
// further with each right answer.
class NearFusion : public Check<SubGameSysBlendCheckData, SubGameBlendCheckParam> {
    enum Mode { Prisms, RandomDots };
    using Order = BlendState::Value;
    using enum BlendState::Value;
    enum Step { Blur = 1, Break, Recovery };
    // The rate is about 0.77 prism dioptres a second, so a point at 12 is reached after 16 seconds
    // of movement.
    static constexpr float pixels = 18, rate = 0.8f * 17.419355f / pixels;  // for a prism dioptre; a second

    QList<int> parts() override {
        hear(this, &NearFusion::change);
        hear(this, &NearFusion::tellMarkers);
        return chosenBy(param().Sort, {Prisms, RandomDots});
    }
    void beginPart(int mode) override {
        state().model = mode;
        // In mode 7 a phase looks for blur, break and recovery, otherwise just for the break. It
        // must be set before startOver(), which picks the first step by it.
        state().CheckMode = param().mode == 7 ? 7 : 2;
        startOver();
        link->tell<Model_cmd_resp_bt_sys_blend_init_param>(mode, 0, 0);
    }

    void change(const REQ_cmd_req_bt_blend_state_change& order) {
        // mark() sends its own confirmation, after the step has changed, so this must not go on to
        // the one below.
        if (order.State == Mark) return mark(Mark);
        if (order.State == Reset) startOver();
        if (order.State == Begin) m_hasBegun = m_moves = true;
        confirm(order.State);
    }
    void choose(int resumes) override {
        if (!m_hasBegun) return;
        m_moves = resumes;
        confirm(resumes ? Resumed : Paused);
    }
    void tellMarkers(const REQ_cmd_req_bt_request_training_param&) {
        // The two pictures move apart by equal amounts, and the sign tells the phases apart: 2
        // prism dioptres put red at -36 while diverging and at 36 while converging.
        float red = pixels * m_prism * (state().curstate ? 1 : -1);
        SubGameSysARequestBlendData markers;
        markers.SubGameSysARequestBaseData::set(type);
        markers.set(red, -red);
        link->tell<Model_cmd_resp_bt_response_training_param>(type, QString::fromUtf8(toJsonText(markers)));
    }

    void passSecond() override {
        ++m_waited;
        if (m_moves) {
            // After the break the pictures go on for two more seconds while RecoveryResumeTime
            // runs down to 0. From the third second on they come back, but not past 0.
            bool returns = state().CurCheckStep == Recovery && state().RecoveryResumeTime <= 0;
            if (state().CurCheckStep == Recovery && !returns) state().RecoveryResumeTime -= 1;
            m_prism = std::max(0.f, m_prism + (returns ? -rate : rate));
        }
        // Last, since it may end the part, which puts the prism and the waiting time back to zero.
        Check::passSecond();
    }

    void patientActs() override {
        if (part() == RandomDots) {
            if (seconds % 2 == 0) seeDots(state().speed < 12);
        } else if (!m_hasBegun && m_waited > (state().curstate ? 10 : 2)) {
            // The patient lets the first phase begin after more than 2 seconds and the second
            // after more than 10, which is the rest between them.
            m_hasBegun = m_moves = true;
            confirm(Begin);
        } else if (m_moves) {
            constexpr float points[2][3] = {{12, 20, 11}, {16, 20, 10}};
            float point = points[state().curstate][state().CurCheckStep - 1];
            // Recovery is met on the way back, so its point is reached from above and the others
            // from below.
            if (state().CurCheckStep == Recovery ? m_prism <= point : m_prism >= point) mark(MarkedByPatient);
        }
    }
    void takeDirection(int direction) override {
        if (part() == RandomDots) seeDots(direction == state().CurESignDir);
    }

    void complete(SubGameCheckSaveBaseData& result) override {
        Check::complete(result);
        auto& found = dynamic_cast<SubGameBlendCheckSaveData&>(result);
        // Blur and recovery are looked for only with prisms in mode 7. In other checks their
        // made-up values must go.
        if (state().CheckMode != 7 || !hasPart(Prisms))
            found.exam_rh_divide_MH = found.exam_rh_divide_HF = found.exam_rh_fucou_MH =
                found.exam_rh_fucou_HF = notMeasured;
        for (auto [into, point] : {std::pair{&found.exam_rh_divide_MH, state().BlurPointFenkai},
                                   {&found.exam_rh_divide_FL, state().BreakPointFenkai},
                                   {&found.exam_rh_divide_HF, state().RecoveryPointFenkai},
                                   {&found.exam_rh_fucou_MH, state().BlurPointFucou},
                                   {&found.exam_rh_fucou_FL, state().BreakPointFucou},
                                   {&found.exam_rh_fucou_HF, state().RecoveryPointFucou}})
            if (point != notMeasured) *into = qRound(point);
    }

    // A reference into the state, to read or to write. Steps count from 1, so one is taken off for
    // the index.
    float& point(bool converges, int step) {
        SubGameSysBlendCheckData& now = state();
        float* points[2][3] = {{&now.BlurPointFenkai, &now.BreakPointFenkai, &now.RecoveryPointFenkai},
                               {&now.BlurPointFucou, &now.BreakPointFucou, &now.RecoveryPointFucou}};
        return *points[converges][step - 1];
    }
    void startOver() {
        for (int step : {Blur, Break, Recovery}) point(false, step) = point(true, step) = notMeasured;
        beginPhase(false);
    }
    void beginPhase(bool converges) {
        state().curstate = converges;
        state().speed = 0;
        m_prism = 0;
        m_waited = 0;
        m_hasBegun = m_moves = false;
        // Needs curstate, CheckMode and the part to be set already. Random dots have no blur or
        // recovery, so they start at the break in mode 7 too.
        lookFor(state().CheckMode == 7 && part() == Prisms ? Blur : Break);
    }
    void endPhase() {
        if (state().curstate) return endPart();
        beginPhase(true);
    }
    void lookFor(int step) {
        state().CurCheckStep = step;
        state().RecoveryResumeTime = 2;
        tellOtherInfo(format(u"{0}:{1}", state().curstate, step));
    }

    void mark(Order by) {
        if (!m_hasBegun) return;
        int step = state().CurCheckStep;
        // The prism is stored first, because the end of a phase sets it back to 0.
        point(state().curstate, step) = m_prism;
        if (state().CheckMode == 7 && step < Recovery)
            lookFor(step + 1);
        else
            endPhase();
        // Sent last, so it goes with the step or phase that begins now. After the final mark
        // confirm() sends nothing, as the check is over.
        confirm(by);
    }
    // Here speed counts the right answers of the phase. A wrong one ends it, and so does the 25th
    // right one: 12 right answers give a break at 18, and 25 give 37.5.
    void seeDots(bool isRight) {
        answer(isRight);
        if (isRight && ++state().speed < 25) return;
        point(state().curstate, Break) = 1.5f * state().speed;
        endPhase();
    }

    // The state goes first: the tablet reads a confirmation by the state that it knows.
    void confirm(int order) {
        if (isOver) return;
        tellState();
        link->tell<Model_cmd_resp_bt_blend_confirm>(order, state().curstate, part(), m_prism);
    }

    float m_prism = 0;
    int m_waited = 0;  // seconds since the phase could begin
    bool m_hasBegun = false, m_moves = false;
};

// The disparity shrinks with each right answer.
struct RandomDotStereo : Check<SubGameSysStereoCheckData, SubGameStereoCheckParam> {
    void beginPart(int) override {
        hear(this, &RandomDotStereo::end);
        // With both bits set, or none, the first value counts: true.
        state().mIsStet = chosenBy(param().Sort, {true, false}).first();
    }
    void next() override {
        static const QList<int> arcSeconds = {1400, 1200, 800, 400, 200, 100, 60, 40};  // the first: none
        int seen = std::min<int>(correct, arcSeconds.size() - 1);
        // Before the first answer nothing is stored, so a check without answers keeps its made-up
        // finding.
        if (correct + wrong > 0) find("Stere", arcSeconds[seen]);
        // The next disparity to show. After three right answers 400 is found and 200 / 40 = 5
        // comes next. Past the end of the list value() gives 0, but then the check is over.
        state().Offset = static_cast<float>(arcSeconds.value(seen + 1)) / 40;
        isOver |= seen == arcSeconds.size() - 1 || wrong == 3;
    }
    void choose(int shape) override { answer(shape == state().CurESignDir); }
    void end(const REQ_cmd_req_bt_stereo_ckeck_end&) { isOver = true; }
};

struct VergenceFacility : Check<SubGameSysSensitivityCheckData, SubGameSensitivityCheckParam> {
    QList<int> parts() override { return chosenBy(param().Sort, {false, true}); }
    void beginPart(int isPlain) override { state().IsGragy = isPlain; }
    // Changes with the number of right answers, so a wrong answer leaves the same state to be
    // tried again.
    void next() override { state().IsSeparateState = correct % 2 == 0; }
};

// The fly takes one answer, the animals three, the rings nine. A wrong one ends the level.
struct Titmus : Check<SubGameSysTitmusCheckData, SubGameTitmusCheckParam> {
    static constexpr const char* fields[] = {"Result1", "Result2", "Result3"};

    void begin() override {
        Check::begin();
        // After the begin() of Check, since hasPart() needs the list of parts.
        for (int level : {1, 2, 3})
            if (!hasPart(level)) find(fields[level - 1], u"-"_s);
    }
    QList<int> parts() override {
        // No bit means the three levels, where chosenBy() alone would give the first.
        return param().Sort.toUInt() ? chosenBy(param().Sort, {1, 2, 3}) : QList{1, 2, 3};
    }
    void beginPart(int level) override {
        state().IsSelectDiffculty = true;
        state().CurLevel = level;
        show(1);
    }
    void show(int number) {
        SubGameSysTitmusCheckData& now = state();
        now.TwoLevelNum = now.ThreeNum = number;
        now.ArrayRans = {0, 1, 2, 3, 4};
        // Shuffles from the end, swapping each place with one at or before it, so the five numbers
        // stay complete.
        for (int i = 4; i > 0; --i) now.ArrayRans.swapItemsAt(i, pick(0, i));
        now.RanNum = pick(0, 4);
        now.MoveNum = 0;
        now.ThreeRanNum = pick(1, 4);
    }
    void goOn(bool isRight) {
        // By level, and by how many answers were right.
        static const QStringList findings[] = {
            uR"-(7200"(-) 7200"(+))-"_s.split(u' '), uR"(0 400" 200" 100")"_s.split(u' '),
            uR"(无 800" 400" 200" 140" 100" 80" 60" 50" 40")"_s.split(u' ')};
        const QStringList& ofLevel = findings[part() - 1];
        // ThreeNum is the number of the question on show, so a right answer makes that many right
        // and a wrong one leaves one fewer. In level 2 a mistake at the second question gives
        // entry 1, 400", and three right answers give the last entry, 100".
        int right = state().ThreeNum - !isRight;
        if (isRight && right + 1 < ofLevel.size()) return show(right + 1);
        find(fields[part() - 1], ofLevel[right]);
        endPart();
    }
    // Counts as a wrong answer, so the level keeps what was right before.
    void cannotSee() override { goOn(false); }

    void takeDirection(int direction) override {
        auto way = static_cast<E_SIGN_DIR>(direction);
        int& frame = state().MoveNum;
        // In level 1 an arrow in whatever direction is right; in level 3 it must be the one drawn
        // in show().
        if (part() != 2) return goOn(part() == 1 || direction == state().ThreeRanNum);
        if (way == E_SIGN_DIR::UP) return goOn(frame == state().RanNum);
        // In level 2 left and right move the frame, which stops at the ends 0 and 4. Up confirms
        // it.
        frame = std::clamp(frame + (way == E_SIGN_DIR::RIGHT) - (way == E_SIGN_DIR::LEFT), 0, 4);
    }
    void patientActs() override {
        // Moves the frame one place a turn, then confirms it in an even second. In level 1 the
        // patient does nothing, so it ends by an arrow or by time.
        if (part() == 2 && state().MoveNum < state().RanNum)
            ++state().MoveNum;
        else if (part() != 1 && seconds % 2 == 0)
            goOn(true);
    }
};

}  // namespace

std::span<const GameRow> checkGames() {
    using Type = GAME_TYPE_ENUM;
    // Static, because the span that is returned only points to the rows. The NRA and PRA checks
    // share a class, which tells them apart by its type.
    static const GameRow rows[] = {
        {Type::ADJUST_CHECK_PRE, anyGame, newGame<Guide>},
        {Type::NEAR_VISION_CHECK, anyGame, newGame<NearVision>},
        {Type::NRA_CHECK, anyGame, newGame<RelativeAccommodation>},
        {Type::BCC_CHECK, anyGame, newGame<AccommodativeResponse>},
        {Type::PRA_CHECK, anyGame, newGame<RelativeAccommodation>},
        {Type::ADJUST_CHECK, anyGame, newGame<AccommodativeFacility>},
        {Type::AMP_CHECK, anyGame, newGame<Amplitude>},
        {Type::SIMULTANEOUSVISION_CHECK, anyGame, newGame<FourDots>},
        {Type::EYE_POS_CHECK, anyGame, newGame<EyePosition>},
        {Type::ACA_CHECK, anyGame, newGame<ConvergenceRatio>},
        {Type::BLEND_CHECK, anyGame, newGame<NearFusion>},
        {Type::STEREO_CHECK, anyGame, newGame<RandomDotStereo>},
        {Type::POLYACID_SENSITIVITY_CHECK, anyGame, newGame<VergenceFacility>},
        {Type::TITMUSCHECK, anyGame, newGame<Titmus>},
    };
    return rows;
}
