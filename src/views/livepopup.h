#pragma once

#include "views/devicepanel.h"

// Over a live view: what can be changed and done while its device runs. Opened with the ConnectedDeviceData.
extern const Screen GameItemScreen;

// The settings of one game in that popup. It is made anew each time that the popup opens, and OnShow fills it
// from the parameters that the device runs with; without any there is no section.
//
// Its template, below "UI/M_Prefabs/GameItem/", is 1184 wide, and the popup grows with its height.
class GameItemSection : public DevicePanel {
public:
    using DevicePanel::DevicePanel;
    virtual void OnConfirm() = 0;  // afterwards the popup hides
};

template <class Section>
Screen gameItemSection(const char* prefab) {
    static_assert(std::is_base_of_v<GameItemSection, Section>);
    return {.prefab = QLatin1StringView(prefab),
            .type = EPanelType::Component,
            .fills = false,
            .newView = newView<Section>};
}

// Which game has which section.
struct GameItemSections : VQSingleton<GameItemSections>, GameViews {};
