#include "platform/keywindow.h"

#include <QGuiApplication>
#include <QInputMethod>
#include <QKeyEvent>
#include <QQmlProperty>
#include <QSet>
#include <QStyleHints>
#include <algorithm>
#include <utility>

#include "platform/text.h"

// Does something in it keep touches at this place from what lies below?
static bool keepsTouches(const QQuickItem* item, QPointF place) {
    if (!item->isVisible()) return false;
    if (item->inherits("QQuickMultiPointTouchArea") || item->inherits("QQuickMouseArea"))
        return item->contains(item->mapFromScene(place));
    return std::ranges::any_of(item->childItems(),
                               [&](const QQuickItem* child) { return keepsTouches(child, place); });
}

static bool isField(const QQuickItem* item) { return item->flags() & QQuickItem::ItemAcceptsInputMethod; }

// A veil disappears by itself, so a person can go on typing below it, but can do nothing else there.
enum class Veils { Cover, LetThrough };

static bool isWithinReach(const QQuickItem* item, Veils veils = Veils::LetThrough) {
    if (!item || !item->isVisible()) return false;
    QPointF middle = item->mapToScene({});
    for (; const QQuickItem* parent = item->parentItem(); item = parent) {
        // An item without a size only groups others, and stands where they do.
        if (!item->size().isEmpty()) middle = item->mapToScene({item->width() / 2, item->height() / 2});
        bool isLater = false;
        for (const QQuickItem* sibling : parent->childItems()) {
            const bool isOver = sibling->z() > item->z() || (isLater && sibling->z() == item->z());
            const bool covers = isOver && keepsTouches(sibling, middle);
            if (covers && (veils == Veils::Cover || !sibling->property("isVeil").toBool())) return false;
            isLater |= sibling == item;
        }
    }
    return true;
}

static bool isEnter(const QKeyEvent& event) {
    return event.key() == Qt::Key_Return || event.key() == Qt::Key_Enter;
}

// Below a veil, a field hears all keys but Enter, and a list of options only typed characters. The space bar
// would open the list unseen.
static bool hears(const QQuickItem* item, const QKeyEvent& event) {
    auto isTyping = [&] {
        if (isField(item)) return !isEnter(event);
        return item->property("typed").isValid() && !event.text().trimmed().isEmpty();
    };
    return isWithinReach(item, item && isTyping() ? Veils::LetThrough : Veils::Cover);
}

// Scrolls the views around the item just far enough to show it with its caption.
static void reveal(const QQuickItem* item) {
    for (QQuickItem* view = item->parentItem(); view; view = view->parentItem()) {
        if (!view->inherits("QQuickFlickable")) continue;
        auto* content = view->property("contentItem").value<QQuickItem*>();
        const QRectF place = item->mapRectToItem(content, {0, -48, item->width(), item->height() + 96}) &
                             QRectF({}, content->size());
        const double least = std::max(view->property("contentY").toDouble(), place.bottom() - view->height());
        view->setProperty("contentY", std::min(least, place.top()));
    }
}

static bool isComposing(const QQuickItem* field) {
    return !field->property("preeditText").toString().isEmpty();
}

// Called before the focus leaves a field: else Qt's link to ibus would write into it what was composed and
// deleted again.
static void forgetDeleted(const QQuickItem* focus) {
    if (focus && !isComposing(focus)) QGuiApplication::inputMethod()->reset();
}

static const char* typedProperty(const QQuickItem* item) { return isField(item) ? "text" : "typed"; }

static QString textOf(const QQuickItem* item) { return item->property(typedProperty(item)).toString(); }

KeyWindow::KeyWindow() {
    qApp->installEventFilter(this);
    connect(this, &QQuickWindow::afterAnimating, this, &KeyWindow::settleFocus);
    connect(this, &QQuickWindow::activeFocusItemChanged, this, [this] { m_isEntered = true; });
}

