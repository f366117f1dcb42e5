#pragma once

#include <QQuickWindow>

#include "app/gamelogic.h"
#include "app/screens.h"
#include "core/ui/panelmanager.h"

// The application's window and screens, for all measurements that follow.
inline void prepareScreens() {
    if (Scene::window()) return;
    Scene::open(u"bench"_s);
    Scene::window()->resize(Scene::size.toSize());
    TypeExt::declare(allScreens);
    declareGameViews();
    UIPanelManager::Init();
    UILogicController::Instance().Init(E_LogicSceneType::Hall);
    GameLogic::Instance();  // ticks the timer
}
