#pragma once

#include "platform/widgets.h"

// Small steps over scene objects, safe on missing ones.
struct GameObjectTool {
    // Changes only what is seen: to hide an object below a hidden parent does nothing.
    static void SetActiveSelf(const SceneObject& obj, bool visible);

    // A coordinate that is NaN stays as it is.
    static void SetLocation(const SceneObject& obj, double x, double y);
    static void SetLocation(const SceneObject& obj, const SceneObject& parent, double x, double y);
    static void SetParentAndReset(const SceneObject& obj, const SceneObject& parent);
    static SceneObject AddChild(const SceneObject& parent, const QString& templatePath);

    // An object on an excluded layer or of an excluded name is left alone with everything below it.
    static void ApplyLayer(const SceneObject& obj, int newLayer, const QList<int>& excludeLayers = {},
                           const QStringList& excludeName = {}, bool traverse = true);
    static void ApplyChildrenLayer(const SceneObject& parent, int newLayer,
                                   const QList<int>& excludeLayers = {}, const QStringList& excludeName = {});

    static void SetNativeSizeSelf(const Image& image);
};
