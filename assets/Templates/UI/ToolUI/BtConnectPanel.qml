import QtQuick
import Kit

// The devices that a radio scan has found.
TitledPage {
    title: "通过蓝牙添加仪器"

    Card {
        objectName: "WhiteBgImg"
        x: Theme.pageMargin
        y: 128
        width: 1840
        height: 920

        Item {
            objectName: "FindGo"
            x: Theme.innerMargin
            y: 28

            Field {
                objectName: "Input"
                width: 640
                rightPadding: 144
                placeholderText: "仪器蓝牙名称"
                enterButton: find

                Button { id: find; objectName: "FindBt"; x: 512; y: 8; height: 56; dimmed: true; text: "搜索" }
            }
        }
        IconButton { objectName: "UpdateBt"; x: 1388; y: 32; width: 164; dimmed: true; sign: "reset"; text: "刷新" }
        Button { objectName: "IPBt"; x: 1568; y: 32; width: 240; kind: "outlined"; text: "改用IP地址" }
        ScrollList { id: found; objectName: "ScrollView"; x: Theme.innerMargin; y: 124; width: 1776; height: 772 }
        Label { anchors.centerIn: parent; visible: !found.contentHeight; color: Theme.quiet; text: "没有找到仪器" }
    }
}
