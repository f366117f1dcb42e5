import QtQuick
import Kit

// Relative accommodation: the lenses grow until the optotypes blur.
CheckView {
    LiveStage {
        Item {
            anchors.centerIn: parent
            scale: 1.4

            Centred { objectName: "ESign"; at.x: -240 }
            Centred { objectName: "ESign (1)" }
            Centred { objectName: "ESign (2)"; at.x: 240 }
        }
    }
    Instruction { y: 128; height: 568; text: "每次更换镜片后，请患者判断视标是否清晰，再按下患者的回答。" }
    SideCard { y: 716; height: 324 }

    component Answer: AnswerButton { leadsOn: true }  // to another lens, or eye
    Answer { objectName: "UpButton"; fromBelow: 1; sign: "up"; text: "清晰" }
    Answer { objectName: "DownButton"; sign: "down"; text: "模糊" }
}
