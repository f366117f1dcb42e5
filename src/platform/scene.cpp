/*
 * Builds the window with its scaled stage, and gives handles through which the items on it are
 * found, placed, cloned and destroyed. Templates are loaded by one shared QML engine, and the
 * items made from them belong to C++. Positions are converted on each call between Qt's upper left
 * corners with y downwards and centres with y upwards, so nothing but the item itself stores them.
 * Whatever else a handle has to remember is kept as a dynamic property of the item, where all its
 * handles see it. Scene::open() has to run before anything that needs the window or the stage.
 */
#include "platform/scene.h"

#include <QFile>
#include <QFontDatabase>
#include <QGuiApplication>
#include <QImageReader>
#include <QQmlComponent>
#include <QQmlContext>
#include <QQmlEngine>
#include <QQuickImageProvider>
#include <QQuickItem>
#include <QScreen>
#include <QStyleHints>

#include "platform/clicks.h"
#include "platform/intent.h"
#include "platform/keywindow.h"
#include "platform/kititems.h"
#include "platform/log.h"
#include "platform/pictures.h"
#include "platform/worker.h"

namespace {

constexpr char activeProperty[] = "_active";
constexpr char layerProperty[] = "_layer";

// Calls a function at a signal. It belongs to the sender and goes with it.
class Relay : public QObject {
    Q_OBJECT
public:
    Relay(QObject* sender, std::function<void()> function)
        : QObject(sender), m_function(std::move(function)) {}
    // The function runs inside guarded(), under whose message a failure is reported.
    Q_SLOT void fire() { guarded("An event of the scene failed: ", m_function); }

private:
    std::function<void()> m_function;
};

QQmlEngine& engine() {
    static auto* engine = [] {
        auto* made = new QQmlEngine;
        // The engine goes while the application is whole: later, the thread that loads pictures wouldn't hear
        // that it is to end.
        qAddPostRoutine([] { delete &::engine(); });
        registerKitItems();
        made->addImportPath(u"qrc:/"_s);
        made->addImageProvider(u"picture"_s, newPictureProvider());
        return made;
    }();
    return *engine;
}

QString templateFile(const QString& path) { return u":/Templates/"_s + path + u".qml"_s; }

QQuickItem* itemFrom(QQmlComponent& component, QQmlContext* context) {
    QObject* object = component.create(context);
    for (const auto& error : component.errors()) writeLog(LogKind::Error, error.toString());
    auto* item = qobject_cast<QQuickItem*>(object);
    // A template whose root is no item is of no use here and is deleted at once; the caller then
    // gets null, as after a failed creation.
    if (!item) delete object;
    // Otherwise the JavaScript garbage collector could delete an item that only C++ still refers
    // to.
    if (item) QQmlEngine::setObjectOwnership(item, QQmlEngine::CppOwnership);
    return item;
}

// Shares of width and height from the lower left, by default the middle.
QPointF point(const QQuickItem* item, const char* name) {
    QVariant value = item->property(name);
    return value.isValid() ? value.toPointF() : QPointF(0.5, 0.5);
}

// From the parent's upper left corner to the item's, when the item's position is zero.
QPointF origin(const QQuickItem* item) {
    const QQuickItem* parent = item->parentItem();
    QSizeF space = parent ? parent->size() : Scene::size;
    // Shares count from below and Qt from above, hence the 1 - y. With the default middles, an
    // item of 200 x 100 in a parent of 1920 x 1080 gets (960 - 100, 540 - 50) = (860, 490). With
    // (0, 1) for both it gets (0, 0), the upper left corner.
    QPointF anchor = point(item, "anchor"), pivot = point(item, "pivot");
    return {space.width() * anchor.x() - item->width() * pivot.x(),
            space.height() * (1 - anchor.y()) - item->height() * (1 - pivot.y())};
}

QQuickItem* stage = nullptr;
KeyWindow* theWindow = nullptr;

// The smaller ratio wins, so the whole stage fits and the rest becomes equal margins. A window of
// 960 x 1080 gives a scale of 0.5: the stage covers 960 x 540 and starts at y = 270. Scaling has
// to go from the upper left corner, or the position computed here would be off.
void fitStage() {
    double scale =
        std::min(theWindow->width() / Scene::size.width(), theWindow->height() / Scene::size.height());
    stage->setTransformOrigin(QQuickItem::TopLeft);
    stage->setScale(scale);
    stage->setPosition({(theWindow->width() - Scene::size.width() * scale) / 2,
                        (theWindow->height() - Scene::size.height() * scale) / 2});
}

}  // namespace

