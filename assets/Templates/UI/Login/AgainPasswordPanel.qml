import QtQuick
import Kit

FormPage {
    title: "找回密码"
    formName: "AgainPasswordGO"
    steps: ["验证手机号", "设置新密码", "完成"]
    step: 1

    NewPassword {}
    FormButton { name: "ConfirmBt"; text: "确认" }
}
