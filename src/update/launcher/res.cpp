/*
 * Loads assets from the bundles and keeps them by path, uses switched-off clones again before it
 * makes new ones, and changes scenes by way of a transition scene. A change of scene first
 * destroys the kept clones and, if enough assets have gathered, empties the asset cache too. Both
 * caches are shared by all callers; in an asynchronous load only the bundle load itself goes to
 * the background.
 */
#include "update/launcher/res.h"

#include <QFileInfo>

#include "core/gamecontrol.h"
#include "core/logger.h"
#include "core/ui/methodtool.h"
#include "platform/native.h"
#include "platform/worker.h"

namespace ResManager {
namespace {

QHash<QString, AssetRequest> Resourcesfor;
QHash<QString, QList<SceneObject>> Instantiationfor;  // by their templates

// Of two loads of one path the first to end counts.
AssetRequest keep(const QString& path, const AssetRequest& request) {
    if (!Resourcesfor.contains(path)) Resourcesfor.insert(path, request);
    return Resourcesfor[path];
}

void releaseAll() {
    // Pointers that Load gave out share ownership with their request, so an asset still in use
    // outlives this.
    Resourcesfor.clear();
    Bundles::unloadUnused();
}

// Path and callback are taken by value, since the routine outlives the caller's arguments.
Routine loadInBackground(QString path, std::function<void(AssetRequest)> completed) {
    auto loading = inBackground(Bundles::load, path);
    AssetRequest request = co_await loading;
    completed(keep(path, request));
}

Routine changeScene(QString scene, std::function<void(QString)> completed, bool additive) {
    co_await Scenes::load(Res::transitionScene);
    co_await Scenes::load(scene, additive);
    co_await endOfFrame();
    co_await endOfFrame();
    // The callback gets the bare name: "Scenes/Main.unity" becomes "Main".
    const QString name = QFileInfo(scene).completeBaseName();
    Logger::Log(name);
    if (completed) completed(name);
}

}  // namespace

AssetRequest Res::requestOf(const QString& path) {
    Logger::Log(u"加载的资源名称:"_s + path);
    return Resourcesfor.contains(path) ? Resourcesfor[path] : keep(path, Bundles::load(path));
}

void Res::LoadAsyn(const QString& path, std::function<void(AssetRequest)> completed) {
    // For a kept path the callback runs before LoadAsyn returns, otherwise later.
    if (Resourcesfor.contains(path)) return completed(Resourcesfor[path]);
    start(MethTool::Instance(), loadInBackground(path, std::move(completed)));
}

SceneObject Res::Instantiate(const TemplateAsset& original, const SceneObject& parent) {
    QList<SceneObject>& clones = Instantiationfor[original.path];
    for (const SceneObject& clone : clones) {
        // Clones that have left the scene are passed over, but stay listed until UnloadAssets.
        if (!clone.inScene() || clone.activeInHierarchy()) continue;
        clone.setActive(true);
        return clone;
    }
    return clones.emplaceBack(MethodExeTool::InstantiateItem(original.path, parent));
}

void Res::LoadSceneAsyn(const QString& scene, std::function<void(QString)> completed, bool additive) {
    UnloadAssets();
    start(MethTool::Instance(), changeScene(scene, std::move(completed), additive));
}

void Res::UnloadAssets() {
    // The map is emptied before the first clone goes, so the loop runs over a list that nothing
    // else changes.
    for (const auto& clones : std::exchange(Instantiationfor, {}))
        for (const SceneObject& clone : clones) MethodExeTool::Destroy(clone);
    if (Resourcesfor.size() >= resCount) releaseAll();
}

void Res::ClearExit() {
    // This alone would keep up to 29 assets; releaseAll then drops them whatever their number.
    UnloadAssets();
    releaseAll();
    Exit();
}

void Res::Exit() { GameControl::Instance().AppQuit(); }

// The application is built for no editor and no browser.
void Res::Macro(Action /*editor*/, Action android, Action windows, Action /*web*/) {
    const QString system = Tablet::instance().operatingSystem();
    if (android && system.startsWith(u"Android")) android();
    if (windows && system.startsWith(u"Windows")) windows();
}

}  // namespace ResManager
