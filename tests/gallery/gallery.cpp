// The drive program around a page with every part of the view kit and a button for each overlay.

#include "app/application.h"
#include "core/panelmanager.h"
#include "core/tippanel.h"

namespace {

class GalleryView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void InitEvent() override {
        child<InputField>("Parts/Name").onEndEdit([this](const QString& name) { say(u"姓名："_s + name); });
        child<Toggle>("Parts/Right").onToggle([this](bool) { say(u"右眼"_s); });
        child<Dropdown>("Parts/Minutes").onChoose([this](int index) { say(format(u"时长{0}", index)); });
        child<Slider>("Parts/Volume").onMove([this](double) { say(u"音量"_s); });
    }
    void OnPrimary() { say(u"开始训练"_s); }

    void OnOneButton() {
        auto param = TipPanelParam::Get();
        param->Init(u"<b>提示</b>"_s, u"日志提交成功"_s, u"确定"_s, [] {});
        PanelEventsCenter::sNotifier.DispatchCmd(PanelEvents::PANEL_TIP_OPEN, param);
    }
    void OnTwoButtons() {
        auto param = TipPanelParam::Get();
        param->Init(
            u"检查结束"_s, u"检查已结束，是否查看检查报告"_s, u"是"_s, u"否"_s, [this] { say(u"是"_s); },
            [this] { say(u"否"_s); });
        PanelEventsCenter::sNotifier.DispatchCmd(PanelEvents::PANEL_TIP_OPEN, param);
    }

private:
    void say(const QString& text) { child<Text>("Parts/Said").setText(text); }
};

const Screen GalleryScreen = {
    .logic = E_LogicName::LoginLogic,
    .panel = UI_PANEL_NAME::PANEL_LOGIN_VIEW,
    .prefab = "Gallery"_L1,
    .open = PanelEvents::PANEL_LOGIN_VIEW_OPEN,
    .buttons = {press("Parts/Primary", &GalleryView::OnPrimary),
                press("Overlays/Buttons/OneButton", &GalleryView::OnOneButton),
                press("Overlays/Buttons/TwoButtons", &GalleryView::OnTwoButtons)},
    .newView = newView<GalleryView>,
};

}  // namespace

int main(int argc, char** argv) {
    std::vector<const Screen*> screens(allScreens.begin(), allScreens.end());
    screens.push_back(&GalleryScreen);
    return driveApplication(argc, argv, screens);
}
