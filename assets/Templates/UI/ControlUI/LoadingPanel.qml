import QtQuick
import Kit

View {
    readonly property bool isVeil: true  // it closes by itself, and typing goes on below it

    Card {
        anchors.centerIn: parent
        width: Math.max(440, message.width + 128)
        height: 240
        border.width: Theme.hairline
        border.color: Theme.line
    }
    Dots {
        objectName: "AnimationGo"
        x: (parent.width - width) / 2
        y: parent.height / 2 - 60
    }
    Label {
        id: message
        objectName: "Text"
        x: (parent.width - width) / 2
        y: parent.height / 2 + 12
        width: Math.min(implicitWidth, 1400)
        height: 56
        font.pixelSize: 28
        elide: Text.ElideRight
    }
}
