import QtQuick
import Kit

FormPage {
    title: "修改名称"
    formName: "PChangeDataGo"

    FormField { name: "UserNameInput"; title: "名称" }
    FormField { name: "HospitalNameInput"; title: "医院名称"; visible: false }
    FormButton { name: "ConfirmBt"; text: "保存" }
}
