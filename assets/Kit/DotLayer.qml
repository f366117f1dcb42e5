import QtQuick

// One eye's half of a random-dot picture. Its dots can be moved sideways, and come in again at the other edge.
Item {
    id: layer

    property string subTex: ""    // the coloured dots
    property string arrowTex: ""  // the black figure below them
    property real offset: 0       // in widths, leftwards
    property bool asynchronous: false
    readonly property real shift: (offset - Math.floor(offset)) * width

    x: (parent.width - width) / 2
    y: (parent.height - height) / 2
    width: 600
    height: width
    clip: shift !== 0

    component Sheet: Picture { width: parent.width; height: parent.height; asynchronous: parent.asynchronous }
    Sheet { picture: layer.arrowTex; opacity: 0.3 }
    Sheet { picture: layer.subTex; x: -layer.shift }
    Sheet { picture: layer.subTex; x: layer.width - layer.shift; visible: layer.shift !== 0 }
}
