import QtQuick
import Kit

// An examination that was entered by hand: a sheet that scrolls between the two bars.
View {
    color: Theme.page

    TitleBar { lined: false }
    Label {
        objectName: "tx_hospitalName"
        x: 124
        y: 4
        width: 1756
        height: 88
        font.pixelSize: Theme.title
        font.bold: true
        fontSizeMode: Text.Fit
    }
    Item {
        objectName: "ScrollView"
        y: 96

        Flickable {
            id: viewport
            objectName: "Viewport"
            width: 1920
            height: 872
            contentHeight: sheet.height + 64
            boundsBehavior: Flickable.StopAtBounds
            clip: true

            Card {
                id: sheet
                objectName: "Content"
                x: Theme.pageMargin
                y: 32
                width: 1840
                height: Math.max(808, form.height + 48)

                ManualForm { id: form; objectName: "info"; x: Theme.innerMargin; y: 16 }
            }
        }
        ScrollMark { x: 1897; list: viewport }
    }
    Label { objectName: "NoFind"; anchors.centerIn: parent; visible: false; color: Theme.quiet; text: "没有这份检查记录" }
    ActionBar {
        component Action: IconButton { y: 20; height: 72; font.pixelSize: 28 }

        Action { objectName: "SaveBt"; x: 1360; width: 240; kind: "outlined"; sign: "save"; text: "保存图片" }
        Action { objectName: "PrintBt"; x: 1620; width: 260; sign: "print"; text: "打印报告" }
    }
}
