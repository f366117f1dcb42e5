import QtQuick
import Kit

// Stereo vision: four targets, as pictures or in random dots. The nearest one has its value in its label.
TrainingView {
    LiveStage {
        id: stage

        readonly property point leftPlace: Qt.point(250, 430)
        readonly property point rightPlace: Qt.point(950, 430)
        readonly property point upPlace: Qt.point(600, 190)
        readonly property point downPlace: Qt.point(600, 670)

        component Place: Item {
            property point at

            x: at.x - 130
            y: at.y - 130
            width: 260
            height: 260
        }
        component Pictures: Place {
            Centred { objectName: "blue"; side: 190; asynchronous: true; opacity: 0.9 }
            Centred { objectName: "red"; side: 190; asynchronous: true; opacity: 0.7 }
        }
        component Layer: DotLayer { width: 260; asynchronous: true }
        component Dotted: Place {
            Layer { objectName: "blue" }
            Layer { objectName: "red" }
        }
        component Name: Label {
            property point at
            property bool chosen: false

            x: at.x - width / 2
            y: at.y + parent.reach
            height: 52
            leftPadding: 24
            rightPadding: 24
            color: chosen ? "white" : Theme.stageText
            font.pixelSize: 28
            font.bold: chosen

            Rectangle { z: -1; anchors.fill: parent; visible: parent.chosen; radius: 26; color: Theme.blue }
        }
        component Content: Item {
            objectName: "content"
            property real reach  // of a target, from its middle downwards

            Name { objectName: "lefttx"; at: stage.leftPlace }
            Name { objectName: "righttx"; at: stage.rightPlace }
            Name { objectName: "uptx"; at: stage.upPlace }
            Name { objectName: "downtx"; at: stage.downPlace }
        }

        Label { x: 1168 - width; y: 24; color: Theme.stageText; font.pixelSize: Theme.label; text: "请患者说出离自己最近的图像在哪一边" }
        Item {
            objectName: "PictureGo"
            visible: false

            Content {
                reach: 92

                Pictures { objectName: "LeftE"; at: stage.leftPlace }
                Pictures { objectName: "RightE"; at: stage.rightPlace }
                Pictures { objectName: "UpE"; at: stage.upPlace }
                Pictures { objectName: "DownE"; at: stage.downPlace }
            }
        }
        Item {
            objectName: "RandomPointGo"
            visible: false

            Content {
                reach: 134

                Item {
                    objectName: "Red"

                    Dotted { objectName: "LeftE"; at: stage.leftPlace }
                    Place { objectName: "RightE"; at: stage.rightPlace; Layer { objectName: "blue" } }
                    Dotted { objectName: "UpE"; at: stage.upPlace }
                    Dotted { objectName: "DownE"; at: stage.downPlace }
                }
                Place { objectName: "RightE"; at: stage.rightPlace; Layer { objectName: "red" } }
            }
        }
    }
    Item {
        objectName: "DownGray"

        Score {}
        SideCard { objectName: "setero"; y: 328; height: 192; caption: "当前立体视锐度"; Finding { objectName: "CorrectCount"; y: 68; text: "-" } }
    }
    Item {
        objectName: "AllBtn"

        SideButton { objectName: "NoClear"; text: "看不清" }
        TrainingPad {}
    }
}
