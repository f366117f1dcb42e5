import QtQuick

// Two lines of a FormPage: a new password, and the same again.
Column {
    property alias enterButton: again.enterButton

    spacing: 24

    FormField { name: "NewPasswordInput"; kind: "password"; title: "新密码"; hint: "6至15位，可用字母、数字和 !@#$%^&*." }
    FormField { id: again; name: "ConfirmPasswordInput"; kind: "password"; title: "确认新密码"; hint: "再输入一次" }
}
