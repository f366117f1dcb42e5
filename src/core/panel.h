#pragma once

#include <vector>

#include "core/screen.h"
#include "platform/widgets.h"

// The view of a screen, or a part embedded in other views: owns the objects cloned from its template.
//
// Init and InitEvent run once, when the template has been cloned; OnShow and OnHide each time. Parts are made
// and shown by their host with ShowPanel(parent) and never enter the content stack.
class BasePanel : public Owner {
public:
    explicit BasePanel(const Screen& screen) : screen(screen) {}
    ~BasePanel() override;

    void SetParams(ScreenParam params) { m_params = std::move(params); }
    template <class T>
    T* params() const {
        return m_params.as<T>();
    }

    void ShowPanel(const SceneObject& parent = {});  // without a parent: under the one it was last shown in
    void HidePanel();
    void Dispose();
    bool Preload();  // clones the template and prepares it, as the first show does; false without a template

    void Close();  // as a person does: hides the view and takes it off the stack

    virtual void Init() {}
    virtual void InitEvent() {}
    virtual void OnShow() {}
    virtual void OnHide() {}
    virtual void OnDestroy();
    virtual bool Update() { return false; }  // true: again on the next frame

    // A child by its path below the root. One that the template lacks is an error in the log.
    template <class Widget = SceneObject>
    Widget child(const char* path) const {
        auto found = Root.find<Widget>(QString::fromLatin1(path));
        if (!found) reportMissing(path);
        return found;
    }

    const Screen& screen;
    Owner whileShown;                  // its routines end when the view is hidden or shown anew
    BasePanelLogic* mLogic = nullptr;  // the one that showed it last
    SceneObject Root;
    bool mIsOpen = false;

private:
    friend struct UIPanelManager;
    template <class Widget>
    friend class Child;

    void sortCanvases();
    void listen(bool on);
    void reportMissing(const char* path) const;

    std::vector<std::function<void()>> m_lookups;
    ScreenParam m_params;
    SceneObject mParentTransform;
    int mMaxCanvasPanelOrderBeforeThis = 1;

    static inline int MaxCanvasPanelOrder = 1;  // the highest sorting order handed out
    static inline BasePanel* LastPanel = nullptr;
};

// A child by its path as a member of its view:
//
//     Child<Text> mTitleText{this, "BgUpFrame/Title"};
//
// It is looked up whenever the view's template has been cloned, before Init.
template <class Widget = SceneObject>
class Child : public Widget {
public:
    Child(BasePanel* view, const char* path) {
        view->m_lookups.push_back(
            [this, view, path] { static_cast<Widget&>(*this) = view->child<Widget>(path); });
    }
    Child(const Child&) = delete;
};
