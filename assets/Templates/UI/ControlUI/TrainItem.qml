import QtQuick
import Kit

// One training of the day, and how much of it is done.
Item {
    property point anchor: Qt.point(0, 1)
    property point pivot: Qt.point(0, 1)

    width: 540
    height: 72

    Label { objectName: "type"; width: parent.width; height: 38; font.pixelSize: 24; elide: Text.ElideRight }
    Rectangle { y: 46; width: 250; height: 12; radius: 6; color: Theme.line }
    Rectangle {
        property point pivot: Qt.point(0, 0.5)

        objectName: "Fill"
        y: 46
        height: 12
        radius: 6
        color: Theme.blue
    }
    Label { objectName: "Text"; x: 270; y: 36; height: 32; color: Theme.quiet; font.pixelSize: Theme.label }
}
