import QtQuick
import Kit

View {
    Popup {
        objectName: "BgUpFrame"
        titleName: "Title"
        closeName: "CloseButton"

        Label {
            objectName: "ContentText"
            x: 56
            y: 96
            width: parent.width - 112
            height: parent.height - 96 - 136
            wrapMode: Text.Wrap
            elide: Text.ElideRight
            fontSizeMode: Text.Fit
            minimumPixelSize: 18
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
    }
}
