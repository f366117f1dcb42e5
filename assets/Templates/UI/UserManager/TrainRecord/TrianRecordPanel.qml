import QtQuick
import Kit

// A patient's training days: a tab of the records, whose bar stays free. The pager stands at (0, 24).
View {
    modal: false

    Card {
        x: Theme.pageMargin
        y: 128
        width: 1840
        height: 920

        Item {
            objectName: "Top"
            y: 28

            DateRange { x: Theme.innerMargin }
        }
        TableRow {
            x: Theme.innerMargin
            y: 112
            width: 1776
            heading: true

            ColumnHeading { x: 20; text: "训练日期" }
        }
        Item {
            objectName: "Scroll View"
            x: Theme.innerMargin
            y: 168

            ScrollList { objectName: "Viewport"; width: 1776; height: 640 }
        }
        Label { objectName: "NoFind"; anchors.centerIn: parent; visible: false; color: Theme.quiet; text: "这段时间里没有训练记录" }
    }
    Prototype {
        objectName: "Item"

        TableRow {
            id: row
            objectName: "Row"
            width: 1776
            height: 104

            Label { objectName: "Time"; x: 20; height: row.height; font.pixelSize: 28 }
            // The whole row opens the report.
            Button {
                objectName: "Operate"
                width: row.width
                height: row.height
                leftPadding: width - 180
                rightPadding: 16
                scale: 1
                kind: "link"
                font.pixelSize: 24
                text: "查看报告"

                Icon { x: parent.width - 44; y: 39; width: 26; height: 26; name: "next"; color: Theme.blue }
            }
        }
    }
}
