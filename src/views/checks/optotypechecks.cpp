// The examinations of one eye after the other: accommodation in its five forms, and near visual acuity.

#include "device/messages/examinations.h"
#include "views/checks/checkviews.h"
#include "views/optotypes.h"

namespace {

struct AdjustCheckPreView : LiveView<SubGameSysAdjustCheckData> {
    using LiveView::LiveView;
    Child<Image> eSignImg{this, "ESign"};
    LensSign mPositiveSign{this, "PositiveSign"};

    void show(const SubGameSysAdjustCheckData& now) override {
        // The index counts within the first eleven entries of smallestFirst, so it can name 0 to
        // 10.
        showE(eSignImg, smallestFirst.first(11), now.CurESignSpriteIndex, turnOfDirection(now.CurESignDir));
        mPositiveSign.show(now.CurPositive);
    }
};

struct AdjustCheckView : AdjustCheckPreView {
    using AdjustCheckPreView::AdjustCheckPreView;
    Child<Text> kanbuqing{this, "bt/kanbuqing"};
    bool isPlus = false;

    // Replaces the inherited drawing altogether: the reported sprite index is ignored, and the E
    // is drawn from checkE.
    void show(const SubGameSysAdjustCheckData& now) override {
        showE(eSignImg, checkE, turnOfDirection(now.CurESignDir));
        // The sign is kept because the button's message depends on it after this report has been
        // drawn.
        mPositiveSign.show(isPlus = now.CurPositive);
        kanbuqing.setText(isPlus ? u"正镜看不清"_s : u"负镜看不清"_s);
    }
    // Tells the device which lens the patient can't see through, 0 for plus and 1 for minus, in
    // step with the label that show has set.
    void OnButtonInvisibility() { send<REQ_cmd_req_bt_bcc_check>(isPlus ? 0 : 1); }
};

struct AmpCheckView : LiveView<SubGameSysAMPCheckData> {
    using LiveView::LiveView;
    Child<Image> imgE{this, "e"};
    Child<> kanbuqing{this, "bt/kanbuqing"};
    LensSign mPositiveSign{this, "PositiveSign"};

    // The button stays hidden until the first report arrives and show turns it on.
    void Init() override { kanbuqing.setActive(false); }
    void show(const SubGameSysAMPCheckData& now) override {
        showE(imgE, checkE, turnOfDirection(now.CurESignDir));
        mPositiveSign.show(now.CurPositive);
        kanbuqing.setActive(true);
    }
};

struct BCCCheckView : LiveView<SubGameSysBCCCheckData> {
    using LiveView::LiveView;
    void show(const SubGameSysBCCCheckData&) override {}  // the patient's picture never changes
};

struct NRAPRANewCheckView : LiveView<SubGameNRAPRANewCheckData> {
    using LiveView::LiveView;
    // The paths are the object names in the prefab, and their order is the order of dirs.
    Child<Image> eImgs[3] = {{this, "ESign"}, {this, "ESign (1)"}, {this, "ESign (2)"}};

    void show(const SubGameNRAPRANewCheckData& now) override {
        // When fewer than three directions are reported, the remaining pictures stay as they were.
        for (int i = 0; i < 3 && i < now.dirs.size(); ++i)
            showE(eImgs[i], checkE, turnOfQuarters(now.dirs[i]));
    }
};

// Near visual acuity: a row of optotypes of one step, and a pointer that moves along it.
struct VisualExamination : LiveView<SubGameSysVisualCheckData> {
    using LiveView::LiveView;
    static constexpr int places = 5;

    Child<> eParent{this, "E"}, hangImg{this, "handImg"};
    Children<Image, places> eImgs{this, "E/e{0}"};
    Child<Text> mSizeTx{this, "SizeText"};

    // The row appears with the first report, so that no undrawn optotypes are seen before it.
    void Init() override { eParent.setActive(false); }

    void show(const SubGameSysVisualCheckData& now) override {
        // Indexed by curIndex from the finest step on: 0 is 1.2, 7 is 0.25 and 11 is 0.1.
        static const QStringList acuities =
            u"1.2 1.0 0.8 0.6 0.5 0.4 0.3 0.25 0.2 0.15 0.12 0.1"_s.split(u' ');
        eParent.setActive(true);
        // An index outside the list yields an empty string, and the last text then stays.
        if (QString acuity = acuities.value(now.curIndex); !acuity.isEmpty())
            mSizeTx.setText(u"视标大小："_s + acuity);
        // The places lie 200 apart: 0 puts the pointer at -422, 2 at -22 and 4 at 378. An answer
        // outside the row leaves it where it was.
        if (now.curAnswerE >= 0 && now.curAnswerE < places)
            hangImg.setPosition({now.curAnswerE * 200 - 422.0, -74});
        for (int i = 0; i < places && i < now.dirs.size(); ++i)
            showE(eImgs[i], checkE, turnOfQuarters(now.dirs[i]));
        // Only the finest step has all five.
        eImgs.front().setActive(now.curIndex == 0);
        // On the other steps places 1 to 3 remain, with the pointer between -222 and 178. The
        // places keep their numbers, so dirs still counts from the hidden first one.
        eImgs.back().setActive(now.curIndex == 0);
    }
};

}  // namespace

const Screen AdjustCheckPreScreen =
    liveView<AdjustCheckPreView>("UI/M_Prefabs/CheckAdjustPreItem", checkPad());

const Screen AdjustCheckScreen = liveView<AdjustCheckView>(
    "UI/M_Prefabs/CheckAdjustItem",
    checkPad() << answer("bt/kanbuqing", Clicks, &AdjustCheckView::OnButtonInvisibility));

// The two buttons end differently: cannotSee reports OVER_STEP, while the double image is
// confirmed with the numbered answer 999.
const Screen AmpCheckScreen = liveView<AmpCheckView>(
    "UI/M_Prefabs/Check/Amp/AmpCheckView",
    checkPad() << cannotSee()
               << asking(u"是否确定重影？"_s, numbered("bt/TwoPicBtn", Plain, endingAnswer), Scope::Part));

// There is no direction to answer here, so the list takes spread() alone instead of checkPad().
const Screen BCCCheckScreen = liveView<BCCCheckView>(
    "UI/M_Prefabs/CheckBCC/CheckBCC",
    {numbered("colBtn", Clicks, 0), numbered("rowBtn", Clicks, 1), numbered("sameBtn", Clicks, 2), spread()});

const Screen NRAPRANewCheckScreen = liveView<NRAPRANewCheckView>(
    "UI/M_Prefabs/CheckNRAPRA/CheckNRAPRA",
    {numbered("UpButton", Clicks, 1), numbered("DownButton", Clicks, 0), spread()});

const Screen VisualExaminationScreen = liveView<VisualExamination>(
    "UI/M_Prefabs/Check/VisualExamination/VisualExamination",
    checkPad() << cannotSee() << sends<REQ_cmd_req_bt_check_reset>("bt/reset", Plain));
