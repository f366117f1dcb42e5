import QtQuick

// A record that was entered by hand, for the screen and for paper alike: a row for each group, its cells side by side.
Column {
    id: form

    property bool paper: false
    property var groups: []  // each is { title, cells }, and a cell { node, label, text }
    readonly property ResultGrid grid: ResultGrid { paper: form.paper }
    readonly property real cellsX: paper ? 400 : 336

    width: grid.width

    Repeater {
        model: form.groups.length

        Item {
            id: row
            readonly property var group: form.groups[index] || { title: "", cells: [] }
            width: form.width
            height: Math.max(cells.height, title.height) + 2 * form.grid.padding

            Paragraph {
                id: title
                x: form.grid.inset
                anchors.verticalCenter: parent.verticalCenter
                width: form.cellsX - x - 8
                text: row.group.title
                font.pixelSize: form.paper ? 34 : Theme.body
                font.bold: true
            }
            Row {
                id: cells
                x: form.cellsX
                y: form.grid.padding

                Repeater {
                    model: row.group.cells.length

                    Item {
                        id: place
                        readonly property var cell: row.group.cells[index] || { node: "", label: "", text: "" }
                        width: (form.width - form.cellsX) / 6
                        height: value.y + Math.max(value.height, value.lineHeight)

                        Label { id: caption; text: place.cell.label; color: form.grid.quiet; font.pixelSize: form.paper ? 28 : Theme.label }
                        Paragraph {
                            id: value
                            objectName: place.cell.node
                            y: caption.height
                            width: place.width - 12
                            text: place.cell.text
                            font.pixelSize: form.paper ? 34 : Theme.body
                        }
                    }
                }
            }
            Rectangle { anchors.bottom: parent.bottom; width: parent.width; height: form.grid.ruleWidth; color: form.grid.rule }
        }
    }
}
