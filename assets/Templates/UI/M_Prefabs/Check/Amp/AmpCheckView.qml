import QtQuick
import Kit

// Amplitude of accommodation: the lenses grow until the patient no longer sees the optotype.
CheckView {
    LiveStage { Centred { objectName: "e"; visible: false; scale: 2 } }
    LensCard {}
    Instruction { text: "按下患者所说的开口方向，直到患者说看不清或看到重影。" }
    Item {
        objectName: "bt"

        SideButton { objectName: "kanbuqing"; half: 1; text: "看不清" }
        SideButton { objectName: "TwoPicBtn"; half: 2; text: "重影" }
        CheckPad {}
    }
}
