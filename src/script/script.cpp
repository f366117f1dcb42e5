/*
 * Reads commands line by line and carries them out on the running application with real touch and
 * input events, as an operator would. Items are named by paths of object names from the scene's
 * root, which find() resolves afresh each time, because screens come and go. Commands are
 * coroutines that wait in frames and application time. The first Failure ends the run with a
 * picture, a message and exit status 1.
 */
#include "script/script.h"

#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QPointer>
#include <QQuickItem>
#include <QQuickWindow>
#include <QRegularExpression>
#include <QSignalSpy>
#include <QStyleHints>
#include <QTest>
#include <QTextStream>

#include "platform/clicks.h"
#include "platform/frames.h"
#include "platform/log.h"
#include "platform/pictures.h"
#include "script/openings.h"

namespace {

// Thrown wherever a command can't go on, and caught in run(), which adds the script's line to the
// reason.
struct Failure {
    QString why;
};

// isVisible() takes the parents into account, opacity() doesn't. A transparent parent still hides
// its children here, since shownChildren() doesn't go down into it.
bool isShown(const QQuickItem* item) { return item->isVisible() && item->opacity() > 0; }

// The children with a name. Objects without one only lay out what they hold.
QList<QQuickItem*> shownChildren(const QQuickItem* item) {
    QList<QQuickItem*> found;
    // A nameless child is replaced by the named items below it, so paths don't change when a
    // layout is put around something.
    for (QQuickItem* child : item->childItems())
        if (isShown(child)) found += child->objectName().isEmpty() ? shownChildren(child) : QList{child};
    return found;
}

// Gives the item at a path, or nothing. "List/Row[2]" is the third shown Row in List, counted from
// 0. A blank in a name is written %20, because commands are split at blanks.
SceneObject find(const QString& path) {
    static const QRegularExpression indexed(u"^(.*)\\[(\\d+)\\]$"_s);
    QQuickItem* item = Scene::root().item();
    for (const QString& step : QString(path).replace(u"%20"_s, u" "_s).split(u'/')) {
        auto match = indexed.match(step);
        QString name = match.hasMatch() ? match.captured(1) : step;
        QList<QQuickItem*> found = shownChildren(item);
        found.removeIf([&](QQuickItem* child) { return child->objectName() != name; });
        // Without an index the captured text is empty and becomes 0, the first match. An index
        // beyond the matches gives null.
        item = found.value(match.captured(2).toInt());
        if (!item) return {};
    }
    return SceneObject(item);
}

QString kindOf(const QQuickItem* item) {
    QString name = QString::fromLatin1(item->metaObject()->className());
    // Keeps the plain type: "QQuickRectangle_QML_12" becomes "Rectangle".
    return name.section(u"_QML"_s, 0, 0).remove(u"QQuick"_s);
}

QString textOf(const SceneObject& object) {
    auto text = object.as<Text>();
    if (!text) return {};
    QString shown = text.text();
    if (text.property("textFormat").toInt() == Qt::RichText) {
        static const QRegularExpression mark(u"<[^>]*>"_s);
        // The marks go before the entities are decoded, so that "&lt;b&gt;" survives as the
        // visible text "<b>".
        shown.remove(mark)
            .replace(u"&lt;"_s, u"<"_s)
            .replace(u"&gt;"_s, u">"_s)
            .replace(u"&quot;"_s, u"\""_s);
        // The ampersand comes last: "&amp;lt;" has to end as "&lt;" and not as "<".
        shown.replace(u"&amp;"_s, u"&"_s);
    }
    return shown.simplified();
}

void printTree(QTextStream& out, QQuickItem* item, const QString& path) {
    QHash<QString, int> seen;
    for (QQuickItem* child : shownChildren(item)) {
        QString name = child->objectName();
        // Counts as find() does, so a printed path leads back to its item: the first Row has no
        // index, the second is "Row[1]". Only blanks must be replaced by %20.
        int index = seen[name]++;
        QString childPath =
            (path.isEmpty() ? path : path + u'/') + name + (index ? format(u"[{0}]", index) : QString());
        out << childPath << "  " << kindOf(child) << "  " << textOf(SceneObject(child)) << '\n';
        printTree(out, child, childPath);
    }
}

QPointF middle(const QQuickItem* item) {
    return item->mapToScene(QPointF(item->width() / 2, item->height() / 2));
}

// Brings the item into the middle of each list that it stands in, as far as the list goes.
void scrollTo(const QQuickItem* item) {
    // From the innermost list outwards. The item's place is worked out anew for each, as scrolling
    // an inner list has moved it.
    for (QQuickItem* list = item->parentItem(); list; list = list->parentItem()) {
        if (!list->inherits("QQuickFlickable")) continue;
        double y = list->mapFromScene(middle(item)).y();
        if (y >= 0 && y < list->height()) continue;
        // The furthest scroll position, 0 if everything fits. With a height of 400 and a content
        // of 1000 it is 600: from position 0, an item at 700 scrolls to 0 + 700 - 200 = 500, while
        // one at 950 would need 750 and stops at 600.
        double end = std::max(0.0, list->property("contentHeight").toDouble() - list->height());
        list->setProperty(
            "contentY", std::clamp(list->property("contentY").toDouble() + y - list->height() / 2, 0.0, end));
    }
}

// Says what keeps a touch from reaching the item, or nothing if it can be touched. The checks
// build on each other: the item must exist before its place can be asked for, and the place must
// be in the window before a hit there means anything.
QString obstacle(const SceneObject& object) {
    if (!object) return u"is not visible"_s;
    if (!object.item()->isEnabled()) return u"is not enabled"_s;
    QPointF place = middle(object.item());
    if (!QRectF({}, QSizeF(Scene::window()->size())).contains(place)) return u"is not on screen"_s;
    QQuickItem* hit = touched(Scene::window()->contentItem(), place);
    QQuickItem* item = object.item();
    // A hit on a parent or a child counts too: a touch on a label reaches the button around it,
    // and one on a button may land on something inside it.
    if (hit && (hit == item || hit->isAncestorOf(item) || item->isAncestorOf(hit))) return {};
    return u"is covered by "_s +
           (hit ? kindOf(hit) + u' ' + hit->objectName() : u"nothing that takes touches"_s);
}

double number(const QString& text) {
    bool isNumber;
    double value = text.toDouble(&isNumber);
    // The whole text has to be a number; otherwise the command fails instead of going on with 0.
    if (!isNumber) throw Failure{u"it needs a number, not \""_s + text + u'"'};
    return value;
}

}  // namespace

