import QtQuick
import QtQuick.Templates as T

// A line to type in.
T.TextField {
    id: control

    property T.Button enterButton  // what Enter presses, if anything
    property bool isNumber  // the first click marks it, so that typing replaces it

    implicitWidth: 480
    implicitHeight: 72
    leftPadding: 24
    rightPadding: 24
    color: Theme.text
    placeholderTextColor: Theme.quiet
    selectionColor: Theme.blue
    selectedTextColor: "white"
    selectByMouse: true
    verticalAlignment: TextInput.AlignVCenter
    font.family: Theme.family
    font.pixelSize: Theme.body

    // What is copied elsewhere may bring line breaks and tabs, which would be stored unseen.
    onTextEdited: {
        const seen = text.replace(/[\x00-\x1f\u2028\u2029]+/g, " ")
        if (seen !== text) text = seen.trim()
    }

    // Enter leaves the field, so that the end of an edit is told once.
    Keys.onReturnPressed: enter()
    Keys.onEnterPressed: enter()
    function enter() {
        focus = false
        if (enterButton?.enabled) enterButton.clicked()
    }

    background: Rectangle {
        radius: Theme.controlRadius
        color: Theme.page
        border.width: control.activeFocus ? 2 : 0
        border.color: Theme.blue
    }
    Label {
        x: control.leftPadding
        width: control.width - control.leftPadding - control.rightPadding
        height: control.height
        visible: !control.text && !control.preeditText
        text: control.placeholderText
        color: control.placeholderTextColor
        font: control.font
        horizontalAlignment: control.horizontalAlignment
        elide: Text.ElideRight
    }
}
