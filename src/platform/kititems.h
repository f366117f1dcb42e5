#pragma once

#include <QImage>
#include <QQuickPaintedItem>

#include "platform/intent.h"
#include "platform/widgets.h"

// Parts of the view kit that need code of their own; templates import them from "Platform".
void registerKitItems();

// Tells `Intent` what a person does with a widget of the kit, whether or not anybody hears that.
class IntentOfKit : public QObject {
    Q_OBJECT
public:
    Q_INVOKABLE void change() const { Intent::change(); }
};

// Lets objects be dragged that stand in it, with everything that they hold: a button that the finger came
// down on is released when it moves. Nothing around the area scrolls meanwhile.
class DragAreaItem : public QQuickItem {
    Q_OBJECT
public:
    explicit DragAreaItem(QQuickItem* parent = nullptr);
    DragArea::Drag drag;

protected:
    bool childMouseEventFilter(QQuickItem* child, QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override { followOwn(event); }
    void mouseMoveEvent(QMouseEvent* event) override { followOwn(event); }
    void mouseReleaseEvent(QMouseEvent* event) override { followOwn(event); }
    void touchEvent(QTouchEvent* event) override { followOwn(event); }
    void mouseUngrabEvent() override { finish(); }
    void touchUngrabEvent() override { finish(); }

private:
    enum Phase { Idle, Ready, Dragging };

    void followOwn(QPointerEvent* event);
    void follow(QPointerEvent* event);
    void keepGrab(bool keep);
    void finish();

    Phase m_phase = Idle;
    int m_finger = -1;
    QPointF m_place;
};

// A line through points that count from its middle, with y upwards. What lies outside the item isn't drawn.
class PolylineItem : public QQuickItem {
    Q_OBJECT
    Q_PROPERTY(QList<QPointF> points MEMBER m_points NOTIFY changed)
    Q_PROPERTY(double thickness MEMBER m_thickness NOTIFY changed)
    Q_PROPERTY(QColor color MEMBER m_color NOTIFY changed)
public:
    explicit PolylineItem(QQuickItem* parent = nullptr);
    Q_SIGNAL void changed();

protected:
    void updatePolish() override;

private:
    class Tile;

    QList<Tile*> m_tiles;
    QList<QPointF> m_points;
    double m_thickness = 5;
    QColor m_color = Qt::black;
};

// A picture that changes many times a second, as large as it fits.
class FrameItem : public QQuickPaintedItem {
    Q_OBJECT
    Q_PROPERTY(QImage frame MEMBER m_frame NOTIFY changed)
public:
    explicit FrameItem(QQuickItem* parent = nullptr);
    void paint(QPainter* painter) override;
    Q_SIGNAL void changed();

private:
    QImage m_frame;
};
