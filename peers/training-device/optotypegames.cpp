// Accommodation with its games, after-image, fixation and saccades.

#include "core/records/json.h"
#include "device/messages/control.h"
#include "device/messages/examinations.h"
#include "device/messages/trainings.h"
#include "device/records/cubegame.h"
#include "device/records/trainingparams.h"
#include "device/records/trainingstates.h"
#include "patients/gametypes.h"
#include "patients/lenses.h"
#include "training-device/game.h"

namespace {

// The lenses take turns. Every eighth right answer makes the E smaller, unless its size is locked.
// A size that the operator sets is shown as it is, and the task stays.
template <class State = SubGameSysAdjustTrainingData>
class Accommodation : public GameOf<State, SubGameAdjustTrainingParam> {
public:
    // Called at the beginning, after an answer and after a change of settings. Only a new number
    // of answers makes a new task; m_answers starts at -1, so the opening call with 0 answers
    // makes one too.
    void next() final {
        State& now = this->state();
        int answers = this->correct + this->wrong;
        if (std::exchange(m_answers, answers) == answers) return followParameters();
        // The state still holds the counts from before this answer, so a higher total shows what
        // the answer was: correct 3 against 1 + 1 means right.
        bool wasRight = this->correct > now.PosCorrectNumber + now.NegCorrectNumber;
        // Counted for the lens that was in front during the answer, hence before CurPositive
        // flips.
        if (wasRight) ++(now.CurPositive ? now.PosCorrectNumber : now.NegCorrectNumber);
        if (this->wrong > now.WrongNumber) ++(now.CurPositive ? now.PosWrongNumber : now.NegWrongNumber);
        now.WrongNumber = static_cast<quint16>(this->wrong);
        now.CurPositive = !now.CurPositive;
        followParameters();
        if (answers == 0) return first();
        after(wasRight);
    }
    void passSecond() final {
        followParameters();
        move();
    }

protected:
    virtual void first() { after(true); }
    virtual void after(bool /*wasRight*/) {}  // the next task
    virtual void move() {}

    int anyDirection() { return this->pick(1, 4); }

private:
    void followParameters() {
        State& now = this->state();
        const SubGameAdjustTrainingParam& item = this->param();
        now.CurPositiveTx = lenses(item.LefteyePositive, item.RighteyePositive);
        now.CurNegativeTx = lenses(item.LefteyeNegative, item.RighteyeNegative);

        std::pair sizes(item.PSightingMarkSize, item.NSightingMarkSize);
        // New sizes start the steps afresh. Size 10 with 17 right answers shows 10 - 17 / 8 = 8;
        // if 12 is set then, 12 stays until the 25th right answer makes it 11.
        if (std::exchange(m_sizes, sizes) != sizes) m_correctBefore = this->correct;
        quint32 steps = item.LockSightingMarkSize ? 0 : (this->correct - m_correctBefore) / 8;
        // No more than the size itself is taken off, because the sizes are unsigned: size 1 after
        // three steps is 0 and doesn't wrap.
        now.EPosSizeIndex = static_cast<quint16>(sizes.first - std::min(steps, sizes.first));
        now.ENegSizeIndex = static_cast<quint16>(sizes.second - std::min(steps, sizes.second));
    }
    QString lenses(quint32 left, quint32 right) const {
        QStringList eyes = {SubGameConfig::GetGlassDegree(left), SubGameConfig::GetGlassDegree(right)};
        // EyeNMT 0 gives the left lens alone, 1 the right one; any other value is outside the list
        // and gives both.
        return eyes.value(this->param().EyeNMT, format(u"L:{0} R:{1}", eyes[0], eyes[1]));
    }

    int m_answers = -1;                   // when the task was set
    std::pair<quint32, quint32> m_sizes;  // as they were set last...
    int m_correctBefore = 0;              // ...and the right answers until then
};

struct MiceEatCookies : Accommodation<SubGameSysAdjustMiceEatCookiesTrainingData> {
    void after(bool) override { state().FoodName = format(u"food_{0}", pick(1, 9)); }
};

struct Ringtoss : Accommodation<SubGameSysAdjustRingtossTrainingData> {
    void after(bool) override { state().B_AIndex = pick(0, 34); }
};

struct ShootTarget : Accommodation<SubGameSysAdjustShootTargetTrainingData> {
    void after(bool) override { state().B_Aindex = pick(0, 2); }
};

// An item falls until it is answered; the next one comes a second later. After ten of them the shop changes.
class Shopping : public Accommodation<SubGameSysAdjustShopingTrainingData> {
    enum { Falling = 1, Answered = 2 };
    static constexpr float top = 380, bottom = -200, speed = 110;