Script::Script(const QString& file) : m_file(file) {
    m_commands = std::make_unique<QFile>(file);
    bool open =
        file == u"-"_s ? m_commands->open(stdin, QIODevice::ReadOnly) : m_commands->open(QIODevice::ReadOnly);
    if (!open) giveUp(u"There is no script "_s + file + u"."_s);
    // A touch lasts one frame. If that is slow, Qt would see a long press, which gives a field no focus.
    QGuiApplication::styleHints()->setMousePressAndHoldInterval(std::numeric_limits<int>::max());
    // Qt would take a second touch at one place for a double click, which a dropdown ignores.
    QGuiApplication::styleHints()->setMouseDoubleClickInterval(0);
}

bool Script::readCommand() {
    // A line at a time: the program that writes the commands may wait for the output of each.
    for (QByteArray line; !(line = m_commands->readLine()).isEmpty();) {
        // Empty lines and comments count as well, so that messages give the line's true number in
        // the file. An empty line still holds its line break and doesn't look like the end.
        ++m_number;
        m_line = QString::fromUtf8(line).trimmed();
        if (!m_line.isEmpty() && !m_line.startsWith(u'#')) return true;
    }
    return false;
}

void Script::report(const QString& why) const {
    QTextStream(stderr) << m_file << ":" << m_number << ": " << m_line << "\n  " << why << "\n";
}

bool Script::isCutOff() {
    // run() drops m_commands at its orderly end. If they are still there, a further command shows
    // that the script was stopped in the middle. This reads that command, so it is meant for after
    // the event loop.
    if (!m_commands || !readCommand()) return false;
    report(u"the application ended before"_s);
    return true;
}

