import QtQuick
import Kit

// Picture search: what is looked for, and below it the pictures, which the operator can press.
TrainingView {
    LiveStage {
        objectName: "Game"

        Rectangle {
            x: 520
            y: 40
            width: 160
            height: 160
            radius: Theme.cardRadius
            color: "transparent"
            border { width: 3; color: "white" }

            Centred { objectName: "Item"; side: 128; asynchronous: true }
        }
        // A picture that is found leaves a gap.
        Item {
            objectName: "Content"
            x: 56
            y: 232

            Repeater {
                model: 24
                Button {
                    property alias picture: thing.picture

                    objectName: index
                    x: index % 6 * 184
                    y: Math.floor(index / 6) * 164
                    width: 168
                    height: 152
                    visible: false
                    background: Rectangle { radius: Theme.controlRadius; color: "transparent"; border { width: 2; color: "#2A3B54" } }

                    Centred { id: thing; side: 128; asynchronous: true }
                }
            }
        }
    }
    Item { objectName: "DownGray"; Score {} }
    Instruction {
        y: 328
        height: 712
        text: "患者要找出所有与上方白框中一致的图像，找到的图像会消失。\n\n代患者作答时，在左侧点击患者所说的图像。"
    }
}
