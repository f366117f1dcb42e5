import QtQuick

// Dims what lies below a dialog, and the edges of a window that has other proportions than the stage.
Rectangle {
    anchors.fill: parent
    anchors.margins: -1000
    color: "#66101828"
}
