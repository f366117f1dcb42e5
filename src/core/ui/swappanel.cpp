/*
 * Turns a drag into an exchange of two items: the drag area's calls pick an item, move it with the
 * pointer and, at release, start settle, which moves both over 0.2 seconds. mStartGo holds the
 * dragged item until then, and isMove refuses a new drag meanwhile.
 */
#include "core/ui/swappanel.h"

#include "core/logger.h"
#include "platform/tween.h"

SwapPanel::SwapPanel(const SceneObject& panel) : m_panel(panel) {
    SceneObject area = panel;
    while (area && !area.as<DragArea>()) area = area.parent();
    if (!area) Logger::LogError(u"SwapPanel: no drag area around "_s + panel.name());
    area.as<DragArea>().setDrag({{this, &SwapPanel::takes},
                                 {this, &SwapPanel::OnBeginDrag},
                                 {this, &SwapPanel::OnDrag},
                                 {this, &SwapPanel::OnEndDrag}});
}

SwapPanel::~SwapPanel() {
    // Otherwise the shared pointer would stay set and refuse later drags in other panels too.
    if (dragging == this) dragging = nullptr;
}

void SwapPanel::ClearItem() {
    items.clear();
    m_isStale = true;
}

SceneObject SwapPanel::itemAt(QPointF place) const {
    // Skips the dragged item, which at release lies under the pointer itself.
    for (const SceneObject& item : items)
        if (item != mStartGo && item.covers(place)) return item;
    return {};
}

bool SwapPanel::takes(QPointF place) { return !isMove && !dragging && itemAt(place); }

void SwapPanel::OnBeginDrag(QPointF place) {
    dragging = this;
    m_isStale = false;
    mStartGo = itemAt(place);
    startPos = mStartGo.position();
    m_pointer = place;
    mStartGo.setOverSiblings(true);
    if (OnBeginDragAct) OnBeginDragAct(mStartGo);
}

void SwapPanel::OnDrag(QPointF place) {
    // The pointer's step is in the scene's measure: at a panel scale of 0.5, a step of 10 moves
    // the item by 20.
    mStartGo.setPosition(mStartGo.position() + (place - m_pointer) / m_panel.scale());
    m_pointer = place;
}

void SwapPanel::OnEndDrag(QPointF place) {
    dragging = nullptr;
    isMove = true;
    start(*this, settle(m_isStale || !mStartGo.inScene() ? SceneObject() : itemAt(place)));
}

Routine SwapPanel::settle(SceneObject target) {
    SceneObject dragged = mStartGo;
    QPointF home = startPos, dropped = dragged.position(), goal = target ? target.position() : home;
    auto move = [=](double part) {
        dragged.setPosition(dropped + (goal - dropped) * part);
        target.setPosition(goal + (home - goal) * part);
    };
    co_await tween(0.0, 1.0, MOVE_TIME, move);
    dragged.setScale(1);
    dragged.setOverSiblings(false);
    mStartGo = {};
    isMove = false;
    // Asked again, since ClearItem may have been called during the movement. Then move(0) puts the
    // target back on its own place, and the dragged item goes home.
    if (m_isStale || !dragged.inScene() || !target.inScene()) {
        move(0);
        dragged.setPosition(home);
    } else {
        // Exchanges the order only after both have arrived: a column places its items by their order, and
        // would move them at once.
        int index = dragged.siblingIndex(), targetIndex = target.siblingIndex();
        // Both indexes are read before this, because the first move can shift the other item.
        dragged.setSiblingIndex(targetIndex);
        target.setSiblingIndex(index);
        Logger::Log(format(u"替换位置================>{0},{1}", dragged.name(), target.name()));
        if (ChangeSucAct) ChangeSucAct(dragged, target);
    }
    if (OnEndDragAct) OnEndDragAct();
}
