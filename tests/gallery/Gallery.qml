import QtQuick
import Kit

// Every part of the view kit on one page, and a button for each overlay.
View {
    modal: false

    Rectangle {
        width: parent.width
        height: 96
        color: Theme.card

        Label {
            x: 48
            height: parent.height
            text: "部件"
            font.pixelSize: Theme.title
            font.bold: true
        }
    }
    Card {
        objectName: "Parts"
        x: Theme.pageMargin
        y: 128
        width: 900
        height: 912

        Label {
            x: 32
            y: 24
            text: "控件"
            font.pixelSize: Theme.title
            font.bold: true
        }
        Button { objectName: "Primary"; x: 32; y: 100; width: 200; text: "开始训练" }
        Button { objectName: "Soft"; x: 252; y: 100; width: 200; kind: "soft"; text: "开始检查" }
        Button { objectName: "Outlined"; x: 472; y: 100; width: 200; kind: "outlined"; text: "刷新" }
        Button { objectName: "Dimmed"; x: 692; y: 100; width: 176; enabled: false; text: "训练中" }
        Field { objectName: "Name"; x: 32; y: 190; width: 640; placeholderText: "姓名或手机号" }
        Label { objectName: "Said"; x: 32; y: 280; width: 836; height: 50; color: Theme.quiet; text: "…" }
        Toggle { objectName: "Remember"; x: 32; y: 350; text: "记住密码" }
        Toggle { objectName: "Left"; x: 252; y: 350; group: "eye"; text: "左眼"; checked: true }
        Toggle { objectName: "Right"; x: 402; y: 350; group: "eye"; text: "右眼" }
        Slider { objectName: "Volume"; x: 32; y: 430; width: 640; value: 0.4 }
        Dropdown { objectName: "Minutes"; x: 32; y: 510; width: 320; model: ["5分钟", "10分钟", "15分钟", "20分钟"] }
        Chip { x: 400; y: 522; text: "已连接" }
        Chip { x: 520; y: 522; text: "训练中"; tone: Theme.good }
        Chip { x: 640; y: 522; text: "等待中"; tone: Theme.attention }
        Chip { x: 760; y: 522; text: "已断开"; tone: Theme.bad }
        TableRow {
            x: 32; y: 610; width: 836; heading: true
            Label { height: 56; text: "姓名"; color: Theme.quiet; font.pixelSize: Theme.label }
            Label { x: 300; height: 56; text: "手机号"; color: Theme.quiet; font.pixelSize: Theme.label }
        }
        TableRow {
            x: 32; y: 666; width: 836
            Label { height: 112; text: "李明轩" }
            Label { x: 300; height: 112; text: "138****2045" }
            Button { x: 640; y: 24; width: 196; text: "继续训练" }
        }
    }
    Card {
        objectName: "Overlays"
        x: 980
        y: 128
        width: 900
        height: 912

        Grid {
            objectName: "Buttons"
            x: 32
            y: 32
            columns: 4
            spacing: 20

            component Opener: Button { width: 194; kind: "soft" }

            Opener { objectName: "OneButton"; text: "一个按钮" }
            Opener { objectName: "TwoButtons"; text: "两个按钮" }
            Opener { objectName: "Loading"; text: "等待" }
            Opener { objectName: "HideStrip"; text: "网络恢复" }
            Opener { objectName: "Yellow"; text: "黄色提示" }
            Opener { objectName: "Orange"; text: "橙色提示" }
            Opener { objectName: "Red"; text: "红色提示" }
        }
        ScrollList {
            objectName: "Rows"
            x: 32
            y: 220
            width: 400
            height: 440
            spacing: 12

            Prototype {
                objectName: "Row"

                Rectangle {
                    width: 400
                    height: 80
                    radius: Theme.controlRadius
                    color: Theme.card
                    border.width: 2
                    border.color: Theme.line

                    Label {
                        objectName: "Text"
                        x: 24
                        height: 80
                    }
                    Button {
                        objectName: "Choose"
                        x: 256
                        y: 8
                        kind: "soft"
                        text: "选择"
                    }
                }
            }
        }
        Curve {
            objectName: "Curve"
            x: 464
            y: 220
            width: 404
            height: 440
            color: Theme.blue
        }
    }
}
