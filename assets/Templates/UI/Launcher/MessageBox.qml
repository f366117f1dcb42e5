import QtQuick
import Kit

// A question of the launcher. It grows with its text, which may bring the release notes.
View {
    Popup {
        objectName: "Frame"
        titleName: "Title"
        closeName: ""
        width: 880
        height: 128 + words.height + 160

        ScrollText {
            id: words
            textName: "ContentText"
            x: 56
            y: 128
            width: parent.width - 112
            height: Math.min(Math.max(textHeight, 72), 520)
            horizontalAlignment: text.trim().includes("\n") ? Text.AlignLeft : Text.AlignHCenter
        }
        component Answer: Button { y: parent.height - 112; width: 240; height: 72 }
        Answer { objectName: "CancelButton"; x: parent.width / 2 - 256; kind: "outlined" }
        Answer { objectName: "SureButton"; x: parent.width / 2 + 16 }
    }
}
