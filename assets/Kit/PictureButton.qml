import QtQuick
import QtQuick.Templates as T

// A picture to press.
T.Button {
    property alias picture: face.picture
    property alias color: face.color

    implicitWidth: 64
    implicitHeight: 64
    scale: down ? 0.97 : 1

    background: Picture {
        id: face
    }
    FocusFrame {}
}
