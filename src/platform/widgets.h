#pragma once

#include <QColor>
#include <QStringList>

#include "platform/handler.h"
#include "platform/scene.h"

// The widgets of the view kit, as code sees them. The events named after what a person does (onClick,
// onToggle, onMove, onChoose, onEdit) are raised by a person alone; onChange also by the code.

// Anything with a colour of its own.
class Graphic : public SceneObject {
public:
    using SceneObject::SceneObject;
    static bool fits(QQuickItem* item);

    QColor color() const;
    void setColor(const QColor& color) const;  // stays, whatever the template would make of its state
};

// Anything with a text of its own: a label, or the caption of a button.
class Text : public Graphic {
public:
    using Graphic::Graphic;
    static bool fits(QQuickItem* item);

    QString text() const;
    void setText(const QString& text) const;      // shown as it is
    void setMarkup(const QString& markup) const;  // our own marks: <b>, <color=…>, <size=…>
    int fontSize() const;
    Qt::Alignment alignment() const;
    void setAlignment(Qt::Alignment alignment) const;
    void setWrapping(bool wraps) const;
};

class Button : public SceneObject {
public:
    using SceneObject::SceneObject;
    static bool fits(QQuickItem* item);

    bool interactable() const;
    void setInteractable(bool interactable) const;
    void setDimmed(bool dimmed) const;  // can be pressed, but there is nothing to do: a press may say why
    void onClick(std::function<void()> function) const { hear("clicked()", std::move(function)); }
    void onPress(std::function<void(bool)> function) const;  // true: a finger came down, false: it went off
};

// Toggles with the same parent and the same non-empty "group" exclude each other.
class Toggle : public Button {
public:
    using Button::Button;
    static bool fits(QQuickItem* item);

    bool isOn() const;
    void setOn(bool on) const;
    void onToggle(std::function<void(bool)> function) const;
    void onChange(std::function<void(bool)> function) const;
};

class Slider : public SceneObject {
public:
    using SceneObject::SceneObject;
    static bool fits(QQuickItem* item);

    double value() const;
    void setValue(double value) const;
    void onMove(std::function<void(double)> function) const;
    void onChange(std::function<void(double)> function) const;
    void onPress(std::function<void(bool)> function) const;  // true: a finger took it, false: let go
};

class Dropdown : public SceneObject {
public:
    using SceneObject::SceneObject;
    static bool fits(QQuickItem* item);

    QStringList options() const;
    void setOptions(const QStringList& options) const;
    int index() const;
    void setIndex(int index) const;  // outside of the options: the nearest one
    void onChoose(std::function<void(int)> function) const;
};

class InputField : public SceneObject {
public:
    using SceneObject::SceneObject;
    static bool fits(QQuickItem* item);

    QString text() const;
    void setText(const QString& text) const;
    void onEdit(std::function<void(QString)> function) const;     // at each change by a person
    void onEndEdit(std::function<void(QString)> function) const;  // confirmed, or left
};

// A picture by its resource path, in a colour of its own where it has no picture.
class Image : public Graphic {
public:
    using Graphic::Graphic;
    static bool fits(QQuickItem* item);

    void setPicture(const QString& path) const;  // empty: none
    QString picture() const;
    QSizeF pictureSize() const;
};

// Its items are children of content(), which lays them out one below the other.
class ScrollList : public SceneObject {
public:
    using SceneObject::SceneObject;
    static bool fits(QQuickItem* item);

    SceneObject content() const;
    void clear() const;
    void scrollToTop() const;
};

// A line through points that count from its middle.
class Curve : public Graphic {
public:
    using Graphic::Graphic;
    static bool fits(QQuickItem* item);

    void draw(const QList<QPointF>& points, double thickness) const;
};

// Objects in it can be dragged by hand. Places are world positions.
class DragArea : public SceneObject {
public:
    using SceneObject::SceneObject;
    static bool fits(QQuickItem* item);

    struct Drag {
        Handler<bool(QPointF)> takes;  // when a finger comes down: is there something to drag?
        Handler<void(QPointF)> begin;  // with the place where the finger came down
        Handler<void(QPointF)> move;
        Handler<void(QPointF)> end;
    };
    void setDrag(const Drag& drag) const;
};

// An object that is sorted among its siblings by a number: the highest is drawn on top.
class Canvas : public SceneObject {
public:
    using SceneObject::SceneObject;
    static bool fits(QQuickItem* item);

    int sortingOrder() const;
    void setSortingOrder(int order) const;
};

// Our own marks as the text engine's; everything else in the text is shown as it is.
QString markupToStyledText(const QString& markup);

// A text from elsewhere, to stand among our own marks as it is.
QString asMarkup(QString text);
