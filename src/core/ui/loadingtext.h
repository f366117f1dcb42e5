#pragma once

#include "platform/routine.h"
#include "platform/widgets.h"

// Established, and without a caller here: use an animation in the template instead. Enlarges one piece of a
// text after the other.
class LoadingTextExpand : public Owner {
public:
    explicit LoadingTextExpand(const Text& text);

    void Show(const QStringList& contentList, float volatility = 0.12f);
    void Dispose();  // begins again with the first piece
    QString GetContent(qsizetype index) const;

private:
    Routine enlargeInTurn();

    Text mText;
    int mFontSize;
    float mVolatility = 0;  // seconds a step
    QStringList mContentList;
};
