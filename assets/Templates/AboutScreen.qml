import QtQuick
import Kit

// What the application is, and what its launcher does.
View {
    Popup {
        title: "关于"
        width: 880
        height: 360

        Label { x: 56; y: 120; font.pixelSize: 32; font.bold: true; text: "双眼视功能检查与训练 · 操作端" }
        Paragraph {
            x: 56
            y: 196
            width: parent.width - 112
            text: "每次启动时，从内容服务器更新检查和训练所用的图片和声音。\n“清除数据”只删除这些下载的内容，不影响患者、方案和记录。"
        }
    }
}
