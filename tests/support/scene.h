#pragma once

#include <gtest/gtest.h>

#include <QGuiApplication>
#include <QQuickItem>
#include <QQuickWindow>
#include <QStyleHints>
#include <QTest>

#include "platform/scene.h"

// Where the middle of an object stands in the window, for QTest's mouse and fingers.
inline QPoint middleOf(const SceneObject& object) {
    QPointF place = object.worldPosition();
    return QPointF(Scene::size.width() / 2 + place.x(), Scene::size.height() / 2 - place.y()).toPoint();
}

// Taps with a finger. Touches have the real time, which a slow machine stretches: so `isClose` says whether
// this tap counts as close behind the last one.
inline void tapAt(QPoint place, bool isClose = true) {
    QGuiApplication::styleHints()->setMouseDoubleClickInterval(isClose ? 60'000 : 0);
    static QPointingDevice* finger = QTest::createTouchDevice();
    QTest::touchEvent(Scene::window(), finger).press(0, place);
    QTest::touchEvent(Scene::window(), finger).release(0, place);
}

// With a second finger, while the first one rests elsewhere.
inline void tapWithSecondAt(QPoint place, QPoint first) {
    static QPointingDevice* hand = QTest::createTouchDevice();
    QTest::touchEvent(Scene::window(), hand).press(0, first);
    QTest::touchEvent(Scene::window(), hand).stationary(0).press(1, place);
    QTest::touchEvent(Scene::window(), hand).stationary(0).release(1, place);
    QTest::touchEvent(Scene::window(), hand).release(0, first);
}

// At another window, and back.
inline void lookElsewhere() {
    QWindow other;
    other.show();
    for (QWindow* window : {&other, static_cast<QWindow*>(Scene::window())}) {
        window->requestActivate();
        ASSERT_TRUE(QTest::qWaitForWindowActive(window));
    }
}

// What the view kit tells when a person uses a widget: "clicked", "textEdited", "editingFinished".
// Of a disabled one, nothing.
inline void raise(const SceneObject& widget, const char* signal) {
    ASSERT_TRUE(widget);
    ASSERT_TRUE(!widget.item()->isEnabled() || QMetaObject::invokeMethod(widget.item(), signal));
}
