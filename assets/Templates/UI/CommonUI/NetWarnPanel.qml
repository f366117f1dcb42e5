import QtQuick
import Kit

// Hangs between the title bar's texts and the page, where no screen shows anything, and leaves the rest to be used.
View {
    modal: false

    PictureButton {
        id: strip
        objectName: "Bg"
        x: (parent.width - width) / 2
        y: 72
        width: 960
        height: Theme.touch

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
        y: strip.y + 12
        width: 32
        height: 32
    }
}