SceneObject::SceneObject(QQuickItem* item) : m_object(item) {}

// The cast holds because the constructor takes nothing but items. The pointer becomes null by
// itself when the item is deleted, which is what the methods test for.
QQuickItem* SceneObject::item() const { return static_cast<QQuickItem*>(m_object.data()); }

QString SceneObject::name() const { return item() ? item()->objectName() : QString(); }

void SceneObject::setName(const QString& name) const {
    if (item()) item()->setObjectName(name);
}

// Goes depth first and returns the first match in sibling order. A child with another name closes
// its branch; only unnamed ones are searched further down.
static QQuickItem* childNamed(const QQuickItem* item, QStringView name) {
    for (QQuickItem* child : item->childItems()) {
        if (child->objectName() == name) return child;
        if (!child->objectName().isEmpty()) continue;
        if (QQuickItem* found = childNamed(child, name)) return found;
    }
    return nullptr;
}

SceneObject SceneObject::find(const QString& path) const {
    QQuickItem* item = this->item();
    if (!item || path.isEmpty()) return *this;
    for (QStringView name : QStringView(path).tokenize(u'/')) {
        // Each name is searched for below the item found for the one before; a single miss makes
        // the whole result none.
        if (!(item = childNamed(item, name))) return {};
    }
    return SceneObject(item);
}

bool SceneObject::inScene() const { return item() && item()->window(); }

SceneObject SceneObject::parent() const { return SceneObject(item() ? item()->parentItem() : nullptr); }

// The first parent decides where the item is drawn, the second deletes it along with itself. Both
// have to change together, or an item could outlive or die with something that no longer shows it.
static void attach(QQuickItem* item, QQuickItem* parent) {
    item->setParentItem(parent);
    item->setParent(parent);
}

void SceneObject::setParent(const SceneObject& parent) const {
    if (!item()) return;
    // The position counts from the anchor, whose place depends on the parent's size, so it is read
    // before the move and applied again under the new parent.
    QPointF kept = position();
    attach(item(), parent.item());
    setPosition(kept);
}

QList<SceneObject> SceneObject::children() const {
    QList<SceneObject> children;
    if (item())
        for (QQuickItem* child : item()->childItems()) children += SceneObject(child);
    return children;
}

int SceneObject::siblingIndex() const {
    QQuickItem* parent = item() ? item()->parentItem() : nullptr;
    return parent ? static_cast<int>(parent->childItems().indexOf(item())) : 0;
}

void SceneObject::setSiblingIndex(int index) const {
    QQuickItem* parent = item() ? item()->parentItem() : nullptr;
    if (!parent) return;
    QList<QQuickItem*> others = parent->childItems();
    // The index counts among the others. Moving A to 1 in A, B, C leaves B, C and puts A after B:
    // B, A, C. Anything beyond the end is cut to the last place.
    others.removeOne(item());
    if (others.isEmpty()) return;
    if (index <= 0)
        item()->stackBefore(others.first());
    else
        item()->stackAfter(others[std::min<qsizetype>(index, others.size()) - 1]);
}

void SceneObject::setAsLastSibling() const { setSiblingIndex(INT_MAX); }

void SceneObject::setOverSiblings(bool over) const {
    // Z order wins over sibling order when drawing, so the sibling indices stay as they are.
    if (item()) item()->setZ(over ? 1 : 0);
}

bool SceneObject::activeSelf() const {
    if (!item()) return false;
    QVariant set = item()->property(activeProperty);
    // Without a stored value, an invisible item under a visible parent was switched off itself;
    // under an invisible parent that can't be told, and it counts as active.
    if (set.isValid()) return set.toBool();
    // The item tells only whether it and all above it are visible.
    return item()->isVisible() || (item()->parentItem() && !item()->parentItem()->isVisible());
}

bool SceneObject::activeInHierarchy() const { return item() && item()->isVisible(); }

void SceneObject::setActive(bool active) const {
    if (!item()) return;
    // Stored besides the visibility, because Qt reports an item as invisible whenever something
    // above it is.
    item()->setProperty(activeProperty, active);
    item()->setVisible(active);
}

void SceneObject::takeFocus() const {
    if (!inScene()) return;
    theWindow->settleFocus();
    item()->forceActiveFocus();
}

QPointF SceneObject::position() const {
    if (!item()) return {};
    // The reverse of setPosition(). With an origin of (860, 490), an item at (860, 440) is at (0,
    // 50), that is 50 above its zero.
    QPointF offset = item()->position() - origin(item());
    return {offset.x(), -offset.y()};
}

