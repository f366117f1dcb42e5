// The live views of the fusion trainings.

#include <cmath>

#include "core/logger.h"
#include "core/ui/restool.h"
#include "device/records/trainingstates.h"
#include "platform/clock.h"
#include "trainings/visionviews.h"
#include "views/optotypes.h"
#include "views/redblue.h"

namespace {

// The patient fuses a red and a blue picture, and says which of the black marks it is like.
class BlendTrainingView : public LiveView<SubGameSysBlendData> {
public:
    using LiveView::LiveView;

    void OnShow() override {
        // Set before the base class opens the view, because show draws nothing while this is true.
        m_isBlank = !runningParam(*device);
        LiveView::OnShow();
        // The flag is cleared in either case, so the next state is drawn. With parameters present,
        // the information that the device already holds is read again, to restore the countdown.
        if (!std::exchange(m_isBlank, false))
            ReceiveBOtherInfo(device->SysOtherInfo);
        else
            Logger::Log(u"SysGameInfo GameTrainingBaseView Model_cmd_resp_bt_sys_cur_param==null"_s);
    }

    void show(const SubGameSysBlendData& now) override {
        if (m_isBlank) return;
        auto* param = runningParam<SubGameExamTrainingParam>(*device);
        // The running parameter comes before the value in the state, which serves only when there
        // is no such parameter.
        quint32 examRH = param ? param->ExamRH : now.ExamRH;
        // At ExamRH 1 only the second value is shown, at 0 only the first, at other numbers both.
        // A value that is hidden or 0 reads as a slash; a fenkai of 5 reads -5△.
        mFenKai.setText(examRH != 1 && now.fenkai ? format(u"-{0}△", now.fenkai) : u"/"_s);
        mFuCou.setText(examRH != 0 && now.fucou ? format(u"+{0}△", now.fucou) : u"/"_s);

        // An ESize of 2 or more chooses no folder. Until a state brings 0 or 1, showHalf draws
        // nothing.
        if (!m_pairs && now.ESize < 2) m_pairs = now.ESize == 0 ? "five" : "three";
        showHalf(LeftImg, now.BlueEIndex);
        showHalf(RightImg, now.RedEIndex);

        ResultGo.setActive(true);
        // The marks share the folder mBlackImageRnd and differ in the number within it. The first
        // is the right one, the others are the choices.
        showMark(correctImg, now.mBlackImageRnd, now.mBlackImageRnd1);
        showMark(rightImg, now.mBlackImageRnd, now.rTemp);
        showMark(downImg, now.mBlackImageRnd, now.dTemp);
        showMark(leftImg, now.mBlackImageRnd, now.lTemp);
        showMark(upImg, now.mBlackImageRnd, now.uTemp);
        // Left and right are offered at each difficulty; up joins from 1 and down from 2.
        upImg.setActive(now.difficult > 0);
        downImg.setActive(now.difficult > 1);
    }

    // The text says how many seconds the patient had left when it came.
    void ReceiveBOtherInfo(const QString& json) override {
        if (json.trimmed().isEmpty()) return;
        LiveView::ReceiveBOtherInfo(json);
        bool isNumber = false;
        double seconds = json.toDouble(&isNumber);
        isNumber = isNumber && std::isfinite(seconds);
        mTimeText.setActive(isNumber);
        if (!isNumber) return;
        // The age of the text is taken off, which matters when OnShow reads it again later: a 12
        // that came 3 seconds ago leaves 9.
        mCountDownTime = seconds - double(device->SysOtherInfoDateTime.msecsTo(Clock::now())) / 1000;
        if (mCountDownTime > 0) mTimeText.setText(format(u"Time:{0}s", json));
    }

    void OnUpdate(double seconds) override {
        // Stops at 0, where the text becomes empty.
        mCountDownTime = std::max(mCountDownTime - seconds, 0.0);
        mTimeText.setText(mCountDownTime > 0 ? format(u"Time:{0}s", QString::number(mCountDownTime, 'f', 2))
                                             : QString());
    }

private:
    static constexpr quint64 folders = 20;

    // A folder has four blue pictures, then four red ones.
    void showHalf(const Image& half, quint64 index) const {
        // Twenty folders of eight pictures allow the indexes 0 to 159; others leave the half as it
        // is.
        if (!m_pairs || index >= folders * 8) return;
        // Index 13 is in folder 2, at place 5 of 0 to 7, and so loads red_2.
        showInItsSize(half, format(u"Texture/blend/{0}/{1}/{2}_{3}", m_pairs, index / 8 + 1,
                                   index % 8 < 4 ? "blue" : "red", index % 4 + 1));
    }

