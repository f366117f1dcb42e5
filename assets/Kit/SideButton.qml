import QtQuick

// What the operator may press besides the directions, above them: alone, or as the left or the right half.
IconButton {
    readonly property bool isAnswer: true
    property int half: 0  // 1 left, 2 right

    x: half === 2 ? 1584 : 1272
    y: 540
    width: half ? 296 : 608
    height: 88
    kind: "outlined"
    font.pixelSize: 28
}
