import QtQuick

// A state in one word, on a tint of its colour.
Rectangle {
    property alias text: caption.text
    property color tone: Theme.blue

    implicitWidth: caption.implicitWidth + 28
    implicitHeight: 40
    radius: 8
    color: Qt.tint("white", Qt.rgba(tone.r, tone.g, tone.b, 0.1))

    Label {
        id: caption
        objectName: "Text"
        anchors.centerIn: parent
        color: parent.tone
        font.pixelSize: Theme.label
    }
}
