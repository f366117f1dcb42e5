#pragma once

#include "core/ui/panellogic.h"

// Every view by its panel name. Content screens stand on a stack on the main canvas: opening one of level 2
// or deeper first closes those of the same or a deeper level at the stack's top. Dialogs and overlays stand
// on the top canvas.
struct UIPanelManager {
    static inline BasePanel* mCurShowPanel = nullptr;  // the one that ShowPanel opened last

    static void Init();

    static BasePanel* ShowPanel(BasePanelLogic* logic, QLatin1StringView panelName, ScreenParam param = {});
    static BasePanel* PopTopPanel(BasePanelLogic* logic, QLatin1StringView panelName, ScreenParam param = {});
    static void HidePanel(BasePanel* view, bool deleteFromStack);
    static void DestroyPanel(BasePanel* view);
    static void DestroyAllPanel(const QStringList& exclude = {});
    static std::shared_ptr<BasePanel> release(QLatin1StringView panelName);  // the next show makes a new view
    static bool IsOpen(QLatin1StringView panelName);
    static bool isCovered(QLatin1StringView panelName);    // does another content screen lie over it?
    static BasePanel* panel(QLatin1StringView panelName);  // nullptr before its first show
    static std::unique_ptr<BasePanel> CreatePanelByName(QLatin1StringView panelName);
};

// The two canvases of the scene.
struct UICanvasManager {
    static SceneObject Canvas() { return Scene::find(u"Canvas"_s); }
    static SceneObject TopCanvas() { return Scene::find(u"TopCanvas"_s); }
};
