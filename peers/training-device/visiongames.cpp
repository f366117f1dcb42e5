// The trainings for both eyes together, pursuit and reading, as a device runs them.

#include <numeric>

#include "core/gamedata.h"
#include "device/messages/control.h"
#include "device/messages/trainings.h"
#include "device/records/trainingstates.h"
#include "patients/gametypes.h"
#include "patients/lenses.h"
#include "training-device/game.h"

namespace {

constexpr int left = int(E_SIGN_DIR::LEFT), right = int(E_SIGN_DIR::RIGHT), up = int(E_SIGN_DIR::UP);

// So many different numbers below a limit, in any order.
QList<qint32> someOf(Game& game, int count, int limit) {
    // Only the first places are shuffled: each swaps with itself or a later one, so no number
    // comes twice. The count must not exceed the limit.
    QList<qint32> all(limit);
    std::iota(all.begin(), all.end(), 0);
    for (int i = 0; i < count; ++i) all.swapItemsAt(i, game.pick(i, limit - 1));
    return all.first(count);
}

// The parts of an E are pushed together, and "up" says that it is whole.
struct Simultaneous : GameOf<SubGameSysSimultaneousData, SubGameSimultaneousTrainingParam> {
    static constexpr float step = 40;

    void next() override {
        state().WrongTx = wrong;
        // A choice of 2 draws the side anew for each question; 0 is left and other values are
        // right.
        state().IsLeft = param().eyeChoose == 2 ? pick(0, 1) : param().eyeChoose == 0;
        state().imageRIndex = state().imageBIndex = state().CurESignDir;
        // The part starts 80 to 200 to the left, a whole number of steps from zero.
        state().oneX = -step * pick(2, 5);
        // The settings are copied here for the first picture, and again in passSecond(), so that a
        // change in the plan shows during the game.
        passSecond();
    }
    void passSecond() override {
        state().isFlickerBg = param().isFlickerBg;
        state().FlickerTime = param().FlickerTime;
        state().IsFlash = param().IsFlash;
        state().Dominanteye = param().Dominanteye;
        state().PicSize = param().PicSize;
    }
    // From -120 the patient says "right" three times, reaches 0 and then says "up".
    void patientActs() override { takeDirection(state().oneX < 0 ? right : state().oneX > 0 ? left : up); }
    void takeDirection(int direction) override {
        // Positions are multiples of 40, which a float holds exactly, so they can be compared
        // without a tolerance.
        if (direction == up) answer(state().oneX == state().twoX);
        if (direction == left) state().oneX -= step;
        if (direction == right) state().oneX += step;
    }
};

struct Deinhibition : GameOf<SubGameSysRBDeinhibitionData> {
    void begin() override {
        hear(this, &Deinhibition::choose);
        state().mIsSelectImageType = true;
    }
    void next() override {
        // There is no question until a kind is chosen; chooseKind() clears the flag and calls
        // next() again.
        if (state().mIsSelectImageType) return;
        static const char* const kinds[] = {"E", "Num", "Gra"};
        int kind = state().mCurKind;
        state().WrongTx = wrong;
        state().mAnswerIndex = kind == 0 ? QList{3, 4, 1, 2} : someOf(*this, 4, kind == 1 ? 10 : 30);
        // The place of the right answer in the list, not the item itself. With the items 7, 2, 9,
        // 0 and place 2, the picture's name ends in item 9.
        m_right = pick(0, 3);
        state().mImageName_b = format(u"Texture/Games/Game_RBDeinhibition/Item/{0}_{1}", kinds[kind],
                                      state().mAnswerIndex[m_right]);
    }
    void patientActs() override {
        if (!state().mIsSelectImageType) return Game::patientActs();
        if (seconds >= 5) chooseKind(pick(0, 2));
    }
    // The same message carries the kind at first and the chosen place later. A kind above 2 is
    // taken as 2, the last entry of kinds.
    void choose(const REQ_cmd_req_bt_bcc_check& order) {
        if (state().mIsSelectImageType) return chooseKind(std::min<int>(order.arg, 2));
        answer(order.arg == m_right);
    }
    void chooseKind(int kind) {
        state().mCurKind = kind;
        state().mIsSelectImageType = false;
        state().mSelectState = 2;
        next();
    }

