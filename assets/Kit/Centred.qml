import QtQuick

// A picture whose middle is that of its parent, or so far from it with y upwards, as code counts.
Picture {
    property real side: 150
    property point at

    x: (parent.width - width) / 2 + at.x
    y: (parent.height - height) / 2 - at.y
    width: side
    height: side
}
