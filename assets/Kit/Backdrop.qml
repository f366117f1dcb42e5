import QtQuick

// What stands behind the screens before a login: the name of the application, on the left.
Item {
    anchors.fill: parent

    // Reaches beyond the stage, for windows of other proportions.
    Rectangle {
        anchors.fill: parent
        anchors.margins: -1000
        color: "#E2EFFF"
        gradient: Gradient {
            orientation: Gradient.Horizontal
            GradientStop { position: 0.25; color: "#E2EFFF" }
            GradientStop { position: 0.75; color: "#F8FBFF" }
        }
    }
    Label {
        x: 220
        y: 372
        text: "双眼视功能\n检查与训练"
        color: "#10345E"
        font.pixelSize: 76
        font.bold: true
        lineHeight: 128
        lineHeightMode: Text.FixedHeight
    }
    Label {
        x: 220
        y: 658
        text: "操作端"
        color: "#4D6A8F"
        font.pixelSize: 32
    }
}
