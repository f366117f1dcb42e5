/*
 * Turns open and close commands into shown and hidden views, and keeps the set of logics that fits
 * the current scene. A command reaches OnOpen, which takes the parameter from the payload, and
 * Active passes it on to UIPanelManager with the logic itself. UILogicController creates logics
 * from the list of screens, registers their commands through Init, updates those that ask for it,
 * and drops them together with their views. Commands are heard between Init and Remove, other
 * subscriptions between InitEvent and RemoveEvent.
 */
#include "core/ui/panellogic.h"

#include "core/logger.h"
#include "core/timer.h"
#include "core/ui/panelmanager.h"

void BasePanelLogic::Init() {
    auto& bus = PanelEventsCenter::sNotifier;
    if (!screen.open.isEmpty()) bus.Regist(screen.open, {this, &BasePanelLogic::OnOpen});
    if (!screen.close.isEmpty()) bus.Regist(screen.close, {this, &BasePanelLogic::OnClose});
}

void BasePanelLogic::Remove() {
    auto& bus = PanelEventsCenter::sNotifier;
    bus.Remove(screen.open, {this, &BasePanelLogic::OnOpen});
    bus.Remove(screen.close, {this, &BasePanelLogic::OnClose});
}

void BasePanelLogic::OnOpen(const EventArguments& arguments) {
    if (screen.takes) {
        ScreenParam taken = screen.takes(arguments.param);
        // A payload without the expected parameter stops the opening here; `param` and the view
        // stay as they were.
        if (!taken) {
            Logger::LogError(nameOf(screen.logic) + u" param==null return"_s);
            return;
        }
        param = std::move(taken);
    }
    Active();
}

void BasePanelLogic::OnClose(const EventArguments&) {
    Logger::Log(nameOf(screen.logic) + u" OnClose"_s);
    if (screen.closeDestroys)
        UIPanelManager::DestroyPanel(mView);
    else
        UIPanelManager::HidePanel(mView, true);
}

void BasePanelLogic::Active() {
    Logger::Log(format(u"LogicName:{0},Active", nameOf(screen.logic)));
    // Opening may come twice without a removal between, so the old subscriptions go first and none
    // is registered double.
    RemoveEvent();
    InitEvent();
    // The view alone holds the parameter from here on.
    auto show = screen.onTop ? UIPanelManager::PopTopPanel : UIPanelManager::ShowPanel;
    show(this, screen.panel, std::exchange(param, {}));
}

void BasePanelLogic::InitEvent() {
    for (const Subscription& subscription : screen.hears)
        if (subscription.logic) subscription.logic(*this, true);
}

void BasePanelLogic::RemoveEvent() {
    Logger::Log(format(u"LogicName:{0},RemoveEvent", nameOf(screen.logic)));
    for (const Subscription& subscription : screen.hears)
        if (subscription.logic) subscription.logic(*this, false);
}

void BasePanelLogic::ShutDown() {
    RemoveEvent();
    if (mView) mView->HidePanel();
}

void BasePanelLogic::OnDestroy() {
    RemoveEvent();
    // Cleared before the view hides, because hiding runs OnHide and sends a notice: a nested call
    // of OnDestroy then finds no view and returns.
    BasePanel* view = std::exchange(mView, nullptr);
    if (!view) return;
    view->HidePanel();
    if (view->mIsOpen) return;  // opened again meanwhile
    // Before Dispose, which destroys the objects and clears the parameters that an override may
    // still want to read.
    view->OnDestroy();
    view->Dispose();
}

void BasePanelLogic::Dispose() {
    // Commands go first, so that none can open the view while it is being taken down.
    Remove();
    OnDestroy();
}

UILogicController::UILogicController() {
    GlobalFunction::GTimer.AddUpdateHandler({this, &UILogicController::OnUpdate});
}

void UILogicController::Init(E_LogicSceneType targetScene) {
    // Every logic goes, also those that would fit the new scene; create then starts from an empty
    // dictionary.
    for (const auto& [name, logic] : mPanelLogicDict) logic->Dispose();
    mPanelLogicDict.Clear();
    m_scene = targetScene;
    create([](const Screen&) { return true; });
}

// Keeps the dropped objects until the end of the frame: one of them may be the caller.
static Routine keepForThisFrame([[maybe_unused]] QList<std::shared_ptr<Owner>> objects) {
    co_await endOfFrame();
}

void UILogicController::drop(const Choice& chosen) {
    // A list of its own, which shares ownership of the logics, so entries can leave the dictionary
    // during the loop below.
    auto logics = mPanelLogicDict.GetList();
    logics.removeIf([&](const auto& entry) { return !chosen(entry.Value->screen); });
    for (const auto& [name, logic] : logics) logic->Remove();  // first: a view that hides may open another
    QList<std::shared_ptr<Owner>> dropped;
    for (const auto& [name, logic] : logics) {
        logic->OnDestroy();
        mPanelLogicDict.Remove(name);
        // Both the logic and its released view are held here, so neither is deleted while its own
        // code may still be running.
        dropped << logic << UIPanelManager::release(logic->screen.panel);
    }
    start(*this, keepForThisFrame(std::move(dropped)));
}

void UILogicController::create(const Choice& chosen) {
    auto exists = [this](E_LogicSceneType type) {
        using enum E_LogicSceneType;
        // None on either side rules a screen out, even against All. Otherwise the types are
        // compared as bits, and one in common is enough: 2 and 6 match, 2 and 4 don't.
        if (m_scene == None || type == None) return false;
        return m_scene == All || type == All || (static_cast<int>(m_scene) & static_cast<int>(type));
    };
    for (const Screen* screen : TypeExt::SubTypes()) {
        if (screen->logic == E_LogicName::None || !exists(screen->scene)) continue;
        // A name already present is skipped, so a logic that survived a drop keeps its state and
        // isn't registered twice.
        if (!chosen(*screen) || mPanelLogicDict.ContainsKey(screen->logic)) continue;
        std::shared_ptr<BasePanelLogic> made =
            screen->newLogic ? screen->newLogic(*screen) : newLogic<BasePanelLogic>(*screen);
        // Registers the commands; until then the new logic can't be opened by one.
        made->Init();
        mPanelLogicDict.Add(screen->logic, std::move(made));
    }
}

bool UILogicController::OnUpdate(float) {
    // The copy also keeps a logic alive that is dropped during the pass. It may still get its
    // update, with mView already null.
    const auto present = mPanelLogicDict.GetList();  // a copy: an update may lead to a drop
    for (const auto& [name, logic] : present)
        if (logic->IsNeedUpdate) logic->IsNeedUpdate = logic->Update();
    return false;
}
