import QtQuick
import Kit

FormPage {
    title: "修改资料"
    formName: "HospitalCgDataGo"
    backIsDimmed: true

    FormField { name: "UserNameInput"; title: "名称" }
    FieldCaption { objectName: "NameUsedTx"; visible: false; color: Theme.bad; text: "该名称已被使用" }
    FormButton { name: "ConfirmBt"; text: "保存"; dimmed: true }
}
