import QtQuick
import Kit

// The optotype "ESign" on a dark ground, with its middle at this item's place. It is scaled down where its side
// would exceed `largest`.
Item {
    property real largest: 200
    property alias sign: sign

    scale: Math.min(1, largest / back.width)

    Rectangle {
        id: back
        anchors.centerIn: parent
        width: sign.width * 1.25 + 16
        height: width
        visible: sign.visible && sign.picture
        radius: Theme.controlRadius
        color: Theme.stage
        border.width: 2
        border.color: "#5B74A8"
    }
    Picture { id: sign; objectName: "ESign"; anchors.centerIn: parent }
}
