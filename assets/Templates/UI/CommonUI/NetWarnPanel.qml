import QtQuick
import Kit

// Stands in the free middle of the title bar and leaves everything else to be used.
View {
    modal: false

    PictureButton {
        id: strip
        objectName: "Bg"
        x: (parent.width - width) / 2
        y: 16
        width: 960
        height: 64

        Label {
            objectName: "Text"
            x: 72
            width: parent.width - 72 - 56
            height: parent.height
            font.pixelSize: 24
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 18
            elide: Text.ElideRight
        }
        Label {
            x: parent.width - 44
            height: parent.height
            text: "›"
            font.pixelSize: 32
            color: Theme.quiet
        }
    }
    Picture {
        objectName: "Sign"
        x: strip.x + 24
        y: strip.y + 16
        width: 32
        height: 32
    }
}
