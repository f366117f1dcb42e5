import QtQuick

// What carries a FormPage out: it stands at the foot, and Enter in any line presses it.
Item {
    property alias name: button.objectName
    property alias text: button.text
    property alias dimmed: button.dimmed

    width: 672
    height: 96
    Component.onCompleted: parent.enterButton = button

    Button { id: button; y: 16; width: parent.width; height: 80; font.pixelSize: 30 }
}
