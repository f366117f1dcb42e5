import QtQuick

// The root of a training's live view. It is laid out as a CheckView, and its bar also has the time that is left.
Item {
    property alias spreadName: spread.objectName

    width: 1920
    height: 1080

    LiveHead {
        titleName: "ProgramText"

        Row {
            x: 1880 - width
            y: 20
            spacing: 28

            Label { objectName: "LeftTime"; height: 56; font.pixelSize: 28; font.bold: true }
            SpreadButton { id: spread }
        }
    }
}
