import QtQuick
import Kit

// The stage of a game that plays before a picture.
LiveStage {
    property alias scenery: behind.picture
    property alias sceneryName: behind.objectName

    color: "transparent"

    // A scenery takes longer to draw than a frame lasts.
    Picture { id: behind; z: -1; anchors.fill: parent; radius: parent.radius; color: Theme.stage; asynchronous: true }
}
