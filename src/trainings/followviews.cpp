// The live views of pursuit and of line tracing.

#include "core/ui/uicurve.h"
#include "device/records/trainingstates.h"
#include "trainings/followwords.h"
#include "trainings/visionviews.h"
#include "views/optotypes.h"

namespace {

// The patient follows a moving E with the eyes. On the tablet it stands still.
class TheFollowTrain : public LiveView<SubGameSysFollowData> {
public:
    using LiveView::LiveView;

    void show(const SubGameSysFollowData& now) override {
        curEGo.setActive(now.ShowE == 1);
        // Size and direction are applied only while the E is visible; the counts below are updated
        // either way.
        if (now.ShowE == 1)
            showE(curETf, smallestFirst.first(11), now.EIndex, turnOfDirection(now.CurESignDir));
        CorrectCountText.setText(format(u"答对数：{0}", now.CorrectNumber));
        WrongCountText.setText(format(u"错误数：{0}", now.WrongCount));
        AccuracyText.setText(format(u"正确率：{0}", now.Accuracy.isEmpty() ? u"0.0"_s : now.Accuracy));
    }

private:
    Child<> curEGo{this, "baiyuan"};
    Child<Image> curETf{this, "baiyuan/e"};
    Child<Text> CorrectCountText{this, "bg/result/CorrectCount"},
        WrongCountText{this, "bg/result/WrongCount"};
    Child<Text> AccuracyText{this, "bg/result/Accuracy"};
};

// The patient follows one of five tangled lines from its item to its label.
class TheFollowTrain2 : public LiveView<SubGameEyeFollowData> {
public:
    using LiveView::LiveView;
    static constexpr int QUESTION_COUNT = 5;

    // Looks up the parts of each row once. The number in a path is also the row's index in the
    // lists of the state, so show can use one index for both.
    void Init() override {
        for (int i = 0; i < QUESTION_COUNT; ++i) {
            m_rows[i] = {
                {child<Image>(format(u"Left/{0}/Image", i)), child<Text>(format(u"Left/{0}/Text", i))},
                child<Text>(format(u"Right/{0}/Text", i)),
                child<UICurve>(format(u"Lines/{0}", i)),
                child<Toggle>(format(u"Answer/Down/{0}", i)),
                child<Text>(format(u"Answer/Down/{0}/Text", i))};
            m_rows[i].line.segmentsPerSegment = 24;
        }
    }

    void show(const SubGameEyeFollowData& now) override {
        // State 0 is the choice of a mode: the panel is shown and the rest of the state isn't
        // read.
        mTipPanel.setActive(now.CurState == 0);
        if (now.CurState == 0) return;

        for (int i = 0; i < QUESTION_COUNT; ++i) {
            Row& row = m_rows[i];
            row.item.show(now, i);
            showLabel(row.label, now, i);
            // The list of choices may be shorter than the rows. A row beyond its end keeps the
            // text and colour of its choice.
            if (i < now.AnswerSelectIdxList.size()) {
                int label = now.AnswerSelectIdxList[i];
                showLabel(row.choiceLabel, now, label);
                // Red marks the choice that is the right answer to the current question. The test
                // for 0 is needed because a missing answer reads -1, and a choice of -1 would
                // otherwise match it.
                row.choiceLabel.setColor(
                    redIf(label >= 0 && label == now.AnswerIdxList.value(now.CurrentAnswerIdx, -1)));
            }
            // Only switches on; an index outside the five rows changes no toggle.
            if (i == now.CurrentSelectIdx) row.choice.setOn(true);
            // Lines are taken only when there is one for each row, which keeps the index below
            // within the list.
            if (now.LinePos.size() >= QUESTION_COUNT) {
                showLine(row.line, now.LinePos[i]);
                row.line.setColor(redIf(i == now.CurrentAnswerIdx));
            }
        }
        // The question is drawn by the same rules as the items on the left, from the place that is
        // being asked.
        Item{mQuestionImg, mQuestionTx}.show(now, now.CurrentAnswerIdx);
        mTipTx.setText(now.TrainKind == 0 ? u"相对应的数字，左右拨动摇杆选择答案，向上拨动摇杆确定。"_s
                                          : u"相对应的文字，左右拨动摇杆选择答案，向上拨动摇杆确定。"_s);
    }

