#include "core/ui/loadingtext.h"

#include <cmath>

#include "platform/frames.h"

LoadingTextExpand::LoadingTextExpand(const Text& text) : mText(text), mFontSize(text.fontSize()) {
    mText.setWrapping(false);
}

void LoadingTextExpand::Show(const QStringList& contentList, float volatility) {
    mVolatility = volatility;
    mContentList = contentList;
    Dispose();
}

void LoadingTextExpand::Dispose() {
    endLife();
    if (!mContentList.isEmpty()) start(*this, enlargeInTurn());
}

QString LoadingTextExpand::GetContent(qsizetype index) const {
    QStringList pieces = mContentList;
    int size = static_cast<int>(std::ceil(static_cast<float>(mFontSize) * 1.2f));
    pieces[index] = format(u"<size={0}>{1}</size>", size, pieces[index]);
    return pieces.join(QString());
}

Routine LoadingTextExpand::enlargeInTurn() {
    for (qsizetype index = 0;; index = (index + 1) % mContentList.size()) {
        co_await seconds(mVolatility);
        mText.setMarkup(GetContent(index));
    }
}
