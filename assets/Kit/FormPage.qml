import QtQuick
import QtQuick.Templates as T

// A screen that is one short form, or one step of a few: what it holds stands in a column on a card.
TitledPage {
    id: page

    default property alias content: column.data
    property alias formName: column.objectName
    property var steps: []
    property int step: 0  // the present one

    Row {
        x: (parent.width - width) / 2
        y: 136
        spacing: 20

        Repeater {
            model: page.steps

            Row {
                id: mark
                required property int index
                required property string modelData
                readonly property bool reached: index <= page.step
                spacing: 14

                Rectangle { y: 23; width: 96; height: 2; visible: mark.index > 0; color: mark.reached ? Theme.blue : Theme.frame }
                Rectangle {
                    width: 48
                    height: 48
                    radius: 24
                    color: mark.index === page.step ? Theme.blue : mark.reached ? "#D6E8FF" : Theme.line

                    Icon { anchors.centerIn: parent; width: 28; height: 28; visible: mark.index < page.step; name: "check"; color: Theme.blue }
                    Label { anchors.centerIn: parent; visible: mark.index >= page.step; text: mark.index + 1; color: mark.reached ? "white" : Theme.quiet; font.pixelSize: 24; font.bold: true }
                }
                Label { height: 48; text: mark.modelData; color: mark.reached ? Theme.text : Theme.quiet; font.bold: mark.index === page.step }
            }
        }
    }
    Card {
        x: (parent.width - width) / 2
        y: page.steps.length ? 224 : 136
        width: 800
        height: column.height + 112

        Column {
            id: column
            property T.Button enterButton  // what Enter presses in each line

            x: 64
            y: 56
            width: 672
            spacing: 24
        }
    }
    Saving { y: 96; width: parent.width; height: parent.height - y }
}
