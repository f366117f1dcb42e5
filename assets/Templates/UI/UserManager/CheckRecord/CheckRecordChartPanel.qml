import QtQuick
import Kit

// A patient's results over time, a tab for each chart. The pager stands at (0, 24).
View {
    color: Theme.page

    TitleBar {
        title: "趋势图"

        Label { objectName: "PlayerText"; x: parent.rest; width: 900; height: parent.height; elide: Text.ElideRight }
    }
    Card {
        id: card
        objectName: "WhiteBgImg"
        x: Theme.pageMargin
        y: 128
        width: 1840
        height: 920

        Row {
            objectName: "toggleGroup"
            x: card.width - width
            y: 16 - card.y
            spacing: 12

            Choice { objectName: "AdjustToggle"; width: 200; text: "调节检查"; checked: true }
            Choice { objectName: "RongheToggle"; width: 200; text: "融合检查" }
            Choice { objectName: "3DEyeToggle"; width: 200; text: "立体视检查" }
        }

        component Chart: TrendGroup { x: Theme.innerMargin; y: 12; height: 792; alone: true }
        Chart { objectName: "AdjustPanl"; kind: "facility" }
        Chart { objectName: "RonghePanl"; kind: "fusion" }
        // Whatever is coarser than 1200 stands at that mark.
        Chart { objectName: "3DEyePanl"; kind: "stereo"; marks: ["", "≥1200", ...about.marksAlone.split(" ").slice(2)] }

        Row {
            x: card.width - Theme.innerMargin - width
            y: 28
            spacing: 16

            component Caption: FieldCaption { height: Theme.touch; visible: eye.visible }
            Caption { text: "眼别" }
            Dropdown { id: eye; objectName: "YanBieDropdown"; width: 168; height: Theme.touch }
            Caption { leftPadding: 16; text: "视标大小" }
            Dropdown { objectName: "ShiBiaoDropdown"; width: 168; height: Theme.touch }
        }
        FieldCaption { x: Theme.innerMargin; y: 836; height: 64; visible: !noFind.visible; text: "最近的结果在最左边" }
        Label { id: noFind; objectName: "NoFind"; anchors.centerIn: parent; visible: false; color: Theme.quiet; text: "还没有这项检查的结果" }
        Row {
            x: card.width - Theme.innerMargin - width
            y: 836
            spacing: 16

            IconButton { objectName: "PrintBt"; width: 220; kind: "outlined"; sign: "print"; text: "打印报告" }
            IconButton { objectName: "SaveBt"; width: 220; sign: "save"; text: "保存图片" }
        }
    }
}
