import QtQuick
import Kit

// What is to be said about this software and what it is made with.
TitledPage {
    title: "版权声明"

    Card {
        x: (parent.width - width) / 2
        y: 136
        width: 1280
        height: parts.height + 112

        Column {
            id: parts
            x: 64
            y: 56
            width: parent.width - 128
            spacing: 12

            component Heading: Label { height: 76; verticalAlignment: Text.AlignBottom; font.pixelSize: 28; font.bold: true }
            component Body: Paragraph { width: parts.width; color: Theme.muted }

            Label { text: "双眼视功能检查与训练 · 操作端"; font.pixelSize: Theme.title; font.bold: true }
            Heading { text: "版权" }
            Body { text: "本软件及其界面、图片和文字受著作权法保护。未经权利人许可，不得复制、修改或传播。" }
            Heading { text: "使用须知" }
            Body { text: "本软件供专业人员使用。检查结果和训练方案仅供参考，不能代替医生的诊断。\n患者资料属于个人信息，请妥善保管，离开时请退出登录。" }
            Heading { text: "开源组件" }
            Body { text: "本软件使用了 Qt、SQLite、SQLiteCpp、OpenSSL、libssh、nlohmann/json、ZXing-C++、Chart.js 和 Noto Sans CJK 字体。它们的版权归各自的作者所有，并适用各自的许可协议。" }
        }
    }
}
