import QtQuick
import Kit

FormPage {
    title: "找回密码"
    formName: "PasswordGo"
    steps: ["验证手机号", "设置新密码", "完成"]

    PhoneAndCode { hint: "账号绑定的手机号码" }
    FormButton { name: "LastBt"; text: "下一步" }
}
