/*
 * Hands out pictures one at a time, from a device or a folder, and looks for a barcode in one.
 * Opening a device starts a session whose sink stores each new frame over the one before.
 * newPicture() takes that frame out, so a slow caller skips frames and a quick one gets null.
 */
#include "platform/camera.h"

#define ZX_USE_UTF8
#include <ZXing/ReadBarcode.h>

#include <QCamera>
#include <QDir>
#include <QMediaCaptureSession>
#include <QMediaDevices>
#include <QVideoFrame>
#include <QVideoSink>

struct Camera::Session {
    QCamera camera;
    QVideoSink sink;
    // Declared last of the three, so it is destroyed before the camera and the sink that it points
    // to.
    QMediaCaptureSession capture;
    QVideoFrame newest;
};

Camera::Camera() = default;
Camera::~Camera() = default;

Camera::Start Camera::open() {
    close();
    const QList<QCameraDevice> devices = QMediaDevices::videoInputs();
    if (devices.isEmpty()) return NotFound;
    // A device that doesn't tell its position passes too; a known front camera is taken only when
    // there is nothing else.
    auto rear = std::ranges::find_if(
        devices, [](const QCameraDevice& device) { return device.position() != QCameraDevice::FrontFace; });
    const QCameraDevice& device = rear != devices.end() ? *rear : devices.first();

    m_session = std::make_unique<Session>();
    auto& [camera, sink, capture, newest] = *m_session;
    camera.setCameraDevice(device);
    // The last format that fits wins; without one the camera keeps its default.
    for (const QCameraFormat& format : device.videoFormats())
        if (format.resolution() == QSize(640, 480) && format.maxFrameRate() >= 30)
            camera.setCameraFormat(format);
    capture.setCamera(&camera);
    capture.setVideoSink(&sink);
    // With the sink as context, the connection ends together with the session that it writes to.
    QObject::connect(&sink, &QVideoSink::videoFrameChanged, &sink,
                     [this](const QVideoFrame& frame) { m_session->newest = frame; });
    camera.start();
    if (camera.error() == QCamera::NoError) return Started;
    close();
    return NotAuthorized;
}

void Camera::close() { m_session.reset(); }

QImage Camera::newPicture() { return m_session ? std::exchange(m_session->newest, {}).toImage() : QImage(); }

Camera::Start FolderCamera::open() {
    m_files = QDir(m_folder).entryList(QDir::Files, QDir::Name);
    return m_files.isEmpty() ? NotFound : Started;
}

QImage FolderCamera::newPicture() {
    if (m_files.isEmpty()) return {};
    // From a, b, c the list becomes b, c, a, and a is loaded.
    m_files += m_files.takeFirst();
    return QImage(QDir(m_folder).filePath(m_files.last()));
}

Barcode readBarcode(const QImage& picture) {
    using enum ZXing::BarcodeFormat;
    QImage grey = picture.convertToFormat(QImage::Format_Grayscale8);
    try {
        // The view only points into grey, which has to outlive it. Rows are padded to 4 bytes: at
        // a width of 638 each takes 640.
        ZXing::ImageView view(grey.constBits(), grey.width(), grey.height(), ZXing::ImageFormat::Lum,
                              static_cast<int>(grey.bytesPerLine()));
        auto found = ZXing::ReadBarcode(
            view, ZXing::DecodeHints().setFormats(EAN13 | EAN8 | Code128 | Code39).setTryHarder(true));
        return {found.isValid() ? QString::fromStdString(found.text()) : QString(), {}};
    } catch (const std::exception& error) {
        return {{}, QString::fromUtf8(error.what())};
    }
}
