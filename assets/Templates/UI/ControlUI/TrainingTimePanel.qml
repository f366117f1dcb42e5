import QtQuick
import Kit

// A patient's day: the whole on the left, each kind of training on the right.
View {
    color: Theme.page

    TitleBar { id: bar; title: "今日训练" }
    Label { objectName: "PlayerText"; x: bar.rest; height: bar.height }

    component Caption: Label { color: Theme.quiet; font.pixelSize: 24 }
    component Part: Item {
        property alias caption: name.text
        property alias tone: number.color

        y: 292
        width: 244

        Caption { id: name }
        Label {
            id: number
            objectName: "minute"
            y: 40
            width: parent.width - 16
            height: 64
            font.pixelSize: 44
            font.bold: true
            fontSizeMode: Text.HorizontalFit
        }
    }

    Item {
        objectName: "content"
        x: Theme.pageMargin
        y: 128

        Card {
            objectName: "time"
            width: 552
            height: hint.visible ? 540 : 440

            Caption { x: 32; y: 32; text: "今日计划（分钟）" }
            Label { objectName: "minute"; x: 32; y: 76; height: 124; font.pixelSize: 88; font.bold: true }
            Item {
                objectName: "bg"
                Progress { objectName: "slider"; x: 32; y: 228; width: 488; height: 20 }
            }
            Part { objectName: "TrainTm"; x: 32; caption: "已训练（分钟）"; tone: Theme.blue }
            Part { objectName: "TrainTmLeft"; x: 276; caption: "剩余（分钟）" }
            Chip { id: hint; objectName: "Text"; x: 32; y: 436; width: 488; height: 72; text: "今日训练尚未完成，请在仪器上选择下一项" }
        }
        Flickable {
            objectName: "Scroll View"
            x: 580
            width: 1260
            height: 912
            clip: true
            contentHeight: groups.height
            boundsBehavior: Flickable.StopAtBounds

            Item {
                objectName: "Viewport"
                Flow { id: groups; objectName: "trainProject"; width: 1260; spacing: 28 }
            }
        }
    }
    Prototype {
        objectName: "item"

        Card {
            width: 616
            implicitHeight: rows.y + rows.height + 14

            Label { objectName: "Title"; x: 32; y: 16; height: 56; font.pixelSize: 28; font.bold: true }
            Column { id: rows; objectName: "grid"; x: 32; y: 72 }
        }
    }
}
