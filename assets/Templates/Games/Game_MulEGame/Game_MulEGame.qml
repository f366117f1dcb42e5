import QtQuick
import Kit
import "../Common"

// A grid of optotypes, and a hand at the one that the patient is to name.
Item {
    width: 1920
    height: 1080

    LiveStage {
        // Code lays the grid out to the right of the middle and below it, a large one more than a small one.
        Item {
            readonly property Item last: cells.count ? cells.itemAt(35) : null
            readonly property point off: last && last.visible ? Qt.point(52, 37) : Qt.point(22, 7)

            x: 600 - off.x * scale
            y: 450 - off.y * scale
            scale: 0.84

            Item {
                objectName: "ESignContainer"
                visible: false

                Repeater {
                    id: cells
                    model: 36

                    Picture {
                        required property int index
                        objectName: "ESign_" + (Math.floor(index / 6) + 1) + "_" + (index % 6 + 1)
                        picture: "Texture/Common/E/0_4"
                    }
                }
            }
            Rectangle {
                objectName: "HandSign"
                width: 128
                height: 128
                visible: false
                radius: Theme.cardRadius
                color: "transparent"
                border.width: 6
                border.color: Theme.attention

                Picture { x: 94; y: 102; width: 80; height: 80; rotation: -35; picture: "Texture/Games/Things/hand" }
            }
        }
    }
    BasePanel {}
}
