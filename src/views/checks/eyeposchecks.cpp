// Eye position and AC/A: the patient moves a line onto a point of the other colour, three times in a group.

#include "core/gametool.h"
#include "device/messages/examinations.h"
#include "device/records/checkparams.h"
#include "patients/checkarg.h"
#include "patients/gametypes.h"
#include "views/checks/checkviews.h"
#include "views/livepopup.h"

namespace {

template <class State, int groups>
class LineAndPoint : public SkippableView<State> {
public:
    using SkippableView<State>::SkippableView;

    void OnShow() override {
        SkippableView<State>::OnShow();
        InitShow(0);
        this->template send<REQ_cmd_req_bt_eye_pos_move>();
    }

    void OnEyePosSync(const Model_cmd_resp_bt_eye_pos& report) {
        InitShow(report.CheckCount);
        if (std::isfinite(report.PosX + report.PosY)) line.setPosition({report.PosX, report.PosY});
        point.setActive(true);
        line.setActive(true);
    }

    // A paused device takes no position. To count it would show the keys of the next phase too early.
    void OnSure() {
        if (!this->isPaused()) InitShow(checkCount + 1);
        this->template send<REQ_cmd_req_bt_eye_pos_sure>();
    }

private:
    void InitShow(quint32 count) {
        checkCount = count;
        quint32 group = count / 3;
        if (group >= groups) return;
        auto picture = [](bool isRed, const char* what) {
            return format(u"UI/Textures/EyePos/{0}_{1}", isRed ? "red" : "blue", what);
        };
        point.setPicture(picture(group % 2 == 0, "point"));
        line.setPicture(picture(group % 2 == 1, "line"));
        line.setTurn(group < 2 ? 0 : 90);
        progress.setProperty("count", count);
    }

    Child<Image> line{this, "line"}, point{this, "point"};
    Child<> progress{this, "Progress"};
    quint32 checkCount = 0;  // positions confirmed
};

struct EyePosCheckView : LineAndPoint<SubGameSysEyePosCheckData, 4> {
    using LineAndPoint::LineAndPoint;
    QString nearOrFar;

    void draw(const SubGameSysEyePosCheckData& now) override {
        nearOrFar = now.IsFar ? u"远眼位(pd)(本项检查需额外佩戴红蓝眼镜)"_s : u"近眼位(pn)"_s;
    }
    QString title() const override { return nearOrFar.isEmpty() ? LineAndPoint::title() : nearOrFar; }
};

struct AcaCheckView : LineAndPoint<SubGameSysACACheckData, 2> {
    explicit AcaCheckView(const Screen& screen) : LineAndPoint(screen, "bt/SkipButton") {}

    void OnSureAndUp() {
        OnSure();
        send<REQ_cmd_req_bt_A_recognition_result>(static_cast<int>(E_SIGN_DIR::UP));
    }
};

// In the parameter popup: in which directions the eye position is measured.
class EyePosSection : public GameItemSection {
public:
    using GameItemSection::GameItemSection;

    void OnShow() override {
        quint32 sort = known().arg.toUInt();
        eyePosHDp.setOn(BitUtil::GetBit(sort, horizontal));
        eyePosVDp.setOn(BitUtil::GetBit(sort, vertical));
    }

    void OnConfirm() override {
        CheckArg changed = known();
        changed.arg = QString::number(eyePosHDp.isOn() << horizontal | eyePosVDp.isOn() << vertical);
        if (changed.Peopleid) uploadCheckArg(changed);
    }

private:
    // What was changed last may still be on its way to the device.
    CheckArg known() const {
        CheckArg arg;
        // BothPicsize says whether the patient has the far test.
        if (auto* param = runningParam<SubGameEyePosCheckParam>(*device))
            arg.set(0, param->PeopleId, checkNumber(param->GameType), param->Sort, 0, 0, param->BothPicsize,
                    param->GameTotalSecond, 0);
        return withUnanswered(arg);
    }

    static constexpr int horizontal = 1, vertical = 2;  // bits of Sort
    Child<Toggle> eyePosHDp{this, "htg"}, eyePosVDp{this, "vtg"};
};

}  // namespace

const Screen EyePosCheckScreen =
    liveView<EyePosCheckView>("UI/M_Prefabs/CheckEyePosItem",
                              checkPad() << skip() << answer("bt/confirm", Clicks, &EyePosCheckView::OnSure),
                              {hearsDevice(cmd_resp_bt_eye_pos, &EyePosCheckView::OnEyePosSync)});

const Screen AcaCheckScreen = liveView<AcaCheckView>(
    "UI/M_Prefabs/Check/ACA/ACACheckEye",
    checkPad() << skip("bt/SkipButton") << answer("bt/sure", Clicks, &AcaCheckView::OnSureAndUp),
    {hearsDevice(cmd_resp_bt_eye_pos, &AcaCheckView::OnEyePosSync)});

const Screen EyePosSectionScreen = gameItemSection<EyePosSection>("UI/M_Prefabs/GameItem/yanwei");
