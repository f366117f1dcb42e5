// The live view of the near-fusion check.

#include <bit>

#include "core/logger.h"
#include "device/messages/examinations.h"
#include "device/subgamecheckdatamanager.h"
#include "patients/gametypes.h"
#include "views/checks/checkviews.h"
#include "views/redblue.h"

namespace {

// Step n belongs to bit n - 1 of mCheckMode: 1 stands for blur, 2 for break and 4 for recovery.
enum Step { Blur = 1, Break = 2, Recovery = 3 };

const QString blurTip = u"点击“开始”进行检查、图像变模糊时推动摇杆向上。如需重新开始检查，点击“重置”。"_s;
const QString breakTip = u"点击“开始”进行检查、图像变成两个时推动摇杆向上。如需重新开始检查，点击“重置”。"_s;

// Adding 0.0 turns a negative zero into a plain one, which would otherwise be shown as "-0.00Δ".
QString prism(double dioptres) { return QString::number(dioptres + 0.0, 'f', 2) + u'Δ'; }

// The three points of one phase.
struct Points {
    SceneObject column;

    Text point(const char* name) const { return column.find<Text>(QString::fromLatin1(name)); }

    void write(const QString& blur, const QString& breaks, const QString& recovery) const {
        point("mohu").setText(u"模糊 "_s + blur);
        point("fenlie").setText(u"破裂 "_s + breaks);
        point("huifu").setText(u"恢复 "_s + recovery);
    }
    // A run without the blur step shows only the break point of the phase; the other two and the
    // line in front of it are hidden.
    void show(bool hasAll, float blur, float breaks, float recovery) const {
        auto text = [](float value) { return value == notMeasured ? u"-"_s : prism(value); };
        write(text(blur), text(breaks), text(recovery));
        for (const QString& name : {u"mohu"_s, u"huifu"_s, u"fenlie/Line_front"_s})
            column.find(name).setActive(hasAll);
    }
    void lookFor(int step) const { column.setProperty("step", step); }  // 0: it is the other phase's turn
};

// Near fusion: a red and a blue picture move apart, first diverging and then converging, and the patient says
// when they blur, break and become one again. The device only confirms when its pictures start and stop, so
// the view moves its own at the same rate. With random dots the device reports each step.
class BlendCheckView : public SkippableView<SubGameSysBlendCheckData> {
public:
    using SkippableView::SkippableView;
    using enum BlendState::Value;

    void OnShow() override {
        SkippableView::OnShow();
        // What follows concerns the prism pictures. They stay hidden until InitParam finds a run
        // to take up; without stored parameters the view starts idle in the diverging phase.
        if (m_mode != Prisms) return;
        m_pictures.setActive(false);
        if (auto param = SubGameCheckDataManager::Instance().GetCurBlendInitParam(device->Mac))
            return InitParam(*param);
        Logger::Log(u"OnShow no GetCurBlendInitParam ConnectedDeviceData.Mac:"_s + device->Mac);
        IsFucouState = false;
        showIdle();
    }

    // The members are set before drawing because drawDots and drawPoints read the phase and the
    // steps from them, not from the data.
    void draw(const SubGameSysBlendCheckData& now) override {
        mCheckMode = now.CheckMode;
        mCurCheckStep = now.CurCheckStep;
        mRecoveryResumeTime = now.RecoveryResumeTime;
        IsFucouState = now.curstate == 1;
        m_mode = static_cast<int>(now.model);
        model1.setActive(m_mode != RandomDots);
        model2.setActive(m_mode == RandomDots);
        if (m_mode == RandomDots) return drawDots(now);
        drawPoints(now);
    }

    void OnUpdate(double seconds) override {
        // The rest counts down only once the device has named convergence as the phase. It comes
        // before the test of mPause because the pictures stand during a rest. Setting it to
        // infinity makes this happen once, since subtracting seconds leaves infinity as it is.
        if (m_mode != RandomDots && IsFucouState && (restCd -= seconds) < 0) {
            restCd = never;
            showButtons(true, true, false);
        }
        if (mPause) return;
        // Diverging moves red to the left and blue to the right, converging the other way round.
        // The rate is about 13.94 pixels a second, or 0.77 prism dioptres.
        double step = (IsFucouState ? rate : -rate) * seconds;
        if (m_mode == Prisms && mCurCheckStep == Recovery) {
            // The pictures go on for a while before they turn back.
            if (mRecoveryResumeTime > 0)
                mRecoveryResumeTime -= seconds;
            else
                step = -step;
        }
        // Both pictures take the same step in opposite directions, so their distance changes at
        // twice the rate.
        double red = m_pictures.red.position().x() + step, blue = m_pictures.blue.position().x() - step;
        // The limit is 18 * -47 = -846 pixels. One of the two moves left in either phase, so the
        // smaller position covers both; from the middle it takes about 61 seconds to get there.
        if (std::min(red, blue) <= UNIT_PIXEL * MAX_PIXEL) red = blue = 0;
        movePictures(red, blue);
    }

