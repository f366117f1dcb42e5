import QtQuick

// A text of any length, which scrolls when it has to.
Item {
    property alias text: words.text
    property alias textName: words.objectName
    property alias font: words.font
    property alias horizontalAlignment: words.horizontalAlignment
    readonly property real textHeight: words.height

    Flickable {
        id: flick
        anchors.fill: parent
        clip: true
        contentHeight: words.height
        boundsBehavior: Flickable.StopAtBounds

        Label { id: words; width: flick.width; wrapMode: Text.Wrap; lineHeight: 1.2 }
    }
    ScrollMark { list: flick; x: parent.width + 12 }
}
