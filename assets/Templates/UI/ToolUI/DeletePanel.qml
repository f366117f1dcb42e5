import QtQuick
import Kit

View {
    Popup {
        objectName: "Bg"
        height: 440
        title: "删除仪器"

        Label { x: 80; y: 128; width: 640; height: 144; font.pixelSize: 28; horizontalAlignment: Text.AlignHCenter; text: "请在仪器列表中删除已断开的仪器" }
        Button { objectName: "ConfirmBt"; x: 280; y: 328; width: 240; height: 72; text: "确认" }
    }
}
