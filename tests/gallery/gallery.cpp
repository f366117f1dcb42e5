// The drive program around a page with every part of the view kit and a button for each overlay.

#include "console/login.h"
#include "core/overlays/dialogs.h"
#include "core/overlays/loadingpanel.h"
#include "core/ui/pageset.h"
#include "core/ui/panel.h"
#include "core/ui/swappanel.h"
#include "core/ui/uicurve.h"
#include "script/drive.h"

namespace {

// A page whose parts and dialog answers report to one text through say(), where the outcome of a
// press or a drag can be read.
class GalleryView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void InitEvent() override {
        child<InputField>("Parts/Name").onEndEdit([this](const QString& name) { say(u"姓名："_s + name); });
        child<Toggle>("Parts/Right").onToggle([this](bool) { say(u"右眼"_s); });
        child<Dropdown>("Parts/Minutes").onChoose([this](int index) { say(format(u"时长{0}", index)); });
        child<Slider>("Parts/Volume").onMove([this](double) { say(u"音量"_s); });
    }

    // Rows to drag onto each other, and a line.
    void Init() override {
        auto rows = child<ScrollList>("Overlays/Rows");
        m_rows = std::make_unique<SwapPanel>(rows.content());
        for (const QString& name : {u"左眼"_s, u"右眼"_s, u"双眼"_s, u"立体视"_s}) {
            // The row is cloned into the content that the SwapPanel was made with, and AddItem
            // then enters it there.
            SceneObject row = rows.clone(u"Row"_s, rows.content());
            // The name matters beyond the label: ChangeSucAct reports a swap by the names of the
            // two rows.
            row.setName(name);
            row.find<Text>(u"Text"_s).setText(name);
            // The name is captured by value, because the click comes long after the loop's
            // reference has ended.
            row.find<Button>(u"Choose"_s).onClick([this, name] { say(u"选择"_s + name); });
            m_rows->AddItem(row);
        }
        m_rows->ChangeSucAct = [this](const SceneObject& dragged, const SceneObject& target) {
            say(format(u"{0}换{1}", dragged.name(), target.name()));
        };

        auto curve = child<UICurve>("Overlays/Curve");
        curve.controlPoints = {{-180, -60}, {-90, 120}, {0, -120}, {90, 60}, {180, -20}};
        curve.thickness = 12;
        // Comes last, so that the curve is built from the points and thickness just set.
        curve.RefreshCurve();
    }
    void OnPrimary() { say(u"开始训练"_s); }

    void OnShow() override {
        // The page count and the callback go in before the pager is shown in its place under
        // Overlays.
        m_pager.SetParams(PageSetParame().Init(
            10, [this](int page) { say(format(u"第{0}页"_s, page)); }, 1, 0, 0));
        m_pager.ShowPanel(child("Overlays"));
    }

    void OnOneButton() { CommonTools::OneBtnTip(u"日志提交成功"_s); }
    void OnTwoButtons() {
        // Both callbacks hold this, so the view has to be alive when a button is pressed.
        CommonTools::TwoBtnTip(
            u"检查结束 阿依古丽·买买提江·艾力"_s, u"检查已结束，是否查看检查报告"_s, u"是"_s, u"否"_s,
            [this] { say(u"是"_s); }, [this] { say(u"否"_s); });
    }
    void OnLoading() {
        auto param = LoadingParame::Get();
        param->Init(u"正在上传日志"_s, 0.6f, 3);
        // The panel is opened by a command that carries its parameters; the view has no hold on
        // it.
        sendCommand(PanelEvents::PANEL_LOADING_OPEN, param);
    }
    void OnHideStrip() { CommonTools::NetWarnTipHide(); }
    void OnYellow() { CommonTools::NetWarnTipShow(u"网络有轻微波动"_s, {NetworkWarningLevel::Yellow}); }
    void OnOrange() {
        // The colour comes from the level alone. The delay and jitter are just words in the text,
        // and nothing here measures them.
        CommonTools::NetWarnTipShow(u"网络出现较大波动，请注意(延迟:182,抖动:64)"_s,
                                    {NetworkWarningLevel::Orange});
    }
    void OnRed() {
        CommonTools::NetWarnTipShow(u"网络连接不稳定，存在断开风险(延迟:950,抖动:310)"_s,
                                    {NetworkWarningLevel::Red});
    }

private:
    // Replaces what was said before, so only the latest outcome can be read.
    void say(const QString& text) { child<Text>("Parts/Said").setText(text); }

    PageSetView m_pager;
    std::unique_ptr<SwapPanel> m_rows;
};

// Takes over the logic, the panel name and the opening event of the login, so what would open the
// login at the start brings up this page instead. The prefab, the buttons and the view are its
// own.
const Screen GalleryScreen = {
    .logic = E_LogicName::LoginLogic,
    .panel = UI_PANEL_NAME::PANEL_LOGIN_VIEW,
    .prefab = "Gallery"_L1,
    .open = PanelEvents::PANEL_LOGIN_VIEW_OPEN,
    .buttons = {press("Parts/Primary", &GalleryView::OnPrimary),
                press("Overlays/Buttons/OneButton", &GalleryView::OnOneButton),
                press("Overlays/Buttons/TwoButtons", &GalleryView::OnTwoButtons),
                press("Overlays/Buttons/Loading", &GalleryView::OnLoading),
                press("Overlays/Buttons/HideStrip", &GalleryView::OnHideStrip),
                press("Overlays/Buttons/Yellow", &GalleryView::OnYellow),
                press("Overlays/Buttons/Orange", &GalleryView::OnOrange),
                press("Overlays/Buttons/Red", &GalleryView::OnRed)},
    .newView = newView<GalleryView>,
};

}  // namespace

int main(int argc, char** argv) {
    // A copy, so the application's own list stays as it is.
    std::vector<const Screen*> screens(allScreens.begin(), allScreens.end());
    // Compares addresses. LoginScreen has to be in the list; otherwise nothing is replaced and the
    // gallery never appears.
    std::ranges::replace(screens, &LoginScreen, &GalleryScreen);
    // Copied as well, because a step is taken out of it next.
    std::vector<Step> steps = startSteps;
    std::erase_if(steps,
                  [](const Step& step) { return step.name == "VersionCtr"_L1; });  // there is no server
    return driveApplication(argc, argv, screens, steps);
}
