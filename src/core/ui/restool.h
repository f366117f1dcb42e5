#pragma once

#include "platform/pictures.h"
#include "platform/scene.h"

// Built-in resources by their path: without ending, "/" between folders, the first folder names the kind.
// Pictures and sounds are shared and go by their path; a template is cloned at each load.
struct ResTool {
    // The picture's path for an Image widget, empty when there is no such picture.
    static QString LoadNoInstantiate(const QString& pathName) {
        return hasPicture(pathName) ? pathName : QString();
    }
    static SceneObject Load(const QString& pathName) { return Scene::instantiate(pathName); }
    static QString GetResPath(const QString& path, const QString& /*suffix*/) { return path; }
};
