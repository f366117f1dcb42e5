import QtQuick
import Kit

FormPage {
    title: "通过IP地址添加仪器"
    formName: "WhiteBgImg"

    FormField { objectName: "IpInput"; name: "Input"; title: "仪器的IP地址"; hint: "192.168.43.2" }
    FormButton { name: "ConnectBt"; text: "连接"; dimmed: true }
    Button { objectName: "BtBt"; width: parent.width; kind: "link"; text: "改用蓝牙搜索" }
}
