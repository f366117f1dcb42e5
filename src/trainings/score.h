#pragma once

#include "core/ui/panel.h"

// How a training's right and wrong answers are shown.

QString correctRate(quint32 right, quint32 wrong);  // "0.67"; "0.0" before the first answer

// The counters of a training view: the kit's Score, with its usual names, below "DownGray".
class Score {
public:
    explicit Score(BasePanel* view);
    void show(quint32 right, quint32 wrong) const;

private:
    Child<Text> mCorrect, mWrong, mCorrectRate;
};
