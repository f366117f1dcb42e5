import QtQuick
import Kit

// How an examination's report is laid out on A4.
View {
    Popup {
        height: 600
        isForm: true
        title: "打印设置"
        closeName: "CloseButton"

        component Caption: Label { x: 48; height: 64 }

        FieldCaption { x: 48; y: 92; text: "用于 A4 打印的检查报告单" }

        Caption { y: 160; text: "打印建议栏" }
        Toggle {
            id: advice
            objectName: "ShowSuggestToggle"
            x: 672
            y: 160
            width: 80
            height: 64
            indicator: Rectangle {
                objectName: "Background"
                y: 9
                width: 80
                height: 46
                radius: 23
                color: advice.checked ? Theme.blue : "gray"

                Rectangle {
                    objectName: "Checkmark"
                    anchors.centerIn: parent
                    anchors.horizontalCenterOffset: advice.checked ? 16.63 : -16.63
                    width: 38
                    height: 38
                    radius: 19
                    color: "white"
                }
            }
        }

        Caption { y: 256; text: "参考值的位置" }
        Row {
            objectName: "RefValueToggleGroup"
            x: 336
            y: 256
            spacing: 16

            Choice { objectName: "LeftToggle"; width: 200; text: "结果左侧" }
            Choice { objectName: "RightToggle"; width: 200; text: "结果右侧" }
        }

        Caption { y: 352; text: "字号" }
        Dropdown { objectName: "FontSizeDropdown"; x: 552; y: 352; width: 200 }

        Button { objectName: "ConfirmButton"; x: 512; y: 488; width: 240; height: 72; text: "确认" }
    }
}
