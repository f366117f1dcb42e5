#pragma once

#include "core/ui/panel.h"
#include "device/connecteddevicedata.h"

// A device that a radio scan has found, and a line that shows it.

struct DeviceData : DeviceSimpleData {
    qint32 Rssi = 0;  // dBm
    qint32 Status = 0;

    bool IsPariedDevice() const { return Status == 12; }
    int RssiIndex() const;  // 1 to 5 bars
    int CompareTo(const DeviceData& other) const { return Rssi > other.Rssi ? 1 : -1; }
    QString Tostring() const {
        return format(u"Name:{0},Mac:{1},Rssi:{2},Status:{3}", Name, Mac, Rssi, Status);
    }
};

// A part that is shown with a DeviceData; it names the three texts of its template.
class ScannedDeviceView : public BasePanel {
public:
    ScannedDeviceView(const Screen& screen, const char* caption, const char* mac, const char* state)
        : BasePanel(screen), m_caption(this, caption), m_mac(this, mac), m_state(this, state) {}

    void OnShow() override;
    virtual void RefreshState();

protected:
    const DeviceData& device() const { return *params<DeviceData>(); }
    virtual QString name() const { return device().Name; }

private:
    Child<Text> m_caption;
    Child<Text> m_mac;
    Child<Text> m_state;
};
