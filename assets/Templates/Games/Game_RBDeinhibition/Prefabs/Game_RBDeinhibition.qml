import QtQuick
import Kit

// De-inhibition: first the kind of symbols is chosen, then the one that stands in the frame.
TrainingView {
    Item {
        objectName: "Game"

        LiveStage {
            Centred { objectName: "Item"; side: 480; asynchronous: true; opacity: kinds.visible ? 0 : 1 }
            Label { anchors.centerIn: parent; visible: kinds.visible; color: Theme.stageText; font.pixelSize: 36; text: "正在选择视标类型" }
        }
        Instruction {
            y: kinds.visible ? 128 : 328
            height: 520 - y
            text: kinds.visible ? "请患者选择视标类型，或者代患者选择。" : "请患者说出框中的图像，\n再按下患者所说的答案。"
        }
        SideCard { y: 540; height: 500; caption: kinds.visible ? "视标类型" : "患者回答" }

        component Answers: Grid { x: 1304; y: 616; visible: false; columns: 2; spacing: 16 }
        Answers {
            objectName: "EAnswer"

            Repeater {
                model: 4
                Button { objectName: index; width: 264; height: 188; font.pixelSize: 56; font.bold: true }
            }
        }
        Answers {
            objectName: "GraphyAnswer"

            Repeater {
                model: 4
                Button {
                    property alias picture: graphic.picture

                    objectName: index
                    width: 264
                    height: 188
                    kind: "outlined"

                    Centred { id: graphic; side: 128; asynchronous: true }
                }
            }
        }
    }
    Item { objectName: "DownGray"; visible: false; Score {} }
    Item {
        id: kinds
        objectName: "ImageType"

        AnswerButton { objectName: "E"; fromBelow: 2; text: "E视标" }
        AnswerButton { objectName: "Num"; fromBelow: 1; text: "数字" }
        AnswerButton { objectName: "Gra"; text: "图形" }
    }
}
