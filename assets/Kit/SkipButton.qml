import QtQuick

// In the bar of an examination that may be skipped.
IconButton {
    objectName: "SkipButton"
    x: 1468
    y: 20
    width: 186
    height: 56
    visible: false
    kind: "outlined"
    font.pixelSize: 24
    sign: "skip"
    text: "跳过此项"
}
