#include "core/panelmanager.h"

#include "core/logger.h"

namespace {

using Views = XDictionary<QLatin1StringView, std::shared_ptr<BasePanel>>;

// Never destroyed: the views outlive the application object.
auto& mAllPanelDict = *new QHash<QLatin1StringView, const Screen*>;
Views& mPanelDict = *new Views;     // on the main canvas
Views& mTopPanelDict = *new Views;  // on the top canvas
auto& mStackPanel = *new QList<BasePanel*>;

bool standsOnStack(const BasePanel* view) {
    return view->screen.type == EPanelType::Content || view->screen.type == EPanelType::ContentTips;
}

BasePanel* viewOf(Views& views, QLatin1StringView panelName) {
    if (!views.ContainsKey(panelName)) {
        std::shared_ptr<BasePanel> made = UIPanelManager::CreatePanelByName(panelName);
        if (!made) return nullptr;
        views.Add(made->screen.panel, std::move(made));
    }
    return views[panelName].get();
}

void push(BasePanel* view) {
    if (mStackPanel.contains(view)) {
        while (mStackPanel.last() != view) {
            BasePanel* above = mStackPanel.takeLast();
            Logger::Log(u"PushStack Contains HidePanel "_s + above->screen.panel);
            if (above->mIsOpen) UIPanelManager::HidePanel(above, false);
        }
        return;
    }
    if (!standsOnStack(view)) return;
    int level = view->screen.level;
    while (level > PanelLevel::Root && !mStackPanel.isEmpty() && mStackPanel.last()->screen.level >= level) {
        BasePanel* above = mStackPanel.takeLast();
        Logger::Log(
            format(u"PushStack HidePanel {0}>{1} :{2}", above->screen.level, level, above->screen.panel));
        UIPanelManager::HidePanel(above, false);
    }
    mStackPanel += view;
}

void removeFromStack(BasePanel* view) {
    while (mStackPanel.contains(view)) {
        BasePanel* above = mStackPanel.takeLast();
        if (!above->mIsOpen) continue;
        Logger::Log(u"RemovePanelFromStack HidePanel: "_s + above->screen.panel);
        UIPanelManager::HidePanel(above, false);
    }
}

}  // namespace

void UIPanelManager::Init() {
    mPanelDict.Clear();
    mTopPanelDict.Clear();
    mStackPanel.clear();
    mAllPanelDict.clear();
    for (const Screen* screen : TypeExt::SubTypes()) {
        if (screen->panel.isEmpty()) continue;
        Logger::Log(u"InitPanels panelName:"_s + screen->panel);
        if (mAllPanelDict.contains(screen->panel))
            Logger::LogError(u"mAllPanelDict ContainsKey panelName:"_s + screen->panel);
        else
            mAllPanelDict.insert(screen->panel, screen);
    }
}

std::unique_ptr<BasePanel> UIPanelManager::CreatePanelByName(QLatin1StringView panelName) {
    const Screen* screen = mAllPanelDict.value(panelName);
    if (!screen) {
        Logger::LogError(u"UI does not exist : "_s + panelName);
        return nullptr;
    }
    return screen->newView ? screen->newView(*screen) : newView<BasePanel>(*screen);
}

BasePanel* UIPanelManager::ShowPanel(BasePanelLogic* logic, QLatin1StringView panelName, ScreenParam param) {
    BasePanel* view = viewOf(mPanelDict, panelName);
    if (!view) return nullptr;
    view->mLogic = logic;
    bool wasOpen = view->mIsOpen;
    if (!wasOpen) push(view);
    view->SetParams(std::move(param));
    if (SceneObject canvas = UICanvasManager::Canvas()) view->ShowPanel(canvas);
    if (!wasOpen) sendCommand(PanelEvents::PANEL_OPEN_NOTIFY, view);
    return view;
}

BasePanel* UIPanelManager::PopTopPanel(BasePanelLogic* logic, QLatin1StringView panelName,
                                       ScreenParam param) {
    BasePanel* view = viewOf(mTopPanelDict, panelName);
    if (!view) return nullptr;
    view->mLogic = logic;
    view->SetParams(std::move(param));
    view->ShowPanel(UICanvasManager::TopCanvas());
    sendCommand(PanelEvents::PANEL_OPEN_NOTIFY, view);
    return view;
}

void UIPanelManager::HidePanel(BasePanel* view, bool deleteFromStack) {
    if (!view) return;
    Logger::Log(format(u"HidePanel panel:{0} deleteFromStack:{1}", view->screen.panel, deleteFromStack));
    if (view->mLogic)
        view->mLogic->ShutDown();
    else
        view->HidePanel();
    if (deleteFromStack) removeFromStack(view);
}

void UIPanelManager::DestroyPanel(BasePanel* view) {
    if (!view) return;
    Logger::Log(u"DestroyPanel panel:"_s + view->screen.panel);
    if (view->mLogic) {
        view->mLogic->OnDestroy();
    } else {
        Logger::LogError(u"HidePanel panel.mLogic==null,panel:"_s + view->screen.panel);
        view->Dispose();
    }
    removeFromStack(view);
}

void UIPanelManager::DestroyAllPanel(const QStringList& exclude) {
    for (const Views* views : {&mPanelDict, &mTopPanelDict}) {
        const auto present = views->GetList();  // a copy: who hears of a closed view may open another
        for (const auto& [name, view] : present)
            if (!exclude.contains(name)) DestroyPanel(view.get());
    }
    BasePanel::MaxCanvasPanelOrder = 1;
}

BasePanel* UIPanelManager::panel(QLatin1StringView panelName) {
    BasePanel* view = mPanelDict[panelName].get();
    return view ? view : mTopPanelDict[panelName].get();
}

bool UIPanelManager::IsOpen(QLatin1StringView panelName) {
    BasePanel* view = panel(panelName);
    return view && view->mIsOpen;
}
