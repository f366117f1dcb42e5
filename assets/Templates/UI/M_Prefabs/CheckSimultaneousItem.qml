import QtQuick
import Kit

// Worth's four dots.
CheckView {
    id: view
    property int step: 0

    LiveStage {
        caveat: "患者看到的个数和方位可能不同"

        component Light: Rectangle {
            property point at
            x: 600 - width / 2 + at.x
            y: 456 - height / 2 - at.y
            width: 140
            height: width
        }
        Light { at.y: 220; width: 120; rotation: 45; color: Theme.redFilter }
        Light { at.x: -220; height: 44; color: Theme.blueFilter }
        Light { at.x: -220; width: 44; height: 140; color: Theme.blueFilter }
        Light { at.x: 220; height: 44; color: Theme.blueFilter }
        Light { at.x: 220; width: 44; height: 140; color: Theme.blueFilter }
        Light { at.y: -220; radius: 70 }
    }
    SideCard {
        caption: "当前问题"
        Finding { font.pixelSize: 48; text: view.step ? "蓝灯在红灯的哪一侧？" : "看到几个物体？" }
    }
    Item {
        objectName: "DownItem"

        Instruction { textName: "Text"; height: 216 }
        SideCard {
            objectName: "Toggles"
            y: 560
            height: 480

            Column {
                x: 32
                y: 32
                spacing: 16

                component Answer: Choice {
                    readonly property bool leadsOn: true

                    width: 544
                    height: 92
                    textName: "Label"
                    font.pixelSize: 32
                }
                Answer { objectName: "TwoToggle"; text: "两个(向上)" }
                Answer { objectName: "ThreeToggle"; text: "三个(向下)" }
                Answer { objectName: "FourToggle"; text: "四个(向左)" }
                Answer { objectName: "FiveToggle"; text: "五个(向右)" }
            }
        }
    }
}
