import QtQuick

// A dialog with a title and a button to close it, over a dimmed screen.
DialogFrame {
    id: frame

    property alias title: caption.text
    property alias titleName: caption.objectName
    property string closeName: "CloseBt"  // empty: it has no such button
    property bool isForm: false           // its title stands on the left, as its fields do

    Scrim { parent: frame.parent; z: -1 }
    Label {
        id: caption
        x: frame.isForm ? 48 : 96
        width: parent.width - x - 96  // the button to close it stands on the right
        height: 104
        horizontalAlignment: frame.isForm ? Text.AlignLeft : Text.AlignHCenter
        wrapMode: Text.Wrap
        font.pixelSize: 32
        font.bold: true
    }
    IconButton {
        objectName: frame.closeName
        x: parent.width - 84
        y: 20
        width: 64
        visible: frame.closeName
        kind: "link"
        color: Theme.quiet
        sign: "close"
    }
}
