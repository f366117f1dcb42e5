import QtQuick
import Kit

FormPage {
    title: "更换手机号"
    formName: "PChangePhoneGo"
    steps: ["验证原手机号", "绑定新手机号", "完成"]

    PhoneAndCode { title: "原手机号"; hint: "账号现在绑定的手机号码" }
    FormButton { name: "LastBt"; text: "下一步" }
}
