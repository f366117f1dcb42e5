import QtQuick
import QtQuick.Templates as T
import Platform

// A value between "from" and "to", set by hand.
T.Slider {
    id: control

    property real keyStep: 0.1  // of the arrow keys: a hand moves it freely

    implicitWidth: 480
    implicitHeight: Theme.touch
    onMoved: Intent.change()

    Keys.onLeftPressed: stepBy(-keyStep)
    Keys.onRightPressed: stepBy(keyStep)
    function stepBy(share) {
        const before = value
        value += share
        if (value !== before) moved()
    }

    background: Rectangle {
        x: 20
        y: (control.height - height) / 2
        width: control.width - 40
        height: 8
        radius: 4
        color: Theme.line

        Rectangle {
            width: control.visualPosition * parent.width
            height: parent.height
            radius: 4
            color: control.enabled ? Theme.blue : Theme.dimmedText
        }
    }
    handle: Rectangle {
        x: control.visualPosition * (control.width - width)
        y: (control.height - height) / 2
        width: 40
        height: 40
        radius: 20
        color: Theme.card
        border.width: 3
        border.color: control.enabled ? Theme.blue : Theme.dimmedText
    }
    FocusFrame {}
}
