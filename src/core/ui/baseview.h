#pragma once

#include "platform/frames.h"
#include "platform/scene.h"

// Established, and without a caller here: use a BasePanel (panel.h) instead. The base of a view of the scene
// that is no panel. Its scene object is destroyed with it.
class BaseView : public Owner {
public:
    ~BaseView() override { BaseView::OnRelease(); }

    void attach(const SceneObject& root);  // once, when the view is made; it is updated from then on

    virtual void PreInit();
    virtual void Init();
    virtual void InitView() { Log(u"InitView"_s); }
    virtual void InitViewData() { Log(u"InitViewData"_s); }
    virtual void InitEvent() { Log(u"InitEvent"_s); }
    virtual void OnUpdate() {}
    virtual void Show() { mRoot.setActive(true); }
    virtual void Hide();
    virtual void Dispose();  // resets its data
    virtual void OnRelease();
    virtual void Log(const QString& /*step*/) {}

protected:
    SceneObject mRoot;
    QString mRootName;

private:
    void onFrame(double) { OnUpdate(); }
};
