import QtQuick
import Kit

// What every accommodation training shows beside its scene.
TrainingView {
    objectName: "BasePanel"
    spreadName: "SpreadBt"

    component Caption: Label { height: 52; color: Theme.quiet; font.pixelSize: 24 }
    component Value: Label {
        width: 184
        height: 52
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: 18
        elide: Text.ElideRight
    }
    // The optotype's size with the plus lens, and two lines below it that with the minus lens.
    component Sizes: Item {
        property string text
        property bool bold: false
        readonly property var parts: text.match(/^P:(.*)\/N:(.*)$/) || ["", text, ""]

        Value { text: parent.parts[1]; font.bold: parent.bold }
        Value { y: 108; text: parent.parts[2]; font.bold: parent.bold }
    }

    SideCard { y: 328; height: 300 }

    // The lens that is in front of the eye now.
    Rectangle {
        x: 1284
        y: sign.minus ? 504 : 396
        width: 584
        height: 108
        visible: sign.picture
        radius: Theme.controlRadius
        color: Theme.softBlue
    }
    Picture {
        id: sign
        readonly property bool minus: picture.endsWith("fujing")
        objectName: "PositiveSign"
        x: 1364
        y: minus ? 513 : 405
        width: 34
        height: 34
    }

    Item {
        objectName: "DownGray"

        Score { names: ["Correct/CorrectCount", "Wrong/CorrectCount", "CorrectRate/CorrectCount"] }

        Caption { x: 1474; y: 340; text: "开始" }
        Caption { x: 1664; y: 340; text: "现在" }
        Caption { x: 1304; y: 396; text: "正镜" }
        Caption { x: 1304; y: 448; text: "视标" }
        Caption { x: 1304; y: 504; text: "负镜" }
        Caption { x: 1304; y: 556; text: "视标" }
        Item { objectName: "StartPositive"; x: 1474; y: 396; Value { objectName: "CorrectCount"; width: 176 } }
        Item { objectName: "StartNegative"; x: 1474; y: 504; Value { objectName: "CorrectCount"; width: 176 } }
        Item { objectName: "StartIcon"; x: 1474; y: 448; Sizes { objectName: "CorrectCount" } }
        Item { objectName: "CurPositive"; x: 1664; y: 396; Value { objectName: "CorrectCount"; font.bold: true } }
        Item { objectName: "CurNegative"; x: 1664; y: 504; Value { objectName: "CorrectCount"; font.bold: true } }
        Item { objectName: "CurIcon"; x: 1664; y: 448; Sizes { objectName: "CorrectCount"; bold: true } }
    }
    TrainingPad { objectName: "AllBtn" }
}
