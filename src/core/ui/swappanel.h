#pragma once

#include "platform/routine.h"
#include "platform/widgets.h"

// Lets a person exchange two items of a panel: one is dragged onto the other. The panel stands in (or is) a
// drag area; the content of a scroll list does.
class SwapPanel : public Owner {
public:
    explicit SwapPanel(const SceneObject& panel);
    ~SwapPanel() override;

    void AddItem(const SceneObject& rect) { items += rect; }
    void ClearItem();  // a drag that is under way exchanges nothing any more

    std::function<void(SceneObject dragged, SceneObject target)> ChangeSucAct;
    std::function<void(SceneObject dragged)> OnBeginDragAct;
    std::function<void()> OnEndDragAct;  // after an exchange, or when the item is back at its place

private:
    static constexpr double MOVE_TIME = 0.2;

    SceneObject itemAt(QPointF place) const;
    bool takes(QPointF place);
    void OnBeginDrag(QPointF place);
    void OnDrag(QPointF place);
    void OnEndDrag(QPointF place);
    Routine settle(SceneObject target);

    SceneObject m_panel;
    QList<SceneObject> items;
    SceneObject mStartGo;  // the dragged item
    QPointF startPos;
    QPointF m_pointer;
    bool m_isStale = false;  // the items are not those any more that the drag began with
    bool isMove = false;     // an item is on its way to its place

    static inline SwapPanel* dragging = nullptr;  // one drag at a time in the whole application
};
