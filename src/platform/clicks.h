#pragma once

class QPointF;
class QQuickItem;
class QQuickWindow;

// The item that a press at this place of the window reaches, among this one and what it holds.
QQuickItem* touched(QQuickItem* item, QPointF place);

// Some people click twice by habit, and mean what they saw before the first click. From now on the second
// click reaches the same button, as long as that asks the same, or a button of the same name, such as the
// back button of every screen. It reaches nothing else that the first has opened or uncovered. A button with
// `isAnswer` answers only the picture that it came with, and one below an item with a `part` only that part
// of a check. One that `leadsOn` takes no second click at all.
void ignoreStrayClicks(QQuickWindow& window);
