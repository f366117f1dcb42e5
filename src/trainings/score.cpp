/*
 * Turns the counts of right and wrong answers into a rate and writes all three into a training
 * view.
 */
#include "trainings/score.h"

QString correctRate(quint32 right, quint32 wrong) {
    // Converting before adding avoids both the wrap of a 32-bit sum and an integer division.
    float all = static_cast<float>(right) + static_cast<float>(wrong);
    return all > 0 ? QString::number(static_cast<float>(right) / all, 'f', 2) : u"0.0"_s;
}

Score::Score(BasePanel* view)
    : mCorrect(view, "DownGray/AnswerCorrect/CorrectCount"),
      mWrong(view, "DownGray/AnswerWrong/WrongCount"),
      mCorrectRate(view, "DownGray/AnswerRate/CorrectRate") {}

void Score::show(quint32 right, quint32 wrong) const {
    mCorrect.setText(QString::number(right));
    mWrong.setText(QString::number(wrong));
    mCorrectRate.setText(correctRate(right, wrong));
}
