#pragma once

#include "platform/widgets.h"

// Small steps over scene objects, safe on missing ones.
struct GameObjectTool {
    static void SetText(const Text& note, const QString& content) { note.setText(content); }

    static void SetActiveSelf(const SceneObject& obj, bool visible);
    static bool IsActiveInHierarchy(const SceneObject& obj) { return obj.activeInHierarchy(); }

    static SceneObject FindChildObj(const SceneObject& obj, const QString& path) { return obj.find(path); }
    template <class Widget>
    static Widget GetChildUIScript(const SceneObject& obj, const QString& path) {
        return obj.find<Widget>(path);
    }

    // A coordinate that is NaN keeps its value.
    static void SetUILocation(const SceneObject& rect, const SceneObject& parent, double x, double y);
    static void SetParentAndReset(const SceneObject& obj, const SceneObject& parent);
    static SceneObject AddChild(const SceneObject& parent, const QString& templatePath);

    // An object on an excluded layer or of an excluded name is left alone with everything below it.
    static void ApplyLayer(const SceneObject& obj, int newLayer, const QList<int>& excludeLayers = {},
                           const QStringList& excludeName = {}, bool traverse = true);
    static void ApplyChildrenLayer(const SceneObject& parent, int newLayer,
                                   const QList<int>& excludeLayers = {}, const QStringList& excludeName = {});

    static void SetButtonEnable(const Button& button, bool enable) { button.setInteractable(enable); }
    static void SetToggleEnable(const Toggle& toggle, bool enable) { toggle.setInteractable(enable); }
    static void SetNativeSizeSelf(const Image& image);
};