    void OnInitParam(const Model_cmd_resp_bt_sys_blend_init_param& param) {
        // This comes through the general notifier and not through hearsDevice, so the view has to
        // pick out its own device.
        if (param.Mac == device->Mac) InitParam(param);
    }

    void OnBlendConfirm(const Model_cmd_resp_bt_blend_confirm& confirmed) {
        // Phase and mode are taken over first, because run and the tests below depend on them.
        IsFucouState = confirmed.CurState == 1;
        m_mode = confirmed.ModeIndex;
        switch (confirmed.State) {
            case Idle:
            case Reset: return reset();
            case Begin: return run(true);
            case Mark:
            case MarkedByPatient:
                // A mark that leaves the step at the first one of the run while convergence is set
                // is taken as the end of a phase. Other marks change nothing here; the points
                // themselves arrive with draw.
                if (m_mode == Prisms && IsFucouState && mCurCheckStep == firstStep()) rest();
                return;
            case Paused:
            case Resumed:
                if (m_mode != Prisms) return;
                m_pictures.setActive(true);
                return run(confirmed.State == Resumed);
            default: Logger::LogError(format(u"状态错误mState:{0}", confirmed.State));
        }
    }

    void OnBResponseTrainingParam(const Model_cmd_resp_bt_response_training_param& response) {
        const auto& now = response.GameParam;
        // The sum is finite only if both values are, so one test catches NaN and infinity in
        // either, even infinities of opposite sign.
        if (now && std::isfinite(now->RedX + now->BlueX)) return movePictures(now->RedX, now->BlueX);
        Logger::LogError(
            format(u"从B端获取到的数据有问题.GameType:{0},Content:{1}", response.GameType, response.Content));
    }

    // Only asks the device: the pictures start to move when OnBlendConfirm receives Begin. The
    // label is reset because OnPauseCheck reads it.
    void OnBegin() {
        if (m_mode == Prisms) {
            mPauseButton.setText(pauseLabel);
            mPauseButton.setActive(true);
        }
        ChangeState(Begin);
    }
    void OnSign() {
        // A mark is refused only when the pictures stand and marking is forbidden, as after rest
        // or reset. During a pause run(false) has lifted the ban, so the mark goes out.
        if (!mPause || !mIsForbidClick) ChangeState(Mark);
    }
    void OnReset() {
        IsFucouState = false;
        ChangeState(Reset);
    }
    // The label is the state: while it offers to pause, 0 is sent, otherwise 1. Whoever changes
    // the text changes what the button asks for.
    void OnPauseCheck() { send<REQ_cmd_req_bt_bcc_check>(mPauseButton.text() == pauseLabel ? 0 : 1); }

private:
    enum Mode { Prisms = 0, RandomDots = 1 };
    static constexpr double UNIT_PIXEL = 18;         // for a prism dioptre
    static constexpr double MAX_PIXEL = -47;         // prism dioptres at which the pictures start again
    static constexpr double PRISMDEGREE = 1.5;       // a step of the random dots
    static constexpr double rate = 0.8 * 17.419355;  // pixels a second
    static constexpr double restTime = 10, never = std::numeric_limits<double>::infinity();
    static inline const QString pauseLabel = u"暂停"_s;

    void ChangeState(BlendState::Value state) const {
        send<REQ_cmd_req_bt_blend_state_change>(state, IsFucouState, 0, 0, 0, 0);
    }

