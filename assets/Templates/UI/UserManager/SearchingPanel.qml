import QtQuick
import Kit

// The code that binds a patient who was found.
View {
    Popup {
        objectName: "Bg"
        width: 880
        height: 560
        title: "绑定已有用户"

        Label { objectName: "phoneChangeTx"; x: 80; y: 108; width: 720; height: 96; wrapMode: Text.Wrap; horizontalAlignment: Text.AlignHCenter }
        Row {
            objectName: "codeTxs"
            x: 112
            y: 240
            spacing: 16

            Repeater {
                model: 6

                Rectangle {
                    id: box
                    required property int index
                    width: 96
                    height: 112
                    radius: Theme.controlRadius
                    color: input.selectedText ? Theme.softBlue : Theme.page
                    border.width: input.activeFocus && index === Math.min(input.length, 5) ? 2 : 0
                    border.color: Theme.blue

                    Label { objectName: "code" + box.index; anchors.centerIn: parent; font.pixelSize: 48; font.bold: true }
                }
            }
        }
        // This unseen field takes the keys, and the boxes show them.
        Field { id: input; objectName: "InputField"; x: 112; y: 240; width: 656; height: 112; opacity: 0.01; isRetyped: true; inputMethodHints: Qt.ImhDigitsOnly; enterButton: done }
        Button { objectName: "AgainSendBt"; x: 152; y: 440; width: 272; height: 72; kind: "outlined"; text: "重新发送" }
        Button { id: done; objectName: "ConfirmBt"; x: 456; y: 440; width: 272; height: 72; text: "确认绑定" }
        Saving { x: 8; y: 104; width: parent.width - 16; height: parent.height - y - 8 }
    }
}
