import QtQuick
import Kit

// A new name for a device, or for this tablet.
View {
    Popup {
        id: frame
        objectName: "Bg"
        height: 440
        title: "重命名"

        Label { objectName: "PresentTx"; x: 80; y: 104; width: 640; height: 48; color: Theme.quiet; elide: Text.ElideRight; horizontalAlignment: Text.AlignHCenter }
        Button { id: done; objectName: "ConfirmBt"; x: 280; y: 328; width: 240; height: 72; text: "确认" }
    }
    Field { objectName: "NameInput"; x: frame.x + 80; y: frame.y + 184; width: 640; font.pixelSize: 28; placeholderText: "新的名字"; enterButton: done }
}
