/*
 * Switches, places, re-parents and re-layers scene objects, and fits an image to its picture. The
 * helpers keep no state and build on one another: AddChild hands its clone to SetParentAndReset,
 * while ApplyLayer and ApplyChildrenLayer call each other to walk down a tree.
 */
#include "core/ui/objecttool.h"

#include "core/logger.h"

void GameObjectTool::SetActiveSelf(const SceneObject& obj, bool visible) {
    if (!obj) return Logger::LogError(u"go == null"_s);
    if (obj.activeInHierarchy() != visible) obj.setActive(visible);
}

void GameObjectTool::SetLocation(const SceneObject& obj, double x, double y) {
    QPointF now = obj.position();
    // The coordinates are judged one by one: NaN and 20 on an object at (5, 7) give (5, 20).
    obj.setPosition({qIsNaN(x) ? now.x() : x, qIsNaN(y) ? now.y() : y});
}

void GameObjectTool::SetLocation(const SceneObject& obj, const SceneObject& parent, double x, double y) {
    // Moved first, so that the position is read and written under the new parent.
    if (parent) obj.setParent(parent);
    SetLocation(obj, x, y);
}

void GameObjectTool::SetParentAndReset(const SceneObject& obj, const SceneObject& parent) {
    obj.setParent(parent);
    obj.setPosition({0, 0});
    obj.setScale(1);
    obj.setTurn(0);
}

SceneObject GameObjectTool::AddChild(const SceneObject& parent, const QString& templatePath) {
    SceneObject made = Scene::instantiate(templatePath);
    SetParentAndReset(made, parent);
    return made;
}

void GameObjectTool::ApplyLayer(const SceneObject& obj, int newLayer, const QList<int>& excludeLayers,
                                const QStringList& excludeName, bool traverse) {
    if (!obj || excludeLayers.contains(obj.layer()) || excludeName.contains(obj.name())) return;
    obj.setLayer(newLayer);
    if (traverse) ApplyChildrenLayer(obj, newLayer, excludeLayers, excludeName);
}

void GameObjectTool::ApplyChildrenLayer(const SceneObject& parent, int newLayer,
                                        const QList<int>& excludeLayers, const QStringList& excludeName) {
    // The parent's own layer is neither checked nor changed here.
    for (const SceneObject& child : parent.children())
        ApplyLayer(child, newLayer, excludeLayers, excludeName, true);
}

void GameObjectTool::SetNativeSizeSelf(const Image& image) {
    if (!image) {
        Logger::LogError(u"SetNativeSizeSelf image==null"_s);
        return;
    }
    QSizeF size = image.pictureSize();
    image.setActive(false);
    image.setSize(size);
    Logger::Log(format(u"SetNativeSizeSelf size:({0}, {1})", size.width(), size.height()));
    // The image ends up switched on, even if it was hidden before the call.
    image.setActive(true);
}
