// The examinations through a red and a blue filter: random dots, vergence facility, Titmus, Worth's four
// dots.

#include "device/messages/examinations.h"
#include "views/checks/checkviews.h"
#include "views/optotypes.h"
#include "views/redblue.h"

namespace {

// Shows an E or one of four shapes as random dots on a red and a blue layer. The first report
// settles which of the two it is, and with it the hint and the group of buttons.
class StereoCheckView : public SkippableView<SubGameSysStereoCheckData> {
public:
    using SkippableView::SkippableView;

    void draw(const SubGameSysStereoCheckData& now) override {
        // This asks whether the optional is still empty, not whether it holds false. It must come
        // before figure, which reads the value; later changes of mIsStet have no effect.
        if (!m_showsE) InitData(now.mIsStet);
        // Only the red layer is shifted, against the reported direction: an Offset of 75 becomes
        // -0.1.
        m_dots.red.setOffset(now.Offset / -750.0);
        figure(now.CurESignDir).showOn(m_dots.red, m_dots.blue);
    }

    void OnEnd() {
        // Disabled before sending, so that a second press doesn't end the check twice. Nothing in
        // this class enables it again.
        endBt.setInteractable(false);
        send<REQ_cmd_req_bt_stereo_ckeck_end>();
    }

private:
    // The two groups exclude each other: an E is answered with a direction under bt, a shape with
    // the choices under Answer.
    void InitData(bool showsE) {
        m_showsE = showsE;
        mbt.setActive(showsE);
        mAnswer.setActive(!showsE);
        mText.setText(showsE ? u"温馨提示：用语音或摇杆回答图像中看到的E视标的开口方向。"_s
                             : u"温馨提示：根据你看到的图形，选择下面和上方一致的图形"_s);
    }

    DotFigure figure(int direction) const {
        static const QStringList shapes = {u"shizijia"_s, u"yuan"_s, u"fangkuai"_s, u"sanjiaoxing"_s};
        if (*m_showsE) return DotFigure::e(u"Texture/Stereo/CheckStereoRandomPoint"_s, direction);
        // For shapes the direction is a number from 1: 1 takes the first name and 4 the last. Any
        // other value gives an empty figure.
        if (direction < 1 || direction > shapes.size()) return {};
        QString name = u"Texture/Stereo/RandomPoint/"_s + shapes[direction - 1];
        return {name, name};
    }

    RedBlueChild<DotLayer> m_dots{this, "ImageRed", "ImageBlue"};
    Child<> mbt{this, "bt"}, mAnswer{this, "Answer"};
    Child<Button> endBt{this, "bt/endBtn"};
    Child<Text> mText{this, "Text"};
    std::optional<bool> m_showsE;  // or shapes; as the first report says
};

struct SensitivityCheckView : SkippableView<SubGameSysSensitivityCheckData> {
    using SkippableView::SkippableView;
    static constexpr double SeparateVlaue = 108, ConvergeVlaue = 432;

    Child<> bg1{this, "bg"}, bg2{this, "bg2"};
    RedBlueChild<> plain{this, "bg/ImageRed", "bg/ImageBlue"},
        es{this, "bg/ImageRed/ERed", "bg/ImageBlue/EBlue"};
    RedBlueChild<DotLayer> dots{this, "bg2/ImageRed", "bg2/ImageBlue"};
    Child<Text> vergence{this, "Vergence"};

    void draw(const SubGameSysSensitivityCheckData& now) override {
        // The red half goes to opposite sides for the two states: to -108 while separating and to
        // 432 while converging.
        double redX = now.IsSeparateState ? -SeparateVlaue : ConvergeVlaue;
        vergence.setText(now.IsSeparateState ? u"散开"_s : u"集合"_s);
        // Exactly one of the two backgrounds is visible, and only that one is drawn below.
        bg1.setActive(now.IsGragy);
        bg2.setActive(!now.IsGragy);
        if (now.IsGragy) {
            plain.place(redX);
            // The Es are children of the plain halves and move along with them, so only their turn
            // is set, the same for both colours.
            es.red.setTurn(turnOfDirection(now.CurESignDir));
            es.blue.setTurn(turnOfDirection(now.CurESignDir));
        } else {
            // The dot layers get half the distance of the plain picture: -54 while separating, 216
            // while converging.
            dots.place(redX / 2);
            DotFigure::e(u"Texture/Sensitivity/RandomPoint"_s, now.CurESignDir).showOn(dots.red, dots.blue);
        }
    }
};

class TitmusCheckView : public SkippableView<SubGameSysTitmusCheckData> {
public:
    using SkippableView::SkippableView;

    // Empty until the first report, when no level is known.
    QString part() const override { return state() ? QString::number(state()->CurLevel) : QString(); }

