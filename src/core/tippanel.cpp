#include "core/tippanel.h"

#include "core/containers.h"
#include "core/panelmanager.h"

static auto& pool = *new VQThreadSafePool<TipPanelParam>(5, 5);

std::shared_ptr<TipPanelParam> TipPanelParam::Get() {
    return {pool.Get(), [](TipPanelParam* param) { pool.Put(&param->Dispose()); }};
}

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
    OnLeave = nullptr;
    Logger::Log(
        format(u"TipPanelParam title:{0},content:{1},sureBtnStr:{2},cancleBtnStr:{3},textalignment:{4}",
               title, content, sureBtnStr, cancleBtnStr, textalignment));
    return *this;
}

TipPanelParam& TipPanelParam::Init(const QString& title, const QString& content, const QString& sureBtnStr,
                                   Action onSure) {
    return Init(title, content, sureBtnStr, {}, mSize, 3, std::move(onSure), nullptr);
}

TipPanelParam& TipPanelParam::Init(const QString& title, const QString& content, const QString& sureBtnStr,
                                   const QString& cancleBtnStr, Action onSure, Action onCancle) {
    return Init(title, content, sureBtnStr, cancleBtnStr, mSize, 3, std::move(onSure), std::move(onCancle));
}

TipPanelParam& TipPanelParam::Dispose() { return Init({}, {}, {}, {}, mSize, 0, nullptr, nullptr); }

namespace {

class TipPanelView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        // Another record than the one shown before: its dialog has been left.
        auto left = std::exchange(m_leave, params<TipPanelParam>()->OnLeave);
        fill(*params<TipPanelParam>());
        if (left) left();
    }

    void OnHide() override {
        auto left = std::exchange(m_leave, nullptr);
        SetParams({});
        if (left) left();
    }

    void OnSure() { answer(&TipPanelParam::OnSure); }
    void OnCancle() { answer(&TipPanelParam::OnCancle); }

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
        child("BgUpFrame").setSize(param.Size);
        child<Text>("BgUpFrame/Title").setMarkup(param.Title);
        auto content = child<Text>("BgUpFrame/ContentText");
        content.setText(param.Content);
        if (param.alignment >= 1 && param.alignment <= 9)
            content.setAlignment(alignments[param.alignment - 1]);
        child<Text>("BgUpFrame/group/SureButton/Text").setText(param.SureBtnStr);
        child<Text>("BgUpFrame/group/CancelButton/Text").setText(param.CancleBtnStr);
        child("BgUpFrame/group/SureButton").setActive(param.OnSure != nullptr);
        child("BgUpFrame/group/CancelButton").setActive(param.OnCancle != nullptr);
        child("BgUpFrame/CloseButton").setActive(param.OnCancle != nullptr);
    }

    // The dialog goes first, so that one which the action opens stays.
    void answer(TipPanelParam::Action TipPanelParam::*which) {
        auto action = std::exchange(params<TipPanelParam>()->*which, nullptr);
        m_leave = nullptr;
        Close();
        if (action) action();
    }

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
                press("BgUpFrame/CloseButton", &BasePanel::Close)},
    .newView = newView<TipPanelView>,
};
