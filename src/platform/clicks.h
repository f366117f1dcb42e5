#pragma once

class QPointF;
class QQuickItem;
class QQuickWindow;

// The item that a press at this place of the window reaches, among this one and what it holds.
QQuickItem* touched(QQuickItem* item, QPointF place);

// Some click twice by habit, and mean what they saw. From now on the second click reaches the same button, or
// one of the same name (the way back on every screen, the next row of a list), but nothing else that the
// first has brought or laid bare. It is no answer to the next picture either: a button with `isAnswer` is for
// its own.
void ignoreStrayClicks(QQuickWindow& window);
