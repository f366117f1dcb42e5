import QtQuick

// Skips a check. It stands in the bar over the check's live view.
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