Routine Script::run() {
    co_await endOfFrame();  // of the first frame: the application comes up
    co_await nextFrame();
    while (readCommand()) {
        QString why;
        try {
            // The first word is the command's name, and everything after it is passed on as one
            // text.
            bool goesOn = co_await command(m_line.section(u' ', 0, 0), m_line.section(u' ', 1).trimmed());
            if (!goesOn) break;
            continue;
        } catch (const Failure& failure) {
            why = failure.why;
        }
        // Named after the script, such as "a.txt.failed.png", or "drive.failed.png" for standard
        // input. It is taken before the application quits, while the window still shows the
        // failure.
        QString picture = (m_file == u"-"_s ? u"drive"_s : m_file) + u".failed.png"_s;
        Scene::window()->grabWindow().save(picture);
        report(why + u"; see "_s + picture);
        QCoreApplication::exit(1);
        co_return;
    }
    // Tells isCutOff() that the script came to its end. After a failure the commands stay, but
    // then the status is already 1.
    m_commands.reset();
    QCoreApplication::quit();
}

// Carries out one command; false only for "quit". Most commands take a path and an argument; those
// that need one text with its blanks, such as "say" or "shot", use rest.
Task<bool> Script::command(QString name, QString rest) {
    QTextStream out(stdout);
    QString path = rest.section(u' ', 0, 0);
    QString argument = rest.section(u' ', 1).trimmed();

    if (name == u"wait"_s || name == u"gone"_s) {
        // "gone" is the same loop with the wish turned round. The limit is in seconds of
        // application time, 10 if none is given.
        bool wanted = name == u"wait"_s;
        double until = Frames::instance().time() + (argument.isEmpty() ? 10 : number(argument));
        while (static_cast<bool>(find(path)) != wanted) {
            if (Frames::instance().time() > until)
                throw Failure{wanted ? u"it never came"_s : u"it never went"_s};
            co_await nextFrame();
        }
    } else if (name == u"press"_s) {
        QPointF place = middle((co_await reachable(path)).item());
        co_await touch(place, place);
    } else if (name == u"open"_s) {
        QString why = openScreen(path, argument.split(u' ', Qt::SkipEmptyParts));
        if (!why.isEmpty()) throw Failure{why};
        co_await nextFrame();
    } else if (name == u"drag"_s) {
        QPointF from = middle((co_await reachable(path)).item());
        QPointF way(number(argument.section(u' ', 0, 0)), number(argument.section(u' ', 1)));
        // The way is given in units of the scene, the touch in window pixels: at a scale of 2, "0
        // -100" moves the finger up by 200.
        co_await touch(from, from + way * Scene::root().scale());
    } else if (name == u"type"_s) {
        SceneObject field = co_await reachable(path);
        if (!field.as<InputField>()) throw Failure{u"it is no input"_s};
        QPointF place = middle(field.item());
        co_await touch(place, place);
        // Checked before typing, as the text would otherwise go to whatever has the focus.
        if (!field.property("activeFocus").toBool()) throw Failure{u"it took no focus"_s};
        QWindow* window = Scene::window();
        // Selects and deletes the old content, so that the argument replaces it instead of being
        // added.
        QTest::keyClick(window, Qt::Key_A, Qt::ControlModifier);
        QTest::keyClick(window, Qt::Key_Delete);
        QInputMethodEvent typed;
        // Committed as an input method does it, so the text arrives in one piece, including
        // characters that have no key.
        typed.setCommitString(argument);
        if (QObject* focus = QGuiApplication::focusObject()) QCoreApplication::sendEvent(focus, &typed);
        field.item()->setFocus(false);
        co_await nextFrame();
    } else if (name == u"choose"_s) {
        co_await choose(path, argument);
    } else if (name == u"text"_s) {
        SceneObject object = find(path);
        if (!object) throw Failure{u"it is not visible"_s};
        out << textOf(object) << Qt::endl;
    } else if (name == u"say"_s) {
        out << rest << Qt::endl;
    } else if (name == u"expect"_s) {
        double until = Frames::instance().time() + 5;
        // Both sides have their blanks simplified. The item is looked up again in each frame,
        // since it may appear or be replaced while this waits for up to 5 seconds.
        while (!find(path) || textOf(find(path)) != argument.simplified()) {
            if (Frames::instance().time() > until)
                throw Failure{find(path) ? u"it says \""_s + textOf(find(path)) + u'"'
                                         : u"it is not visible"_s};
            co_await nextFrame();
        }
    } else if (name == u"size"_s) {
        QSize size(static_cast<int>(number(path)), static_cast<int>(number(argument)));
        Scene::window()->resize(size);
        // The window takes its new size some frames later. After 60 frames the script goes on even
        // if the size was not reached.
        for (int frames = 0; frames < 60 && Scene::window()->contentItem()->size() != size; ++frames)
            co_await nextFrame();
    } else if (name == u"shot"_s) {
        // One frame lets the effects of the previous command be drawn, and then pictures still
        // loading are waited for.
        co_await nextFrame();
        while (picturesAreLoading()) co_await nextFrame();
        if (!Scene::window()->grabWindow().save(rest)) throw Failure{u"the picture can't be written"_s};
    } else if (name == u"tree"_s) {
        SceneObject top = rest.isEmpty() ? Scene::root() : find(rest);
        if (!top) throw Failure{u"it is not visible"_s};
        printTree(out, top.item(), rest);
        out.flush();
    } else if (name == u"frames"_s) {
        for (double left = number(rest); left > 0; --left) co_await nextFrame();
    } else if (name == u"pass"_s) {
        double time = number(rest);
        // Posted and not called, so that this routine is already waiting for its seconds when the
        // large step comes. Otherwise the step would be over before the wait began.
        postToMain([time] { Frames::instance().tick(time); });
        co_await seconds(time);
    } else if (name == u"quit"_s) {
        // run() leaves its loop and ends as at the end of the script, so commands after "quit"
        // don't count as cut off.
        co_return false;
    } else {
        throw Failure{u"there is no such command"_s};
    }
    co_return true;
}

