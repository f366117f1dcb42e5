/*
 * Shows the common dialog with one or two buttons and reports how it ended. The Init forms of
 * TipPanelParam fill the texts and actions, and OnShow puts them into the widgets. A press goes
 * through answer, which closes the dialog and then runs the matching action. If the dialog goes
 * away in another way, or a new one takes its place, the OnLeave action runs instead; m_leave
 * holds it for as long as it is due.
 */
#include "core/overlays/tippanel.h"

#include "core/ui/panel.h"
#include "platform/intent.h"

TipPanelParam& TipPanelParam::Init(const QString& title, const QString& content, const QString& sureBtnStr,
                                   const QString& cancleBtnStr, QSizeF size, int textalignment, Action onSure,
                                   Action onCancle) {
    Title = title;
    Content = content;
    SureBtnStr = sureBtnStr;
    CancleBtnStr = cancleBtnStr;
    Size = size;
    alignment = textalignment;
    OnSure = std::move(onSure);
    OnCancle = std::move(onCancle);
    // Cleared here, with isMarkup, so that a reused object brings nothing from its last dialog.
    // Set these members after Init, not before.
    OnClose = OnLeave = nullptr;
    isMarkup = false;
    Logger::Log(
        format(u"TipPanelParam title:{0},content:{1},sureBtnStr:{2},cancleBtnStr:{3},textalignment:{4}",
               title, content, sureBtnStr, cancleBtnStr, textalignment));
    return *this;
}

TipPanelParam& TipPanelParam::Init(const QString& title, const QString& content, const QString& sureBtnStr,
                                   Action onSure) {
    // Without a cancel action the dialog has neither a cancel nor a close button. Alignment 3
    // centres the text.
    return Init(title, content, sureBtnStr, {}, mSize, 3, std::move(onSure), nullptr);
}

TipPanelParam& TipPanelParam::Init(const QString& title, const QString& content, const QString& sureBtnStr,
                                   const QString& cancleBtnStr, Action onSure, Action onCancle) {
    return Init(title, content, sureBtnStr, cancleBtnStr, mSize, 3, std::move(onSure), std::move(onCancle));
}

// Alignment 0 lies outside 1 to 9 and stands for the alignment of the template.
TipPanelParam& TipPanelParam::Dispose() { return Init({}, {}, {}, {}, mSize, 0, nullptr, nullptr); }

namespace {

class TipPanelView : public BasePanel {
public:
    using BasePanel::BasePanel;

    // Remembered before the first fill overwrites it; a later dialog without a valid alignment
    // goes back to it.
    void Init() override { m_alignment = mContentText.alignment(); }

    void OnShow() override {
        Intent::isAside = true;
        // When this dialog replaces another one, that one counts as left.
        auto left = std::exchange(m_leave, params<TipPanelParam>()->OnLeave);
        mBg.setActive(false);  // a finger on a button of the old dialog lets go
        fill(*params<TipPanelParam>());
        mBg.setActive(true);
        Root.takeFocus();
        // Called last, when the new dialog is complete, so whatever the old one's owner does in
        // response finds it in place.
        if (left) left();
    }

    void OnHide() override {
        Intent::isAside = false;
        // Taken out before the parameters are released and called at the end. After a press on a
        // button that answer handled it is already empty, and nothing is reported.
        auto left = std::exchange(m_leave, nullptr);
        SetParams({});
        if (left) left();
    }

    void OnSure() { answer(&TipPanelParam::OnSure); }
    void OnCancle() { answer(&TipPanelParam::OnCancle); }
    // Without an action of its own the button just closes; m_leave is still set then, so OnHide
    // reports the dialog as left.
    void OnClose() { params<TipPanelParam>()->OnClose ? answer(&TipPanelParam::OnClose) : Close(); }

private:
    void fill(const TipPanelParam& param) {
        static constexpr Qt::Alignment alignments[] = {
            Qt::AlignLeft | Qt::AlignVCenter,
            Qt::AlignRight | Qt::AlignVCenter,
            Qt::AlignCenter,
            Qt::AlignLeft | Qt::AlignTop,
            Qt::AlignRight | Qt::AlignTop,
            Qt::AlignHCenter | Qt::AlignTop,
            Qt::AlignLeft | Qt::AlignBottom,
            Qt::AlignRight | Qt::AlignBottom,
            Qt::AlignHCenter | Qt::AlignBottom,
        };
        // The numbers start at 1 and the table at 0: 3 picks alignments[2], the centre, and 9
        // picks the last entry.
        bool hasAlignment = param.alignment >= 1 && param.alignment <= 9;
        mBg.setSize(param.Size);
        mTitleText.setMarkup(param.Title);
        if (param.isMarkup)
            mContentText.setMarkup(param.Content);
        else
            mContentText.setText(param.Content);
        mContentText.setAlignment(hasAlignment ? alignments[param.alignment - 1] : m_alignment);
        mBtnSureText.setText(param.SureBtnStr);
        mBtnCancleText.setText(param.CancleBtnStr);
        // A dialog with one button keeps it even without an action, provided it has a label, so
        // the operator has a way out. Beside a cancel action, a sure button needs its own action
        // to appear.
        mBtnSure.setActive(param.OnSure || (!param.OnCancle && !param.SureBtnStr.isEmpty()));
        mBtnCancle.setActive(param.OnCancle != nullptr);
        mBtnClose.setActive(param.OnCancle != nullptr);
    }

    // Closes the dialog first, so that a dialog that the action opens stays.
    void answer(TipPanelParam::Action TipPanelParam::*which) {
        // Moved out first, because Close can lead to OnHide, which lets go of the parameters. It
        // also leaves the member empty, so a second press can't run the action again.
        auto action = std::exchange(params<TipPanelParam>()->*which, nullptr);
        // The dialog was answered, so OnHide must not report it as left as well.
        m_leave = nullptr;
        Close();
        if (action) action();
    }

    Child<> mBg{this, "BgUpFrame"};
    Child<Text> mTitleText{this, "BgUpFrame/Title"};
    Child<Text> mContentText{this, "BgUpFrame/ContentText"};
    Child<> mBtnSure{this, "BgUpFrame/group/SureButton"};
    Child<> mBtnCancle{this, "BgUpFrame/group/CancelButton"};
    Child<> mBtnClose{this, "BgUpFrame/CloseButton"};
    Child<Text> mBtnSureText{this, "BgUpFrame/group/SureButton/Text"};
    Child<Text> mBtnCancleText{this, "BgUpFrame/group/CancelButton/Text"};
    Qt::Alignment m_alignment;  // as the template has it
    TipPanelParam::Action m_leave;
};

}  // namespace

const Screen TipPanelScreen = {
    .logic = E_LogicName::TipPanelLogic,
    .scene = E_LogicSceneType::All,
    .panel = UI_PANEL_NAME::PANEL_TIP_VIEW,
    .prefab = "UI/Prefabs/TipPanel"_L1,
    .type = EPanelType::Tips,
    .open = PanelEvents::PANEL_TIP_OPEN,
    .close = PanelEvents::PANEL_TIP_CLOSE,
    .onTop = true,
    .takes = takes<TipPanelParam>,
    .buttons = {press("BgUpFrame/group/SureButton", &TipPanelView::OnSure),
                press("BgUpFrame/group/CancelButton", &TipPanelView::OnCancle),
                press("BgUpFrame/CloseButton", &TipPanelView::OnClose)},
    .newView = newView<TipPanelView>,
};
