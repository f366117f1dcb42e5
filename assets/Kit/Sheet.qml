import QtQuick

// A sheet of A4, four units to the point. A column of 2100 by at most 2900 stands within a printer's margins.
Rectangle {
    id: sheet

    default property alias content: content.data
    property SheetHead head
    property alias legend: legend.text
    // When the column is too long for one sheet: the stretch that stands on this one. With `to` 0, all the rest.
    property real from: 0
    property real to: 0

    width: 2380
    height: 3366

    component Note: Label { y: 20; color: Theme.muted; font.pixelSize: 28 }

    Rectangle { x: 140; y: 164; width: 2100; height: 4; visible: !sheet.head.visible || sheet.from > 0; color: Theme.ink }
    Item {
        objectName: "Dialog"
        y: 180
        width: sheet.width
        height: sheet.to > 0 ? sheet.to - sheet.from : foot.y - y
        clip: true

        Item { id: content; objectName: "DialogContent"; x: 140; y: -sheet.from }
    }

    // On every sheet, so that a loose one still says whose it is.
    Item {
        id: foot
        objectName: "Foot"
        x: 140
        y: 3170
        width: 2100

        Rectangle { width: parent.width; height: 2; color: Theme.ink }
        Note { id: legend }
        Note {
            objectName: "Whose"
            anchors.right: parent.right
            width: Math.min(implicitWidth, parent.width - legend.width - 48)
            elide: Text.ElideMiddle
            text: sheet.head.whose
        }
    }
}
