import QtQuick
import Kit

// The operator's page of an account that isn't a hospital's. Only its two cards lead anywhere.
TabPage {
    Item {
        objectName: "WhiteBgImg"
        anchors.fill: parent

        component Unused: IconButton { width: 228; height: 72; kind: "outlined"; dimmed: true }

        Card {
            objectName: "GrayBGimg"
            width: parent.width
            height: 320

            Rectangle {
                x: 48
                y: 56
                width: 208
                height: 208
                radius: 104
                color: Theme.page

                Centred { objectName: "HeadImg"; side: 120; picture: "UI/Sprites/gerenzhongxin_moren" }
            }
            Row {
                x: parent.width - width - 48
                y: 124
                spacing: 16

                Unused { objectName: "ChangeNameBt"; sign: "edit"; text: "修改名称" }
                Unused { objectName: "ChangePasswordBt"; sign: "lock"; text: "修改密码" }
                Unused { objectName: "ChangeTelePhoneBt"; sign: "phone"; text: "更换手机号" }
            }
        }
        Entry { objectName: "SettingBt"; y: 344; width: 908; height: 360; sign: "sound"; title: "交互设置"; text: "语音、按键和提示语速" }
        Entry { objectName: "BanQuanBt"; x: 932; y: 344; width: 908; height: 360; sign: "document"; title: "版权声明"; text: "关于本软件" }
        Unused { objectName: "BackBt"; y: 736; sign: "leave"; text: "退出登录" }
        Unused { objectName: "RechargeBt"; x: 244; y: 736; text: "充值记录" }
    }
}