void KeyWindow::settleFocus() {
    QQuickItem* focus = activeFocusItem() == contentItem() ? nullptr : activeFocusItem();
    QQuickItem* place = focus ? focus : m_place.data();
    if (isWithinReach(place)) {
        m_place = place;
    } else if (place) {
        if (!isWithinReach(m_place)) m_place = nullptr;
        Left left{place};
        if (focus) {
            forgetDeleted(focus);
            QGuiApplication::inputMethod()->commit();
            if (isComposing(focus)) QGuiApplication::inputMethod()->reset();  // fcitx commits only then
            left.hasTyped = focus->property("isTyped").toBool();
            left.getsFocusBack = isField(focus) || left.hasTyped;  // a list takes keys, too
            left.typed = textOf(focus);
            left.cursor = focus->property("cursorPosition").toInt();
            left.anchor = focus->property("selectionStart").toInt() +
                          focus->property("selectionEnd").toInt() - left.cursor;
            if (left.hasTyped && !isField(focus))
                focus->setProperty("typed", QString());  // else the half-typed text chooses an option
            focus->setFocus(false);                      // else an input method would go on writing there
            left.settled = textOf(focus);
        }
        m_left += left;
    }
    m_left.removeIf([](const Left& left) { return !left.place || !left.place->isVisible(); });
    while (!m_left.isEmpty() && isWithinReach(m_left.last().place)) {
        const Left left = m_left.takeLast();
        if (m_place) continue;
        m_place = left.place;
        if (left.getsFocusBack) goOnTyping(left);  // no focus for a button: a key might press it
    }
}

// Also puts back what was typed: the end of the edit may have corrected a half-typed number.
void KeyWindow::goOnTyping(const Left& left) {
    left.place->forceActiveFocus();
    if (left.typed != left.settled && textOf(left.place) == left.settled)
        left.place->setProperty(typedProperty(left.place), left.typed);
    if (!isField(left.place)) return;
    left.place->setProperty("isTyped", left.hasTyped);
    if (textOf(left.place) == left.typed)
        QMetaObject::invokeMethod(left.place, "select", Q_ARG(int, left.anchor), Q_ARG(int, left.cursor));
}

// Qt would close the window first, which may ask. By now the operator has answered that, or the desktop's
// session ends and waits for no answer.
bool KeyWindow::eventFilter(QObject* receiver, QEvent* event) {
    if (event->type() != QEvent::Quit) return QQuickWindow::eventFilter(receiver, event);
    QCoreApplication::exit();
    return true;
}

bool KeyWindow::event(QEvent* event) {
    if (event->type() == QEvent::Close && onClose) {
        event->ignore();
        setWindowStates(windowStates() & ~Qt::WindowMinimized);  // a question may follow
        onClose();
        return true;
    }
    if (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::TouchBegin ||
        event->type() == QEvent::FocusAboutToChange)
        forgetDeleted(activeFocusItem());
    const bool isHeard = QQuickWindow::event(event);
    if (event->type() == QEvent::MouseButtonRelease || event->type() == QEvent::TouchEnd)
        markClicked(static_cast<QPointerEvent*>(event)->points().first());
    return isHeard;
}

// In a field with `isRetyped`, a double click marks the whole text, and so does the first click unless the
// person has just typed there. A part that the finger has marked by moving stays marked.
void KeyWindow::markClicked(const QEventPoint& finger) {
    QQuickItem* field = activeFocusItem();
    if (!field || !field->property("isRetyped").toBool() || isComposing(field) ||
        !field->contains(field->mapFromScene(finger.scenePosition())))
        return;
    const bool isFirst = std::exchange(m_isEntered, false) && !field->property("isTyped").toBool(),
               hasMarked = !field->property("selectedText").toString().isEmpty(),
               hasMoved = (finger.scenePosition() - finger.scenePressPosition()).manhattanLength() >=
                          QGuiApplication::styleHints()->startDragDistance();
    if (hasMarked ? !hasMoved : isFirst) QMetaObject::invokeMethod(field, "selectAll");
}

