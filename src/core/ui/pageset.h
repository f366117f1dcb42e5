#pragma once

#include "core/ui/panel.h"

// The pager of the list screens.

// How many rows each list screen has on a page.
struct GameConst {
    static constexpr quint8 PLAYER_PAGE_ROW = 5;
    static constexpr quint8 TRAIN_RECORD_PAGE_ROW = 6;
    static constexpr quint8 IMPROVE_PAGE_ROW = 12;
    static constexpr quint8 TRAIN_PROJECT_PAGE_ROW = 10;
    static constexpr quint8 CHECK_RECORD_PAGE_ROW = 6;
};

// Pages count from 1.
struct PageSetParame {
    PageSetParame& Init(int totalCount, std::function<void(int)> callback, int curIndex, float x, float y);

    int TotalCount = 0;
    std::function<void(int)> CallBack;
    int CurIndex = 1;
    float X = 0;  // of the bar, from the middle of the host's lower edge
    float Y = 0;
};

extern const Screen PageSetScreen;

// The page bar below a list. Its host gives it the pages, shows it, and is called back with the page that a
// person chose.
class PageSetView : public BasePanel {
public:
    explicit PageSetView(const Screen& screen = PageSetScreen) : BasePanel(screen) {}

    void SetParams(PageSetParame param) { mPageSetParame = std::move(param); }
    void HideInputField() { mInputField.setActive(false); }  // until the next show

    void Init() override;
    void InitEvent() override;
    void OnShow() override;

    void OnFirst();
    void OnFront();
    void OnNext();
    void OnLast();
    void OnNumber(int place);

private:
    int rowFor(int page) const;
    int numberAt(int place) const;
    void showPage(int row, int page);
    void RefreshTextNum();
    void tellHost(int page);
    void limitTyped(const QString& text);
    void goToTyped(const QString& text);

    PageSetParame mPageSetParame;
    int mCurIndex = 1;      // the first of the three numbers in a row
    int mCurShowIndex = 1;  // the current page
    QColor mOriColor;

    Child<> mContainer{this, "Container"};
    Child<InputField> mInputField{this, "Container/InputField"};
    Child<Button> mFristPageBt{this, "Container/Item/FristPageBt"};
    Child<Button> mFrontPageBt{this, "Container/Item/FrontPageBt"};
    Child<Button> mNextPageBt{this, "Container/Item/NextPageBt"};
    Child<Button> mLastPageBt{this, "Container/Item/LastPageBt"};
    Child<Text> mDotText{this, "Container/Item/Dot"};
    Child<Text> mTextList[4]{{this, "Container/Item/OneBt"},
                             {this, "Container/Item/TwoBt"},
                             {this, "Container/Item/ThreeBt"},
                             {this, "Container/Item/LastNumBt"}};
};
