import QtQuick
import Kit
import "../../Common"

// Goods fall in a shop: into the cart when the patient names their optotype, else into the bin.
Item {
    width: 1920
    height: 1080

    component Goal: Picture {
        y: 620
        width: 260
        height: 260

        Item { objectName: "point"; x: 136; y: 50 }
    }

    GameStage {
        sceneryName: "bg"
        scenery: "Texture/Games/Game_Shopping/bg_0"

        Item {
            anchors.centerIn: parent
            scale: 0.85

            Item { objectName: "topPoint"; y: -380 }
            Picture {
                objectName: "goods"
                visible: false

                EPlate { objectName: "EBg_f"; x: parent.width + 40; y: parent.height / 2; largest: 160 }
            }
        }
        Goal { objectName: "shoppingCart"; x: 100; picture: "Texture/Games/Things/cart" }
        Goal { objectName: "ashcan"; x: 860; picture: "Texture/Games/Things/bin" }
        Picture {
            objectName: "successImg"
            x: 160
            y: 420
            width: 150
            height: 150
            scale: 0
            picture: "Texture/Games/Things/tick"
        }
    }
    BasePanel {}
}
