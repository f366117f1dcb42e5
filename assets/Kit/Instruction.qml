import QtQuick

// What the operator is to ask or to do.
SideCard {
    property alias text: words.text
    property alias textName: words.objectName

    y: 324
    height: 196
    caption: "操作提示"

    Label {
        id: words
        x: 32
        y: 68
        width: 544
        height: parent.height - 88
        verticalAlignment: Text.AlignTop
        font.pixelSize: 28
        lineHeight: 1.1
        wrapMode: Text.Wrap
        fontSizeMode: Text.Fit
        minimumPixelSize: 18
    }
}
