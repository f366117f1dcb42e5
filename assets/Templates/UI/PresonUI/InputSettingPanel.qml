import QtQuick
import Kit

// How patients answer on the devices, and the devices' voice prompts.
View {
    Popup {
        height: 700
        title: "交互设置"
        closeName: "CloseButton"
        isForm: true

        FieldCaption { x: 48; y: 112; font.pixelSize: 24; text: "患者的应答方式（至少选择一种）" }
        Toggle { objectName: "VoiceToggle"; x: 48; y: 156; font.pixelSize: 28; text: "语音控制" }
        Toggle { objectName: "KeyboardToggle"; x: 328; y: 156; font.pixelSize: 28; text: "按键控制" }
        Rectangle { x: 48; y: 244; width: 704; height: Theme.hairline; color: Theme.line }
        FieldCaption { x: 48; y: 276; font.pixelSize: 24; text: "仪器的提示" }
        Toggle { objectName: "VoiceTipToggle"; x: 48; y: 320; font.pixelSize: 28; text: "语音提示" }
        Item {
            objectName: "VoiceTipSpeed"
            x: 48
            y: 408

            Label { height: Theme.touch; text: "语速" }
            Slider { id: speed; objectName: "Slider"; x: 96; width: 608; value: 0.5; keyStep: 0.5 }
            Repeater {
                model: ["慢", "中", "快"]

                FieldCaption {
                    required property int index
                    required property string modelData
                    x: speed.x + 20 + index * (speed.width - 40) / 2 - width / 2
                    y: 60
                    text: modelData
                    color: speed.value === index / 2 ? Theme.blue : Theme.quiet
                    font.pixelSize: 24
                }
            }
        }
        Button { objectName: "CancelButton"; x: 248; y: 580; width: 240; height: 72; kind: "outlined"; text: "取消" }
        Button { objectName: "SureButton"; x: 512; y: 580; width: 240; height: 72; text: "确定" }
    }
}
