import QtQuick

// The root of every view: fills its parent, is sorted by its order, and keeps touches and keys from what lies below.
Rectangle {
    property int sortingOrder: 0
    property bool modal: true

    width: 1920
    height: 1080
    z: sortingOrder
    color: "transparent"

    // Unlike a MouseArea it also takes a second finger, while the first one rests on the screen.
    MultiPointTouchArea {
        anchors.fill: parent
        maximumTouchPoints: 10
        visible: parent.modal
    }
}
