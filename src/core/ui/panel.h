#pragma once

#include <array>
#include <vector>

#include "core/ui/screen.h"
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
    virtual void CloseManually() { HidePanel(); }

    virtual void Init() {}
    virtual void InitEvent() {}
    virtual void OnShow() {}
    virtual void OnHide() {}
    virtual void OnBack() {}
    virtual void OnDestroy();
    virtual bool Update() { return false; }  // true: again on the next frame

    // A child by its path below the root. One that the template lacks is an error in the log.
    template <class Widget = SceneObject>
    Widget child(QAnyStringView path) const {
        auto found = Root.find<Widget>(path.toString());
        if (!found) reportMissing(path);
        return found;
    }

    const Screen& screen;
    Owner whileShown;                  // its routines end when the view is hidden or shown anew
    BasePanelLogic* mLogic = nullptr;  // the logic that showed this view last
    SceneObject Root;
    bool mIsOpen = false;

private:
    friend struct UIPanelManager;
    template <class Widget>
    friend class Child;
    template <class Widget, int count>
    friend class Children;

    void sortCanvases();
    void listen(bool on);
    void reportMissing(QAnyStringView path) const;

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
    Child(BasePanel* view, QAnyStringView path) {
        view->m_lookups.push_back([this, view, path = path.toString()] {
            static_cast<Widget&>(*this) = view->child<Widget>(path);
        });
    }
    Child(const Child&) = delete;
};

// Numbered children, here "E/e0" to "E/e4":
//
//     Children<Image, 5> mEs{this, "E/e{0}"};
template <class Widget, int count>
class Children : public std::array<Widget, count> {
public:
    Children(BasePanel* view, QAnyStringView pattern, int first = 0) {
        view->m_lookups.push_back([this, view, pattern = pattern.toString(), first] {
            for (int i = 0; i < count; ++i) (*this)[i] = view->child<Widget>(format(pattern, first + i));
        });
    }
    Children(const Children&) = delete;
};
