#pragma once

#include <QImage>
#include <memory>

#include "platform/native.h"
#include "platform/scene.h"

// The rear camera, or the only one, at 640 x 480 and 30 pictures a second as far as it can.
class Camera : public NativeService<Camera> {
public:
    enum Start { Started, NotAuthorized, NotFound };

    Camera();
    virtual ~Camera();
    virtual Start open();
    virtual void close();
    virtual QImage newPicture();  // null: none has come since the last one

private:
    struct Session;
    std::unique_ptr<Session> m_session;
};

// For a machine without a camera: shows the pictures of a folder in turn.
class FolderCamera : public Camera {
public:
    explicit FolderCamera(const QString& folder) : m_folder(folder) {}
    Start open() override;
    void close() override { m_files.clear(); }
    QImage newPicture() override;

private:
    QString m_folder;
    QStringList m_files;  // the next one first
};

// Shows what a camera sees.
class CameraPreview : public SceneObject {
public:
    using SceneObject::SceneObject;
    static bool fits(QQuickItem* item) { return SceneObject(item).property("frame").isValid(); }

    void show(const QImage& picture) const { setProperty("frame", picture); }
};

struct Barcode {
    QString text;  // empty: there is none
    QString error;
};

// EAN-13, EAN-8, CODE-128 or CODE-39. On any thread.
Barcode readBarcode(const QImage& picture);
