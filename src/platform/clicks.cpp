#include "platform/clicks.h"

#include <QGuiApplication>
#include <QPointer>
#include <QQuickItem>
#include <QQuickWindow>
#include <QStyleHints>
#include <algorithm>

#include "platform/kititems.h"

QQuickItem* touched(QQuickItem* item, QPointF place) {
    const bool isShown = item->isVisible() && item->opacity() > 0;
    if (!isShown || !item->isEnabled() || (item->clip() && !item->contains(item->mapFromScene(place))))
        return nullptr;
    QList<QQuickItem*> children = item->childItems();
    std::ranges::stable_sort(children, {}, &QQuickItem::z);
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        if (QQuickItem* hit = touched(*child, place)) return hit;
    bool takesTouches = item->acceptedMouseButtons() != Qt::NoButton;
    return takesTouches && item->contains(item->mapFromScene(place)) ? item : nullptr;
}

namespace {

class LastClick : public QObject {
public:
    explicit LastClick(QQuickWindow& window) : QObject(&window), m_window(window) {
        qApp->installEventFilter(this);  // before an open list, which filters what the window gets
    }

private:
    bool eventFilter(QObject* receiver, QEvent* event) override {
        if (receiver != &m_window) return false;
        switch (event->type()) {
            case QEvent::MouseButtonPress:
            case QEvent::TouchBegin: return isStray(static_cast<QPointerEvent*>(event)->points().first());
            case QEvent::MouseButtonRelease:
            case QEvent::TouchEnd: note(*static_cast<QPointerEvent*>(event)); return false;
            default: return false;
        }
    }

    void note(const QPointerEvent& release) {
        const QEventPoint& finger = release.points().first();
        auto* pressed = qobject_cast<QQuickItem*>(release.exclusiveGrabber(finger));
        const bool isRow = qobject_cast<DragAreaItem*>(pressed),
                   isButton = pressed && (pressed->inherits("QQuickAbstractButton") ||
                                          pressed->inherits("QQuickComboBox"));
        if (!isRow && !isButton) return;
        if (m_item) disconnect(m_item, nullptr, this, nullptr);
        m_item = pressed;
        m_name = pressed->objectName();
        m_meaning = meaningOf(pressed);
        // A finger slips between two clicks. A row allows for less of that: a second click beside the first
        // may be meant for a button that was there before.
        const double slip = isRow ? 3 : 40;
        m_place = pressed->mapRectToScene(pressed->boundingRect()) &
                  QRectF(finger.position(), QSizeF(0, 0)).adjusted(-slip, -slip, slip, slip);
        m_begin = finger.pressTimestamp();
        m_isRow = isRow;
        m_wasHidden = false;
        connect(pressed, &QQuickItem::visibleChanged, this, [this] { m_wasHidden = true; });
    }

    bool isStray(const QEventPoint& press) const {
        const auto pause = static_cast<quint64>(QGuiApplication::styleHints()->mouseDoubleClickInterval());
        if (press.timestamp() - m_begin >= pause || !m_place.contains(press.position())) return false;
        const QQuickItem* hit = touched(m_window.contentItem(), press.position());
        if (m_isRow) return hit != m_item;  // a row shows more buttons when it is chosen
        for (; hit; hit = hit->parentItem())
            if (hit == m_item ? !asksAnew() : isLikeIt(*hit)) return false;
        return true;  // and its release reaches nothing
    }
    // After some answers (leadsOn) the device asks another question, which the tablet may not show yet.
    bool asksAnew() const {
        return m_wasHidden || m_item->property("leadsOn").toBool() || meaningOf(m_item) != m_meaning;
    }

    // Its caption, whether it is ticked already, and the part of a check that it answers
    static QVariantList meaningOf(const QQuickItem* item) {
        QVariant part;
        for (const auto* at = item; at && !part.isValid(); at = at->parentItem()) part = at->property("part");
        return {item->property("text"), item->property("checked"), part};
    }
    bool isLikeIt(const QQuickItem& item) const {
        return !m_name.isEmpty() && item.objectName() == m_name && !item.property("isAnswer").toBool();
    }

    QQuickWindow& m_window;
    QPointer<QQuickItem> m_item;
    QString m_name;
    QVariantList m_meaning;
    QRectF m_place;        // where the second click is expected
    quint64 m_begin = 0;   // as events count the time
    bool m_isRow = false;  // of a list whose rows can be dragged
    bool m_wasHidden = false;
};

}  // namespace

void ignoreStrayClicks(QQuickWindow& window) { new LastClick(window); }
