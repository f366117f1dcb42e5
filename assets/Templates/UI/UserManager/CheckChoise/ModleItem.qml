import QtQuick
import Kit

// A stored choice of checks.
Choice {
    property point anchor: Qt.point(0, 0.5)
    property point pivot: Qt.point(0, 0.5)

    group: ""  // the one that is on can be switched off again
    textName: "Title"
    width: 197
}
