import QtQuick
import Kit
import "../Common"

// A mouse gets the food whose optotype the patient names.
Item {
    width: 1920
    height: 1080

    GameStage {
        scenery: "Texture/Games/Scenery/kitchen"

        Picture {
            objectName: "Food_f"
            anchors.centerIn: parent
            anchors.horizontalCenterOffset: 140
            anchors.verticalCenterOffset: 40
            visible: false

            EPlate { objectName: "EBg_f"; anchors.centerIn: parent; largest: 280 }
        }
    }
    BasePanel {}
}
