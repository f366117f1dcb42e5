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
    // Where reports are laid out for paper, beyond the edge of any window.
    Item { objectName: "CanvasScreenshot"; y: -50000; width: 2380; height: 3366 }
}
