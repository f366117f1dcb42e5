/*
 * Lays out a part of the scene, renders it and stores pictures as PNG files. Rendering ends later,
 * so captureOf waits for the grab's signal before it takes the image. write encodes in memory
 * first, and a failed step keeps the later ones from running.
 */
#include "platform/capture.h"

#include <QBuffer>
#include <QCoreApplication>
#include <QDir>
#include <QQuickItem>
#include <QQuickItemGrabResult>

#include "platform/folders.h"
#include "platform/native.h"

void layOutNow(const SceneObject& object) {
    if (!object.activeInHierarchy()) return;
    // Children go first, since a row or column takes its size from theirs.
    for (const SceneObject& child : object.children()) layOutNow(child);
    object.item()->ensurePolished();
}

Task<QImage> captureOf(SceneObject object) {
    auto grab = object ? object.item()->grabToImage() : nullptr;
    if (!grab) co_return QImage();
    Answer<bool> drawn;
    // Queued, so that the routine goes on from the event loop and not inside the signal.
    QObject::connect(
        grab.data(), &QQuickItemGrabResult::ready, qApp, [drawn] { drawn.give(true); }, Qt::QueuedConnection);
    co_await drawn;
    co_return grab->image();
}

QString Album::folder() {
    if (Tablet::instance().operatingSystem().startsWith(u"Android")) return sharedStorage + u"/DCIM/VQ/"_s;
    return QFileInfo(Folders::persistent()).path() + u"/ReportScreenshot/"_s;
}

bool Album::write(const QImage& picture, const QString& path) {
    constexpr int quickly = 80;  // for a PNG, this only says how hard it is compressed
    QBuffer png;
    return QDir().mkpath(QFileInfo(path).path()) &&
           picture.convertToFormat(QImage::Format_RGB32).save(&png, "png", quickly) &&
           writeWhole(path, png.data());
}
