import QtQuick

// A picture by its resource path, on a colour that shows where there is none.
Rectangle {
    property string picture: ""
    property alias asynchronous: image.asynchronous  // a new one comes a moment later, and holds up no frame

    color: "transparent"

    Image {
        id: image
        anchors.fill: parent
        source: parent.picture ? "image://picture/" + parent.picture : ""
        sourceSize: Qt.size(width, height)
        smooth: parent.smooth
    }
}
