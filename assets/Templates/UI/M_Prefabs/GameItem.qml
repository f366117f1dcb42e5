import QtQuick
import Kit

// What can be changed and done while a device runs. The section of the running game, if it has one, stands in it.
View {
    id: view
    property real section: 0  // its height

    Popup {
        id: frame
        objectName: "GameItemGo"
        readonly property real tools: 104 + (view.section ? view.section + 40 : 8)
        width: 1280
        height: tools + 220
        title: "设置与退出"
        isForm: true
        closeName: ""

        Item {
            objectName: "Content"
            x: 48
            y: 104
            width: 1184
            height: view.section

            Row {
                y: frame.tools - parent.y
                spacing: 20

                component Tool: IconButton { width: 281; height: 64; kind: "plain"; font.pixelSize: 24 }
                Tool { objectName: "describeBt"; sign: "help"; text: "操作说明" }
                Tool { objectName: "settingBt"; sign: "eyes"; text: "瞳距与支撑架" }
                Tool { objectName: "soundBt"; sign: "sound"; text: "声音" }
                Tool { objectName: "restartBt"; sign: "reset"; text: "重置镜片与瞳距" }
            }
        }
        Rectangle { x: 48; y: frame.tools + 89; width: 1184; height: Theme.hairline; color: Theme.line }
        IconButton { objectName: "backFullScreenBt"; x: 48; y: frame.tools + 112; height: 72; kind: "outlined"; sign: "leave"; text: "返回控制界面" }
        Button {
            objectName: "ConfirmBt"
            x: 1232 - width
            y: frame.tools + 112
            width: 328
            height: 72
            font.pixelSize: 28
            text: view.section ? "确认修改" : "关闭"
        }
    }
    IconButton { objectName: "hideBt"; x: 1520; y: frame.y + 20; kind: "link"; sign: "close"; color: Theme.quiet }
}
