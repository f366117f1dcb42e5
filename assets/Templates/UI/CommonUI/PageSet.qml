import QtQuick
import Kit

Item {
    component Frame: Rectangle {
        radius: 8
        color: Theme.card
        border.width: Theme.hairline
        border.color: Theme.line
    }
    component PageButton: Button {
        implicitWidth: 56
        implicitHeight: 56
        font.pixelSize: 24
        color: enabled ? Theme.text : Theme.dimmedText
        background: Frame {}
    }
    // The current page's number has a colour of its own.
    component NumberButton: PageButton {
        id: number
        readonly property bool current: !Qt.colorEqual(color, Theme.text)
        font.bold: current
        font.pixelSize: text.length > 3 ? 20 : 24
        contentItem: Label {
            text: number.text
            color: number.current ? "white" : number.color
            font: number.font
            horizontalAlignment: Text.AlignHCenter
        }
        background: Frame {
            color: number.current ? Theme.blue : Theme.card
            border.color: number.current ? Theme.blue : Theme.line
        }
    }

    Item {
        property point anchor: Qt.point(0.5, 0)
        property point pivot: Qt.point(0.5, 0)

        objectName: "Container"
        width: 1200
        height: 120

        Row {
            id: buttons
            objectName: "Item"
            x: (parent.width - width - (field.visible ? field.width + 24 : 0)) / 2
            y: 32
            spacing: 12

            // Where there is no ellipsis, the numbers keep its room, so that nothing moves away below a finger.
            component Room: Item {
                visible: !dots.visible && first.enabled
                width: 56 / 2 - 6
                height: 56
            }

            PageButton { id: first; objectName: "FristPageBt"; implicitWidth: 84; text: "首页" }
            PageButton { objectName: "FrontPageBt"; font.pixelSize: 32; text: "‹" }
            Room {}
            NumberButton { objectName: "OneBt" }
            NumberButton { objectName: "TwoBt" }
            NumberButton { objectName: "ThreeBt" }
            Label { id: dots; objectName: "Dot"; width: 56; height: 56; text: "…"; horizontalAlignment: Text.AlignHCenter }
            NumberButton { objectName: "LastNumBt" }
            Room {}
            PageButton { objectName: "NextPageBt"; font.pixelSize: 32; text: "›" }
            PageButton { objectName: "LastPageBt"; implicitWidth: 84; text: "末页" }
        }
        Field {
            id: field
            objectName: "InputField"
            isRetyped: true
            x: buttons.x + buttons.width + 24
            y: 32
            width: 120
            height: 56
            leftPadding: 12
            rightPadding: 12
            font.pixelSize: 24
            placeholderText: "页码"
            horizontalAlignment: TextInput.AlignHCenter
            inputMethodHints: Qt.ImhDigitsOnly
            background: Frame {
                border.color: field.activeFocus ? Theme.blue : Theme.line
            }
        }
    }
}
