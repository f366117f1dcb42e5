#pragma once

#include <QImage>

#include "platform/routine.h"
#include "platform/scene.h"

// Pictures of what stands in the scene, also outside of the stage, and the album that they go to.

// Rows and columns find their sizes when the window is next drawn, which may be frames away. With this they
// have them at once.
void layOutNow(const SceneObject& object);

// At the object's own size; null when it can't be drawn. It has to stay as it is until the picture is there.
Task<QImage> captureOf(SceneObject object);

struct Album {
    static inline const QString sharedStorage = u"/storage/emulated/0"_s;  // of a tablet

    static QString folder();  // ends in "/"

    // As a whole PNG file, in a folder that is made if need be. From any thread.
    static bool write(const QImage& picture, const QString& path);
};
