import QtQuick

// Lies over what waits for an answer, and takes all input. It is seen only when that takes a moment.
Item {
    id: cover

    property string text: "正在提交，请稍候"

    objectName: "Saving"
    visible: false
    onVisibleChanged: veil.opacity = 0

    MultiPointTouchArea { anchors.fill: parent; maximumTouchPoints: 10 }
    Rectangle {
        id: veil
        anchors.fill: parent
        color: "#B3FFFFFF"

        SequentialAnimation on opacity {
            running: cover.visible

            PauseAnimation { duration: 400 }
            NumberAnimation { to: 1; duration: 150 }
        }
        Card {
            anchors.centerIn: parent
            width: 400
            height: 192
            border.width: Theme.hairline
            border.color: Theme.line

            Dots { objectName: "Dots"; x: (parent.width - width) / 2; y: 48 }
            Label { y: 104; width: parent.width; height: 48; horizontalAlignment: Text.AlignHCenter; text: cover.text }
        }
    }
}