    void OmModeSure() {
        // Mode 0 is sent when no toggle is on. The toggles are named 0, 1, 2 and so on, and the
        // search ends at the first name that isn't found; if several are on, the last one counts.
        int mode = 0;
        for (int i = 0; auto toggle = mModeToggleList.find<Toggle>(QString::number(i)); ++i)
            if (toggle.isOn()) mode = i;
        send<REQ_cmd_req_bt_follow_train>(mode);
    }

private:
    static constexpr int IMG_COUNT = 30;
    // Two values make a point, so a line has at most 500 points.
    static constexpr qsizetype mostValuesOfALine = 1000;

    // A picture, a character or a word.
    struct Item {
        Image picture;
        Text text;

        void show(const SubGameEyeFollowData& now, int place) const {
            // The place leads to an index in the question list, and that index to a picture or a
            // word. A place outside the list gives -1.
            int index = now.QuestionIdxList.value(place, -1);
            bool isPicture = now.TrainKind == 0;
            const QStringList& words = now.TrainLevel == 0 ? SINGLE_CHAR_LIST() : DUOBLE_CHAR_LIST();
            // The limit depends on the kind: 30 pictures, or the length of the chosen word list.
            // An index outside it leaves the former item as it was.
            if (index < 0 || index >= (isPicture ? IMG_COUNT : words.size())) return;
            picture.setActive(isPicture);
            text.setActive(!isPicture);
            if (isPicture)
                picture.setPicture(format(u"Texture/Games/TheFollowTrain2/{0}", index + 1));
            else
                text.setText(words[index]);
        }
    };

    struct Row {
        Item item;
        Text label;
        UICurve line;
        Toggle choice;
        Text choiceLabel;
    };

    static QColor redIf(bool isAsked) { return isAsked ? Qt::red : Qt::black; }

    static void showLabel(const Text& label, const SubGameEyeFollowData& now, int index) {
        // An index without a label writes the present text back, so nothing changes.
        label.setText(now.AnswerContentList.value(index, label.text()));
    }

    static void showLine(UICurve& line, const QList<qint32>& values) {
        // One value that is no place, or too many values, rejects the whole line, and the former
        // curve stays.
        if (values.size() > mostValuesOfALine || !std::ranges::all_of(values, isPlace)) return;
        QList<QPointF> points;
        // The values alternate between x and y. A last value without a partner is left out: five
        // values give two points.
        for (qsizetype i = 0; i + 1 < values.size(); i += 2) points.emplaceBack(values[i], values[i + 1]);
        // The exchange stores the new points and returns the old ones, so the curve is rebuilt
        // only when they differ.
        if (std::exchange(line.controlPoints, points) != points) line.RefreshCurve();
    }

    Row m_rows[QUESTION_COUNT];
    Child<Image> mQuestionImg{this, "Answer/AnserImage"};
    Child<Text> mQuestionTx{this, "Answer/AnserText"}, mTipTx{this, "Answer/HitText"};
    Child<> mTipPanel{this, "TipPanel"}, mModeToggleList{this, "TipPanel/Bg/ModeToggle"};
};

// The number in the message is a mode, or from 10 on an answer.
QList<ButtonPress> tracingButtons() {
    QList buttons = {answer("TipPanel/Bg/SureButton", Plain, &TheFollowTrain2::OmModeSure), spread()};
    // The third answer, for example, sends 12. Modes from OmModeSure share this message, so they
    // must stay below 10 to be told apart.
    for (int i = 0; i < TheFollowTrain2::QUESTION_COUNT; ++i)
        buttons +=
            sends<REQ_cmd_req_bt_follow_train>(format(u"Answer/Down/{0}/btn", i).toUtf8(), Plain, 10 + i);
    return buttons;
}

}  // namespace

const Screen FollowTrainScreen =
    liveView<TheFollowTrain>("Games/TheFollowTrain/TheFollowTrain", pad("bt/dir", Clicks) << spread());

const Screen FollowTrain2Screen =
    liveView<TheFollowTrain2>("Games/TheFollowTrain/TheFollowTrain2", tracingButtons());
