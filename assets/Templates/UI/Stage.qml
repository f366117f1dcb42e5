import QtQuick
import Kit

// The scene that all views are placed in.
Item {
    width: 1920
    height: 1080
    onScaleChanged: Theme.hairline = Math.max(1, 1 / scale)

    Item {
        objectName: "Canvas"
        anchors.fill: parent

        Rectangle {
            objectName: "Bg"
            anchors.fill: parent
            color: Theme.page
        }
    }
    Item {
        objectName: "TopCanvas"
        anchors.fill: parent
    }
}
