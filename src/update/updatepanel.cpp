/*
 * Shows the update dialog and turns the events of a download into texts and a progress bar.
 * Opening it brings the texts, the action and the choice of buttons; later messages change only
 * texts and progress. The table at the end ties events and buttons to the view's methods, so the
 * sender of an event needs no pointer to the view.
 */
#include "update/updatepanel.h"

#include "core/logger.h"
#include "core/ui/panel.h"

namespace {

class UpdatePanelView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        const auto& param = *params<UpdatePanelParam>();
        show(param);
        Logger::Log(u"mUpdatePanelParam.Content:"_s + param.Content);
        mBtnSure.setActive(param.OnSure != nullptr);
        mBtnCancle.setActive(!param.IsFoce);
    }

    // The dialog stays and shows how the download gets on.
    void OnSure() {
        // Copied, so that it outlives the parameters should the action have the panel closed or
        // opened anew.
        auto action = params<UpdatePanelParam>()->OnSure;
        // Hidden before the action runs, so a second press can't start the download twice.
        mBtnSure.setActive(false);
        mBtnCancle.setActive(false);
        if (action) action();
    }

    void OnCancle() {
        Close();
        // A refusal ends the check too; the login waits for this event.
        PanelEventsCenter::sNotifier.DispatchCmdInt(PanelEvents::CHECK_UPDATE_COMPLETE, 0);
    }

    void OnMsg(const EventArguments& arguments) {
        if (auto* param = arguments.param.as<const UpdatePanelParam>()) show(*param);
    }
    void OnDownMsg(const EventArguments& arguments) {
        auto* text = arguments.param.as<const QString>();
        // An argument of another type clears the title.
        mTitleText.setMarkup(text ? *text : QString());
    }
    void OnSlider(const EventArguments& arguments) {
        if (auto* progress = arguments.param.as<const FloatValue>()) showProgress(*progress);
    }

private:
    void show(const UpdatePanelParam& param) {
        mTitleText.setMarkup(param.Title);
        mContentText.setText(param.Content);
        // The bar starts again for each package, as PANEL_UPDATE_MSG comes before its download.
        showProgress(0);
    }

    void showProgress(float progress) {
        mSlider.setValue(progress);
        // Rounds to two decimals: 0.45678 becomes 4568, then 45.68%.
        mSliderTx.setText(format(u"{0}%", std::round(progress * 10'000) / 100));
    }

    Child<Text> mTitleText{this, "DownText"};
    Child<Text> mContentText{this, "Scroll View/Viewport/Content/ContentText"};
    Child<> mBtnSure{this, "group/SureButton"};
    Child<> mBtnCancle{this, "group/CancelButton"};
    Child<Slider> mSlider{this, "Slider"};
    Child<Text> mSliderTx{this, "Slider/text"};
};

}  // namespace

const Screen UpdatePanelScreen = {
    .logic = E_LogicName::UpdatePanelLogic,
    .scene = E_LogicSceneType::All,
    .panel = UI_PANEL_NAME::PANEL_UPDATE_VIEW,
    .prefab = "UI/M_Prefabs/UpdatePanel"_L1,
    .type = EPanelType::Tips,
    .open = PanelEvents::PANEL_UPDATE_OPEN,
    .close = PanelEvents::PANEL_UPDATE_CLOSE,
    .closeDestroys = true,
    .takes = takes<UpdatePanelParam>,
    .hears = {hears(PanelEvents::PANEL_UPDATE_SLIDER, &UpdatePanelView::OnSlider),
              hears(PanelEvents::PANEL_UPDATE_MSG, &UpdatePanelView::OnMsg),
              hears(PanelEvents::PANEL_UPDATE_DOWNMSG, &UpdatePanelView::OnDownMsg)},
    .buttons = {press("group/SureButton", &UpdatePanelView::OnSure),
                press("group/CancelButton", &UpdatePanelView::OnCancle)},
    .newView = newView<UpdatePanelView>,
};