void SceneObject::setPosition(QPointF position) const {
    if (item()) item()->setPosition(origin(item()) + QPointF(position.x(), -position.y()));
}

static bool onStage(const QQuickItem* item) { return stage && (item == stage || stage->isAncestorOf(item)); }
// On the stage, places are mapped to the stage's own units, so the window's scale doesn't enter:
// (960, 540) becomes (0, 0) and (0, 0) becomes (-960, 540). An item outside it, such as one not
// attached yet, is mapped to the top of its own tree.
static QPointF toWorld(const QQuickItem* item, QPointF place) {
    QPointF mapped = onStage(item) ? item->mapToItem(stage, place) : item->mapToScene(place);
    return {mapped.x() - Scene::size.width() / 2, Scene::size.height() / 2 - mapped.y()};
}
static QPointF fromWorld(const QQuickItem* item, QPointF world) {
    QPointF place(world.x() + Scene::size.width() / 2, Scene::size.height() / 2 - world.y());
    return onStage(item) ? item->mapFromItem(stage, place) : item->mapFromScene(place);
}

QPointF SceneObject::worldPosition() const {
    return item() ? toWorld(item(), QPointF(item()->width() / 2, item()->height() / 2)) : QPointF();
}

void SceneObject::setWorldPosition(QPointF position) const {
    if (!item() || !item()->parentItem()) return;
    // An item's position is in its parent's coordinates, so the world place is converted for the
    // parent, and half the size leads from the centre to the corner. Anchor and pivot play no part
    // here.
    QPointF centre = fromWorld(item()->parentItem(), position);
    item()->setPosition(centre - QPointF(item()->width() / 2, item()->height() / 2));
}

bool SceneObject::covers(QPointF worldPosition) const {
    // The test is made in the item's own coordinates, so its turn and scale and those above it are
    // taken into account.
    return activeInHierarchy() && item()->contains(fromWorld(item(), worldPosition));
}

QSizeF SceneObject::size() const { return item() ? item()->size() : QSizeF(); }

void SceneObject::setSize(QSizeF size) const {
    if (!item()) return;
    // A new size moves the origin: a centred item that grows from 200 to 300 wide has to go 50 to
    // the left to keep its centre.
    QPointF kept = position();
    item()->setSize(size);
    setPosition(kept);
}

void SceneObject::fillParent() const {
    if (!item()) return;
    item()->setSize(item()->parentItem() ? item()->parentItem()->size() : Scene::size);
    // Set directly as the upper left corner; through setPosition() the zero would mean the anchor.
    item()->setPosition({0, 0});
}

// Qt turns clockwise for positive angles, hence the minus here and in setTurn().
double SceneObject::turn() const { return item() ? -item()->rotation() : 0; }

void SceneObject::setTurn(double degrees) const {
    if (item()) item()->setRotation(-degrees);
}

double SceneObject::scale() const { return item() ? item()->scale() : 1; }

void SceneObject::setScale(double scale) const {
    if (item()) item()->setScale(scale);
}

int SceneObject::layer() const { return item() ? item()->property(layerProperty).toInt() : 0; }

void SceneObject::setLayer(int layer) const {
    if (item()) item()->setProperty(layerProperty, layer);
}

// Searched for once: the clones, which have its name too, may be a long list.
static QQmlComponent* prototypeIn(QQuickItem* item, const QString& name) {
    QByteArray key = "_prototype_" + name.toUtf8();
    // Kept on the item under a key for each name. The pointer is null once the component is gone,
    // and the search then runs again.
    if (auto known = item->property(key).value<QPointer<QQmlComponent>>()) return known;
    for (QObject* named : item->findChildren<QObject*>(name)) {
        // Only the template's holder has this property with a component in it; a clone of the same
        // name gives null and is passed over.
        auto* component = named->property("prototype").value<QQmlComponent*>();
        if (!component) continue;
        item->setProperty(key, QVariant::fromValue(QPointer(component)));
        return component;
    }
    return nullptr;
}

SceneObject SceneObject::clone(const QString& name, const SceneObject& parent) const {
    QQmlComponent* component = item() ? prototypeIn(item(), name) : nullptr;
    if (!component) return {};
    // Created in the context where the component was declared, so that its bindings still find the
    // ids and properties of the template around it.
    SceneObject made(itemFrom(*component, component->creationContext()));
    // A name given in the template wins over the prototype's.
    if (made.name().isEmpty()) made.setName(name);
    if (made) attach(made.item(), parent.item());
    return made;
}

