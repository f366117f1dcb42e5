import QtQuick
import Kit

// Finds the patient for a device.
View {
    Popup {
        id: popup
        property bool searches: false  // and nothing is found yet

        objectName: "BindImg"
        y: 160
        width: 1040
        height: 720
        title: "绑定用户"
        isForm: true
        closeName: ""

        Field {
            objectName: "Bindnput"
            x: 48
            y: 104
            width: 764
            height: 64
            placeholderText: "姓名或手机号"
            isRetyped: true
            enterButton: find

            Button { id: find; objectName: "FindBt"; x: 784; width: 160; kind: "soft"; text: "查找" }
        }
        TableRow {
            id: head
            objectName: "HeadImg"
            x: 48
            y: 184
            width: 944
            heading: true

            ColumnHeading { x: 80; text: "姓名" }
            ColumnHeading { x: 520; text: "手机号" }
        }
        Column { objectName: "UserContent"; x: 48; y: 240; width: 944 }

        component Note: Label { y: 240; width: 1040; height: 200; color: Theme.quiet; horizontalAlignment: Text.AlignHCenter }
        Note { id: nobody; objectName: "NoFindTx"; visible: false; text: "没有找到用户" }
        Note {
            visible: !head.visible && !nobody.visible
            text: popup.searches ? "正在查找…" : "请输入姓名或手机号，查找要绑定的用户"
        }

        Label {
            objectName: "PressAgain"
            x: 48
            y: 608
            height: 72
            color: Theme.attention
            font.pixelSize: 24
            text: "首次绑定需读取训练方案，请再按一次“绑定”"
        }
        Button { objectName: "CloseBt"; x: 576; y: 608; width: 196; height: 72; kind: "outlined"; text: "取消" }
        Button { objectName: "BindBt"; x: 796; y: 608; width: 196; height: 72; text: "绑定" }

        Prototype {
            objectName: "FoundRow"

            TableRow {
                objectName: "Row"
                width: 944
                height: 84

                Rectangle { anchors.fill: parent; visible: choice.checked; color: Theme.softBlue }
                Toggle { id: choice; objectName: "Tg"; x: 24; width: 920; height: parent.height; group: "found" }
                Label { objectName: "name"; x: 80; width: 420; height: parent.height; font.pixelSize: 28; elide: Text.ElideRight }
                Label { objectName: "telephone"; x: 520; width: 400; height: parent.height; elide: Text.ElideRight }
            }
        }
    }
}
