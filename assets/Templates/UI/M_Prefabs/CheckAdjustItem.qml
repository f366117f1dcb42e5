import QtQuick
import Kit

// Accommodative facility: plus and minus lens take turns.
CheckView {
    LiveStage { Centred { objectName: "ESign"; visible: false; scale: 2 } }
    LensCard {}
    Instruction { text: "患者看清E视标后，按下所说的开口方向。" }
    Item {
        objectName: "bt"

        SideButton { objectName: "kanbuqing"; text: "看不清" }
        CheckPad {}
    }
}
