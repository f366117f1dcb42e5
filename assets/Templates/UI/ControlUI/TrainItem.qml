import QtQuick
import Kit

// One training of the day, and how much of it is done.
Item {
    property point anchor: Qt.point(0, 1)
    property point pivot: Qt.point(0, 1)

    width: 560
    height: 56  // the four of lens reading fit a group of 310

    Label { objectName: "type"; width: 320; height: 34; font.pixelSize: 24; fontSizeMode: Text.HorizontalFit }
    Rectangle { y: 38; width: 250; height: 8; radius: 4; color: Theme.line }
    Rectangle {
        property point pivot: Qt.point(0, 0.5)

        objectName: "Fill"
        y: 38
        height: 8
        radius: 4
        color: Theme.blue
    }
    Label { objectName: "Text"; x: parent.width - width - 8; height: 34; color: Theme.quiet; font.pixelSize: Theme.label }
}
