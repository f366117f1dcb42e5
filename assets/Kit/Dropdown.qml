import QtQuick
import QtQuick.Templates as T
import Platform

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

    // What is typed without a pause counts together: 2015 is one year.
    property string typed
    property real typedAt
    onActiveFocusChanged: typed = ""
    // What a key has marked in the open list counts however that closes, except by Escape.
    property bool isMarked
    onActivated: {
        Intent.change()
        isMarked = false
    }
    onModelChanged: isMarked = false  // it was one of the old options
    Keys.onPressed: event => {
        if (event.key < Qt.Key_Shift) isMarked = popup.visible && event.key !== Qt.Key_Escape
        const before = Date.now() - typedAt < 1500 ? typed : ""
        if (event.key === Qt.Key_Backspace)
            typed = before.slice(0, -1)
        else if (event.text > " " && !(event.modifiers & (Qt.ControlModifier | Qt.AltModifier)))
            typed = isBegun(before + event.text) ? before + event.text : event.text
        else
            return
        event.accepted = true
        typedAt = Date.now()
        goTo(placeOf(typed))
    }
    // A number that no option has chooses no other: 25 isn't 5. It begins anew when it is longer than all of them.
    function isBegun(text) {
        const digits = text => text.match(/\d[\d.]*/)?.[0].length ?? 0
        return placeOf(text) >= 0 || digits(text) > 0 && digits(text) <= Math.max(...Array.from(model ?? []).map(digits))
    }
    // The same number goes before one that only begins like it: 0.2 isn't 0.25. What is chosen stays while it may
    // still be meant, since a choice in between can change other settings.
    function placeOf(start) {
        const texts = start ? Array.from(model ?? []) : []
        const begins = text => text?.toLowerCase().startsWith(start.toLowerCase())
        const same = texts.findIndex(text => parseFloat(text) === Number(start))
        return same >= 0 ? same : begins(texts[currentIndex]) ? currentIndex : texts.findIndex(begins)
    }
    // Marks it in an open list, as the arrow keys do, and otherwise chooses it.
    function goTo(place) {
        if (place < 0) return
        if (popup.visible) {
            while (highlightedIndex < place) incrementCurrentIndex()
            while (highlightedIndex > place) decrementCurrentIndex()
        } else if (place !== currentIndex) {
            choose(place)
        }
    }
    function choose(place) {
        currentIndex = place
        activated(place)
    }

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
        hoverEnabled: false  // the mark stays when the list scrolls under a resting mouse
        implicitHeight: 60
        background: Rectangle {
            radius: Theme.controlRadius
            color: option.index === control.currentIndex ? Theme.softBlue
                   : option.index === control.highlightedIndex ? Theme.page : "transparent"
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
        onAboutToHide: {
            if (control.isMarked && control.visible) control.choose(control.highlightedIndex)
            control.isMarked = false
        }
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
            currentIndex: control.highlightedIndex
            highlightMoveDuration: 0
            boundsBehavior: Flickable.StopAtBounds
        }
    }
    FocusFrame {}
}
