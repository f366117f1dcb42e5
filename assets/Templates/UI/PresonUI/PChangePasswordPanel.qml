import QtQuick
import Kit

FormPage {
    title: "修改密码"
    formName: "PChangePasswordGo"

    FormField { name: "OriginalPasswordInput"; kind: "password"; title: "原密码" }
    NewPassword {}
    FormButton { name: "ConfirmBt"; text: "保存" }
}
