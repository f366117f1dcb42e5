import QtQuick
import Kit

// Pursuit: the disc with the E that the patient follows.
TrainingView {
    LiveStage {
        Rectangle {
            objectName: "baiyuan"
            anchors.centerIn: parent
            width: 300
            height: 300
            visible: false
            radius: 150
            color: "#24406B"
            border { width: 6; color: "white" }

            Centred { objectName: "e" }
        }
    }
    Item {
        objectName: "bg"

        Score { objectName: "result"; names: ["CorrectCount", "WrongCount", "Accuracy"] }
    }
    Instruction { y: 328; height: 300; text: "患者用眼睛跟随移动的圆盘，说出其中E视标的开口方向。\n请按下患者所说的方向。" }
    Item { objectName: "bt"; CheckPad {} }
}
