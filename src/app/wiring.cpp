#include "app/gamelogic.h"
#include "core/logger.h"
#include "core/panelmanager.h"

const std::vector<Step> startSteps = {
    {"UIPanelManager", UIPanelManager::Init},
    {"UILogicController", [] { UILogicController::Instance().Init(E_LogicSceneType::Hall); }},
    {"LoggerTool", [] { LoggerTool::Open(); }},
    {"login screen", [] { PanelEventsCenter::sNotifier.DispatchCmd(PanelEvents::PANEL_LOGIN_VIEW_OPEN); }},
};

const std::vector<Step> quitSteps = {
    {"LoggerTool", LoggerTool::Close},
};
