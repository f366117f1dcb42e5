import QtQuick
import Kit

// A device that a radio scan has found.
Button {
    width: 1776
    height: 112
    kind: "link"
    scale: 1

    contentItem: TableRow {
        Picture { objectName: "SignalImg"; y: 32; width: 48; height: 48 }
        Label { objectName: "NameTx"; x: 84; width: 640; height: parent.height; font.pixelSize: 28; elide: Text.ElideRight }
        Label { objectName: "MacTx"; x: 760; height: parent.height; color: Theme.quiet }
        Label { objectName: "StateTx"; x: 1572; height: parent.height }
        Icon { objectName: "LoadingImg"; x: 1720; y: 40; visible: false; name: "reset"; color: Theme.blue }
    }
}
