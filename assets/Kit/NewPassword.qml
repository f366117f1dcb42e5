import QtQuick
import QtQuick.Templates as T

// Two lines of a FormPage: a new password, and the same again.
Column {
    readonly property T.Button enterButton: parent?.enterButton ?? null

    spacing: 24

    FormField { name: "NewPasswordInput"; kind: "password"; title: "新密码"; hint: "6至15位，可用字母、数字和 !@#$%^&*." }
    FormField { name: "ConfirmPasswordInput"; kind: "password"; title: "确认新密码"; hint: "再输入一次" }
}
