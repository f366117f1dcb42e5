import QtQuick
import Kit

View {
    Popup {
        objectName: "Bg"
        title: "没有找到该用户"

        Label {
            y: 96
            width: parent.width
            height: 268
            horizontalAlignment: Text.AlignHCenter
            lineHeight: 1.3
            text: "没有姓名和手机号都相符的用户。\n请核对后再检索，或填写资料后直接添加。"
        }
        Button { objectName: "ConfirmBt"; x: 280; y: 388; width: 240; height: 72; text: "确认" }
    }
}
