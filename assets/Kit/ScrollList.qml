import QtQuick
import Platform

// Items below each other, which scroll and can be dragged.
Flickable {
    readonly property Item list: column
    property alias spacing: column.spacing

    clip: true
    contentHeight: column.height
    boundsBehavior: Flickable.StopAtBounds

    DragArea {
        width: parent.width
        height: column.height

        Column {
            id: column
            objectName: "Content"
            width: parent.width
        }
    }
}
