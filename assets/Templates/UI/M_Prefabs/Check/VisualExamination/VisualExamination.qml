import QtQuick
import Kit

// Near visual acuity: a row of optotypes, and a pointer at the one that is asked for.
CheckView {
    LiveStage {
        Item {
            x: 622
            y: 382

            Item {
                id: row
                objectName: "E"

                Repeater {
                    model: 5
                    Centred {
                        required property int index
                        objectName: "e" + index
                        at: Qt.point(index * 200 - 422, -74)
                    }
                }
            }
            // A frame: an arrow would look like an answer.
            Rectangle {
                objectName: "handImg"
                x: -317
                y: -21
                width: 190
                height: 190
                visible: row.visible
                radius: 16
                color: "transparent"
                border.width: 6
                border.color: Theme.attention
            }
        }
    }
    SideCard {
        caption: "当前视标"
        Finding { objectName: "SizeText"; text: "-" }
    }
    Instruction { text: "请患者说出方框内E视标的开口方向，再按下患者所说的方向。" }
    Item {
        objectName: "bt"

        SideButton { objectName: "kanbuqing"; half: 1; text: "看不清" }
        SideButton { objectName: "reset"; half: 2; sign: "reset"; text: "重新检查" }
        CheckPad {}
    }
}
