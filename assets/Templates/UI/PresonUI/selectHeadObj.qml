import QtQuick
import Kit

// The ring around the chosen avatar.
Rectangle {
    width: 184
    height: 184
    radius: 92
    color: "transparent"
    border.width: 5
    border.color: Theme.blue

    Rectangle {
        x: 132
        y: 132
        width: 52
        height: 52
        radius: 26
        color: Theme.blue
        border.width: 4
        border.color: Theme.card

        Icon { anchors.centerIn: parent; width: 28; height: 28; name: "check"; color: "white" }
    }
}
