import QtQuick
import Kit

// Titmus: a fly, a row of animals, four rings. One of them stands out of the picture.
CheckView {
    id: view
    property int level: 0

    component Halves: Item {
        id: halves
        property string figure
        property real side: 150

        Centred { objectName: "blue"; side: halves.side; picture: "Texture/Titmus/" + halves.figure + "_blue" }
        Centred { objectName: "red"; side: halves.side; picture: "Texture/Titmus/" + halves.figure + "_red"; opacity: 0.6 }
    }

    SkipButton {}
    LiveStage {
        caveat: "这里看得出的错位，患者未必看得出"

        Item {
            objectName: "Level1"
            anchors.centerIn: parent
            visible: false

            Centred { at.x: -12; side: 640; picture: "Texture/Titmus/fly_blue" }
            Centred { at.x: 12; side: 640; picture: "Texture/Titmus/fly_red"; opacity: 0.6 }
        }
        // The row stands 30 left of the middle and 181 below it.
        Item {
            objectName: "Level2"
            x: 636
            y: 239
            scale: 1.2
            visible: false

            Item {
                objectName: "animal"

                Repeater {
                    model: ["cat", "chicken", "monkey", "rabbit", "squirrel"]
                    Halves {
                        required property int index
                        required property string modelData
                        objectName: index
                        x: index * 180 - 390
                        y: 181
                        side: 140
                        figure: modelData
                    }
                }
            }
            Rectangle {
                objectName: "kuang"
                x: -476
                y: 95
                width: 172
                height: 172
                radius: 16
                color: "transparent"
                border.width: 5
                border.color: Theme.attention
            }
        }
        Item {
            objectName: "Level3"
            anchors.centerIn: parent
            visible: false

            Item {
                objectName: "cube"

                Rectangle { x: -260; y: -260; width: 520; height: 520; radius: 24; rotation: 45; color: "#1B2C44" }
                Halves { objectName: "left1"; x: -200; figure: "ring" }
                Halves { objectName: "right1"; x: 200; figure: "ring" }
                Halves { objectName: "up1"; y: -200; figure: "ring" }
                Halves { objectName: "down1"; y: 200; figure: "ring" }
                Label { objectName: "num"; anchors.centerIn: parent; color: "white"; font.pixelSize: 72; font.bold: true }
            }
        }
    }
    SideCard {
        caption: "当前级别"
        Finding { text: ["", "一级 · 苍蝇", "二级 · 动物", "三级 · 圆环"][view.level] || "等待选择" }
    }
    Instruction {
        text: ["", "请患者按仪器的提示观察苍蝇，再按下患者所说的方向；看不出立体时点击“看不清”。",
               "请患者说出哪个动物浮出画面。把方框移到患者所说的动物上，再按向上确认。",
               "请患者说出哪个圆环浮出画面，再按下患者所说的方向。"][view.level] || "请等待患者在仪器上选择级别。"
    }
    Item {
        objectName: "bt"

        SideButton { objectName: "kanbuqing"; text: "看不清" }
        CheckPad {
            confirms: view.level === 2 ? "up" : ""
            idle: view.level === 2 ? "down" : ""
            leadsOn: view.level !== 2
        }
    }
}
