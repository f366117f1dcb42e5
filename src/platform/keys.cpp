/*
 * Watches the whole application for key releases and tells in the following frame which key came
 * up.
 */
#include "platform/keys.h"

#include <QCoreApplication>
#include <QHash>
#include <QKeyEvent>

#include "platform/frames.h"

namespace {

struct Watcher : QObject {
    QHash<int, quint64> released;  // the first frame that could see it

    Watcher() { QCoreApplication::instance()->installEventFilter(this); }

    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() != QEvent::KeyRelease) return false;
        auto key = static_cast<QKeyEvent*>(event);
        // The repeats of a held key are left out. A later release of the same key replaces the
        // earlier number.
        if (!key->isAutoRepeat()) released[key->key()] = Frames::instance().number() + 1;
        return false;
    }
};

}  // namespace

bool keyReleased(Qt::Key key) {
    static Watcher& watcher = *new Watcher;
    return watcher.released.value(key) == Frames::instance().number();
}