    void first() override {
        constexpr int stock[] = {24, 15, 14};
        auto& now = state();
        // Answers 0 to 9 give shop 0, 10 to 19 shop 1, 20 to 29 shop 2, and 30 begins again at 0.
        now.BgImgIdx = static_cast<quint16>((correct + wrong) / 10 % 3);
        now.FoodIdx = static_cast<quint16>(pick(0, stock[now.BgImgIdx] - 1));
        now.FoodPos = top;
        now.FoodSpeed = speed;
        now.GameState = Falling;
    }
    void after(bool wasRight) override {
        state().GameState = Answered;
        state().Result = wasRight;
    }
    void move() override {
        if (state().GameState == Answered) return first();
        state().FoodPos -= speed;
        // From 380 it goes over 270, 160, 50 and -60 to -170; the sixth step would reach -280 and
        // starts at the top again.
        if (state().FoodPos < bottom) state().FoodPos = top;
    }
};

// A wrong answer leaves the bomb where it is.
class BombDisposal : public Accommodation<SubGameSysAdjustBombTrainingData> {
    void after(bool wasRight) override {
        auto& now = state();
        // The opening call has no directions yet, so its count is enough and makes the first bomb.
        // A wrong answer stops at wasRight and counts nothing.
        if (wasRight && ++now.mAnswerCount >= m_directions.size()) {
            constexpr int bombs[] = {1, 2, 4, 6};
            // Ranks go 1, 2, 3, 4 and back to 1, with 1, 2, 4 and 6 directions to answer.
            now.mCurRank = now.mCurRank % 4 + 1;
            now.mAnswerCount = 0;
            m_directions.resize(bombs[now.mCurRank - 1]);
            for (QString& direction : m_directions) direction = QString::number(anyDirection());
            now.B_AStr = format(u"[\"{0}\"]", m_directions.join(u"\",\""_s));
        }
        // answer() has already turned the E, so even after a wrong answer the bomb's own direction
        // has to be put back.
        now.CurESignDir = m_directions[now.mAnswerCount].toUShort();
    }

    QStringList m_directions;
};

// A right answer puts the cube into its gap. A cube that nobody answers comes again.
class Cubes : public Accommodation<SubGameSysAdjustCubeGameTrainingData> {
    static constexpr int columns = 9;
    static constexpr float top = 320, bottom = -260, speed = 110, width = 82;

    void after(bool wasRight) override {
        // The list is empty only at the opening call, as each call leaves at least one gap, which
        // drop() relies on.
        if (wasRight && !m_gaps.isEmpty()) m_gaps.removeFirst();
        if (m_gaps.isEmpty()) {
            // Told before the new gaps are picked, so this message shows all nine columns filled.
            // At the opening there is nothing to clear.
            if (correct > 0) tell(&MyData::misDestorycol);
            m_gaps = {pick(0, 2), pick(3, 5), pick(6, 8)};
            m_colour = pick(0, 3);
        }
        drop();
    }
    void move() override {
        state().pos_y -= speed;
        if (state().pos_y < bottom) drop();
    }
    void drop() {
        // Columns are counted from the middle: gap 0 lies at (0 - 4) * 82 = -328, gap 4 at 0 and
        // gap 8 at 328.
        state().pos_x = (static_cast<float>(m_gaps.first()) - (columns - 1) / 2.f) * width;
        state().pos_y = top;
        tell(&MyData::misCreatCube);
    }
    void tell(bool MyData::*what) const {
        MyData news;
        news.*what = true;
        news.mColCount = columns;
        news.CubeColorIndex = m_colour;
        news.mEmptyPostion = m_gaps;
        news.mcurEsignPostion = m_gaps.value(0);
        news.mESigndirlist = {static_cast<float>(state().CurESignDir)};
        for (int column = 0; column < columns; ++column)
            if (!m_gaps.contains(column)) news.mDownCubeIndexlist += column;
        link->tell<Model_cmd_resp_bt_sys_b_other_info>(QString::fromUtf8(toJsonText(news)));
    }

