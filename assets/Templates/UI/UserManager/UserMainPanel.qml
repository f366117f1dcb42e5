import QtQuick
import Kit

TabPage {
    Card {
        objectName: "WhiteBgImg"
        anchors.fill: parent

        Item {
            objectName: "FindGo"

            Field {
                objectName: "Input"
                x: Theme.innerMargin
                y: 28
                width: 520
                height: 64
                placeholderText: "姓名或手机号"
                isRetyped: true
                enterButton: find

                Button { id: find; objectName: "FindBt"; x: 540; kind: "soft"; text: "查找" }
            }
        }
        Button { objectName: "RefreshBtn"; x: 712; y: 28; kind: "outlined"; text: "刷新" }
        Button { objectName: "UserAddBt"; x: 1624; y: 28; width: 184; text: "＋ 新增用户" }

        TableRow {
            x: Theme.innerMargin
            y: 106
            width: 1776
            heading: true

            ColumnHeading { text: "姓名" }
            ColumnHeading { x: 188; text: "手机号" }
            ColumnHeading { x: 438; text: "已完成/剩余" }
            ColumnHeading { x: 658; text: "方案与资料" }
            ColumnHeading { x: 1198; text: "检查" }
            ColumnHeading { x: 1408; text: "训练" }
        }
        Column {
            objectName: "ToolContent"
            x: Theme.innerMargin
            y: 162
            width: 1776
            height: 559  // without the line below the last row
            clip: true
        }
        Label {
            objectName: "NoFind"
            anchors.centerIn: parent
            visible: false
            color: Theme.quiet
            text: "没有找到用户"
        }
        Prototype {
            objectName: "ContentCeil"

            TableRow {
                objectName: "Row"
                width: 1776

                component Cell: Label { height: parent.height; elide: Text.ElideRight }
                component Small: Button { y: 28; width: 116; height: 56; kind: "outlined"; font.pixelSize: 24 }
                component Start: Button { y: 26; width: 180; height: 60 }

                Cell {
                    objectName: "nameTx"
                    y: 8
                    width: 172
                    height: parent.height - 16
                    font.pixelSize: 28
                    wrapMode: Text.Wrap
                    fontSizeMode: Text.Fit
                    minimumPixelSize: 18
                }
                Cell { objectName: "PhoneTx"; x: 188; width: 230 }
                Cell { objectName: "TrainCount"; x: 438; width: 200 }
                Small { objectName: "ChangeBt"; x: 658; text: "方案" }
                Small { objectName: "MessageChangeBt"; x: 786; text: "资料" }
                Small { objectName: "TrainViewBt"; x: 914; text: "记录" }
                Small { objectName: "RechargeRMBBt"; x: 1042; text: "充值" }
                Small { objectName: "ViewBt"; visible: false }  // there is no screen for it
                Start { objectName: "CheckBtn"; x: 1198; kind: "soft"; text: "开始检查" }
                Start { objectName: "StartTrainBt"; x: 1408 }
            }
        }
    }
}
