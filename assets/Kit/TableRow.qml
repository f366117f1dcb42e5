import QtQuick

// A line of a table: cells at fixed places, a line below.
Item {
    default property alias cells: content.data
    property bool heading: false

    implicitHeight: heading ? 56 : 112

    Item {
        id: content
        anchors.fill: parent
    }
    Rectangle {
        anchors.bottom: parent.bottom
        width: parent.width
        height: Theme.hairline
        color: Theme.line
    }
}
