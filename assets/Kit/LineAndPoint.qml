import QtQuick

// An examination in which the patient moves a line onto a point, several times. A patient with a phoria sees them meet
// while they are still apart, and that distance is the finding.
CheckView {
    id: view
    readonly property bool vertical: progress.count >= 6

    LiveStage {
        caveat: "患者看到重合时，这里不一定重合"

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

        Finding { text: (view.vertical ? "垂直" : "水平") + " 第 " + (progress.count % 6 + 1) + " 次" }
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
    Instruction { text: "按患者所说，用" + (view.vertical ? "上、下" : "左、右") + "键移动线条。\n患者说重合了，再点击“确认位置”。" }
}
