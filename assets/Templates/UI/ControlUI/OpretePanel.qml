import QtQuick
import Kit

View {
    Popup {
        objectName: "OpreteImg"
        height: 360
        title: "操作"
        closeName: ""

        Label { y: 104; width: parent.width; height: 112; horizontalAlignment: Text.AlignHCenter; text: "请在仪器上继续操作" }
        Button { objectName: "CloseBt"; x: 144; y: 248; width: 240; height: 72; kind: "outlined"; text: "取消" }
        Button { objectName: "ConfrimBt"; x: 416; y: 248; width: 240; height: 72; text: "确认" }
    }
}