// Waits up to 10 seconds for an item that can be touched, so scripts need no "wait" before
// "press". If the time runs out, the last obstacle becomes the message.
Task<SceneObject> Script::reachable(QString path) {
    double until = Frames::instance().time() + 10;
    for (;;) {
        SceneObject object = find(path);
        // In each round and before the check: an item outside its list's view would otherwise be
        // reported as covered or off screen.
        if (object) scrollTo(object.item());
        QString why = obstacle(object);
        if (why.isEmpty()) co_return object;
        if (Frames::instance().time() > until) throw Failure{u"it "_s + why};
        co_await nextFrame();
    }
}

Routine Script::touch(QPointF from, QPointF to) {
    // Created at the first touch and shared by all later ones.
    static QPointingDevice* finger = QTest::createTouchDevice();
    QWindow* window = Scene::window();
    QTest::touchEvent(window, finger).press(0, from.toPoint());
    co_await nextFrame();
    constexpr int steps = 10;
    // A drag moves in ten steps with a frame after each: from 0 to 100, the third step is at 30.
    // For a tap both points are equal and no move is sent.
    for (int i = 1; from != to && i <= steps; ++i) {
        QTest::touchEvent(window, finger).move(0, (from + (to - from) * i / steps).toPoint());
        co_await nextFrame();
    }
    QTest::touchEvent(window, finger).release(0, to.toPoint());
    co_await nextFrame();
}

Routine Script::choose(QString path, QString option) {
    auto dropdown = (co_await reachable(path)).as<Dropdown>();
    if (!dropdown) throw Failure{u"it is no dropdown"_s};
    qsizetype index = dropdown.options().indexOf(option);
    if (index < 0) throw Failure{u"it offers only "_s + dropdown.options().join(u", "_s)};
    QPointer<QQuickItem> list = dropdown.property("optionList").value<QQuickItem*>();  // its screen may go
    // An empty list is a closed one. If it is open already, a touch on the dropdown is left out,
    // as it could close the list again.
    if (list->property("count").toInt() == 0) {
        QPointF place = middle(dropdown.item());
        co_await touch(place, place);
    }
    // The view makes items only for rows in or near its visible part, so the row is brought into
    // view and given a frame before itemAtIndex() is asked for it.
    QMetaObject::invokeMethod(list, "positionViewAtIndex", Q_ARG(int, static_cast<int>(index)),
                              Q_ARG(int, 4));
    co_await nextFrame();
    QQuickItem* item = nullptr;
    QMetaObject::invokeMethod(list, "itemAtIndex", Q_RETURN_ARG(QQuickItem*, item),
                              Q_ARG(int, static_cast<int>(index)));
    if (!item) throw Failure{u"its list didn't open"_s};
    QSignalSpy chosen(dropdown.item(), SIGNAL(activated(int)));
    co_await touch(middle(item), middle(item));
    // Either sign is enough: the signal, or the index that now is the wanted one.
    if (chosen.isEmpty() && dropdown.index() != index) throw Failure{u"something closed its list"_s};
}
