import QtQuick
import QtQuick.Templates as T

// One choice among the texts of its model.
T.ComboBox {
    id: control

    readonly property Item optionList: popup.contentItem
    property real listWidth: width  // to the left of the right edge

    implicitWidth: 320
    implicitHeight: 64
    leftPadding: 24
    rightPadding: 56
    font.family: Theme.family
    font.pixelSize: Theme.body

    background: Rectangle {
        radius: Theme.controlRadius
        color: Theme.page
        border.width: control.popup.visible ? 2 : 0
        border.color: Theme.blue
    }
    contentItem: Label {
        objectName: "Text"
        text: control.displayText
        font: control.font
        elide: Text.ElideRight
    }
    indicator: Label {
        x: control.width - width - 22
        height: control.height
        text: "▾"
        color: Theme.quiet
    }
    delegate: T.ItemDelegate {
        id: option
        required property var modelData
        required property int index
        objectName: "Option"
        width: control.listWidth - 16
        implicitHeight: 60
        background: Rectangle {
            radius: Theme.controlRadius
            color: option.index === control.currentIndex ? Theme.softBlue : "transparent"
        }
        contentItem: Label {
            objectName: "Text"
            leftPadding: 16
            text: option.modelData
            color: option.index === control.currentIndex ? Theme.blue : Theme.text
            elide: Text.ElideRight
        }
    }
    popup: T.Popup {
        // The popup stands outside of the scaled stage.
        onAboutToShow: scale = control.mapToItem(null, 1, 0).x - control.mapToItem(null, 0, 0).x
        transformOrigin: T.Popup.TopLeft
        x: control.width - width
        y: control.height + 8
        width: control.listWidth
        height: Math.min(contentItem.implicitHeight + 16, 466)  // half an option says that there are more
        padding: 8
        margins: 8  // stays in the window
        background: Card {
            border.width: Theme.hairline
            border.color: Theme.line
        }
        contentItem: ListView {
            clip: true
            implicitHeight: contentHeight
            model: control.popup.visible ? control.delegateModel : null
            currentIndex: control.currentIndex
            boundsBehavior: Flickable.StopAtBounds
        }
    }
    FocusFrame {}
}
