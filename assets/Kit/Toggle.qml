import QtQuick
import QtQuick.Templates as T

// A box to tick; toggles of one group exclude each other and show a dot.
T.CheckBox {
    id: control

    property string group: ""

    implicitWidth: contentItem.x + contentItem.implicitWidth
    implicitHeight: Theme.touch
    font.family: Theme.family
    font.pixelSize: Theme.label + 2
    checkable: !group || !checked  // one of a group stays on
    onCheckedChanged: {
        if (!checked || !group) return
        for (let i = 0; i < parent.children.length; ++i) {
            const sibling = parent.children[i]
            if (sibling !== control && sibling.group === group) sibling.checked = false
        }
    }

    indicator: Rectangle {
        y: (control.height - height) / 2
        width: 32
        height: 32
        radius: control.group ? 16 : 8
        color: control.checked ? Theme.blue : Theme.card
        border.width: control.checked ? 0 : 2
        border.color: "#C3CCDA"
        opacity: control.enabled ? 1 : 0.4

        Rectangle {
            anchors.centerIn: parent
            visible: control.checked && control.group
            width: 12
            height: 12
            radius: 6
            color: "white"
        }
        Label {
            anchors.centerIn: parent
            visible: control.checked && !control.group
            text: "✓"
            color: "white"
            font.pixelSize: 22
        }
    }
    contentItem: Label {
        objectName: "Text"
        leftPadding: control.text ? 46 : 32
        text: control.text
        color: control.enabled ? Theme.text : Theme.dimmedText
        font: control.font
    }
}
