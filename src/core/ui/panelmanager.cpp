/*
 * Keeps views by panel name, one dictionary for each canvas, and content views also on a stack of
 * plain pointers. Init has to run first, since views are only made for screens that it registered.
 * ShowPanel finds or makes the view, lets push clear its place on the stack, joins it to its logic
 * and then shows it. HidePanel and DestroyPanel take it off the stack first, then close it, and
 * last hide what stood above.
 */
#include "core/ui/panelmanager.h"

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

// Makes the view at its first use. The key is the name in its screen, because a QLatin1StringView
// doesn't own its characters. An unknown name adds nothing and gives nullptr.
BasePanel* viewOf(Views& views, QLatin1StringView panelName) {
    if (!views.ContainsKey(panelName)) {
        std::shared_ptr<BasePanel> made = UIPanelManager::CreatePanelByName(panelName);
        if (!made) return nullptr;
        views.Add(made->screen.panel, std::move(made));
    }
    return views[panelName].get();
}

// Takes the views from this place on off the stack, the top one first. All of them leave the stack before any
// of them hides, since a listener may open other views when one closes.
QList<BasePanel*> takeFrom(qsizetype place) {
    // With A, B, C on the stack, place 1 gives C, B and leaves A; a place equal to the size gives
    // none.
    QList<BasePanel*> taken;
    while (mStackPanel.size() > place) taken += mStackPanel.takeLast();
    return taken;
}

// The line for the log has places for a view's name, its level, and the level that it gives way to.
void hide(const QList<BasePanel*>& taken, QStringView line, int level = 0) {
    for (BasePanel* view : taken) {
        // A listener called for an earlier view may have closed this one already or put it back on
        // the stack.
        if (!view->mIsOpen || mStackPanel.contains(view)) continue;
        Logger::Log(format(line, view->screen.panel, view->screen.level, level));
        UIPanelManager::HidePanel(view, false);
    }
}

constexpr QStringView removedLine = u"RemovePanelFromStack HidePanel: {0}";

void push(BasePanel* view) {
    if (!standsOnStack(view)) return;
    qsizetype place = mStackPanel.indexOf(view);
    if (place < 0) {
        // Goes down past views of the same or a deeper level and stops at the first shallower one:
        // with levels 1, 2, 3 on the stack, a new level 2 gets place 1, and two views go. A new
        // level 1 closes none.
        int level = view->screen.level;
        place = mStackPanel.size();
        while (level > PanelLevel::Root && place > 0 && mStackPanel[place - 1]->screen.level >= level)
            --place;
    }
    // A view that already stands here is taken with those above it, then left out of the hiding
    // and put back on top.
    QList<BasePanel*> above = takeFrom(place);
    bool wasThere = above.removeOne(view);
    hide(above, wasThere ? u"PushStack Contains HidePanel {0}" : u"PushStack HidePanel {1}>{2} :{0}",
         view->screen.level);
    // A listener may have pushed the same view during hide, and it must not stand here twice.
    if (!mStackPanel.contains(view)) mStackPanel += view;
}

// Takes the view off the stack, and unless it closes alone, all above it. Gives those above. One of them that
// closes alone stays when the view is part of a tab, as a report is.
QList<BasePanel*> removeFromStack(BasePanel* view) {
    const qsizetype place = mStackPanel.indexOf(view);
    if (place < 0) return {};
    if (view->screen.closesAlone) {
        mStackPanel.removeAt(place);
        return {};
    }
    QList<BasePanel*> above = takeFrom(place);
    // The top came first, so the view itself is last.
    above.removeLast();
    // From level 3 on, views above that close alone go back on the stack and out of the list, so
    // the caller doesn't hide them.
    if (view->screen.level > PanelLevel::Frist)
        above.removeIf([](BasePanel* other) {
            if (other->screen.closesAlone) mStackPanel += other;
            return other->screen.closesAlone;
        });
    return above;
}

void join(BasePanel* view, BasePanelLogic* logic) {
    view->mLogic = logic;
    if (logic) logic->mView = view;
}

}  // namespace

