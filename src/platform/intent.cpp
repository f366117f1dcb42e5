#include "platform/intent.h"

#include <QCoreApplication>
#include <QEvent>
#include <optional>
#include <utility>

#include "platform/frames.h"

static quint64 newest = 0;

Intent::Intent() : m_number(newest) {}

bool Intent::holds() const { return m_number == newest; }

// Several may hear one press, and the first of them may have begun what it is for.
void Intent::change() {
    static std::optional<quint64> frame;
    const quint64 now = Frames::instance().number();
    if (!isAside && std::exchange(frame, now) != now) ++newest;
}

void Intent::watchTyping() {
    struct Typing : QObject {
        bool eventFilter(QObject*, QEvent* event) override {
            if (event->type() == QEvent::KeyPress || event->type() == QEvent::InputMethod) change();
            return false;
        }
    };
    static auto& typing = *new Typing;
    qApp->installEventFilter(&typing);
}
