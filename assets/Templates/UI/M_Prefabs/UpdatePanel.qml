import QtQuick
import Kit

// Once the download has been confirmed, its progress takes the place of the buttons.
View {
    Scrim {}
    DialogFrame {
        width: 960
        height: 680

        Label {
            objectName: "DownText"
            x: 56
            width: parent.width - 112
            height: 128
            font.pixelSize: 32
            font.bold: true
            wrapMode: Text.Wrap
            horizontalAlignment: Text.AlignHCenter
        }
        Rectangle {
            objectName: "Scroll View"
            x: 56
            y: 128
            width: parent.width - 112
            height: parent.height - 128 - 152
            radius: Theme.controlRadius
            color: Theme.page

            Flickable {
                objectName: "Viewport"
                anchors.fill: parent
                anchors.margins: 28
                clip: true
                contentHeight: content.height
                boundsBehavior: Flickable.StopAtBounds

                Item {
                    id: content
                    objectName: "Content"
                    width: parent.width
                    height: notes.height

                    Label {
                        id: notes
                        objectName: "ContentText"
                        width: parent.width
                        wrapMode: Text.Wrap
                        lineHeight: 1.4
                    }
                }
            }
        }
        Row {
            objectName: "group"
            x: (parent.width - width) / 2
            y: parent.height - 112
            spacing: 32
            layoutDirection: Qt.RightToLeft

            Button {
                id: sure
                objectName: "SureButton"
                width: 240
                height: 72
                text: "确认"
            }
            Button {
                objectName: "CancelButton"
                width: 240
                height: 72
                kind: "outlined"
                text: "取消"
            }
        }
        Progress {
            objectName: "Slider"
            x: 56
            y: parent.height - 76 - height / 2
            width: parent.width - 112 - 112
            visible: !sure.visible

            Label {
                objectName: "text"
                x: parent.width + 16
                y: (parent.height - height) / 2
                width: 96
                color: Theme.quiet
                horizontalAlignment: Text.AlignRight
            }
        }
    }
}
