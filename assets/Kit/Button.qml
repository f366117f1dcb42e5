import QtQuick
import QtQuick.Templates as T

// A caption to press.
T.Button {
    id: control

    property string kind: "primary"  // or "soft", "outlined", "link"
    property bool dimmed: false  // looks as if there were nothing to press; a press may still say why
    readonly property bool lit: enabled && !dimmed
    property color color: !lit ? Theme.dimmedText
                          : kind === "primary" ? "white" : kind === "outlined" ? Theme.text : Theme.blue

    implicitWidth: Math.max(120, contentItem.implicitWidth + 2 * (kind === "link" ? 8 : 28))
    implicitHeight: 64
    font.family: Theme.family
    font.pixelSize: Theme.body
    scale: down ? 0.97 : 1

    background: Rectangle {
        radius: Theme.controlRadius
        color: control.kind === "link" ? "transparent" : !control.lit ? Theme.dimmed
               : control.kind === "primary" ? Theme.blue
               : control.kind === "soft" ? Theme.softBlue : Theme.card
        border.width: control.kind === "outlined" && control.lit ? 2 : 0
        border.color: "#D5DCE8"
    }
    contentItem: Label {
        objectName: "Text"
        text: control.text
        color: control.color
        font: control.font
        horizontalAlignment: Text.AlignHCenter
    }
}
