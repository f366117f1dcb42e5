import QtQuick
import Kit

// A patient's training plan.
View {
    color: Theme.page

    TitleBar { id: bar; title: "训练方案" }
    Label { objectName: "PlayerText"; x: bar.rest; height: bar.height }

    Card {
        objectName: "content"
        x: Theme.pageMargin
        y: 128
        width: 1840
        height: 912

        Item {
            objectName: "LockPlan"

            Choice { objectName: "UnLockToggle"; x: 32; y: 28; width: 168; group: "lock"; sign: "unlock"; text: "未锁定" }
            Choice { id: lock; objectName: "LockToggle"; x: 216; y: 28; width: 168; group: "lock"; sign: "lock"; text: "已锁定" }
        }
        Label {
            objectName: "LockHint"
            property bool isTraining
            x: 412
            y: 28
            height: 64
            color: isTraining ? Theme.text : Theme.quiet
            font.pixelSize: 24
            text: isTraining ? "本次训练已经开始，增删、顺序和时长从下次训练起生效"
                  : lock.checked ? "方案已锁定，检查和训练结果不会改动它" : "未锁定：训练会调整方案，检查后可能按结果重新制定，不保留原项目"
        }
        Label { objectName: "Sum"; x: 1560 - width; y: 28; height: 64; color: Theme.quiet }
        Button { objectName: "AddBtn"; x: 1592; y: 28; width: 216; text: "＋ 添加项目" }

        TableRow {
            x: Theme.innerMargin
            y: 112
            width: 1776
            heading: true

            ColumnHeading { x: 52; text: "顺序" }
            ColumnHeading { x: 124; text: "训练项目" }
            ColumnHeading { x: 492; text: "时长" }
            ColumnHeading { x: 632; text: "方式" }
            ColumnHeading { x: 900; text: "参数" }
            ColumnHeading { x: 1124; text: "视标大小" }
        }
        ScrollList {
            objectName: "Scroll View"
            x: 16
            y: 168
            width: 1808
            height: 728

            Item { objectName: "grid"; width: 1808 }
        }
        Column {
            objectName: "iconNone"
            anchors.centerIn: parent
            visible: false

            Label { color: Theme.quiet; text: "方案里还没有训练项目" }
        }
        Prototype {
            objectName: "ContentCeil"

            Item {
                id: row
                property point anchor: Qt.point(0.5, 1)
                property point pivot: Qt.point(0.5, 1)

                width: 1808
                height: 70

                component Cell: Label {
                    height: 70
                    font.pixelSize: 24
                    wrapMode: Text.Wrap
                    fontSizeMode: Text.Fit
                    minimumPixelSize: 16
                }
                Rectangle { objectName: "bg"; width: 1808; height: 70; radius: Theme.controlRadius; visible: false; color: Theme.softBlue }
                Item { objectName: "Grip"; width: 128; height: 70 }
                Item {
                    x: 16
                    width: 1776

                    Icon { y: 19; name: "grip"; color: Theme.dimmedText }
                    Cell { x: 52; text: Math.round(row.y / 70) + 1; color: Theme.quiet }
                    Cell { objectName: "TrainNameTx"; x: 124; width: 352; font.pixelSize: 26 }
                    Cell { objectName: "TrainTimeTx"; x: 492; width: 124 }
                    Cell { objectName: "EyeTx"; x: 632; width: 252 }
                    Cell { objectName: "ParamTx"; x: 900; width: 208; lineHeight: text.includes("\n") ? 0.84 : 1 }
                    Cell { objectName: "SizeTx"; x: 1124; width: 256 }
                    Item {
                        objectName: "opt"
                        visible: false

                        IconButton { objectName: "up"; x: 1424; y: 7; height: 56; kind: "outlined"; sign: "up" }
                        IconButton { objectName: "down"; x: 1492; y: 7; height: 56; kind: "outlined"; sign: "down" }
                    }
                    Button { objectName: "InfoBtn"; x: 1588; y: 7; width: 108; height: 56; kind: "outlined"; font.pixelSize: 24; text: "修改" }
                    IconButton { objectName: "DelBtn"; x: 1712; y: 7; width: 64; height: 56; kind: "outlined"; sign: "delete" }
                    Rectangle { y: 70 - height; width: parent.width; height: Theme.hairline; color: Theme.line }
                }
            }
        }
    }
}
