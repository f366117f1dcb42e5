#include "platform/kititems.h"

#include <QGuiApplication>
#include <QPainter>
#include <QStyleHints>

void registerKitItems() {
    qmlRegisterType<DragAreaItem>("Platform", 1, 0, "DragArea");
    qmlRegisterType<PolylineItem>("Platform", 1, 0, "Polyline");
    qmlRegisterType<FrameItem>("Platform", 1, 0, "CameraPreview");
}

DragAreaItem::DragAreaItem(QQuickItem* parent) : QQuickItem(parent) {
    setAcceptedMouseButtons(Qt::LeftButton);
    setAcceptTouchEvents(true);
    setFiltersChildMouseEvents(true);
}

bool DragAreaItem::childMouseEventFilter(QQuickItem* child, QEvent* event) {
    if (!event->isPointerEvent() || child->keepMouseGrab() || child->keepTouchGrab()) return false;
    follow(static_cast<QPointerEvent*>(event));
    return m_phase == Dragging;
}

void DragAreaItem::followOwn(QPointerEvent* event) {
    follow(event);
    keepGrab(m_phase != Idle);
    event->setAccepted(m_phase != Idle);
}

void DragAreaItem::follow(QPointerEvent* event) {
    const QEventPoint& finger = event->points().first();
    if (m_phase == Dragging && finger.id() != m_finger) return;
    QPointF way = finger.scenePosition() - finger.scenePressPosition();

    if (finger.state() == QEventPoint::Pressed) {
        m_finger = finger.id();
        m_place = Scene::placeAt(finger.scenePosition());
        m_phase = drag.takes(m_place) ? Ready : Idle;
    } else if (finger.state() == QEventPoint::Released) {
        finish();
    } else if (m_phase == Ready &&
               way.manhattanLength() > QGuiApplication::styleHints()->startDragDistance()) {
        m_phase = Dragging;
        drag.begin(m_place);  // first: a child that loses the mouse brings us here again
        event->setExclusiveGrabber(finger, this);
        keepGrab(true);
    }
    if (m_phase == Dragging) drag.move(m_place = Scene::placeAt(finger.scenePosition()));
}

void DragAreaItem::keepGrab(bool keep) {
    setKeepMouseGrab(keep);
    setKeepTouchGrab(keep);
}

void DragAreaItem::finish() {
    keepGrab(false);
    if (std::exchange(m_phase, Idle) == Dragging) drag.end(m_place);
}

// A picture of the whole line would be large and nearly empty, so each stretch of it has a small one.
class PolylineItem::Stretch : public QQuickPaintedItem {
public:
    explicit Stretch(QQuickItem* line) : QQuickPaintedItem(line) { setAntialiasing(true); }

    void show(const QPolygonF& points, const QPen& pen) {
        m_points = points;
        m_pen = pen;
        double edge = pen.widthF();
        QRect room = points.boundingRect().adjusted(-edge, -edge, edge, edge).toAlignedRect();
        setPosition(room.topLeft());
        setSize(room.size());
        update();
    }

    // Piece by piece: the outline of them all takes many times as long to fill.
    void paint(QPainter* painter) override {
        painter->translate(-position());
        painter->setPen(m_pen);
        for (qsizetype i = 1; i < m_points.size(); ++i) painter->drawLine(m_points[i - 1], m_points[i]);
    }

private:
    QPolygonF m_points;
    QPen m_pen;
};

PolylineItem::PolylineItem(QQuickItem* parent) : QQuickItem(parent) {
    for (Stretch*& stretch : m_stretches) stretch = new Stretch(this);
    connect(this, &PolylineItem::changed, this, &QQuickItem::polish);
}

void PolylineItem::updatePolish() {
    QPolygonF points = QTransform::fromScale(1, -1).map(QPolygonF(m_points));
    qsizetype each = points.size() / std::ssize(m_stretches) + 1, first = 0;
    for (Stretch* stretch : m_stretches) {
        stretch->show(points.mid(first, each + 1), QPen(m_color, m_thickness, Qt::SolidLine, Qt::SquareCap));
        first += each;
    }
}

FrameItem::FrameItem(QQuickItem* parent) : QQuickPaintedItem(parent) {
    connect(this, &FrameItem::changed, this, [this] { update(); });
}

void FrameItem::paint(QPainter* painter) {
    QRectF room({}, QSizeF(m_frame.size()).scaled(size(), Qt::KeepAspectRatio));
    room.moveCenter(boundingRect().center());
    painter->drawImage(room, m_frame);
}
