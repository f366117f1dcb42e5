import QtQuick
import QtQuick.Templates as T
import Platform

// One choice among the texts of its model.
T.ComboBox {
    id: control

    readonly property Item optionList: popup.contentItem
    property real listWidth: width  // of the open list, which ends at the control's right edge

    implicitWidth: 320
    implicitHeight: 64
    leftPadding: 24
    rightPadding: 56
    font.family: Theme.family
    font.pixelSize: Theme.body

    property bool hasTexts  // its options are names, which may begin with digits

    // Keys that are typed without a pause count together. Until the pause, their option is shown but not yet chosen: on
    // the way to 15, choosing 1 would change settings that depend on it.
    property string typed
    readonly property bool isTyped: typed !== ""
    readonly property int meant: placeOf(typed)  // -1: no option, and the old choice stays
    property Timer pause: Timer {
        interval: 2500
        running: control.isTyped && control.Window.active
        onTriggered: control.take()
    }
    onActiveFocusChanged: take()
    // An option that a key has marked in the open list is chosen however the list closes, except by Escape.
    property bool isMarked
    onActivated: {
        Intent.change()
        isMarked = false
        typed = ""
    }
    onModelChanged: isMarked = false  // the marked option was one of the old model
    Keys.onPressed: event => {
        const isBack = event.key === Qt.Key_Backspace || event.key === Qt.Key_Delete
        event.accepted = isBack || event.text > " " && !(event.modifiers & (Qt.ControlModifier | Qt.AltModifier))
        if (event.accepted) {
            typed = isBack ? typed.slice(0, -1) : typed + event.text.normalize("NFKC").replace(",", ".")
            pause.restart()
        } else if (event.key < Qt.Key_Shift) {  // no modifier alone
            if (event.key === Qt.Key_Escape) typed = ""
            take()
            isMarked = popup.visible && event.key !== Qt.Key_Escape
        }
    }
    // A text is meant by its beginning, but a number as a whole: 2 isn't 20. Its sign and unit may be left out.
    function placeOf(text) {
        if (!text) return -1
        const options = Array.from(model ?? [], option => option.toLowerCase())
        const entered = hasTexts ? "" : text.match(/^([\d.+-]+)[^\d.+-]*$/)?.[1]
        if (!entered) {
            const start = text.toLowerCase()
            return options.includes(start) ? options.indexOf(start) : options.findIndex(option => option.startsWith(start))
        }

        const digits = text => text.match(/^[+-]?(\d*)/)[1].length  // before the point
        const most = Math.max(...options.map(digits)), havePoints = options.some(option => option.includes("."))
        const isOne = digits(entered) <= most && !isNaN(entered) || entered.includes(".") && !havePoints
        // Otherwise a wrong number came first, then the right one: 512 means 12, 0.51.2 means 1.2. But 15 isn't 5.0.
        const isWhole = end => digits(end) <= most && (!havePoints || /^([+-]|\d\.)/.test(end))
        const numbers = isOne ? [entered] : Array.from(entered, (_, at) => entered.slice(at)).filter(isWhole)
        const places = numbers.map(number => options.findIndex(option => {
            const value = parseFloat(option)
            return Number(number) === (/^[+-]/.test(number) ? value : Math.abs(value))
        }))
        return places.find(place => place >= 0) ?? -1
    }
    // Marks what is meant in an open list, as the arrow keys do, and otherwise chooses it.
    function take() {
        const place = meant
        typed = ""
        if (place < 0 || !visible) return
        if (!popup.visible) return choose(place)
        while (highlightedIndex < place) incrementCurrentIndex()
        while (highlightedIndex > place) decrementCurrentIndex()
        isMarked = true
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
        text: control.meant < 0 ? control.displayText : control.textAt(control.meant)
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
                   : option.ListView.isCurrentItem ? Theme.page : "transparent"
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
        onAboutToHide: {
            control.take()
            if (control.isMarked && control.visible) control.choose(control.highlightedIndex)
            control.isMarked = false
        }
        onAboutToShow: {
            const begun = control.typed
            control.take()  // the list is still closed, so this chooses what was typed, and Escape keeps it
            control.typed = begun  // the rest may be typed after the click
            // The popup stands outside of the scaled stage.
            scale = control.mapToItem(null, 1, 0).x - control.mapToItem(null, 0, 0).x
        }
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
            currentIndex: control.meant < 0 ? control.highlightedIndex : control.meant
            highlightMoveDuration: 0
            boundsBehavior: Flickable.StopAtBounds
        }
    }
    FocusFrame {}
}
