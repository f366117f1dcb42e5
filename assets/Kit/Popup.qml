import QtQuick

// A dialog with a title and a button to close it, over a dimmed screen.
DialogFrame {
    id: frame

    property alias title: caption.text
    property alias titleName: caption.objectName
    property alias closeName: close.objectName

    Scrim { parent: frame.parent; z: -1 }
    Label { id: caption; width: parent.width; height: 104; font.pixelSize: 32; font.bold: true; horizontalAlignment: Text.AlignHCenter }
    IconButton { id: close; objectName: "CloseBt"; x: parent.width - 84; y: 20; width: 64; kind: "link"; color: Theme.quiet; sign: "close" }
}
