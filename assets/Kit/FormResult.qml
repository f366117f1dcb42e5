import QtQuick

// Says on the last FormPage of a few that all is done.
Item {
    property alias title: caption.text
    property alias text: line.text

    width: 672
    height: 264

    Rectangle {
        x: (parent.width - width) / 2
        y: 8
        width: 120
        height: 120
        radius: 60
        color: Theme.good

        Icon { anchors.centerIn: parent; width: 72; height: 72; name: "check"; color: "white" }
    }
    Label { id: caption; y: 152; width: parent.width; height: 56; font.pixelSize: Theme.title; font.bold: true; horizontalAlignment: Text.AlignHCenter }
    Label { id: line; y: 212; width: parent.width; height: 44; color: Theme.quiet; horizontalAlignment: Text.AlignHCenter }
}
