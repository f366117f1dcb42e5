import QtQuick
import Kit

View {
    Popup {
        objectName: "BgUpFrame"
        height: 560
        title: "网络连接异常"
        closeName: ""

        Column {
            x: 72
            y: 116
            width: parent.width - 144
            spacing: 20

            Label {
                text: "请按以下步骤检查："
                color: Theme.quiet
            }
            Repeater {
                model: ["平板的 WLAN 已打开，并已连接诊所的网络",
                        "路由器电源和网线正常，其他设备可以上网",
                        "靠近路由器，或重新连接 WLAN 后再试",
                        "仍无法恢复时，请联系网络管理员"]

                Row {
                    required property string modelData
                    required property int index
                    spacing: 20

                    Rectangle {
                        width: 40
                        height: 40
                        radius: 20
                        color: Theme.softBlue

                        Label {
                            anchors.centerIn: parent
                            text: index + 1
                            color: Theme.blue
                            font.pixelSize: Theme.label
                        }
                    }
                    Label {
                        height: 40
                        text: modelData
                    }
                }
            }
        }
        Button {
            objectName: "SureButton"
            x: (parent.width - width) / 2
            y: parent.height - 112
            width: 240
            height: 72
            text: "我知道了"
        }
    }
}