void SceneObject::destroy() const {
    if (!item()) return;
    // The item lives on until the event loop deletes it, so its relays and those of all objects
    // below it are cut off first. Otherwise hiding it in the next step could already call their
    // functions.
    for (Relay* relay : item()->findChildren<Relay*>())
        QObject::disconnect(relay->parent(), nullptr, relay, nullptr);
    item()->setVisible(false);
    // Takes it out of the parent's children at once, so searches and sibling indices no longer
    // count it.
    item()->setParentItem(nullptr);
    item()->deleteLater();
}

QVariant SceneObject::property(const char* name) const {
    return item() ? item()->property(name) : QVariant();
}

void SceneObject::setProperty(const char* name, const QVariant& value) const {
    if (item()) item()->setProperty(name, value);
}

void SceneObject::hear(const char* signal, std::function<void()> function) const {
    if (!item()) return;
    auto* relay = new Relay(item(), std::move(function));
    // Does at run time what the SIGNAL macro does for a literal: puts the code digit before the
    // signature. The name therefore has to come with its brackets, as in "clicked()". The slot
    // takes no arguments, so those of the signal are dropped.
    QByteArray coded = char('0' + QSIGNAL_CODE) + QByteArray(signal);
    QObject::connect(item(), coded.constData(), relay, SLOT(fire()));
}

void Scene::open(const QString& title) {
    // The fonts and the readers of pictures are looked up while the first templates load.
    runOnWorker([] { QFontDatabase::families(); });
    runOnWorker([] { QImageReader::supportedImageFormats(); });
    QGuiApplication::styleHints()->setStartDragDistance(8);
    theWindow = new KeyWindow;
    theWindow->setTitle(title);
    theWindow->setColor(Qt::white);
    QSizeF fitting = size;
    if (QGuiApplication::platformName() != u"offscreen"_s) {
        // With its frame, the window has to find room on a smaller screen.
        QSizeF room = theWindow->screen()->availableSize() * 0.94;
        // A larger screen keeps the full size. On one with 1280 x 1024 available, the room is 1203
        // x 963, and keeping the ratio gives a window of 1203 x 677.
        if (room.width() < size.width() || room.height() < size.height())
            fitting.scale(room, Qt::KeepAspectRatio);
    }
    theWindow->resize(fitting.toSize());
    stage = instantiate(u"UI/Stage"_s).item();
    stage->setParentItem(theWindow->contentItem());
    // Fitted once by hand before the window shows; later changes of its size do it through the
    // signals.
    fitStage();
    QObject::connect(theWindow, &QWindow::widthChanged, stage, fitStage);
    QObject::connect(theWindow, &QWindow::heightChanged, stage, fitStage);
    theWindow->show();
    Intent::watchTyping();
    ignoreStrayClicks(*theWindow);
}

SceneObject Scene::root() { return SceneObject(stage); }

QQuickWindow* Scene::window() { return theWindow; }

void Scene::onShown(std::function<void(bool)> function) {
    auto tell = [function, shown = true]() mutable {
        // An application that merely lost the focus is inactive and still counts as in front;
        // hidden and suspended rank below that.
        bool inFront = QGuiApplication::applicationState() >= Qt::ApplicationInactive;
        auto visibility = theWindow->visibility();
        bool now = inFront && visibility != QWindow::Hidden && visibility != QWindow::Minimized;
        // It starts as shown, so the first call can only be a false, and later ones alternate.
        if (now != shown) function(shown = now);
    };
    // Both signals share this one state. With a copy each, they would report the same change
    // twice.
    auto told = std::make_shared<decltype(tell)>(tell);
    QObject::connect(theWindow, &QWindow::visibilityChanged, theWindow, [told] { (*told)(); });
    QObject::connect(qApp, &QGuiApplication::applicationStateChanged, theWindow, [told] { (*told)(); });
}

void Scene::onClose(std::function<void()> function) { theWindow->onClose = std::move(function); }

QPointF Scene::placeAt(QPointF windowPosition) { return toWorld(stage, stage->mapFromScene(windowPosition)); }

bool Scene::hasTemplate(const QString& templatePath) { return QFile::exists(templateFile(templatePath)); }

SceneObject Scene::instantiate(const QString& templatePath) {
    // Tested first, so that asking for a missing template gives none without an error in the log.
    if (!hasTemplate(templatePath)) return {};
    QQmlComponent component(&engine(), QUrl(u"qrc"_s + templateFile(templatePath)));
    SceneObject made(itemFrom(component, nullptr));
    // The last part of the path becomes the name: "UI/Prefabs/TipPanel" gives "TipPanel".
    made.setName(templatePath.section(u'/', -1));
    return made;
}

#include "scene.moc"
