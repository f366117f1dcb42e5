import QtQuick
import Kit

View {
    Popup {
        objectName: "Bg"
        title: "充值"

        Label {
            objectName: "numTx"
            x: 56
            y: 104
            width: 688
            height: 96
            wrapMode: Text.Wrap
            elide: Text.ElideRight
            horizontalAlignment: Text.AlignHCenter
        }
        Field {
            objectName: "AddNumInput"
            x: 240
            y: 228
            width: 320
            maximumLength: 6
            horizontalAlignment: TextInput.AlignHCenter
            inputMethodHints: Qt.ImhDigitsOnly
            placeholderText: "增加的次数"
            isRetyped: true
            enterButton: done
        }
        Label { x: 580; y: 228; height: 72; text: "次" }
        Button { id: done; objectName: "ConfrimBt"; x: 280; y: 388; width: 240; height: 72; text: "确认" }
    }
}
