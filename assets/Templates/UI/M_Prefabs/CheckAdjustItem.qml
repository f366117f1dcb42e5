import QtQuick
import Kit

// Accommodative facility: plus and minus lens take turns.
CheckView {
    LiveStage { Centred { objectName: "ESign"; visible: false; scale: 2 } }
    LensCard {}
    Instruction { text: "请患者看清E视标后说出开口方向，再按下患者所说的方向。" }
    Item {
        objectName: "bt"

        SideButton { objectName: "kanbuqing"; leadsOn: true; text: "看不清" }
        CheckPad {}
    }
}
