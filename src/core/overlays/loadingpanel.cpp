/*
 * Shows the waiting overlay with its text, its animated dots and a background of adjustable cover.
 * The opening command brings a LoadingParame, which OnShow reads; PANEL_LOADING_CHANGE can replace
 * the text meanwhile. The overlay goes away by PANEL_LOADING_CLOSE, which it sends itself if a
 * time was set.
 */
#include "core/overlays/loadingpanel.h"

#include "core/ui/panel.h"
#include "core/ui/waitingdots.h"
#include "platform/frames.h"

LoadingParame& LoadingParame::Init(const QString& content, float needBg, float time) {
    Content = content;
    NeedBg = needBg;
    Time = time;
    return *this;
}

namespace {

Routine closeLoadingAfter(float time) {
    co_await seconds(time);
    sendCommand(PanelEvents::PANEL_LOADING_CLOSE);
}

class MLoadingView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        const auto& param = *params<LoadingParame>();
        // White with NeedBg as its opacity: 0.6 covers what lies below by 60 percent.
        mBg.setColor(QColor::fromRgbF(1, 1, 1, param.NeedBg));
        mText.setText(param.Content);
        start(whileShown, waitingDots({mLeftBall, mCenterBall, mRightBall}));
        // With a time of 0 no closing routine starts, so the overlay stands until somebody else
        // sends the close command.
        if (param.Time > 0) start(whileShown, closeLoadingAfter(param.Time));
    }

    void OnHide() override {
        Logger::Log(u"MLoadingView OnClose"_s);
        SetParams({});
    }

    void OnChange(const EventArguments& arguments) {
        // A payload that isn't a QString leaves the present text standing.
        if (auto* text = arguments.param.as<const QString>()) mText.setText(*text);
    }

private:
    Child<Graphic> mBg{this, ""};
    Child<Text> mText{this, "Text"};
    Child<> mLeftBall{this, "AnimationGo/YellowImg"};
    Child<> mCenterBall{this, "AnimationGo/RedImg"};
    Child<> mRightBall{this, "AnimationGo/blueImg"};
};

}  // namespace

const Screen LoadingScreen = {
    .logic = E_LogicName::LoadingLogic,
    .scene = E_LogicSceneType::All,
    .panel = UI_PANEL_NAME::PANEL_LOADING_VIEW,
    .prefab = "UI/ControlUI/LoadingPanel"_L1,
    .type = EPanelType::Tips,
    .open = PanelEvents::PANEL_LOADING_OPEN,
    .close = PanelEvents::PANEL_LOADING_CLOSE,
    .takes = takes<LoadingParame>,
    .hears = {hears(PanelEvents::PANEL_LOADING_CHANGE, &MLoadingView::OnChange)},
    .newView = newView<MLoadingView>,
};
