import QtQuick
import Kit

// The guide before the examinations of accommodation.
CheckView {
    LiveStage { Centred { objectName: "ESign"; visible: false; scale: 2 } }
    LensCard {}
    Instruction { height: 304; text: "请患者说出E视标的开口方向，再按下患者所说的方向。" }
    Item { objectName: "bt"; CheckPad {} }
}
