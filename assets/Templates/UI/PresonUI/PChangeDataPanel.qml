import QtQuick
import Kit

FormPage {
    title: "修改名称"
    formName: "PChangeDataGo"

    FormField { name: "UserNameInput"; title: "名称"; enterButton: done.button }
    FormField { name: "HospitalNameInput"; title: "医院名称"; visible: false }
    FormButton { id: done; name: "ConfirmBt"; text: "保存" }
}
