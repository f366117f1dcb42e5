import QtQuick

// A dialog that sets something on a paused device. While it waits for the device, it can still be left.
View {
    id: view
    default property alias content: form.data
    property string title
    property string waitsFor

    data: [
        Popup {
            width: 972
            height: 560
            title: view.title
            isForm: true
            closeName: "CloseButton"

            Item { id: form; x: 48; y: 120; visible: !overlay.visible }
            Label { objectName: "BgDark"; x: 48; y: 452; height: 72; color: Theme.quiet; font.pixelSize: 24; text: "设置期间，当前项目暂停" }
            Item {
                id: overlay
                objectName: "DarkBg"
                y: 200
                width: parent.width
                visible: false

                component Ball: Rectangle { width: 30; height: width; radius: width / 2; color: Theme.blue }
                Ball { objectName: "BallLeft"; x: 411 }
                Ball { objectName: "BallCenter"; x: 471 }
                Ball { objectName: "BallRight"; x: 531 }
                Label { objectName: "TipText"; y: 72; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: 28; text: view.waitsFor }
            }
            Button { objectName: "CancleButton"; x: 504; y: 452; width: 200; height: 72; kind: "outlined"; font.pixelSize: 28; text: "取消" }
            Button { objectName: "SureButton"; x: 724; y: 452; width: 200; height: 72; font.pixelSize: 28; text: "确定" }
        }
    ]
}
