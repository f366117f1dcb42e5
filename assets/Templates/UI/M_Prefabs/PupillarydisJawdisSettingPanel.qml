import QtQuick
import Kit

// The patient's pupillary distance, and the distance of the jaw rest.
DeviceSetting {
    title: "瞳距与下颚支撑架"
    waitsFor: "瞳距/下颚支撑架参数同步中,当前项目暂停"

    BoundedSlider { objectName: "EyeDistance"; title: "瞳距 (mm)"; low: "52"; high: "76" }
    BoundedSlider { objectName: "JawDistance"; y: 148; title: "下颚支撑架 (mm，仅供参考，不发送到仪器)"; low: "84"; high: "123" }
}
