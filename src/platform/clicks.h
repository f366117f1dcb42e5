#pragma once

class QPointF;
class QQuickItem;
class QQuickWindow;

// The item that a press at this place of the window reaches, among this one and what it holds.
QQuickItem* touched(QQuickItem* item, QPointF place);

// Some click twice by habit, and mean what they saw. From now on the second click reaches the same button, as
// long as that asks the same, or one of the same name, as the way back has on every screen; but nothing else
// that the first has brought or laid bare. A button with `isAnswer` is for the picture that it came with, and
// one below an item with a `part` for that part of a check. One that `leadsOn` takes no second click at all.
void ignoreStrayClicks(QQuickWindow& window);
