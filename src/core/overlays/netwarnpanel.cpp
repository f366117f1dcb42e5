/*
 * Shows the strip that warns of a bad network, and declares the advice dialog that a tap on the
 * strip opens. Both opening and PANEL_NET_WARN_REFRESH end in refresh, which draws text and
 * pictures from the stored parameters. Whoever updates an open strip sends a new
 * NetWarnPanelParam, which replaces the stored one.
 */
#include "core/overlays/netwarnpanel.h"

#include "core/ui/panel.h"
#include "core/ui/restool.h"

NetWarnPanelParam& NetWarnPanelParam::Init(const QString& content, const NetworkQualityInfo& info) {
    // Text of nothing but blanks counts as missing and gives way to the standard notice, so the
    // strip isn't shown without words.
    Content = content.trimmed().isEmpty() ? u"当前网络不可用，请检查你的网络"_s : content;
    NetInfo = info;
    return *this;
}

namespace {

class NetWarnPanelView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override { refresh(); }
    void OnHide() override { SetParams({}); }

    void OnRefresh(const EventArguments& arguments) {
        ScreenParam param = takes<NetWarnPanelParam>(arguments.param);
        // Null when the event carries something other than a NetWarnPanelParam. The strip then
        // keeps its parameters, which refresh dereferences without a test.
        if (!param) return;
        SetParams(std::move(param));
        refresh();
    }

    void OnTap() { sendCommand(PanelEvents::PANEL_NONET_TIP_OPEN); }

private:
    void refresh() {
        const auto& param = *params<NetWarnPanelParam>();
        mText.setText(param.Content);
        mBg.setPicture(pictureOf(u"di"_s, param.NetInfo.warningLevel));
        mSign.setPicture(pictureOf(u"jinggao"_s, param.NetInfo.warningLevel));
    }

    static QString pictureOf(const QString& part, NetworkWarningLevel level) {
        // Indexed by the value of the level, so the order must follow NetworkWarningLevel: Yellow
        // is 1 and makes "di" into "di_3", Orange is 2 and makes it "di_2".
        static constexpr QLatin1StringView endings[] = {"_zhengchang"_L1, "_3"_L1, "_2"_L1, ""_L1, ""_L1};
        auto index = static_cast<size_t>(level);
        // Catches a level outside the enum, also a negative one, which the cast turns into a huge
        // index. The picture is then empty.
        if (index >= std::size(endings)) return {};
        return ResTool::LoadNoInstantiate(u"Texture/Common/NetWarn/"_s + part + endings[index]);
    }

    Child<Image> mBg{this, "Bg"};
    Child<Text> mText{this, "Bg/Text"};
    Child<Image> mSign{this, "Sign"};
};

}  // namespace

const Screen NetWarnScreen = {
    .logic = E_LogicName::NetWarnPanelLogic,
    .scene = E_LogicSceneType::All,
    .panel = UI_PANEL_NAME::PANEL_NET_WARN_VIEW,
    .prefab = "UI/CommonUI/NetWarnPanel"_L1,
    .type = EPanelType::Tips,
    .open = PanelEvents::PANEL_NET_WARN_OPEN,
    .close = PanelEvents::PANEL_NET_WARN_CLOSE,
    .onTop = true,
    .takes = takes<NetWarnPanelParam>,
    .hears = {hears(PanelEvents::PANEL_NET_WARN_REFRESH, &NetWarnPanelView::OnRefresh)},
    .buttons = {press("Bg", &NetWarnPanelView::OnTap)},
    .newView = newView<NetWarnPanelView>,
};

const Screen NoNetTipScreen = {
    .logic = E_LogicName::NoNetTipPanelLogic,
    .scene = E_LogicSceneType::All,
    .panel = UI_PANEL_NAME::PANEL_NONET_TIP_VIEW,
    .prefab = "UI/Prefabs/NoNetTipPanel"_L1,
    .type = EPanelType::Tips,
    .open = PanelEvents::PANEL_NONET_TIP_OPEN,
    .close = PanelEvents::PANEL_NONET_TIP_CLOSE,
    .onTop = true,
    .buttons = {press("BgUpFrame/SureButton", &BasePanel::Close)},
};
