import QtQuick
import Kit

// The avatars to choose from. Code gives them their pictures, and the chosen one a mark.
View {
    Popup {
        id: popup
        objectName: "ChangeHead"
        width: 1120
        height: 680
        title: "更换头像"

        Grid {
            objectName: "HeadGridGroup"
            x: 80
            y: 128
            columns: 5
            spacing: 40

            Repeater {
                model: 10

                PictureButton {
                    required property int index
                    objectName: "head" + (index + 1)
                    width: 160
                    height: 160
                }
            }
        }
        Button { objectName: "ConfirmBt"; x: 440; y: 560; width: 240; height: 72; text: "确认" }
    }
    Saving { x: popup.x + 8; y: popup.y + 104; width: popup.width - 16; height: popup.height - 112 }
}
