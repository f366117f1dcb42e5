import QtQuick

// One of a few answers that stand in a column at the lower right of a live view.
IconButton {
    readonly property bool isAnswer: true
    property int fromBelow: 0

    x: 1304
    y: 888 - 140 * fromBelow
    width: 544
    height: 120
    signSize: 48
    font.pixelSize: 36
    font.bold: true
}
