#pragma once

#include "core/singleton.h"
#include "platform/scene.h"

// Scene objects for code that has no view of its own.
struct MethodExeTool {
    // At the top of the scene when there is no parent.
    static SceneObject InstantiateItem(const QString& templatePath, const SceneObject& parent = {}) {
        SceneObject made = Scene::instantiate(templatePath);
        made.setParent(parent ? parent : Scene::root());
        return made;
    }
    static void Destroy(const SceneObject& object) { object.destroy(); }
};

// The owner of routines that belong to nothing else.
class MethTool : public VQSingleton<MethTool> {};
