import QtQuick
import Kit

// The MAC of the thermal printer, pair by pair.
View {
    Popup {
        width: 960
        title: "连接热敏打印机"
        closeName: "BackBt"

        Label {
            y: 128
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            text: "请输入打印机的 MAC 地址，连接后即开始打印"
        }
        Repeater {
            model: 6

            Field {
                required property int index
                objectName: (index + 1) + "_InputField"
                x: 64 + 144 * index
                y: 220
                width: 112
                height: 88
                leftPadding: 0
                rightPadding: 0
                maximumLength: 2
                isRetyped: true
                enterButton: connect
                horizontalAlignment: TextInput.AlignHCenter
                font.pixelSize: Theme.title
                inputMethodHints: Qt.ImhLatinOnly | Qt.ImhPreferUppercase | Qt.ImhNoPredictiveText

                Label { x: -32; width: 32; height: 84; visible: parent.index > 0; horizontalAlignment: Text.AlignHCenter; color: Theme.quiet; text: ":" }
            }
        }
        Button { id: connect; objectName: "ConnectButton"; x: 340; y: 388; width: 280; height: 72; text: "连接并打印" }
    }
}
