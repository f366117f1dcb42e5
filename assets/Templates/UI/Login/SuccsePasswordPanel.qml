import QtQuick
import Kit

FormPage {
    title: "找回密码"
    formName: "SuccsePasswordGO"
    steps: ["验证手机号", "设置新密码", "完成"]
    step: 2

    FormResult { title: "密码已重置"; text: "请使用新密码登录" }
    FormButton { name: "ConfirmBt"; text: "去登录" }
}