    // Opened in the middle of a run, the view takes up what the device confirmed last.
    void InitParam(const Model_cmd_resp_bt_sys_blend_init_param& param) {
        m_mode = static_cast<int>(param.mode);
        auto last = SubGameCheckDataManager::Instance().GetBendConfirmParam(device->Mac);
        // With no confirmation stored, or an idle one, there is nothing to take up, and the device
        // is told Idle instead.
        if (!last || last->State == Idle) return ChangeState(Idle);
        // The reply reaches OnBResponseTrainingParam, which puts the pictures where the device has
        // them.
        send<REQ_cmd_req_bt_request_training_param>();
        if (last->ModeIndex != m_mode) return;  // the device has changed its mode since
        m_pictures.setActive(true);
        IsFucouState = last->CurState == 1;
        auto motion = lastMotion();
        // A mark does not say whether the pictures move, so the last motion decides. After Paused
        // and then Mark, run(false) shows a paused run. This must come before OnBlendConfirm,
        // which may turn the display into a rest.
        if (last->State == Mark || last->State == MarkedByPatient) run(!motion || motion->State != Paused);
        OnBlendConfirm(*last);
    }

    SubGameCheckDataManager::BlendConfirm lastMotion() const {
        return SubGameCheckDataManager::Instance().lastBlendMotion(device->Mac);
    }

    // The lowest set bit gives the first step: mode 7 starts at 1, blur, and mode 6 at 2, break.
    // Without any of the three bits it falls back to blur.
    int firstStep() const { return mCheckMode & 7 ? 1 + std::countr_zero(mCheckMode) : Blur; }

    void drawPoints(const SubGameSysBlendCheckData& now) {
        bool hasBlur = mCheckMode & 1;
        m_pictures.setActive(true);
        Points{m_diverging}.show(hasBlur, now.BlurPointFenkai, now.BreakPointFenkai, now.RecoveryPointFenkai);
        Points{m_converging}.show(hasBlur, now.BlurPointFucou, now.BreakPointFucou, now.RecoveryPointFucou);
        // Every value other than blur and recovery counts as break, so the switch below always
        // finds a case.
        Step step = mCurCheckStep == Blur ? Blur : mCurCheckStep == Recovery ? Recovery : Break;
        Points{m_diverging}.lookFor(IsFucouState ? 0 : step);
        Points{m_converging}.lookFor(IsFucouState ? step : 0);
        auto ask = [this](const QString& tip, const QString& mark) {
            mLeftTipText.setText(tip);
            mSignButton.setText(mark);
        };
        switch (step) {
            case Blur: return ask(blurTip, u"标记模糊点"_s);
            // After a blur step the run has long begun, so the tip leaves out the start button;
            // without one, break comes first and the tip has to mention it.
            case Break: return ask(hasBlur ? u"图像变成两个时推动摇杆向上。"_s : breakTip, u"标记破裂点"_s);
            case Recovery: return ask(u"图像恢复一个时推动摇杆向上。"_s, u"标记恢复点"_s);
        }
    }

    void drawDots(const SubGameSysBlendCheckData& now) {
        // One unit of speed is 1.5 * 18 = 27 pixels, so 4 gives 108 when converging and -108 when
        // diverging. Above 25 the dots stay where they are.
        if (now.speed <= 25) m_dots.place((IsFucouState ? 1 : -1) * PRISMDEGREE * UNIT_PIXEL * now.speed);
        m_dots.red.setOffset(-0.04);
        DotFigure::e(u"Texture/Stereo/CheckStereoRandomPoint"_s, now.CurESignDir)
            .showOn(m_dots.red, m_dots.blue);
        model2.setProperty("converges", IsFucouState);
        UpdateRongHeAngleText();
    }

    void movePictures(double red, double blue) {
        m_pictures.red.setPosition({red, 0});
        m_pictures.blue.setPosition({blue, 0});
        UpdateRongHeAngleText();
    }
    // The red picture alone gives the value, as blue mirrors it: -90 pixels are shown as "-5.00Δ".
    void UpdateRongHeAngleText() {
        QPointF red = m_mode == Prisms ? m_pictures.red.position() : m_dots.red.position();
        mRongHeAngleText.setText(prism(red.x() / UNIT_PIXEL));
    }

    void showButtons(bool begin, bool mark, bool pause) {
        mBeginButton.setActive(begin);
        mSignButton.setActive(mark);
        mPauseButton.setActive(pause);
        mLeftTipText.setActive(begin || mark);  // the tip is about these two buttons
        // The waiting text and the tip exclude each other, so one of them is always on.
        m_waitText.setActive(!begin && !mark);
    }

