import QtQuick
import Kit

// The volume of a device, and whether it plays its effects.
DeviceSetting {
    title: "声音"
    waitsFor: "声音参数同步中,当前项目暂停"

    FieldCaption { text: "音量" }
    ValueSlider {
        objectName: "Slider"
        x: 88
        y: 40
        width: 700

        component Step: Button { y: -4; width: 64; kind: "plain"; font.pixelSize: 36 }
        Step { objectName: "ReduceBtn"; x: -88; text: "−" }
        Step { objectName: "AddBtn"; x: 724; text: "+" }
    }
    FieldCaption { y: 148; text: "音效" }
    Toggle { objectName: "Toggle"; y: 188; text: "播放音效" }
}
