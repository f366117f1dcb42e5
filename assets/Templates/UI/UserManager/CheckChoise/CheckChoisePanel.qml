import QtQuick
import Kit
import Platform

// Which checks an examination runs, and in which order.
View {
    color: Theme.page

    TitleBar { id: bar; title: "选择检查项" }
    Label { objectName: "NameText"; x: bar.rest; height: bar.height }

    component Heading: Label { x: 124; height: 56; font.pixelSize: 28; font.bold: true }
    component Small: Button { implicitHeight: 56; kind: "outlined"; font.pixelSize: 24 }

    Heading { y: 112; text: "检查模板" }
    Row {
        x: 1796 - width
        y: 112
        spacing: 16

        Small { objectName: "SaveBtn"; text: "存为模板" }
        Small { objectName: "AddBtn"; text: "新建模板" }
        Small { objectName: "DeleteBtn"; text: "删除模板" }
    }
    Item {
        objectName: "SelectModel"
        x: 124
        y: 176
        width: 1672
        height: 64

        Label { objectName: "NoModel"; height: parent.height; color: Theme.quiet; font.pixelSize: 24; text: "还没有模板。勾选检查项后，可将它们存为模板" }
        Item {
            objectName: "Scroll View"
            anchors.fill: parent
            Item { objectName: "Viewport"; anchors.fill: parent; DragArea { objectName: "Content"; anchors.fill: parent } }
        }
    }

    Heading { y: 268; text: "检查项" }
    Label { x: 232; y: 268; height: 56; color: Theme.quiet; font.pixelSize: 24; text: "按排列顺序进行，拖动可调整顺序" }
    Row {
        x: 1796 - width
        y: 268
        spacing: 16

        Small { objectName: "SelectAll"; text: "全选" }
        Small { objectName: "CancelAll"; text: "全不选" }
    }
    // The first card's middle stands at 165, 120 in it.
    Item {
        objectName: "Scroll View"
        x: 90
        y: 311
        width: 1740
        height: 640

        Item { objectName: "Viewport"; anchors.fill: parent; DragArea { objectName: "Content"; anchors.fill: parent } }
    }

    ActionBar {
        Toggle { objectName: "IsWatchToggle"; x: 124; y: 28; text: "检查前先播放演示" }
        Label { id: loading; objectName: "Loading"; x: 1436 - width; height: parent.height; color: Theme.quiet; text: "正在读取检查参数…" }
        Label { objectName: "Chosen"; x: 1436 - width; height: parent.height; visible: !loading.visible }
        Button { objectName: "ConfirmBt"; x: 1796 - width; y: 20; width: 328; height: 72; font.pixelSize: 28; text: "开始检查" }
    }
    // While a template is being fetched, another one can be chosen.
    Saving { objectName: "Fetching"; y: 268; width: parent.width; height: parent.height - y; text: "正在读取模板，请稍候" }
    Saving { y: 96; width: parent.width; height: parent.height - y }
    View {
        objectName: "AddModelView"
        visible: false

        Popup {
            id: frame
            objectName: "bg"
            y: 240
            height: 368
            title: "存为模板"
            isForm: true
            closeName: ""

            Field { objectName: "Input"; x: 48; y: 120; width: 704; maximumLength: 20; placeholderText: "模板名称"; enterButton: save }
        }
        Button { objectName: "CloseBtn"; x: frame.x + 336; y: frame.y + 256; width: 196; height: 72; kind: "outlined"; text: "取消" }
        Button { id: save; objectName: "SureBtn"; x: frame.x + 556; y: frame.y + 256; width: 196; height: 72; text: "保存" }
    }
}