    int m_right = 0;
};

// Four of the pictures are like the one above them. When all are found, others come.
struct PictureSearch : GameOf<SubGameSysScanDocotorData> {
    void begin() override { hear(this, &PictureSearch::choose); }
    void next() override {
        state().WrongTx = wrong;
        // While some of the four are still to be found, the pictures stay and just the count of
        // wrong answers changes.
        if (!m_hidden.isEmpty()) return;
        static const std::pair<int, const char*> things[] = {
            {0, "bicycle"}, {1, "bird"}, {3, "butterfly"}, {4, "car"},    {5, "cat"},      {9, "dog_bone"},
            {13, "fish"},   {15, "key"}, {19, "rabbit"},   {21, "snail"}, {22, "umbrella"}};
        constexpr int count = std::size(things), places = 24;
        int wanted = pick(0, count - 1);
        m_hidden = someOf(*this, 4, places);
        state().mDomoIndex = things[wanted].first;
        state().mAnswerIndex_b.clear();
        state().mImageName_b.clear();
        for (int i = 0; i < places; ++i) {
            // Adding 1 to 10 modulo the 11 things never gives the wanted one back: with wanted 8
            // and a step of 5, 13 % 11 is 2. So exactly four places match.
            int thing = m_hidden.contains(i) ? wanted : (wanted + pick(1, count - 1)) % count;
            state().mImageName_b += format(u"{0}_{1}", pick(1, 2), things[thing].second);
        }
    }
    void patientActs() override {
        // The place -1 is never hidden, so it makes a sure mistake, about one time in ten.
        if (seconds % 2 == 0) take(pick(0, 9) ? m_hidden.first() : -1);
    }
    void choose(const REQ_cmd_req_bt_bcc_check& order) { take(order.arg); }
    void take(int place) {
        // A found place has left the list, so choosing it again counts as wrong.
        bool isRight = m_hidden.removeOne(place);
        if (isRight) state().mAnswerIndex_b += place;
        answer(isRight);
    }

    QList<qint32> m_hidden;  // not found yet
};

// The prism grows with the right answers, up to what the plan asks for.
struct ImageFusion : GameOf<SubGameSysBlendData, SubGameExamTrainingParam> {
    void next() override {
        auto& now = state();
        // Six right and two wrong answers give 5; more wrong than right ones give 1, the lowest.
        quint32 reached = std::max(correct - wrong, 0) + 1;
        now.ESize = param().ESize;
        now.fenkai = qint32(std::min(reached, param().Divide));
        now.fucou = std::min(reached + 3, param().Fucou);
        now.difficult = std::min(correct / 3, 2);

        QList<qint32> marks = someOf(*this, 4, 4);
        std::tie(now.lTemp, now.rTemp, now.uTemp, now.dTemp) =
            std::tie(marks[0], marks[1], marks[2], marks[3]);
        // The first questions use two directions, a third joins after three right answers and the
        // fourth after six.
        now.CurESignDir = pick(1, 2 + now.difficult);
        now.mBlackImageRnd = pick(0, 19);
        now.mBlackImageRnd1 = marks[now.CurESignDir - 1];
        // Each background has eight pictures, four blue and then four red. Background 5 with mark
        // 2 gives blue 42 and red 46.
        now.BlueEIndex = now.mBlackImageRnd * 8 + now.mBlackImageRnd1;
        now.RedEIndex = now.BlueEIndex + 4;
        // Makes the next passSecond() tell the tablet at once that 30 seconds begin.
        m_left = 0;
    }
    void passSecond() override {
        // After a message 29 calls are skipped, so one goes out on every thirtieth call unless a
        // new question starts the countdown again.
        if (m_left-- > 0) return;
        m_left = 29;
        link->tell<Model_cmd_resp_bt_sys_b_other_info>(u"30"_s);
    }
    void patientActs() override {
        if (seconds % 5 == 0) answer(pick(0, 9) > 0);
    }