    void draw(const SubGameSysTitmusCheckData& now) override {
        // Level 0 stands for no level chosen yet. It matches none of the three panels, so all of
        // them are hidden whatever CurLevel says.
        int level = now.IsSelectDiffculty ? now.CurLevel : 0;
        btGo.setActive(now.IsSelectDiffculty);
        for (int i = 0; i < 3; ++i) m_levels[i].setActive(level == i + 1);
        Root.setProperty("level", level);
        // Level 1 has nothing to draw beyond its panel, so only levels 2 and 3 need a method.
        if (level == 2) ShowLevel2(now);
        if (level == 3) ShowLevel3(now);
    }

private:
    static constexpr int places = 5;

    // A row of animals, of which one stands out.
    void ShowLevel2(const SubGameSysTitmusCheckData& now) {
        static const QStringList animals = u"cat chicken monkey rabbit squirrel"_s.split(u' ');
        static const QList<double> disparities = {8, 4, 2};
        // The places lie 180 apart: 0 puts the frame at -390, 2 at -30 and 4 at 330.
        if (now.MoveNum >= 0 && now.MoveNum < places) kuangTf.setPosition({now.MoveNum * 180 - 390.0, -181});
        for (int place = 0; place < places; ++place) {
            RedBlue<Image> halves{m_redAnimals[place], m_blueAnimals[place]};
            // ArrayRans holds for each place an index into animals. A missing entry becomes -1,
            // which finds no name, and the old picture stays.
            if (QString animal = animals.value(now.ArrayRans.value(place, -1)); !animal.isEmpty()) {
                halves.red.setPicture(format(u"Texture/Titmus/{0}_red", animal));
                halves.blue.setPicture(format(u"Texture/Titmus/{0}_blue", animal));
            }
            // RanNum counts places from 0, TwoLevelNum counts disparities from 1, so 1 gives 8 and
            // 3 gives 2. The other places are set back to 0 because one of them may have stood out
            // in the report before.
            if (place != now.RanNum)
                halves.place(0);
            else if (now.TwoLevelNum >= 1 && now.TwoLevelNum <= disparities.size())
                halves.place(disparities[now.TwoLevelNum - 1]);
        }
    }

    // Four rings, likewise.
    void ShowLevel3(const SubGameSysTitmusCheckData& now) {
        // Indexed by ThreeNum - 1, from the coarsest down: ThreeNum 1 gives 13, 4 gives 2.275 and
        // 9 gives 0.65.
        static const QList<double> offsets = {13, 6.5, 3.25, 2.275, 1.62, 1.3, 0.97, 0.8, 0.65};
        threeTx.setText(QString::number(now.ThreeNum));
        for (int ring = 0; ring < 4; ++ring) {
            // ThreeRanNum counts the rings from 1, unlike RanNum above: 3 means threeTfs[2], the
            // upper ring. A ThreeNum outside the list leaves that ring where it is.
            if (ring + 1 != now.ThreeRanNum)
                threeTfs[ring].place(0);
            else if (now.ThreeNum >= 1 && now.ThreeNum <= offsets.size())
                threeTfs[ring].place(offsets[now.ThreeNum - 1]);
        }
    }

    Child<> btGo{this, "bt"}, kuangTf{this, "Level2/kuang"};
    Child<> m_levels[3] = {{this, "Level1"}, {this, "Level2"}, {this, "Level3"}};
    Children<Image, places> m_redAnimals{this, "Level2/animal/{0}/red"},
        m_blueAnimals{this, "Level2/animal/{0}/blue"};
    // The order left, right, up, down is what ThreeRanNum refers to and must not change.
    RedBlueChild<> threeTfs[4] = {{this, "Level3/cube/left1/red", "Level3/cube/left1/blue"},
                                  {this, "Level3/cube/right1/red", "Level3/cube/right1/blue"},
                                  {this, "Level3/cube/up1/red", "Level3/cube/up1/blue"},
                                  {this, "Level3/cube/down1/red", "Level3/cube/down1/blue"}};
    Child<Text> threeTx{this, "Level3/cube/num"};
};

// Worth's four dots: how many lights the patient sees, and then where the blue one lies.
class SimultaneousCheckView : public LiveView<SubGameSysSimultaneousCheckData> {
public:
    using LiveView::LiveView;

    void show(const SubGameSysSimultaneousCheckData& now) override {
        // Each report opens the question anew, even at the same step, so the answer given before
        // can be sent again.
        clearChoice();
        const Question* question = asked();
        // At a step other than 0 or 1 the last tip and labels stay on screen.
        if (!question) return;
        mTipText.setText(question->tip);
        for (int i = 0; i < 4; ++i) m_toggles[i].find<Text>(u"Label"_s).setText(question->labels[i]);
        Root.setProperty("step", now.Step);
    }

