import QtQuick
import QtQuick.Templates as T

// A value between "from" and "to", set by hand.
T.Slider {
    id: control

    property real keyStep  // of the arrow keys: a hand moves it freely

    Keys.onLeftPressed: event => step(event, -keyStep)
    Keys.onRightPressed: event => step(event, keyStep)
    function step(event, share) {
        const before = value
        event.accepted = keyStep > 0
        value += share
        if (value !== before) moved()
    }

    implicitWidth: 480
    implicitHeight: Theme.touch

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
