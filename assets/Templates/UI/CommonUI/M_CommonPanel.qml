import QtQuick
import Kit

// The screens of the tabs are laid over its middle: see TabPage.
View {
    color: Theme.page

    Rectangle {
        objectName: "UpImg"
        width: parent.width
        height: 96
        color: Theme.card

        Label {
            objectName: "UpTx"
            x: 48
            width: 480
            height: parent.height
            font.pixelSize: Theme.title
            font.bold: true
        }
        Label {
            objectName: "Operator"
            x: 1080
            width: 640
            height: parent.height
            color: Theme.quiet
            font.pixelSize: 24
            horizontalAlignment: Text.AlignRight
            elide: Text.ElideMiddle
        }
        Rectangle {
            y: parent.height - height
            width: parent.width
            height: Theme.hairline
            color: Theme.line
        }
    }
    Button {
        objectName: "ExitBtn"
        x: 1752
        y: 20
        width: 120
        height: 56
        kind: "outlined"
        font.pixelSize: 24
        text: "退出"
    }
    Rectangle {
        objectName: "DownImg"
        y: parent.height - height
        width: parent.width
        height: 112
        color: Theme.card

        Rectangle {
            width: parent.width
            height: Theme.hairline
            color: Theme.line
        }

        component Tab: Button {
            kind: "link"
            width: 400
            height: 112

            contentItem: Item {
                Picture {
                    objectName: "HeadImg"
                    x: (parent.width - width) / 2
                    y: 18
                    width: 44
                    height: 44
                }
                Label {
                    id: caption
                    // Code gives the selected tab its colour.
                    readonly property bool selected: Qt.colorEqual(color, Theme.blue)
                    objectName: "Text"
                    y: 66
                    width: parent.width
                    height: 36
                    font.pixelSize: 24
                    font.bold: selected
                    horizontalAlignment: Text.AlignHCenter
                }
                Rectangle {
                    x: (parent.width - width) / 2
                    width: 96
                    height: 4
                    radius: 2
                    visible: caption.selected
                    color: Theme.blue
                }
            }
        }
        Tab { objectName: "UserManagerBt"; x: 160 }
        Tab { objectName: "ControlUIBt"; x: 560 }
        Tab { objectName: "ToolManagerBt"; x: 960 }
        Tab { objectName: "PersonManagerBt"; x: 1360 }
    }
}
