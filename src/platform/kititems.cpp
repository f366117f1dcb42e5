/*
 * Gives QML its items for dragging, for lines and for pictures. DragAreaItem leads its own pointer
 * events and those of its children into follow, which goes from Idle to Ready on a press that
 * `drag` takes, and to Dragging once the finger has moved far enough. PolylineItem spreads its
 * line over small painted tiles when it is polished, and FrameItem paints one image. The
 * registration must run before any QML that imports the module is loaded.
 */
#include "platform/kititems.h"

#include <QGuiApplication>
#include <QPainter>
#include <QStyleHints>
#include <map>

void registerKitItems() {
    qmlRegisterType<DragAreaItem>("Platform", 1, 0, "DragArea");
    qmlRegisterType<PolylineItem>("Platform", 1, 0, "Polyline");
    qmlRegisterType<FrameItem>("Platform", 1, 0, "CameraPreview");
    qmlRegisterSingletonType<IntentOfKit>("Platform", 1, 0, "Intent",
                                          [](QQmlEngine*, QJSEngine*) { return new IntentOfKit; });
}

DragAreaItem::DragAreaItem(QQuickItem* parent) : QQuickItem(parent) {
    setAcceptedMouseButtons(Qt::LeftButton);
    setAcceptTouchEvents(true);
    setFiltersChildMouseEvents(true);
}

// True keeps the event from the child. Until a drag begins the child gets its events as usual, so
// it can still be clicked.
bool DragAreaItem::childMouseEventFilter(QQuickItem* child, QEvent* event) {
    // Hover events go on while a finger is down, and don't tell where it came down.
    const bool isHover = dynamic_cast<QHoverEvent*>(event);
    if (!event->isPointerEvent() || isHover || child->keepMouseGrab() || child->keepTouchGrab()) return false;
    follow(static_cast<QPointerEvent*>(event));
    return m_phase == Dragging;
}

// The grab is kept from Ready on, so that a view around this one can't take the finger before the
// drag begins. When Idle, the event is left to what lies below.
void DragAreaItem::followOwn(QPointerEvent* event) {
    follow(event);
    keepGrab(m_phase != Idle);
    event->setAccepted(m_phase != Idle);
}

void DragAreaItem::follow(QPointerEvent* event) {
    const QEventPoint& finger = event->points().first();
    // Other fingers are ignored during a drag.
    if (m_phase == Dragging && finger.id() != m_finger) return;
    // With a drag distance of 10, a way of (6, 5) counts 11 and begins a drag, while (6, 4) counts
    // 10 and doesn't.
    QPointF way = finger.scenePosition() - finger.scenePressPosition();

    if (finger.state() == QEventPoint::Pressed) {
        m_finger = finger.id();
        m_place = Scene::placeAt(finger.scenePosition());
        m_phase = drag.takes(m_place) ? Ready : Idle;
    } else if (finger.state() == QEventPoint::Released) {
        finish();
    } else if (m_phase == Ready &&
               way.manhattanLength() > QGuiApplication::styleHints()->startDragDistance()) {
        Intent::change();
        m_phase = Dragging;
        drag.begin(m_place);  // first: a child that loses the mouse brings us here again
        event->setExclusiveGrabber(finger, this);
        keepGrab(true);
    }
    // The event that begins a drag also moves it, from the place of the press to the finger. The
    // end gets the last place stored here.
    if (m_phase == Dragging) drag.move(m_place = Scene::placeAt(finger.scenePosition()));
}

void DragAreaItem::keepGrab(bool keep) {
    setKeepMouseGrab(keep);
    setKeepTouchGrab(keep);
}

void DragAreaItem::finish() {
    keepGrab(false);
    // The phase is Idle before `end` runs, so a second call can't end the same drag twice.
    if (std::exchange(m_phase, Idle) == Dragging) drag.end(m_place);
}

// A picture of the whole line would be large and nearly empty, so each square that it crosses has a small
// one.
class PolylineItem::Tile : public QQuickPaintedItem {
public:
    static constexpr int side = 64;

