import QtQuick

// The button at the foot of a FormPage that carries the form out. Enter in any line presses it, too.
Item {
    property alias name: button.objectName
    property alias text: button.text
    property alias dimmed: button.dimmed

    width: 672
    height: 96
    Component.onCompleted: parent.enterButton = button

    Button { id: button; y: 16; width: parent.width; height: 80; font.pixelSize: 30 }
}
