import QtQuick
import Kit

FormPage {
    title: "更换手机号"
    formName: "SuccsePhoneGo"
    steps: ["验证原手机号", "绑定新手机号", "完成"]
    step: 2

    FormResult { title: "手机号已更换"; text: "登录和找回密码请使用新手机号" }
    FormButton { name: "BackBt"; text: "完成" }
}
