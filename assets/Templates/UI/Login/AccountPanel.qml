import QtQuick
import Kit

View {
    Backdrop {}
    Card {
        x: 1080
        y: 200
        width: 640
        height: 680

        component Heading: Label {
            x: 64
            color: Theme.quiet
            font.pixelSize: 24
        }
        component Input: Field {
            x: 64
            width: 512
            height: 76
            font.pixelSize: 28
        }

        Label {
            x: 64
            y: 60
            text: "登录"
            font.pixelSize: 42
            font.bold: true
        }
        Heading { y: 144; text: "账号" }
        Input {
            id: account
            objectName: "AccountInput"
            y: 184
            rightPadding: 80
            isRetyped: true
            inputMethodHints: Qt.ImhNoAutoUppercase | Qt.ImhNoPredictiveText
        }
        Heading { y: 286; text: "密码" }
        Input {
            id: password
            objectName: "PasswordInput"
            enterButton: login
            y: 326
            echoMode: TextInput.Password
            passwordCharacter: "•"
            inputMethodHints: Qt.ImhHiddenText | Qt.ImhSensitiveData | Qt.ImhNoAutoUppercase | Qt.ImhNoPredictiveText
        }
        // Declared after the password, so that Tab leads from the account to the password.
        Dropdown {
            objectName: "AccountDropdown"
            x: account.x + account.width - width
            y: account.y
            width: 76
            height: account.height
            listWidth: account.width
            visible: count > 0
            hasTexts: true
            contentItem: null
            background: null
            // The password is typed next. With the focus still here, its letters would be lost.
            popup.onClosed: {
                password.forceActiveFocus()
                password.selectAll()
            }
            KeyNavigation.tab: popup.visible ? password : null
            onTypedChanged: if (!popup.visible) typed = ""
        }
        Toggle {
            objectName: "RememberPasswordTg"
            x: 64
            y: 432
            text: "记住密码"
            // If a click took the focus, it would end the editing of the account. That can untick this box, and the
            // click would then tick it again.
            focusPolicy: Qt.TabFocus
        }
        Row {
            x: 576 - width + 8
            y: 428

            component Link: Button {
                kind: "link"
                implicitWidth: contentItem.implicitWidth + 16
                font.pixelSize: 24
            }
            Link { objectName: "RegisterBt"; visible: false; text: "注册" }
            Link { objectName: "MissPasswordBt"; text: "忘记密码" }
        }
        Button {
            id: login
            objectName: "LoginBt"
            x: 64
            y: 512
            width: 512
            height: 84
            font.pixelSize: 32
            text: enabled ? "登 录" : "正在登录…"
        }
    }
    Label {
        objectName: "VersionText"
        x: parent.width - width - 32
        y: parent.height - 56
        color: Theme.quiet
        font.pixelSize: 20
    }

    // Over the form until the application is ready for a login.
    Rectangle {
        objectName: "msk"
        x: 1080
        y: 200
        width: 640
        height: 680
        radius: Theme.cardRadius
        color: "#CCFFFFFF"

        MultiPointTouchArea { anchors.fill: parent }
        Label {
            x: (parent.width - width) / 2
            y: 618
            text: "正在准备…"
            color: Theme.quiet
            font.pixelSize: 24
        }
    }
}
