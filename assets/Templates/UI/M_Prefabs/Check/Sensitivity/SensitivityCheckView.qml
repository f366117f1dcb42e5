import QtQuick
import Kit

// Vergence facility: a red and a blue E change sides.
CheckView {
    SkipButton {}
    LiveStage {
        Item {
            objectName: "bg"
            anchors.centerIn: parent
            visible: false

            component Half: Rectangle {
                property color tint
                x: -width / 2
                y: -height / 2
                width: 200
                height: 200
                radius: 16
                color: "transparent"
                border.width: 8
                border.color: tint
            }
            Half {
                objectName: "ImageBlue"
                tint: Theme.blueFilter
                Centred { objectName: "EBlue"; side: 110; picture: "Texture/Sensitivity/E_blue" }
            }
            Half {
                objectName: "ImageRed"
                tint: Theme.redFilter
                Centred { objectName: "ERed"; side: 110; picture: "Texture/Sensitivity/E_red" }
            }
        }
        Item {
            objectName: "bg2"
            anchors.centerIn: parent
            visible: false

            DotLayer { objectName: "ImageBlue" }
            DotLayer { objectName: "ImageRed" }
        }
    }
    SideCard {
        caption: "当前状态"
        Finding { objectName: "Vergence"; text: "-" }
    }
    Instruction { height: 716; text: "本项由患者自己作答：图像融合成一个时，用语音或摇杆回答E视标的开口方向。" }
}
