import QtQuick

// A line of a FormPage to type in, below its caption.
Item {
    id: line

    property alias name: input.objectName
    property alias title: caption.text
    property alias titleName: caption.objectName
    property alias hint: input.placeholderText
    property alias isRetyped: input.isRetyped
    property real inputWidth: width
    property string kind: "text"  // or "digits", "password"

    width: 672
    height: 112

    FieldCaption { id: caption; font.pixelSize: 24 }
    Field {
        id: input
        enterButton: line.parent?.enterButton ?? null
        y: 40
        width: line.inputWidth
        font.pixelSize: 28
        echoMode: line.kind === "password" ? TextInput.Password : TextInput.Normal
        passwordCharacter: "•"
        inputMethodHints: line.kind === "digits" ? Qt.ImhDigitsOnly
                          : line.kind === "password" ? Qt.ImhHiddenText | Qt.ImhSensitiveData | Qt.ImhNoAutoUppercase | Qt.ImhNoPredictiveText
                          : Qt.ImhNone
    }
}
