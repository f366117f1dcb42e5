import QtQuick
import Kit
import "../../Common"

// A target, which is hit when the patient names the optotype in its middle.
Item {
    width: 1920
    height: 1080

    GameStage {
        scenery: "Texture/Games/Scenery/meadow"

        Picture { objectName: "Model"; x: 270; y: 140; width: 660; height: 660 }
        EPlate { objectName: "EBg_f"; x: 600; y: 430; largest: 280 }
    }
    BasePanel {}
}
