import QtQuick

// What carries a FormPage out, at its foot, or by Enter in one of its lines.
Item {
    Component.onCompleted: parent.enterButton = button

    property alias name: button.objectName
    property alias text: button.text
    property alias dimmed: button.dimmed

    width: 672
    height: 96

    Button { id: button; y: 16; width: parent.width; height: 80; font.pixelSize: 30 }
}
