import QtQuick
import Kit

// An optotype to hold in view while a circle turns around it.
TrainingView {
    // Without a graphics processor, smoothing what turns takes five times as long as turning it.
    component Turning: Picture {
        anchors.centerIn: parent
        width: 640
        height: 640
        smooth: GraphicsInfo.api !== GraphicsInfo.Software
    }
    component Circle: Turning { visible: false }

    LiveStage {
        Item {
            objectName: "CircleGroup"
            anchors.centerIn: parent

            Circle { objectName: "Circle1"; picture: "Texture/Games/Things/wheel" }
            Circle { objectName: "Circle2"; picture: "Texture/Games/Things/beads" }
            Circle {
                objectName: "Circle3"

                Repeater {
                    model: 10

                    Turning {
                        required property int index
                        objectName: "CircleKid" + (index || "")
                        picture: "Texture/Games/Things/ring"
                    }
                }
            }
            Circle { objectName: "Circle4"; picture: "Texture/Games/Things/spiral" }
        }
        Item {
            objectName: "picE"
            anchors.centerIn: parent
            visible: false

            Rectangle { anchors.centerIn: parent; width: sign.width * 1.42 + 32; height: width; radius: width / 2; color: Theme.stage }
            Picture { id: sign; objectName: "E"; anchors.centerIn: parent }
        }
    }
    Score { objectName: "result"; names: ["CorrectCount", "WrongCount", "Accuracy"] }
    Instruction { y: 328; height: 300; text: "请患者注视屏幕正中心的E视标，说出它的开口方向。" }
    TrainingPad { objectName: "DirBt"; names: ["Up", "under", "left", "right"] }
}