    void OnResume() override { clearChoice(); }  // a paused device has taken no answer
    // A press that isn't sent ticks nothing.
    void OnUpdate(double) override {
        // While m_chosen is -1 no index matches, and all four are switched off.
        for (int i = 0; i < 4; ++i) m_toggles[i].setOn(i == m_chosen);
    }

    void OnToggle(int index) {
        // exchange stores the new choice and returns the old one. A second press on the same
        // toggle therefore sends nothing until clearChoice has run.
        if (std::exchange(m_chosen, index) == index) return;
        const Question* question = asked();
        // The same toggle means different directions at different steps: index 2 sends LEFT at
        // step 0 and UP at step 1.
        send<REQ_cmd_req_bt_A_recognition_result>(
            static_cast<int>(question ? question->directions[index] : E_SIGN_DIR::LEFT));
    }

private:
    // labels and directions run in parallel, both indexed by the toggle, so they have to be
    // reordered together.
    struct Question {
        QString tip;
        QStringList labels;
        std::array<E_SIGN_DIR, 4> directions;  // of the joystick, which stand for the answers
    };

    void clearChoice() {
        m_chosen = -1;
        // Switched off at once, without waiting for the next OnUpdate.
        for (const Toggle& toggle : m_toggles) toggle.setOn(false);
    }

    // Reads state() and not the argument of show, so state() must already hold the new report when
    // show runs. The questions are static, and the pointer stays valid.
    const Question* asked() const {
        using enum E_SIGN_DIR;
        static const Question questions[] = {
            {u"温馨提示:用摇杆回答括号内的方向，例如看到两个物体，将摇杆拨至上方，或者您把看到的个数告诉医生。"_s,
             {u"两个(向上)"_s, u"三个(向下)"_s, u"四个(向左)"_s, u"五个(向右)"_s},
             {UP, DOWN, LEFT, RIGHT}},
            {u"温馨提示:用摇杆回答括号内的方向，例如看到蓝灯在红灯左侧，将摇杆拨至左方，"
             u"或者您把看到的方位告诉医生。"_s,
             {u"蓝灯在红灯左侧(向左)"_s, u"蓝灯在红灯右侧(向右)"_s, u"蓝灯在红灯上方(向上)"_s,
              u"蓝灯在红灯下方(向下)"_s},
             {LEFT, RIGHT, UP, DOWN}},
        };
        // Before the first report the question of step 0 applies.
        int step = state() ? state()->Step : 0;
        return step == 0 || step == 1 ? &questions[step] : nullptr;
    }

    Child<Toggle> m_toggles[4] = {{this, "DownItem/Toggles/TwoToggle"},
                                  {this, "DownItem/Toggles/ThreeToggle"},
                                  {this, "DownItem/Toggles/FourToggle"},
                                  {this, "DownItem/Toggles/FiveToggle"}};
    Child<Text> mTipText{this, "DownItem/Text"};
    int m_chosen = -1;  // since the device last reported
};

// index has to be the position of path in m_toggles, since it selects the label, the direction and
// the tick.
ButtonPress toggle(const char* path, int index) {
    return answer(path, Plain, &SimultaneousCheckView::OnToggle, index);
}

}  // namespace

// The answers 1 to 4 follow the order of the shapes in figure; 5 is the choice beside them.
const Screen StereoCheckScreen = liveView<StereoCheckView>(
    "UI/M_Prefabs/CheckStereoItem",
    checkPad() + QList{skip(), answer("bt/endBtn", Clicks, &StereoCheckView::OnEnd),
                       numbered("Answer/one", Clicks, 1), numbered("Answer/two", Clicks, 2),
                       numbered("Answer/three", Clicks, 3), numbered("Answer/four", Clicks, 4),
                       numbered("Answer/NoClear", Clicks, 5)});

const Screen SensitivityCheckScreen =
    liveView<SensitivityCheckView>("UI/M_Prefabs/Check/Sensitivity/SensitivityCheckView", {skip(), spread()});

const Screen TitmusCheckScreen =
    liveView<TitmusCheckView>("UI/M_Prefabs/Check/Titmus/TitmusCheck", checkPad() << skip() << cannotSee());

const Screen SimultaneousCheckScreen = liveView<SimultaneousCheckView>(
    "UI/M_Prefabs/CheckSimultaneousItem",
    {toggle("DownItem/Toggles/TwoToggle", 0), toggle("DownItem/Toggles/ThreeToggle", 1),
     toggle("DownItem/Toggles/FourToggle", 2), toggle("DownItem/Toggles/FiveToggle", 3), spread()});
