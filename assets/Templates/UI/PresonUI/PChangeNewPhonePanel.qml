import QtQuick
import Kit

FormPage {
    title: "更换手机号"
    formName: "PChangePhoneGo"
    steps: ["验证原手机号", "绑定新手机号", "完成"]
    step: 1

    PhoneAndCode { title: "新手机号" }
    FormButton { name: "ConfirmBt"; text: "确认更换" }
}
