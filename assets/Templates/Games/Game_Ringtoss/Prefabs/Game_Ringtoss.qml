import QtQuick
import Kit
import "../../Common"

// A prize at the fair, over which the ring goes when the patient names the optotype.
Item {
    width: 1920
    height: 1080

    GameStage {
        scenery: "Texture/Games/Scenery/fair"

        Picture { objectName: "Model"; x: 440; y: 440; width: 320; height: 320 }
        EPlate { objectName: "EBg_f"; x: 600; y: 316; largest: 230 }
    }
    BasePanel {}
}
