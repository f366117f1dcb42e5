import QtQuick

// A card beside the stage of a live view.
Card {
    property alias caption: label.text

    x: 1272
    y: 128
    width: 608
    height: 176

    Label { id: label; x: 32; y: 24; color: Theme.quiet; font.pixelSize: 24 }
}
