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

PolylineItem::PolylineItem(QQuickItem* parent) : QQuickPaintedItem(parent) {
    setAntialiasing(true);
    connect(this, &PolylineItem::changed, this, &PolylineItem::fit);
}

void PolylineItem::fit() {
    QRectF room =
        QPolygonF(m_points).boundingRect().adjusted(-m_thickness, -m_thickness, m_thickness, m_thickness);
    setPosition({room.left(), -room.bottom()});
    setSize(room.size());
    update();
}

void PolylineItem::paint(QPainter* painter) {
    if (m_points.size() < 2) return;
    painter->translate(-position());
    painter->scale(1, -1);
    painter->setPen(QPen(m_color, m_thickness, Qt::SolidLine, Qt::FlatCap, Qt::RoundJoin));
    painter->drawPolyline(m_points.data(), static_cast<int>(m_points.size()));
}

FrameItem::FrameItem(QQuickItem* parent) : QQuickPaintedItem(parent) {
    connect(this, &FrameItem::changed, this, [this] { update(); });
}

void FrameItem::paint(QPainter* painter) {
    QRectF room({}, QSizeF(m_frame.size()).scaled(size(), Qt::KeepAspectRatio));
    room.moveCenter(boundingRect().center());
    painter->drawImage(room, m_frame);
}
