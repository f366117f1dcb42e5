import QtQuick

// Frames the control that it stands in while Tab has led there.
Rectangle {
    anchors.fill: parent
    anchors.margins: -4
    visible: parent.visualFocus
    radius: Theme.controlRadius + 4
    color: "transparent"
    border.width: 2
    border.color: Theme.blue
}
