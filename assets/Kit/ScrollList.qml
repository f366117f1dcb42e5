import QtQuick

Flickable {
    readonly property Item list: column
    property alias spacing: column.spacing

    clip: true
    contentHeight: column.height
    boundsBehavior: Flickable.StopAtBounds

    Column {
        id: column
        objectName: "Content"
        width: parent.width
    }
}
