#include "platform/intent.h"

#include <QCoreApplication>
#include <QInputMethodEvent>
#include <QKeyEvent>
#include <optional>
#include <utility>

#include "platform/frames.h"

static quint64 newest = 0;

Intent::Intent() : m_number(newest) {}

bool Intent::holds() const { return m_number == newest; }

// Several widgets may report one press. The second report must not end the intent of that press.
void Intent::change() {
    static std::optional<quint64> frame;
    const quint64 now = Frames::instance().number();
    if (!isAside && std::exchange(frame, now) != now) ++newest;
}

static bool isTyping(const QEvent& event) {
    if (event.type() == QEvent::KeyPress) {
        // The widget that Enter presses reports the press itself, and a second Enter presses nothing.
        const int key = static_cast<const QKeyEvent&>(event).key();
        return key != Qt::Key_Return && key != Qt::Key_Enter;
    }
    if (event.type() != QEvent::InputMethod) return false;
    // A moment after a press has ended a composition, the input method reports the end. That is no typing.
    const auto& written = static_cast<const QInputMethodEvent&>(event);
    return !written.commitString().isEmpty() || !written.preeditString().isEmpty();
}

void Intent::watchTyping() {
    struct Typing : QObject {
        bool eventFilter(QObject*, QEvent* event) override {
            if (isTyping(*event)) change();
            return false;
        }
    };
    static auto& typing = *new Typing;
    qApp->installEventFilter(&typing);
}
