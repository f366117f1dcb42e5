import QtQuick

// How well the patient of a training does: right answers, wrong answers and their rate.
SideCard {
    id: score

    // The paths of the three texts, each of one name or two.
    property var names: ["AnswerCorrect/CorrectCount", "AnswerWrong/WrongCount", "AnswerRate/CorrectRate"]

    height: 180

    // Shows the number of its text, which may have a caption before it ("答对数：18") or the shares of the
    // plus and the minus lens behind it ("18 P:(10)/N:(8)").
    component Count: Item {
        id: count
        property string path
        property string caption
        property color tone: Theme.text
        readonly property var parts: value.text.match(/^(?:.*：)?(.*?)(?: P:\((.*)\)\/N:\((.*)\))?$/) || []

        objectName: path.includes("/") ? path.split("/")[0] : ""
        width: 160

        Label { height: 48; color: Theme.quiet; font.pixelSize: 24; text: count.caption }
        Item {
            id: value
            property string text

            objectName: count.path.split("/").pop()
            y: 44
            width: count.width
            height: 64

            Label {
                anchors.fill: parent
                color: count.parts[1] ? count.tone : Theme.dimmedText
                font.pixelSize: 56
                font.bold: true
                fontSizeMode: Text.HorizontalFit
                minimumPixelSize: 24
                elide: Text.ElideRight
                text: count.parts[1] || "-"
            }
        }
        Label {
            y: 112
            width: count.width
            height: 36
            color: Theme.quiet
            font.pixelSize: Theme.label
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 16
            text: count.parts[2] ? "正 " + count.parts[2] + "  负 " + count.parts[3] : ""
        }
    }

    Item {
        y: correct.parts[2] ? 14 : 30

        Count { id: correct; x: 32; path: score.names[0]; caption: "正确"; tone: Theme.good }
        Count { x: 202; path: score.names[1]; caption: "错误"; tone: Theme.bad }
        Count { x: 392; width: 184; path: score.names[2]; caption: "正确率" }
    }
}
