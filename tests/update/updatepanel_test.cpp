/*
 * Sends the update panel's events over PanelEventsCenter and reads back the texts and the slider
 * value they leave in the scene.
 */
#include "update/updatepanel.h"

#include "support/screens.h"

namespace {

TEST(UpdatePanel, ShowsProgressAndWhatIsNewOfEachPackage) {
    static constexpr const Screen* screens[] = {&UpdatePanelScreen};
    openScreens(screens);
    auto& bus = PanelEventsCenter::sNotifier;
    bus.DispatchCmdFloat(PanelEvents::PANEL_UPDATE_SLIDER, 0.5f);  // nothing is open yet
    bus.DispatchCmd(PanelEvents::PANEL_UPDATE_OPEN, UpdatePanelParam{u"更新"_s, u"<b>notes"_s, true, [] {}});

    SceneObject panel = Scene::find(u"Canvas/UpdatePanel"_s);
    auto text = [&](const char* path) { return panel.find<Text>(QString::fromLatin1(path)).text(); };
    EXPECT_EQ(text("Scroll View/Viewport/Content/ContentText"), u"<b>notes"_s);
    EXPECT_EQ(text("Slider/text"), u"0%"_s);
    // At most two decimals are shown and trailing zeros are dropped: 0.33333 gives 33.33% and
    // 0.125 gives 12.5%.
    for (auto [progress, shown] :
         {std::pair{0.125f, u"12.5%"_s}, {0.33333f, u"33.33%"_s}, {1.f, u"100%"_s}}) {
        bus.DispatchCmdFloat(PanelEvents::PANEL_UPDATE_SLIDER, progress);
        EXPECT_EQ(text("Slider/text"), shown);
    }

    // Comes after 100%, so the slider has to go back to 0 for the next package, and the notes are
    // replaced.
    bus.DispatchCmd(PanelEvents::PANEL_UPDATE_MSG, UpdatePanelParam{u"操作端更新"_s, u"others"_s});
    EXPECT_EQ(text("DownText"), u"操作端更新"_s);
    EXPECT_EQ(text("Scroll View/Viewport/Content/ContentText"), u"others"_s);
    EXPECT_EQ(panel.find<Slider>(u"Slider"_s).value(), 0);
    bus.DispatchCmd(PanelEvents::PANEL_UPDATE_DOWNMSG, u"更新异常"_s);
    EXPECT_EQ(text("DownText"), u"更新异常"_s);
}

}  // namespace
