import QtQuick
import Kit

// Simultaneous vision: two parts of an E, before a pattern that may turn.
TrainingView {
    LiveStage {
        // The pattern is seen through a window, and is large enough to fill it at any angle.
        Item {
            anchors.centerIn: parent
            width: 880
            height: 580
            clip: true

            Image {
                property string picture: ""

                objectName: "FlickerBG"
                anchors.centerIn: parent
                width: 530
                height: 530
                scale: 2
                visible: false
                smooth: false
                fillMode: Image.Tile
                source: picture ? "image://picture/" + picture : ""
                sourceSize: Qt.size(12, 12)
                layer.enabled: true  // turning one picture is much faster than turning all its tiles
            }
        }
        Item {
            anchors.centerIn: parent
            scale: 0.8

            Centred { objectName: "ESignOne"; side: 300; asynchronous: true }
            Centred { objectName: "ESignTwo"; side: 300; asynchronous: true }
        }
    }
    Item { objectName: "DownGray"; Score {} }
    Instruction { y: 328; height: 300; text: "患者左右移动图像，使E视标完整，\n再向上推动摇杆确定。\n代患者操作时，以患者所说的为准。" }
    TrainingPad { objectName: "AllBtn"; confirms: "up"; idle: "down" }
}
