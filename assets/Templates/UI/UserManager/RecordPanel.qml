import QtQuick
import Kit

// The frame around a patient's records: each tab lays a screen of its own over the page.
View {
    color: Theme.page

    TitleBar {
        title: "记录"

        Label { objectName: "PlayerText"; x: parent.rest; width: 900; height: parent.height; elide: Text.ElideRight }
    }
    Row {
        objectName: "toggleGroup"
        x: 1880 - width
        y: 16
        spacing: 12

        Choice { objectName: "toggle0"; width: 200; text: "训练记录"; checked: true }
        Choice { objectName: "toggle1"; width: 200; text: "检查记录" }
        Choice { objectName: "toggle2"; width: 200; text: "充值记录" }
    }
}
