import QtQuick

// An examination in which the patient moves a line onto a point, several times.
CheckView {
    LiveStage {
        Item {
            anchors.centerIn: parent
            scale: 0.8

            Centred { objectName: "point"; side: 64; visible: false }
            Centred { objectName: "line"; width: 16; height: 720; visible: false }
        }
    }
    SideCard {
        id: progress
        objectName: "Progress"
        property int count: 0
        caption: "当前测量"

        Finding { text: (progress.count < 6 ? "水平" : "垂直") + " 第 " + (progress.count % 6 + 1) + " 次" }
        Row {
            x: 576 - width
            y: 32
            spacing: 8

            Repeater {
                model: 6
                Rectangle {
                    required property int index
                    width: 20
                    height: 20
                    radius: 10
                    color: index < progress.count % 6 ? Theme.blue : Theme.line
                }
            }
        }
    }
    Instruction { text: "按患者所说的方向移动线条，线条与圆点重合后点击“确认位置”。" }
}