// A person who looks something up in another window is still typing. If the edit ended, a half-typed number
// would be corrected, and the rest would be added to that.
void KeyWindow::focusOutEvent(QFocusEvent* event) {
    const QQuickItem* focus = activeFocusItem();
    if (!focus || !focus->property("isTyped").toBool() || isComposing(focus))
        QQuickWindow::focusOutEvent(event);
}

static bool isPress(const QKeyEvent& event) { return isEnter(event) || event.key() == Qt::Key_Space; }

static bool isButton(const QQuickItem* item) { return item && item->inherits("QQuickAbstractButton"); }

// Enter and the space bar press the button to which Tab has led, once, however long they are held. A clicked
// one has the focus, too, but no frame: a key behind an answer would answer the next picture.
static void press(QQuickItem* button) {
    if (!button->property("visualFocus").toBool()) return;
    for (auto type : {QEvent::KeyPress, QEvent::KeyRelease}) {
        QKeyEvent space(type, Qt::Key_Space, Qt::NoModifier);
        QCoreApplication::sendEvent(button, &space);
    }
}

// Under X11, a held key comes up and goes down again in the same moment, which Qt doesn't always notice. Some
// input methods give no time.
bool KeyWindow::isHeld(const QKeyEvent& event) const {
    return event.isAutoRepeat() ||
           (event.timestamp() != 0 && m_letGo == std::pair(event.key(), event.timestamp()));
}

void KeyWindow::keyPressEvent(QKeyEvent* event) {
    settleFocus();
    if (isPress(*event)) {
        if (!isHeld(*event)) m_pressBegan = activeFocusItem();
        if (activeFocusItem() != m_pressBegan) return;  // held, and has led to another place
    }
    const bool isTab = event->key() == Qt::Key_Tab || event->key() == Qt::Key_Backtab;
    if (isTab || isEnter(*event)) forgetDeleted(activeFocusItem());
    if (isTab && !(event->modifiers() & (Qt::ControlModifier | Qt::AltModifier)))
        return leadFocus(event->key() == Qt::Key_Tab && !(event->modifiers() & Qt::ShiftModifier));
    if (!hears(activeFocusItem(), *event)) return;
    if (!isPress(*event) || !isButton(activeFocusItem()))
        QQuickWindow::keyPressEvent(event);
    else if (!isHeld(*event))
        press(activeFocusItem());
}

void KeyWindow::keyReleaseEvent(QKeyEvent* event) {
    m_letGo = {event->key(), event->timestamp()};
    // The button was pressed when the key went down. A list that has got the focus since would open now.
    if (isPress(*event) && (isButton(activeFocusItem()) || activeFocusItem() != m_pressBegan)) return;
    if (hears(activeFocusItem(), *event)) QQuickWindow::keyReleaseEvent(event);
}

// Where Tab leads from this item: a form may name another one than the next.
static QQuickItem* behind(QQuickItem* item, bool forward) {
    const QString named = forward ? u"KeyNavigation.tab"_s : u"KeyNavigation.backtab"_s;
    auto* next = QQmlProperty::read(item, named, qmlContext(item)).value<QQuickItem*>();
    return next ? next : item->nextItemInFocusChain(forward);
}

void KeyWindow::leadFocus(bool forward) {
    QQuickItem* next = m_place ? m_place.data() : contentItem();
    QSet<QQuickItem*> passed;
    do {
        next = behind(next, forward);
        if (passed.contains(next)) return;
        passed += next;
    } while (!next->activeFocusOnTab() || !isWithinReach(next));
    next->forceActiveFocus(forward ? Qt::TabFocusReason : Qt::BacktabFocusReason);
    if (next->inherits("QQuickTextInput"))
        QMetaObject::invokeMethod(next, "selectAll");  // typing replaces it
    reveal(next);
}
