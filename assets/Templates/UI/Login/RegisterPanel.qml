import QtQuick
import Kit

FormPage {
    title: "注册"
    formName: "RegisterGO"

    FormField { name: "RegisterInput"; title: "账户名"; titleName: "UserChangeTx"; hint: "以字母开头，6至16位" }
    FormField { name: "NickNameInput"; title: "昵称" }
    FormField { name: "PasswordInput"; kind: "password"; title: "密码"; hint: "6至15位，可用字母、数字和 !@#$%^&*." }
    PhoneAndCode {}
    FormButton { name: "RegisterBt"; text: "注册" }
}