    int m_left = 0;  // seconds of the countdown
};

// The pictures part by themselves or by hand, and "up" says that they are seen as two.
struct VariableVector : GameOf<SubGameSysVariableData, SubGameExamTrainingParam> {
    static constexpr float step = 24, farthest = 480;

    void next() override {
        // Every two right answers raise the level, and after twelve it starts again from 0.
        state().difficult = correct / 2 % 6;
        state().Fusiontraintype = param().Fusiontraintype;
        place(0);
    }
    void passSecond() override {
        state().Fusiontraintype = param().Fusiontraintype;
        if (!isByHand()) move(1);
    }
    void patientActs() override {
        if (isByHand()) move(1);
        // The limit is drawn anew each time, between 192 and 336, so the patient answers at
        // varying distances, but at 336 for certain. That lies within the farthest position of
        // 480.
        if (std::abs(state().Pos_x_red) >= step * pick(8, 14)) answer(true);
    }
    void takeDirection(int direction) override {
        if (direction == up) return answer(true);
        move(direction == right ? 1 : -1);
    }

    bool isByHand() const { return param().Fusiontraintype == 1; }
    void move(float steps) {
        // With ExamRH at 2 the direction alternates with the right answers: at 0 they converge, at
        // 1 they diverge. At 0 they always diverge, and at other values converge.
        bool diverges = param().ExamRH == 0 || (param().ExamRH == 2 && correct % 2);
        place(std::clamp(state().Pos_x_red + (diverges ? -step : step) * steps, -farthest, farthest));
    }
    // Blue mirrors red, so one position describes both. Each is stored in two fields that must
    // stay equal.
    void place(float red) {
        state().Pos_x_red = state().redPos = red;
        state().Pos_x_blue = state().bulePos = -red;
    }
};

// "Can't see" counts as a wrong answer.
template <class State, class Param>
struct WithCannotSee : GameOf<State, Param> {
    // The base depends on the template's parameters, so its members are found only through this->.
    // A game that overrides begin() has to call this one to keep the handler.
    void begin() override { this->hear(this, &WithCannotSee::cannotSee); }
    void cannotSee(const REQ_cmd_req_bt_bcc_check&) { this->answer(false); }
};

struct Stereo : WithCannotSee<SubGameSysStereoData, SubGameStereoTrainingParam> {
    void next() override {
        state().wrongNumber = wrong;
        state().Sightingmarktype = param().Sightingmarktype;
        state().ranDir = pick(0, param().Sightingmarktype ? 3 : 7);
        state().result = param().Stere;
        state().elseIndex = pick(0, 2);
        state().elseIndex1 = pick(0, 2);
        state().elseIndex2 = pick(0, 2);
        // The float divisor keeps the fraction until the assignment: 300 gives 6.
        state().index = 4 + param().Stere / 150.f;
    }
    void passSecond() override {
        // The state still holds the settings that the picture was made with. When the plan
        // differs, a new picture comes without an answer.
        if (state().result != param().Stere || state().Sightingmarktype != param().Sightingmarktype) next();
    }
};

struct Pursuit : GameOf<SubGameSysFollowData, SubGameFollowTrainingParam> {
    void next() override {
        state().WrongCount = wrong;
        // Three right and one wrong give "0.75". Before the first answer there is nothing to
        // divide by, and the field is left as it is.
        if (correct + wrong) state().Accuracy = QString::number(double(correct) / (correct + wrong), 'f', 2);
        passSecond();
    }
    void passSecond() override {
        state().ShowE = 1;
        state().EIndex = param().PicSize;
    }
};

// It waits for a mode, and then asks for each of five lines in turn.
struct LineTracing : GameOf<SubGameEyeFollowData> {
    // The tablet sends modes and answers in one field: values below 10 are modes, and 12 is the
    // answer with choice 2.
    static constexpr int lines = 5, firstAnswer = 10;

