/*
 * Shows the camera's picture in a panel and decodes frame after frame until one holds a barcode,
 * whose text goes into the input. StartScanning() opens the panel and starts scan(), which gets
 * the permission, opens the camera and then loops. isScanning spans all of this: while it is set a
 * second start does nothing, and end() clears it after a find or from StopScanning(). A failure
 * before the loop ends the routine but leaves the panel up and the flag set until StopScanning()
 * is called.
 */
#include "patients/screens/barcodescanner.h"

#include "core/logger.h"
#include "platform/worker.h"

constexpr double decodeInterval = 0.05;

AndroidBarcodeScanner::AndroidBarcodeScanner(const SceneObject& panel, const InputField& result)
    : m_panel(panel),
      cameraPreview(panel.find<CameraPreview>(u"Preview"_s)),
      resultInput(result),
      statusText(panel.find<Text>(u"StatusText"_s)) {}

AndroidBarcodeScanner::~AndroidBarcodeScanner() {
    if (isScanning) Camera::instance().close();
}

void AndroidBarcodeScanner::StartScanning() {
    if (std::exchange(isScanning, true)) return;
    cameraPreview.show({});
    statusText.setText({});
    m_panel.setActive(true);
    start(m_scan, scan());
}

void AndroidBarcodeScanner::StopScanning() {
    if (!isScanning) return;
    // Ends the routine first, so that it can't go on polling the camera that end() closes.
    m_scan.endLife();
    end(u"扫描已停止"_s);
}

void AndroidBarcodeScanner::end(const QString& status) {
    isScanning = false;
    Camera::instance().close();
    SetStatus(status);
    m_panel.setActive(false);
}

void AndroidBarcodeScanner::SetStatus(const QString& status) {
    statusText.setText(status);
    Logger::Log(status);
}

Routine AndroidBarcodeScanner::scan() {
    bool isPermitted = co_await askPermission();
    if (!isPermitted) co_return SetStatus(u"用户拒绝摄像头权限"_s);
    if (!openCamera()) co_return SetStatus(u"摄像头启动失败"_s);
    while (Camera::instance().newPicture().width() < 100) co_await nextFrame();
    // The wait above passes over pictures narrower than 100, a null one with its width of 0
    // included.
    SetStatus(u"相机已启动"_s);
    SetStatus(u"扫描中..."_s);

    for (;;) {
        if (QImage picture = Camera::instance().newPicture(); !picture.isNull()) {
            cameraPreview.show(picture);
            Logger::Log(u"Processing a camera frame..."_s);
            // The loop waits for each result before it takes another picture, so no more than one
            // decoding runs at a time.
            auto reading = inBackground(readBarcode, picture);
            Barcode found = co_await reading;
            Logger::Log(format(u"Decode attempt. Result is {0}", found.text.isEmpty() ? "NULL" : "VALID"));
            if (!found.error.isEmpty()) Logger::LogError(u"解码错误: "_s + found.error);
            if (!found.text.isEmpty()) {
                resultInput.setText(found.text);
                // Not StopScanning(): that would end the life of the very routine that is running
                // here.
                end(u"识别成功: "_s + found.text);
                co_return Logger::Log(u"条码内容: "_s + found.text);
            }
        }
        co_await seconds(decodeInterval);
    }
}

Task<bool> AndroidBarcodeScanner::askPermission() {
    const QString permission = u"android.permission.CAMERA"_s;
    Tablet& tablet = Tablet::instance();
    if (tablet.isPermitted(permission)) co_return true;
    tablet.askPermission(permission);
    // The answer is polled for, 100 times 0.1 s, so about 10 s at most.
    for (int polls = 0; polls < 100 && !tablet.isPermitted(permission); ++polls) co_await seconds(0.1);

    bool isPermitted = tablet.isPermitted(permission);
    if (isPermitted)
        Logger::Log(u"Camera permission granted"_s);
    else
        Logger::LogWarning(u"Camera permission denied or timed out"_s);
    co_return isPermitted;
}

bool AndroidBarcodeScanner::openCamera() {
    Camera::Start start = Camera::instance().open();
    if (start == Camera::NotAuthorized) SetStatus(u"无摄像头授权"_s);
    if (start == Camera::NotFound) SetStatus(u"未找到摄像头"_s);
    return start == Camera::Started;
}
