import QtQuick

// Says what the widget below it is for.
Label {
    height: 32
    color: Theme.quiet
    font.pixelSize: Theme.label
}