    explicit Tile(QQuickItem* line) : QQuickPaintedItem(line) { setAntialiasing(true); }

    void show(const QRect& room, const QList<QLineF>& pieces, const QPen& pen) {
        m_pieces = pieces;
        m_pen = pen;
        setPosition(room.topLeft());
        setSize(room.size());
        update();
    }

    // Piece by piece: the outline of them all takes many times as long to fill.
    void paint(QPainter* painter) override {
        // The pieces are in the coordinates of the line, but the painter starts at the corner of
        // the tile.
        painter->translate(-position());
        painter->setPen(m_pen);
        for (const QLineF& piece : m_pieces) painter->drawLine(piece);
    }

private:
    QList<QLineF> m_pieces;
    QPen m_pen;
};

PolylineItem::PolylineItem(QQuickItem* parent) : QQuickItem(parent) {
    // Polishing waits for the next frame, so several changes before it cost one pass.
    connect(this, &PolylineItem::changed, this, &QQuickItem::polish);
    connect(this, &QQuickItem::widthChanged, this, &QQuickItem::polish);
    connect(this, &QQuickItem::heightChanged, this, &QQuickItem::polish);
}

// Sorts the pieces into the squares that their bounding boxes touch, then hands each square to a
// tile. Tiles are reused in map order, so one may show another square next time.
void PolylineItem::updatePolish() {
    struct Crossing {
        QRect room;
        QList<QLineF> pieces;
    };
    std::map<std::pair<int, int>, Crossing> squares;
    // The points count from the centre with y upwards. In an item of 200 by 100, (10, 20) becomes
    // (110, 30).
    const QPolygonF points = QTransform(1, 0, 0, -1, width() / 2, height() / 2).map(QPolygonF(m_points));
    // A square cap on a slanted piece reaches about 0.71 of the thickness beyond its point, so a
    // whole thickness on each side is enough.
    const QMarginsF edge = QMarginsF() + m_thickness;
    for (qsizetype i = 1; i < points.size(); ++i) {
        QRect room =
            ((QRectF(points[i - 1], points[i]).normalized() + edge) & boundingRect()).toAlignedRect();
        // The piece lies outside the item.
        if (room.isEmpty()) continue;
        // A room from 60 to 130 covers the columns 0 to 2. The cut with boundingRect keeps
        // negative numbers out of the division.
        for (int x = room.left() / Tile::side; x <= room.right() / Tile::side; ++x)
            for (int y = room.top() / Tile::side; y <= room.bottom() / Tile::side; ++y) {
                // Neighbours overlap, or a scaled window would show the seam.
                QRect square = QRect(x * Tile::side, y * Tile::side, Tile::side + 2, Tile::side + 2);
                Crossing& crossing = squares[{x, y}];
                crossing.room |= room & square;
                crossing.pieces.emplaceBack(points[i - 1], points[i]);
            }
    }

    while (m_tiles.size() < std::ssize(squares)) m_tiles += new Tile(this);
    while (m_tiles.size() > std::ssize(squares)) delete m_tiles.takeLast();
    for (qsizetype i = 0; const auto& [square, crossing] : squares)
        m_tiles[i++]->show(crossing.room, crossing.pieces,
                           QPen(m_color, m_thickness, Qt::SolidLine, Qt::SquareCap));
}

FrameItem::FrameItem(QQuickItem* parent) : QQuickPaintedItem(parent) {
    connect(this, &FrameItem::changed, this, [this] { update(); });
}

void FrameItem::paint(QPainter* painter) {
    // A frame of 640 by 480 in an item of 400 by 400 is drawn as 400 by 300, with 50 free above
    // and below.
    QRectF room({}, QSizeF(m_frame.size()).scaled(size(), Qt::KeepAspectRatio));
    room.moveCenter(boundingRect().center());
    painter->drawImage(room, m_frame);
}
