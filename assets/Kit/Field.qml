import QtQuick
import QtQuick.Templates as T

// A line to type in.
T.TextField {
    id: control

    property T.Button enterButton  // what Enter presses, if anything
    // The first click marks what stands there, so that typing replaces it, unless it has been typed just now.
    property bool isRetyped: echoMode === TextInput.Password
    property bool isTyped  // since it got the focus
    onActiveFocusChanged: isTyped = false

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

    // What is copied elsewhere may bring line breaks, tabs and marks without a width, which would be stored unseen.
    onTextEdited: {
        isTyped = true
        const seen = text.replace(/[\u00ad\u200b-\u200f\u202a-\u202e\u2060-\u206f\ufeff]/g, "")
                         .replace(/^[\x00-\x1f\u2028\u2029]+|[\x00-\x1f\u2028\u2029]+$/g, "")
                         .replace(/[\x00-\x1f\u2028\u2029]+/g, " ")
        if (seen !== text) text = seen
    }
    // Nor does anybody see a blank at an end.
    onEditingFinished: if (echoMode === TextInput.Normal && text !== text.trim()) text = text.trim()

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
