import QtQuick
import Kit

// The launcher: its card stands where that of the login will.
View {
    Backdrop {}
    Card {
        x: 1080
        y: 200
        width: 640
        height: 680

        Label { x: 64; y: 60; text: "内容更新"; font.pixelSize: 42; font.bold: true }
        Label {
            x: 64
            y: 144
            width: 512
            visible: !notes.visible
            wrapMode: Text.Wrap
            color: Theme.quiet
            font.pixelSize: 24
            text: touch.visible ? "轻触屏幕，重新检查并下载图片和声音。" : "图片和声音更新完毕后，即可登录。"
        }
        Rectangle {
            id: notes
            objectName: "UpdateImage"
            x: 64
            y: 144
            width: 512
            height: 300
            visible: false
            radius: Theme.controlRadius
            color: Theme.page

            ScrollText { id: text; textName: "UpdateText"; anchors.fill: parent; anchors.margins: 24; font.pixelSize: 24 }
            Label { anchors.centerIn: parent; visible: !text.text; color: Theme.quiet; font.pixelSize: 24; text: "没有更新说明" }
        }
        Label { objectName: "progressText"; x: 64; y: 468; width: 512; height: 48; font.pixelSize: 24; fontSizeMode: Text.HorizontalFit; minimumPixelSize: 18 }
        Progress { objectName: "progressBar"; x: 64; y: 528; width: 512 }
    }
    Button { id: touch; objectName: "TouchToStart"; anchors.fill: parent; visible: false; kind: "link" }

    component Link: Button { y: 780; kind: "link"; implicitWidth: contentItem.implicitWidth + 16; font.pixelSize: 24 }
    Link { objectName: "buttonAbout"; x: 1136; visible: !loading.visible; text: "关于" }
    Link { objectName: "buttonClear"; x: 1664 - width; visible: !loading.visible; text: "清除数据" }
    Label { id: loading; objectName: "LoadDataObj"; x: 1400 - width / 2; y: 780; height: 64; visible: false; color: Theme.quiet; font.pixelSize: 24; text: "正在准备…" }
}
