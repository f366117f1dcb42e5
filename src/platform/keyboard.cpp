/*
 * Notes key releases in an event filter on the application and answers by comparing frame numbers.
 */
#include "platform/keyboard.h"

#include <QCoreApplication>
#include <QHash>
#include <QKeyEvent>

#include "platform/frames.h"

namespace {

struct KeyWatch : QObject {
    QHash<int, quint64> released;  // the frame in which it counts, by key

    KeyWatch() { qApp->installEventFilter(this); }
    bool eventFilter(QObject*, QEvent* event) override {
        auto* key = event->type() == QEvent::KeyRelease ? static_cast<QKeyEvent*>(event) : nullptr;
        // A release in frame 7 is stored as 8, so the answer is yes throughout frame 8 and no
        // afterwards.
        if (key && !key->isAutoRepeat()) released.insert(key->key(), Frames::instance().number() + 1);
        return false;
    }
};

}  // namespace

bool wasKeyReleased(Qt::Key key) {
    static auto& watch = *new KeyWatch;
    return watch.released.contains(key) && watch.released[key] == Frames::instance().number();
}
