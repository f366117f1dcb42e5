import QtQuick
import Kit

View {
    Scrim {}
    DialogFrame {
        objectName: "BgUpFrame"

        Label {
            objectName: "Title"
            width: parent.width
            height: 104
            font.pixelSize: 32
            horizontalAlignment: Text.AlignHCenter
        }
        Label {
            objectName: "ContentText"
            x: 56
            y: 104
            width: parent.width - 112
            height: parent.height - 104 - 144
            wrapMode: Text.Wrap
            elide: Text.ElideRight
            lineHeight: 1.2
            horizontalAlignment: Text.AlignHCenter
        }
        Row {
            objectName: "group"
            x: (parent.width - width) / 2
            y: parent.height - 112
            spacing: 32
            layoutDirection: Qt.RightToLeft

            Button {
                objectName: "SureButton"
                width: 240
                height: 72
            }
            Button {
                objectName: "CancelButton"
                width: 240
                height: 72
                kind: "outlined"
            }
        }
        Button {
            objectName: "CloseButton"
            x: parent.width - width - 20
            y: 20
            implicitWidth: 64
            kind: "link"
            text: "✕"
            color: Theme.quiet
        }
    }
}
