#pragma once

#include "platform/camera.h"
#include "platform/routine.h"
#include "platform/widgets.h"

// Reads a barcode with the camera into an input. Its panel has "Preview" and "StatusText".
class AndroidBarcodeScanner {
public:
    AndroidBarcodeScanner(const SceneObject& panel, const InputField& result);
    ~AndroidBarcodeScanner();

    void StartScanning();
    void StopScanning();  // also needed after a failure, whose text stays until then

private:
    Routine scan();
    Task<bool> askPermission();
    bool openCamera();
    void end(const QString& status);
    void SetStatus(const QString& status);

    SceneObject m_panel;
    CameraPreview cameraPreview;
    InputField resultInput;
    Text statusText;
    bool isScanning = false;
    Owner m_scan;
};
