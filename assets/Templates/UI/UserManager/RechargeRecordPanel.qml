import QtQuick
import Kit

// A patient's top-ups: a tab of the records, whose bar stays free.
View {
    modal: false

    Card {
        x: Theme.pageMargin
        y: 128
        width: 1840
        height: 920

        TableRow {
            x: Theme.innerMargin
            y: 24
            width: 1776
            heading: true

            ColumnHeading { text: "充值时间" }
            ColumnHeading { x: 640; text: "增加的训练次数" }
        }
        Column { objectName: "grid"; x: Theme.innerMargin; y: 80; width: 1776 }
        Label { objectName: "NoFind"; anchors.centerIn: parent; visible: false; color: Theme.quiet; text: "还没有充值记录" }
    }
    Prototype {
        objectName: "ContentCell"

        TableRow {
            objectName: "Row"
            width: 1776

            Label { objectName: "TrainTimeTx"; height: parent.height }
            Label { objectName: "chargeNumTx"; x: 640; height: parent.height; font.pixelSize: 28; font.bold: true }
        }
    }
}
