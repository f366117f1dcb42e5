#pragma once

#include <QList>
#include <QPointF>
#include <QPointer>
#include <QSizeF>
#include <QString>
#include <QVariant>
#include <functional>

#include "platform/text.h"

class QQuickItem;
class QQuickWindow;

// An object of the scene: a light handle, copied freely. It is none (false) when it was never set and when
// its object is gone; everything may be called on none and then does nothing.
//
// Positions count from the centre of the parent with y upwards and belong to the object's centre; turns run
// counter-clockwise. An object of a template may name other points in a property, as shares of width and
// height from the lower left: "anchor" in its parent and "pivot" in itself.
class SceneObject {
public:
    SceneObject() = default;
    explicit SceneObject(QQuickItem* item);
    static bool fits(QQuickItem*) { return true; }  // is it of this kind? For as()

    explicit operator bool() const { return !m_object.isNull(); }
    friend bool operator==(const SceneObject& a, const SceneObject& b) { return a.m_object == b.m_object; }

    QString name() const;
    void setName(const QString& name) const;

    // The descendant whose names, joined by "/", lead there; the object itself for an empty path. Objects
    // without a name only lay out what they hold: paths pass through them.
    SceneObject find(const QString& path) const;
    // The same as a widget; none when it isn't one of that kind.
    template <class Widget>
    Widget find(const QString& path) const {
        return find(path).template as<Widget>();
    }
    template <class Widget>
    Widget as() const {
        return Widget::fits(item()) ? Widget(item()) : Widget();
    }

    bool inScene() const;  // no longer, when it or what holds it was destroyed in this frame
    SceneObject parent() const;
    void setParent(const SceneObject& parent) const;  // keeps the position relative to the parent
    QList<SceneObject> children() const;              // in sibling order, the last drawn on top
    int siblingIndex() const;
    void setSiblingIndex(int index) const;
    void setAsLastSibling() const;
    void setOverSiblings(bool over) const;  // drawn over them all, whatever their order

    bool activeSelf() const;
    bool activeInHierarchy() const;
    void setActive(bool active) const;

    void takeFocus() const;  // keys come here from now on, and an open list of options closes

    QPointF position() const;
    void setPosition(QPointF position) const;
    QPointF worldPosition() const;  // the same, but relative to the centre of the whole scene
    bool covers(QPointF worldPosition) const;
    void setWorldPosition(QPointF position) const;
    QSizeF size() const;
    void setSize(QSizeF size) const;  // the position stays
    void fillParent() const;
    double turn() const;
    void setTurn(double degrees) const;
    double scale() const;
    void setScale(double scale) const;
    int layer() const;
    void setLayer(int layer) const;

    // A new instance of what stands in the template's Prototype of this name, at the place that it
    // has there; none when there is none.
    SceneObject clone(const QString& name, const SceneObject& parent) const;
    void destroy() const;  // at the end of the current frame; inactive and silent at once

    QQuickItem* item() const;
    QVariant property(const char* name) const;
    void setProperty(const char* name, const QVariant& value) const;

protected:
    // Calls the function at each of the item's signals of that signature, as long as the item lives.
    void hear(const char* signal, std::function<void()> function) const;

private:
    QPointer<QObject> m_object;
};

// The one window and what stands in it: a stage of 1920 x 1080 that is scaled to the window.
struct Scene {
    static constexpr QSizeF size{1920, 1080};

    static void open(const QString& title);  // with the stage of the template "UI/Stage"
    static SceneObject root();
    static SceneObject find(const QString& path) { return root().find(path); }
    static QQuickWindow* window();
    static QPointF placeAt(QPointF windowPosition);  // as world positions count

    // Told when a person can see the window again (true) or no longer (false): another application takes the
    // tablet's screen, or the window is minimised or hidden on a desktop.
    static void onShown(std::function<void(bool)> function);
    static void onClose(std::function<void()> function);  // the window stays open until the application ends

    // A new object from the template at this resource path ("UI/Prefabs/TipPanel"); none when there is none.
    static SceneObject instantiate(const QString& templatePath);
    static bool hasTemplate(const QString& templatePath);
};
