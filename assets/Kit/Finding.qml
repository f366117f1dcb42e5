import QtQuick

// The one large value of a SideCard.
Label {
    x: 32
    y: 60
    width: 544
    height: 100
    font.pixelSize: 64
    font.bold: true
    fontSizeMode: Text.Fit
    minimumPixelSize: 24
}