    QList<int> m_gaps;  // the cube falls towards the first
    int m_colour = 0;
};

template <int side>
struct Grid : Accommodation<SubGameSysAdjustMulETrainingData> {
    void after(bool) override {
        auto& now = state();
        // Walks through the grid whether the answer was right or wrong; Grid<4> draws 16 new
        // directions at 0, 16 and 32 answers.
        now.CurNeedSignEIndex = (correct + wrong) % (side * side);
        if (now.CurNeedSignEIndex == 0) {
            now.DirList.resize(side * side);
            for (quint16& direction : now.DirList) direction = static_cast<quint16>(anyDirection());
        }
        now.CurESignDir = now.DirList[now.CurNeedSignEIndex];
    }
};

// Nothing is answered: another picture every other second, another level every six.
struct AfterImage : GameOf<SubGameSysAfterImageData, SubGamAfterImageTrainingParam> {
    void begin() override {
        state().Model = param().AfterimageType;
        hear(this, &AfterImage::resize);
    }
    void resize(const REQ_cmd_req_bt_afterimage_train& order) {
        state().Model = std::clamp(order.picsize, 0, 2);
    }
    void next() override { passSecond(); }
    void patientActs() override {}
    void passSecond() override {
        auto& now = state();
        // All three follow from the seconds alone. At 10 seconds Level is 10 / 6 % 3 + 1 = 2,
        // TwoRan1 is 25 % 21 = 4 and ThreeRan is 10 % 9 = 1.
        now.Level = seconds / 6 % 3 + 1;
        now.TwoRan1 = seconds / 2 * 5 % 21;
        now.ThreeRan = seconds / 2 * 2 % 9;
    }
};

struct Fixation : GameOf<SubGameSysWatchData, SubGameWatchTrainingParam> {
    void next() override {
        auto& now = state();
        now.WrongCount = wrong;
        // Before the first answer there is nothing to divide by, and Accuracy stays as it was.
        // Three right of four give 0.75.
        if (correct + wrong)
            now.Accuracy = QString::number(static_cast<double>(correct) / (correct + wrong), 'f', 2);
        // Twelve right answers are one level and one full round of CircleIndex, three answers on
        // each of its four values; from 48 on the level stays 5.
        now.curLeve = std::min(1 + correct / 12, 5);
        now.CircleIndex = correct / 3 % 4;
        now.isShowE = true;
        passSecond();
    }
    void passSecond() override { state().PicSize = param().PicSize; }
};

// After twelve targets of the ring come three in the middle. What the patient can't see counts as wrong.
struct Saccades : GameOf<SubGameSysScanTrainingData, SubGameScanTrainingParam> {
    void begin() override { hear(this, &Saccades::giveUp); }
    void giveUp(const REQ_cmd_req_bt_bcc_check&) { answer(false); }
    void next() override {
        auto& now = state();
        now.WrongTx = static_cast<quint16>(wrong);
        // At least three places away on the ring of twelve in either direction: from 0 it goes to
        // 3 up to 9.
        now.CurBallIndex = (now.CurBallIndex + pick(3, 9)) % 12;
        now.mIsNewMod = (correct + wrong) % 15 >= 12;
        passSecond();
    }
    void passSecond() override { state().PicSize = param().PicSize; }
};

}  // namespace

std::span<const GameRow> optotypeGames() {
    using Type = GAME_TYPE_ENUM;
    using Id = TRAINING_GAME_ID;
    // Static, because the returned span only points at the rows. The State of a class has to fit
    // the record that firstState() makes for the row, or the cast in state() throws std::bad_cast.
    static const GameRow rows[] = {
        {Type::ADJUST, Id::E, newGame<Accommodation<>>},
        {Type::ADJUST, Id::MICE_EAT_COOKIES, newGame<MiceEatCookies>},
        {Type::ADJUST, Id::RINGTOSS, newGame<Ringtoss>},
        {Type::ADJUST, Id::SHOOT_TARGET, newGame<ShootTarget>},
        {Type::ADJUST, Id::SHOPPING, newGame<Shopping>},
        {Type::ADJUST, Id::BOMB_DISPOSAL_EXPERT, newGame<BombDisposal>},
        {Type::ADJUST, Id::CUBE, newGame<Cubes>},
        {Type::ADJUST, Id::MULE_SIMPLE_GAME, newGame<Grid<4>>},
        {Type::ADJUST, Id::MULE_DIFFICULT_GAME, newGame<Grid<6>>},
        {Type::AFTERIMAGE_TRAIN, anyGame, newGame<AfterImage>},
        {Type::WATCH_TRAIN, anyGame, newGame<Fixation>},
        {Type::SCAN_TRAIN, anyGame, newGame<Saccades>},
    };
    return rows;
}
