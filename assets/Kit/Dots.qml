import QtQuick

// The three waiting dots. Code gives them their sizes; each stays centred at its place.
Item {
    implicitWidth: 150
    implicitHeight: 30

    component Dot: Rectangle {
        width: 30
        height: width
        radius: width / 2
    }
    Dot {
        objectName: "YellowImg"
        x: 15 - width / 2
        y: 15 - height / 2
        color: Theme.attention
    }
    Dot {
        objectName: "RedImg"
        x: 75 - width / 2
        y: 15 - height / 2
        color: Theme.bad
    }
    Dot {
        objectName: "blueImg"
        x: 135 - width / 2
        y: 15 - height / 2
        color: Theme.blue
    }
}
