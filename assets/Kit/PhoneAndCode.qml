import QtQuick
import QtQuick.Templates as T

// Two lines of a FormPage: a phone number, and the code that is sent to it.
Column {
    property alias title: phone.title
    property alias hint: phone.hint
    readonly property T.Button enterButton: parent?.enterButton ?? null

    spacing: 24

    FormField { id: phone; name: "TelephoneInput"; kind: "digits"; title: "手机号"; hint: "11位手机号码" }
    FormField {
        name: "CodeInput"
        kind: "digits"
        isRetyped: true
        title: "验证码"
        titleName: "CodeTx"
        inputWidth: 416

        Button { objectName: "FindCodeBt"; x: 432; y: 40; width: 240; height: 72; kind: "soft"; text: "获取验证码" }
    }
}
