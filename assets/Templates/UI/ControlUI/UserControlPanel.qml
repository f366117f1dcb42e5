import QtQuick
import Kit

TabPage {
    Flickable {
        id: list
        anchors.fill: parent
        clip: true
        contentHeight: cards.height
        interactive: contentHeight > height
        boundsBehavior: Flickable.StopAtBounds

        // The more devices there are, the smaller their cards.
        Flow {
            id: cards

            property int count: 0
            readonly property size cell: count > 6 ? Qt.size(439, 336) : Qt.size(594, count > 3 ? 390 : 560)

            objectName: "Content"
            width: parent.width
            spacing: 28
        }
    }
    Rectangle {
        x: parent.width + 16
        y: list.visibleArea.yPosition * parent.height
        width: 8
        height: list.visibleArea.heightRatio * parent.height
        radius: 4
        visible: list.interactive
        color: Theme.edge
    }
    Card {
        id: nobody

        property int closedPort: 0  // the port for devices, when the tablet can't open it

        objectName: "NoFindTx"
        anchors.fill: parent

        Column {
            anchors.centerIn: parent
            spacing: 16

            Picture {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 96
                height: 96
                picture: "UI/Sprites/yiqi_moren"
            }
            Label { anchors.horizontalCenter: parent.horizontalCenter; font.pixelSize: 32; font.bold: true; text: "没有连接的设备" }
            Label {
                anchors.horizontalCenter: parent.horizontalCenter
                objectName: "HintTx"
                color: nobody.closedPort ? Theme.bad : Theme.quiet
                text: nobody.closedPort ? `端口 ${nobody.closedPort} 无法使用，仪器连接不上本机。请关闭占用该端口的程序，再重新启动本程序`
                                        : "请打开仪器，并让它连接本机所在的网络，它会自动出现在这里"
            }
        }
    }
}
