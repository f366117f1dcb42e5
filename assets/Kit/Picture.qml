import QtQuick

// A picture by its resource path, on a colour that shows where there is none.
Rectangle {
    property string picture: ""

    color: "transparent"

    Image {
        anchors.fill: parent
        source: parent.picture ? "image://picture/" + parent.picture : ""
        sourceSize: Qt.size(width, height)
        smooth: parent.smooth
    }
}
