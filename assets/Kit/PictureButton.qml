import QtQuick
import QtQuick.Templates as T
import Platform

// A picture to press.
T.Button {
    property alias picture: face.picture
    property alias color: face.color

    implicitWidth: 64
    implicitHeight: 64
    scale: down ? 0.97 : 1
    onClicked: Intent.change()

    background: Picture {
        id: face
    }
    FocusFrame {}
}
