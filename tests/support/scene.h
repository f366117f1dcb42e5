#pragma once

#include <gtest/gtest.h>

#include <QQuickItem>
#include <QQuickWindow>
#include <QTest>

#include "platform/scene.h"

// Where the middle of an object stands in the window, for QTest's mouse and fingers.
inline QPoint middleOf(const SceneObject& object) {
    QPointF place = object.worldPosition();
    return QPointF(Scene::size.width() / 2 + place.x(), Scene::size.height() / 2 - place.y()).toPoint();
}

// What the view kit tells when a person uses a widget: "clicked", "textEdited", "editingFinished".
// Of a disabled one, nothing.
inline void raise(const SceneObject& widget, const char* signal) {
    ASSERT_TRUE(widget);
    ASSERT_TRUE(!widget.item()->isEnabled() || QMetaObject::invokeMethod(widget.item(), signal));
}
