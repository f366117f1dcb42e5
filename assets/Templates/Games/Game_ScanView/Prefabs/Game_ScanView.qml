import QtQuick
import Kit

// A ring of targets among which the optotype jumps, or one target in the middle.
TrainingView {
    component Target: Item {
        z: sign.visible ? 1 : 0

        // The ring is enlarged, but not its targets: they would look jagged.
        Rectangle {
            anchors.centerIn: parent
            width: sign.visible ? Math.max(130, Math.round(sign.width * 0.71) * 2 + 24) : 84
            height: width
            scale: 1 / 1.3
            radius: width / 2
            color: sign.visible ? Theme.blue : "#2A3D59"

            Picture { id: sign; objectName: "ESign"; anchors.centerIn: parent; visible: false }
        }
    }

    LiveStage {
        Item {
            objectName: "Game"
            anchors.centerIn: parent
            scale: 1.3

            Item { objectName: "Content" }
            Target { objectName: "Item"; visible: false }
        }
    }
    Prototype { objectName: "Item"; Target {} }
    Item { objectName: "DownGray"; Score {} }
    Instruction { y: 328; height: 192; text: "请患者找到圆圈内的E视标，说出它的开口方向。" }
    Item {
        objectName: "AllBtn"

        SideButton { objectName: "NoClear"; text: "看不清" }
        TrainingPad {}
    }
}
