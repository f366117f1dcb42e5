import QtQuick

// Settings in columns, each with its caption above it. Code clones a cell for each, and names its widget.
Grid {
    property real cellWidth: 338

    columns: 4
    columnSpacing: 24
    rowSpacing: 20

    component Cell: Item {
        property alias caption: label.text

        width: parent ? parent.cellWidth : 0
        height: 100
        opacity: enabled ? 1 : 0.5

        FieldCaption { id: label }
    }

    Prototype {
        objectName: "ListCell"

        Cell {
            Dropdown {
                property string unlisted  // the value that stays while no option is chosen

                objectName: "Widget"
                y: 36
                width: parent.width
                displayText: currentIndex < 0 ? unlisted : currentText
            }
        }
    }
    Prototype {
        objectName: "YesNoCell"

        Cell {
            Choice { objectName: "Widget"; y: 36; width: parent.width / 2 - 8; text: "是" }
            Choice { objectName: "No"; x: parent.width - width; y: 36; width: parent.width / 2 - 8; text: "否" }
        }
    }
    Prototype {
        objectName: "SpeedCell"

        Cell {
            ValueSlider { objectName: "Widget"; y: 40; width: parent.width; from: 0.1; to: 3; stepSize: 0.1; snapMode: ValueSlider.SnapAlways }
        }
    }
}
