import QtQuick
import QtQuick.Templates as T

// How far something has come, from 0 to 1: a slider that nobody moves.
T.Slider {
    id: control

    enabled: false
    implicitWidth: 480
    implicitHeight: 12

    background: Rectangle {
        radius: height / 2
        color: Theme.line

        Rectangle {
            width: Math.max(parent.height, control.visualPosition * parent.width)
            height: parent.height
            radius: parent.radius
            color: Theme.blue
            visible: control.value > 0
        }
    }
}