    void begin() override { hear(this, &LineTracing::choose); }
    void next() override {
        if (state().CurState == 0) return;
        // A wrong answer moves on to the next line too. After five answers the index is 0 again
        // and new lines are drawn.
        state().CurrentAnswerIdx = (correct + wrong) % lines;
        state().CurrentSelectIdx = 0;
        state().AnswerSelectIdxList = someOf(*this, lines, lines);
        if (state().CurrentAnswerIdx == 0) tangle();
    }
    void patientActs() override {
        if (state().CurState == 0) {
            if (seconds >= 5) chooseMode(pick(0, 2));
        } else if (isRight(state().CurrentSelectIdx) || pick(0, 19) == 0) {
            answer(isRight(state().CurrentSelectIdx));
        } else {
            ++state().CurrentSelectIdx;
        }
    }
    void choose(const REQ_cmd_req_bt_follow_train& order) {
        if (state().CurState == 0 && order.picsize < firstAnswer) chooseMode(order.picsize);
        if (state().CurState != 0 && order.picsize >= firstAnswer)
            answer(isRight(order.picsize - firstAnswer));
    }

    bool isRight(int choice) const {
        // A choice outside the list yields -1, which matches no line's end, so it's simply wrong.
        return state().AnswerSelectIdxList.value(choice, -1) ==
               state().AnswerIdxList[state().CurrentAnswerIdx];
    }
    void chooseMode(int mode) {
        state().CurState = 1;
        // Mode 0 sets neither flag, 1 only the kind, and 2 both the kind and the level.
        state().TrainKind = mode > 0;
        state().TrainLevel = mode > 1;
        next();
    }
    void tangle() {
        static const QStringList texts = u"甲 乙 丙 丁 戊"_s.split(u' ');
        auto& now = state();
        now.QuestionIdxList = someOf(*this, lines, now.TrainKind ? 264 : 30);
        now.AnswerContentList = now.TrainKind ? texts : u"1 2 3 4 5"_s.split(u' ');
        now.LinePos = QList<QList<qint32>>(lines);
        // Each line gets a point in five columns. It starts at the height of its own number and
        // changes places in the later columns; the last order drawn stays in AnswerIdxList and
        // tells where each line ends.
        for (int x = -400; x <= 400; x += 200) {
            if (x == -400)
                now.AnswerIdxList = {0, 1, 2, 3, 4};
            else
                now.AnswerIdxList = someOf(*this, lines, lines);
            // Places 0 to 4 become heights from 280 down to -280. The list is flat, x and y in
            // turn, so a line has ten numbers.
            for (int i = 0; i < lines; ++i) now.LinePos[i] << x << 280 - 140 * now.AnswerIdxList[i];
        }
    }
};

// Rows of optotypes, or a story that the tablet gives and "right" turns the pages of.
struct LensReading : WithCannotSee<SubGameSysPNReadingTrainingData, SubGamePNReadingTrainingParam> {
    static constexpr qsizetype page = 80;  // characters