    static void showMark(const Image& mark, quint64 folder, quint64 number) {
        // Folder and number count from 0 here but from 1 in the files: folder 3 with number 2
        // gives 14, which loads black_3 from folder 4.
        quint64 index = folder * 4 + number;
        if (index >= folders * 4) return;
        showInItsSize(mark, format(u"Texture/blend/black/{0}/black_{1}", index / 4 + 1, index % 4 + 1));
    }

    Child<Text> mTimeText{this, "TimeText"};
    Child<Text> mFenKai{this, "DownGray/FenKai/CorrectCount"}, mFuCou{this, "DownGray/FuCou/WrongCount"};
    Child<Image> LeftImg{this, "LeftImg"}, RightImg{this, "RightImg"};
    Child<> ResultGo{this, "ResultImg"};
    Child<Image> correctImg{this, "ResultImg/CorrectImg"};
    Child<Image> upImg{this, "ResultImg/content/Up"}, downImg{this, "ResultImg/content/Down"};
    Child<Image> leftImg{this, "ResultImg/content/Left"}, rightImg{this, "ResultImg/content/Right"};
    const char* m_pairs = nullptr;  // the pictures' folder; the first state chooses it for good
    bool m_isBlank = false;         // the view opens without parameters, and waits for the next state
    double mCountDownTime = 0;
};

// A red and a blue picture move apart, by themselves or by the patient's hand, until they are seen as two.
class VariableVectorTrain : public LiveView<SubGameSysVariableData> {
public:
    using LiveView::LiveView;

    void show(const SubGameSysVariableData& now) override {
        rightBt.setActive(isByHand());
        // The position is also kept in a field, from which OnUpdate works out the angle. An
        // implausible one changes neither.
        if (isPlace(now.Pos_x_red)) m_images.red.setPosition({m_red = now.Pos_x_red, 0});
        if (isPlace(now.Pos_x_blue)) m_images.blue.setPosition({m_blue = now.Pos_x_blue, 0});
        auto picture = [&](const char* colour) {
            return ResTool::LoadNoInstantiate(
                format(u"Texture/Games/VariableVectorImgRH/Sprite/{0}_{1}", colour, now.difficult + 1));
        };
        m_images.red.setPicture(picture("red"));
        m_images.blue.setPicture(picture("blue"));
    }

    void OnUpdate(double) override {
        if (!state()) return;
        float apart = m_red - m_blue;
        // By hand, the distance between the pictures counts, 1.75 for each 51.3 units: 102.6 apart
        // reads +3.50. Otherwise the red picture's position alone counts, a twelfth of it: 60
        // reads 5.00.
        double angle = isByHand() ? double(apart / UNIT_PIXEL) * 1.75 : double(m_red / 12);
        // A tiny negative angle would otherwise read -0.00.
        QString text = QString::number(std::abs(angle) < 0.005 ? 0 : angle, 'f', 2);
        tx_angle.setText(isByHand() && apart > 0 ? u'+' + text : text);
    }

    void OnRight() {
        // The mode is tested here too, not only in the visibility of the button, so a press in the
        // other mode sends nothing.
        if (isByHand()) send<REQ_cmd_req_bt_A_recognition_result>(int(E_SIGN_DIR::RIGHT));
    }

private:
    static constexpr float UNIT_PIXEL = 51.3f;

    // False until a state has come, so the view starts without the patient's hand.
    bool isByHand() const { return state() && state()->Fusiontraintype == 1; }

    RedBlueChild<Image> m_images{this, "bg/ImageRed", "bg/ImageBlue"};
    Child<> rightBt{this, "bg/right"};
    Child<Text> tx_angle{this, "DownGray/tx_angle"};
    float m_red = 0, m_blue = 0;
};

}  // namespace

const Screen BlendTrainingScreen = liveView<BlendTrainingView>("UI/M_Prefabs/TrainingBlendItem", {spread()});

const Screen VariableVectorScreen = liveView<VariableVectorTrain>(
    "Games/VariableVectorImgRH/VariableVectorTrain",
    {direction("bg/SignBt", Clicks, E_SIGN_DIR::UP), direction("bg/overBt", Clicks, E_SIGN_DIR::LEFT),
     answer("bg/right", Clicks, &VariableVectorTrain::OnRight), spread()});
