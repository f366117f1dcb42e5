/*
 * Puts a found device into three texts and turns its signal strength into a step.
 */
#include "console/devicetools/scanneddevice.h"

#include "device/devicedatamanager.h"

// Each bound belongs to the higher step: -70 gives 4, -71 gives 3.
int DeviceData::RssiIndex() const {
    return Rssi >= -50 ? 5 : Rssi >= -70 ? 4 : Rssi >= -90 ? 3 : Rssi >= -110 ? 2 : 1;
}

void ScannedDeviceView::OnShow() {
    m_caption.setText(format(u"{0},{1},{2}", name(), device().Rssi, device().Status));
    m_mac.setText(device().Mac);
    RefreshState();
}

void ScannedDeviceView::RefreshState() { m_state.setText(devices().EvaluateMacWord(device().Mac)); }
