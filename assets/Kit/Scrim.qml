import QtQuick

// Dims what lies below a dialog.
Rectangle {
    anchors.fill: parent
    color: "#66101828"
}
