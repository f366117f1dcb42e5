import QtQuick

// A picture in the middle of its parent, or moved from there by `at`, with y upwards as in code.
Picture {
    property real side: 150
    property point at

    x: (parent.width - width) / 2 + at.x
    y: (parent.height - height) / 2 - at.y
    width: side
    height: side
}
