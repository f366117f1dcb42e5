#pragma once

#include "core/containers.h"
#include "core/singleton.h"
#include "core/ui/panel.h"

// The controller of a screen, alive until it is dropped: opens and closes the view on command.
class BasePanelLogic : public Owner {
public:
    explicit BasePanelLogic(const Screen& screen) : screen(screen) {}

    virtual void Init();         // the commands are registered from here on...
    virtual void Remove();       // ...until here
    virtual void Active();       // shows the view with `param`
    virtual void InitEvent();    // what is heard while shown is registered here...
    virtual void RemoveEvent();  // ...and removed here
    virtual bool Update() { return mView ? mView->Update() : true; }  // false: no more updates
    virtual void ShutDown();
    virtual void OnDestroy();
    void Dispose();

    void SetIsNeedUpdate(bool isNeed) { IsNeedUpdate = isNeed; }

    const Screen& screen;
    BasePanel* mView = nullptr;
    ScreenParam param;
    bool IsNeedUpdate = false;

protected:
    virtual void OnOpen(const EventArguments& arguments);
    virtual void OnClose(const EventArguments& arguments);
};

// In place of takes<T>, for a screen that also opens without its parameter: it then gets a blank one.
template <class T>
ScreenParam takesOrBlank(const Payload& payload) {
    ScreenParam taken = takes<T>(payload);
    return taken ? taken : ScreenParam(std::make_shared<T>());
}

// All logics of the scene.
class UILogicController : public VQSingleton<UILogicController> {
public:
    UILogicController();
    using Choice = std::function<bool(const Screen&)>;

    void Init(E_LogicSceneType targetScene);
    // Destroys the chosen screens, with all that their logics and views know. Nobody hears their commands...
    void drop(const Choice& chosen);
    void create(const Choice& chosen);  // ...until this makes them anew. Existing screens stay.
    BasePanelLogic* logic(E_LogicName name) const { return mPanelLogicDict[name].get(); }

private:
    bool OnUpdate(float seconds);

    XDictionary<E_LogicName, std::shared_ptr<BasePanelLogic>> mPanelLogicDict{16};
    E_LogicSceneType m_scene = E_LogicSceneType::None;
};
