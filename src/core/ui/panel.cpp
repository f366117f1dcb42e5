/*
 * Takes a view through its life: cloned from its template on the first show, shown and hidden many
 * times, and destroyed at the end. ShowPanel calls Preload when there is no Root, then sorts,
 * attaches and activates it before OnShow; HidePanel undoes the showing and announces it. All
 * views share the highest canvas order handed out and a pointer to the view shown last.
 */
#include "core/ui/panel.h"

#include "core/logger.h"
#include "core/sounds.h"
#include "core/ui/objecttool.h"
#include "core/ui/panelmanager.h"

BasePanel::~BasePanel() {
    // The shared pointer must not outlive the view.
    if (LastPanel == this) LastPanel = nullptr;
    Root.destroy();
}

void BasePanel::ShowPanel(const SceneObject& parent) {
    if (parent) mParentTransform = parent;
    if (!mParentTransform) Logger::LogError(u"这个面板没有父级Transform"_s);
    if (Root.parent() && !Root.inScene()) Root = {};  // it went with the view that it was part of
    if (!Root && !Preload()) return;

    sortCanvases();
    // Set before OnShow, so that OnShow can itself call HidePanel, which ignores a view that isn't
    // open.
    bool wasOpen = std::exchange(mIsOpen, true);
    Root.setActive(true);
    if (mParentTransform) Root.setParent(mParentTransform);
    if (screen.fills) Root.setPosition({0, 0});
    Root.setAsLastSibling();
    // Only when it was closed: a view shown twice without a hide would otherwise register twice.
    if (!wasOpen) listen(true);
    // Ends the routines of the previous showing before OnShow starts new ones.
    whileShown.endLife();
    OnShow();
    // After OnShow, so that objects added there are moved to the layer too.
    if (mParentTransform && mParentTransform.layer() != Root.layer())
        GameObjectTool::ApplyLayer(Root, mParentTransform.layer());
}

bool BasePanel::Preload() {
    Logger::Log(u"Load mPrefabPath:"_s + screen.prefab);
    Root = Scene::instantiate(screen.prefab);
    if (!Root) {
        Logger::LogError(u"BasePanel.ShowPanel----Path Not Found："_s + screen.prefab);
        return false;
    }
    Root.setParent(mParentTransform);
    if (screen.fills) Root.fillParent();
    // Fills the Child and Children members, which Init and InitEvent may use. A new clone needs
    // this again, since they still refer to the old one.
    for (const auto& lookUp : m_lookups) lookUp();
    for (const ButtonPress& button : screen.buttons) {
        // Holds a reference into the screen's own list, so the Screen must outlive the view.
        child<Button>(button.path).onClick([this, &button] {
            if (button.clicks) SourceManager::Instance().PlayButtonAudio();
            button.action(*this);
        });
    }
    Init();
    InitEvent();
    return true;
}

void BasePanel::HidePanel() {
    if (!mIsOpen || !Root) return;
    Root.setActive(false);
    mIsOpen = false;
    // The order is given back only if no other view was shown since; otherwise that one could
    // share its range with the next.
    if (Root.as<Canvas>() && LastPanel == this) MaxCanvasPanelOrder = mMaxCanvasPanelOrderBeforeThis;
    listen(false);
    whileShown.endLife();
    OnHide();
    // OnHide may have shown the view again, and then nothing was closed.
    if (!mIsOpen) sendCommand(PanelEvents::PANEL_CLOSE_NOTIFY, this);
}

void BasePanel::Dispose() {
    Logger::Log(format(u"Dispose PanelClassName:{0},PanelName:,name:{1}", screen.panel, Root.name()));
    Root.destroy();
    // An empty Root makes the next show clone the template anew.
    Root = {};
    m_params = {};
    mLogic = nullptr;
}

void BasePanel::Close() { UIPanelManager::HidePanel(this, true); }

void BasePanel::OnDestroy() { Logger::Log(u"OnDestroy"_s); }

// Serves the view's half of the subscriptions; BasePanelLogic handles the logic's half.
void BasePanel::listen(bool on) {
    for (const Subscription& subscription : screen.hears)
        if (subscription.view) subscription.view(*this, on);
}

void BasePanel::reportMissing(QAnyStringView path) const {
    Logger::LogError(format(u"{0} has no child {1} of that kind", screen.prefab, path.toString()));
}

// Sorts the canvases inside a canvas right above it, each over the one that it is in.
static void sortBelow(const SceneObject& object, int order, int& highest) {
    for (const SceneObject& child : object.children()) {
        int childOrder = order;
        // Canvases side by side share an order: inside one at 6, two siblings both get 7, and a
        // canvas within either gets 8.
        if (auto canvas = child.as<Canvas>()) canvas.setSortingOrder(highest = childOrder = order + 1);
        sortBelow(child, childOrder, highest);
    }
}

void BasePanel::sortCanvases() {
    if (auto canvas = Root.as<Canvas>()) {
        mMaxCanvasPanelOrderBeforeThis = MaxCanvasPanelOrder;
        MaxCanvasPanelOrder += 5;
        canvas.setSortingOrder(MaxCanvasPanelOrder);
        sortBelow(Root, MaxCanvasPanelOrder, MaxCanvasPanelOrder);
    }
    LastPanel = this;
}