    void begin() override {
        WithCannotSee::begin();
        hear(this, &LensReading::takeArticle);
        showSettings();
        // The settings at the start are kept beside the current ones, which later changes of the
        // plan overwrite.
        state().StartPositiveTx = state().CurPositiveTx;
        state().StartNegativeTx = state().CurNegativeTx;
        state().StartIconTx = state().CurIconTx;
    }
    void next() override {
        auto& now = state();
        now.WrongTx = wrong;
        showSettings();
        if (now.CurModel != 0) return turnPage();
        // Goes on to the next E of the row. A new row comes after the last one, or when the plan
        // has changed the number in a row.
        if (now.dirs.size() != now.CountOfE || ++now.curAnswerE >= now.CountOfE) {
            now.curAnswerE = 0;
            now.dirs = someOf(*this, now.CountOfE, 4);
        }
        static constexpr quint16 ofQuarters[] = {2, 3, 1, 4};
        now.CurESignDir = ofQuarters[now.dirs[now.curAnswerE]];
    }
    void passSecond() override {
        // A copy from before showSettings(). A new number of signs or another mode needs a new
        // question, while a new lens or size is shown without one.
        auto shown = std::pair(state().CurModel, state().CountOfE);
        showSettings();
        if (shown != std::pair(state().CurModel, state().CountOfE)) next();
    }
    void patientActs() override {
        if (state().CurModel == 0) return Game::patientActs();
        if (seconds % 15 == 0) answer(true);
    }
    void takeDirection(int direction) override {
        if (state().CurModel == 0) return Game::takeDirection(direction);
        if (direction == right) answer(true);
    }

    void showSettings() {
        // An item trains one eye with one of its lenses.
        const quint32 lenses[] = {param().LeftEyePositive, param().LeftEyeNegative, param().RightEyePositive,
                                  param().RightEyeNegative};
        // Even items use a positive lens and odd ones a negative: item 2 takes the right eye's
        // positive lens. The field of the other sign gets a fixed word instead of a degree.
        QString lens = SubGameConfig::GetGlassDegree(lenses[param().EyeNMT % 4]);
        bool isPlus = param().EyeNMT % 2 == 0;
        state().CurPositiveTx = isPlus ? lens : u"黑"_s;
        state().CurNegativeTx = isPlus ? u"黑"_s : lens;
        state().CurIconTx = qint32(param().PicSize);
        state().CountOfE = param().SignKind ? 3 : 1;
        state().CurModel = qint32(param().TrainMode);
    }
    void turnPage() {
        // Asks the tablet for an article, whose text comes back through takeArticle(). One of 200
        // characters is shown as 80, 80 and 40, and the next turn asks for another.
        if (m_unread.isEmpty()) return link->tell<Model_cmd_resp_bt_send_b_reading>(1, u"Reading"_s);
        state().CurTextContent = m_unread.left(page);
        m_unread.remove(0, page);
    }
    void takeArticle(const REQ_cmd_req_bt_give_article& article) {
        m_unread = article.Content;
        // An empty article mustn't turn the page, as that would ask for another at once and could
        // go on without end.
        if (!m_unread.isEmpty()) turnPage();
    }

    QString m_unread;
};

using Type = GAME_TYPE_ENUM;
using Id = TRAINING_GAME_ID;

const GameRow games[] = {
    {Type::SIMULTANEOUSVISION, Id::SIMULTANEOUSTRAINING, newGame<Simultaneous>},
    {Type::SIMULTANEOUSVISION, Id::RBDEINHIBITION, newGame<Deinhibition>},
    {Type::SIMULTANEOUSVISION, Id::SCANDOCOTOR, newGame<PictureSearch>},
    {Type::BLEND, Id::IMAGEBLEND, newGame<ImageFusion>},
    {Type::BLEND, Id::REDBLUE, newGame<VariableVector>},
    {Type::STEREO, anyGame, newGame<Stereo>},
    {Type::FOLLOW_TRAIN, Id::FOLLOW_TRAIN, newGame<Pursuit>},
    {Type::FOLLOW_TRAIN, Id::EYE_FOLLOW_TRAIN, newGame<LineTracing>},
    {Type::PN_READING_TRAIN, anyGame, newGame<LensReading>},
};

}  // namespace

// The table lives as long as the process, so the span stays valid.
std::span<const GameRow> visionGames() { return games; }