    // Shows that a phase is between its start and its last point. A point can be marked even while the
    // pictures stand.
    void run(bool moves) {
        mPause = !moves;
        mIsForbidClick = moves;
        if (IsFucouState) restCd = never;  // the end of the rest would change the buttons
        mPauseButton.setText(moves ? pauseLabel : u"继续"_s);
        showButtons(false, true, true);
    }

    void putPicturesAway() {
        m_pictures.place(0);
        m_pictures.setActive(false);
        mRongHeAngleText.setText(u"0Δ"_s);
    }
    void rest() {
        // Both flags together stop the pictures and block marks until the next run.
        mPause = mIsForbidClick = true;
        restCd = restTime;
        putPicturesAway();
        // IsFucouState may already name the coming phase, so the phase that has just ended is read
        // from the last motion.
        auto motion = lastMotion();
        bool hasConverged = motion && motion->CurState == 1;
        m_waitText.setText(hasConverged ? u"各点已标记完毕，请等待仪器。"_s
                                        : u"请患者休息片刻，随后检查集合。"_s);
        showButtons(false, false, false);
    }
    void showIdle() {
        putPicturesAway();
        // Only mode 7, with all three steps, gets the tip about blurring.
        mLeftTipText.setText(mCheckMode == 7 ? blurTip : breakTip);
        showButtons(true, false, false);
    }
    void reset() {
        mPause = mIsForbidClick = true;
        // Refills the rest, which run may have set to infinity, so that it can count again in a
        // converging phase.
        restCd = restTime;
        for (Points phase : {Points{m_diverging}, Points{m_converging}})
            phase.write(u"0Δ"_s, u"0Δ"_s, u"0Δ"_s);
        showIdle();
    }

    Child<> model1{this, "model1"}, model2{this, "model2"};
    RedBlueChild<> m_pictures{this, "model1/Center/Red", "model1/Center/Blue"};
    RedBlueChild<DotLayer> m_dots{this, "model2/bg/ImageRed", "model2/bg/ImageBlue"};
    Child<> m_diverging{this, "model1/SignTitalText"}, m_converging{this, "model1/SignTitalText1"};
    Child<Text> mRongHeAngleText{this, "RongHeTitalText/RongHeValueText"};
    Child<Text> mLeftTipText{this, "model1/Down/LeftTipText"}, m_waitText{this, "model1/Down/WaitText"};
    Child<Text> mBeginButton{this, "model1/Down/BeginButton"}, mSignButton{this, "model1/Down/SignButton"},
        mPauseButton{this, "model1/Down/PauseButton"};

    int m_mode = Prisms;
    bool IsFucouState = false;    // converging
    bool mPause = true;           // the pictures stand
    bool mIsForbidClick = false;  // no point can be marked while the pictures stand
    quint32 mCheckMode = 0;       // the steps of this run, a bit each
    int mCurCheckStep = 0;
    // In seconds; each draw sets it anew, and OnUpdate counts it down in between during the
    // recovery step.
    double mRecoveryResumeTime = 2;
    double restCd = restTime;  // until the convergence may begin
};

// The click sounds even while the device is paused, but the button does nothing then.
ButtonPress whileRunning(const char* path, void (BlendCheckView::*method)()) {
    // Held alone plays no sound in answer, so the button is told to click by itself, before any
    // check.
    ButtonPress button = answer(path, Held, method);
    button.clicks = true;
    return button;
}

}  // namespace

// The pause button goes without Held, since it must still work while the device is paused in order
// to resume. The parameters come through hears, which is why OnInitParam compares the Mac.
const Screen BlendCheckScreen = liveView<BlendCheckView>(
    "UI/M_Prefabs/CheckBlendItem",
    {whileRunning("model1/Down/BeginButton", &BlendCheckView::OnBegin),
     whileRunning("model1/Down/SignButton", &BlendCheckView::OnSign),
     whileRunning("model1/Down/ResetButton", &BlendCheckView::OnReset),
     answer("model1/Down/PauseButton", Clicks, &BlendCheckView::OnPauseCheck), skip(), spread()},
    {hearsDevice(cmd_resp_bt_blend_confirm, &BlendCheckView::OnBlendConfirm),
     hearsDevice(cmd_resp_bt_response_training_param, &BlendCheckView::OnBResponseTrainingParam),
     hears(E_GameEvent::sNotifier, E_GameEvent::EVENT_SYS_BLEND_CURRENT_PARAMS,
           &BlendCheckView::OnInitParam)});
