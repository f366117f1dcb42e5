import QtQuick

// The bar over the live view of a training, with the time that is left and the way to its settings.
LiveHead {
    property alias spreadName: spread.objectName

    titleName: "ProgramText"

    Row {
        x: 1880 - width
        y: 20
        spacing: 28

        Label { objectName: "LeftTime"; height: 56; font.pixelSize: 28; font.bold: true }
        IconButton {
            id: spread
            objectName: "spreadBt"
            implicitHeight: 56
            kind: "outlined"
            font.pixelSize: 24
            sign: "settings"
            text: "设置与退出"
        }
    }
}
