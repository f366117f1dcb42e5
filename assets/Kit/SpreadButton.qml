import QtQuick

// In the bar over a live view: the way to its settings, and out of it.
IconButton {
    objectName: "spreadBt"
    implicitHeight: 56
    kind: "outlined"
    font.pixelSize: 24
    sign: "settings"
    text: "设置与退出"
}
