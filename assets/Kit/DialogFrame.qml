import QtQuick

// The frame of a dialog, in the middle of its view.
Card {
    x: (parent.width - width) / 2
    y: (parent.height - height) / 2
    width: 800
    height: 500
}
