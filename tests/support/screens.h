#pragma once

#include "core/panelmanager.h"
#include "support/scene.h"

// Opens the window and makes these screens ready, as the start of the application does. They outlive the
// test.
inline void openScreens(std::span<const Screen* const> screens,
                        E_LogicSceneType scene = E_LogicSceneType::Hall) {
    Scene::open(u"test"_s);
    TypeExt::declare(screens);
    UIPanelManager::Init();
    UILogicController::Instance().Init(scene);
}

// A part of the common dialog: "ContentText", "group/SureButton", "group/CancelButton", "CloseButton".
inline SceneObject inDialog(const char* path) {
    return Scene::find(u"TopCanvas/TipPanel/BgUpFrame/"_s + QLatin1StringView(path));
}
inline void pressInDialog(const char* button) { raise(inDialog(button), "clicked"); }
