import QtQuick
import Kit

// Adds items to a patient's training plan, or changes one. A ticked section stands open.
View {
    color: Theme.page

    TitleBar { id: bar; titleName: "TitleTx" }
    Label { objectName: "PlayerText"; x: bar.rest; height: bar.height }

    Card {
        objectName: "WhiteBgImg"
        x: Theme.pageMargin
        y: 128
        width: 320
        height: 808

        Label { objectName: "kindName"; x: 32; y: 24; width: 256; visible: false; font.pixelSize: 28; font.bold: true; wrapMode: Text.Wrap }
        OptionList { objectName: "KindDropdown"; x: 16; y: 16; width: 288; height: 776 }
    }

    component Group: ScrollList { x: 392; y: 128; width: 1488; height: 808; spacing: 16; visible: false }
    Group { objectName: "TiaoJieView" }
    Group { objectName: "TongShiShiView" }
    Group { objectName: "RongheView" }
    Group { objectName: "LiTiView" }
    Group { objectName: "AfterimageView" }
    Group { objectName: "YanDongView" }
    Group { objectName: "ReadView" }
    Group { objectName: "ChangeRoot" }

    Prototype {
        objectName: "Section"

        Card {
            id: section
            property alias title: tick.text
            property alias hint: note.text

            width: 1488
            height: tick.checked ? 88 + form.height + 32 : 88

            Toggle {
                id: tick
                objectName: "Toggle"
                x: 32
                y: 16
                width: parent.width - 64
                visible: enabled
                font.pixelSize: 28
                font.bold: true
                onToggled: if (checked) Qt.callLater(() => section.parent.reveal(section))
            }
            SettingForm { id: form; x: 32; y: 88; visible: tick.checked }  // stays the second child: Tab leads to it after the tick
            Label { id: heading; x: 32; y: 16; height: 56; visible: !tick.enabled; text: tick.text; font: tick.font }
            Label { id: note; x: 56 + (tick.enabled ? tick.implicitWidth : heading.width); y: 16; height: 56; color: Theme.quiet; font.pixelSize: 24 }
        }
    }

    ActionBar {
        Label { objectName: "Hint"; x: 1520 - width; height: parent.height; color: Theme.quiet }
        Button { objectName: "ConfirmBt"; x: 1552; y: 20; width: 328; height: 72; font.pixelSize: 28 }
    }
    Saving { y: 96; width: parent.width; height: parent.height - y }
}
