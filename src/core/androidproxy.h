#pragma once

#include "core/singleton.h"
#include "platform/native.h"

// The bridge to the host activity's common service: USB storage, toasts, the storage permission.

class AndroidCommonProxyListener : public ExCommonListener {
public:
    void OnUSBConnected() override;
    void OnUSBDisconnected() override;
};

class AndroidCommonProxy : public VQSingleton<AndroidCommonProxy> {
public:
    bool Init();
    bool InitUSB() { return CommonService::instance().InitUSB(); }
    QStringList GetUSBPaths() { return CommonService::instance().GetUSBPaths(); }
    void Toast(const QString& msg);  // also in the common dialog
    void AskManageExternalStorage();

    // Called on the main thread when a USB drive comes or goes. The application sets it.
    void (*usbChanged)(bool connected) = nullptr;

private:
    AndroidCommonProxyListener mListener;
};
