#pragma once

#include "core/objecttool.h"
#include "core/screen.h"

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
    BasePanelLogic* mLogic = nullptr;  // the one that showed it last
    SceneObject Root;
    bool mIsOpen = false;

private:
    friend struct UIPanelManager;

    bool prepare();
    void sortCanvases();
    void listen(bool on);
    void reportMissing(const char* path) const;

    ScreenParam m_params;
    SceneObject mParentTransform;
    int mMaxCanvasPanelOrderBeforeThis = 1;

    static inline int MaxCanvasPanelOrder = 1;  // the highest sorting order handed out
    static inline BasePanel* LastPanel = nullptr;
};

template <>
inline SceneObject SceneObject::as<SceneObject>() const {
    return *this;
}