void UIPanelManager::Init() {
    for (const Views* views : {&mPanelDict, &mTopPanelDict}) {
        // A copy, so the loop stays valid if OnDestroy releases a view.
        const auto present = views->GetList();
        for (const auto& [name, view] : present)
            if (view->mLogic) view->mLogic->OnDestroy();
    }
    mPanelDict.Clear();
    mTopPanelDict.Clear();
    mStackPanel.clear();
    mCurShowPanel = nullptr;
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
    bool wasOpen = view->mIsOpen;
    if (!wasOpen) mCurShowPanel = view;
    // A view that is open on the stack keeps its place, and those above it stay too; a closed one,
    // or one off the stack, is pushed.
    if (!wasOpen || !mStackPanel.contains(view)) push(view);
    join(view, logic);
    view->SetParams(std::move(param));
    if (SceneObject canvas = UICanvasManager::Canvas()) view->ShowPanel(canvas);
    if (!wasOpen && view->mIsOpen) sendCommand(PanelEvents::PANEL_OPEN_NOTIFY, view);
    return view;
}

// Leaves the stack and mCurShowPanel alone, and sends the open notice at each call that ends with
// an open view, even if it was open before.
BasePanel* UIPanelManager::PopTopPanel(BasePanelLogic* logic, QLatin1StringView panelName,
                                       ScreenParam param) {
    BasePanel* view = viewOf(mTopPanelDict, panelName);
    if (!view) return nullptr;
    join(view, logic);
    view->SetParams(std::move(param));
    view->ShowPanel(UICanvasManager::TopCanvas());
    if (view->mIsOpen) sendCommand(PanelEvents::PANEL_OPEN_NOTIFY, view);
    return view;
}

void UIPanelManager::HidePanel(BasePanel* view, bool deleteFromStack) {
    if (!view) return;
    Logger::Log(format(u"HidePanel panel:{0} deleteFromStack:{1}", view->screen.panel, deleteFromStack));
    const auto above = deleteFromStack ? removeFromStack(view) : QList<BasePanel*>();
    if (view->mLogic)
        view->mLogic->ShutDown();
    else
        view->HidePanel();
    hide(above, removedLine);
}

void UIPanelManager::DestroyPanel(BasePanel* view) {
    if (!view) return;
    Logger::Log(u"DestroyPanel panel:"_s + view->screen.panel);
    const auto above = removeFromStack(view);
    if (view->mLogic) {
        view->mLogic->OnDestroy();
    } else {
        Logger::LogError(u"HidePanel panel.mLogic==null,panel:"_s + view->screen.panel);
        view->Dispose();
    }
    // Those above are hidden, not destroyed, so a view that DestroyAllPanel excludes can still
    // close here.
    hide(above, removedLine);
}

void UIPanelManager::DestroyAllPanel(const QStringList& exclude) {
    for (const Views* views : {&mPanelDict, &mTopPanelDict}) {
        const auto present = views->GetList();  // a copy: a listener may open another view when one closes
        for (const auto& [name, view] : present)
            if (!exclude.contains(name)) DestroyPanel(view.get());
    }
    BasePanel::MaxCanvasPanelOrder = 1;
}

// Hands the dictionary's share of the view to the caller without hiding it. The stack and
// mCurShowPanel must forget it too, as their plain pointers don't keep it alive.
std::shared_ptr<BasePanel> UIPanelManager::release(QLatin1StringView panelName) {
    Views& views = mPanelDict.ContainsKey(panelName) ? mPanelDict : mTopPanelDict;
    std::shared_ptr<BasePanel> view = views[panelName];
    views.Remove(panelName);
    mStackPanel.removeOne(view.get());
    if (mCurShowPanel == view.get()) mCurShowPanel = nullptr;
    return view;
}

BasePanel* UIPanelManager::panel(QLatin1StringView panelName) {
    BasePanel* view = mPanelDict[panelName].get();
    return view ? view : mTopPanelDict[panelName].get();
}

bool UIPanelManager::isCovered(QLatin1StringView panelName) {
    BasePanel* view = panel(panelName);
    // The first test also keeps last() from an empty list.
    return mStackPanel.contains(view) && mStackPanel.last() != view;
}

bool UIPanelManager::IsOpen(QLatin1StringView panelName) {
    BasePanel* view = panel(panelName);
    return view && view->mIsOpen;
}
