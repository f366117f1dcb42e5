import QtQuick
import Kit
import "../../Common"

// A cube with an optotype falls towards the gaps in a row of cubes.
Item {
    width: 1920
    height: 1080

    component Cube: Item {
        width: 82
        height: 82
        visible: false

        Picture {
            objectName: "Cube_1"
            anchors.fill: parent

            EPlate { anchors.centerIn: parent; largest: 68 }
        }
    }

    GameStage {
        scenery: "Texture/Games/Scenery/night"

        Item {
            anchors.centerIn: parent
            scale: Math.min(1, 1140 / well.width)

            Rectangle {
                id: well
                readonly property int columns: landed.children.length || 9

                x: -width / 2
                y: -380
                width: columns * 82 + 20
                height: 771
                radius: Theme.controlRadius
                color: "#990E1B2C"
                border.width: 6
                border.color: "#5B74A8"
            }
            Item { objectName: "leftPoint"; x: -400; y: 340 }
            Item { objectName: "rightPoint"; x: 400; y: 340 }
            Item { id: landed; objectName: "mDownParent" }
            Cube { objectName: "Item_1" }
        }
    }
    Prototype { objectName: "Item_2"; Cube {} }
    BasePanel {}
}
