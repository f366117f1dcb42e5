import QtQuick
import Kit

// Backs the local database up or restores it, on a USB drive or on the server.
View {
    id: view

    readonly property bool restores: recover.checked

    color: Theme.page

    TitleBar { objectName: ""; title: "备份与恢复"; lined: false }

    Card {
        x: Theme.pageMargin
        y: 128
        width: 1840
        height: 520

        component Mode: Choice { y: 84; width: 280; height: 72; font.pixelSize: 28 }
        FieldCaption { x: 48; y: 36; font.pixelSize: 24; text: "操作" }
        Mode { objectName: "BackupToggle"; x: 48; sign: "upload"; text: "数据备份"; checked: true }
        Mode { id: recover; objectName: "RecoverToggle"; x: 352; sign: "reset"; text: "数据恢复" }

        FieldCaption { x: 48; y: 196; font.pixelSize: 24; text: view.restores ? "从哪里恢复" : "备份到哪里" }
        Row {
            objectName: "ChoiseItems"
            x: 48
            y: 244
            spacing: 24

            component Place: Choice {
                id: place

                property string picture
                property string labelName
                property string note

                width: 860
                height: 228
                contentItem: Item {
                    Rectangle {
                        x: 48
                        y: 62
                        width: 104
                        height: 104
                        radius: 24
                        color: place.checked ? Theme.card : Theme.softBlue

                        Icon { anchors.centerIn: parent; width: 56; height: 56; name: place.picture; color: Theme.blue }
                    }
                    Label {
                        objectName: place.labelName
                        x: 184
                        y: 66
                        height: 48
                        text: place.text
                        color: place.checked ? Theme.blue : Theme.text
                        font.pixelSize: 32
                        font.bold: true
                    }
                    Label { x: 184; y: 122; height: 36; text: place.note; color: Theme.quiet; font.pixelSize: 24 }
                }
            }
            Place { objectName: "UToggle"; labelName: "UToggleLabel"; picture: "drive"; text: "U盘备份"; note: "接在本平板上的U盘" }
            Place { objectName: "NetToggle"; labelName: "NetToggleLabel"; picture: "cloud"; text: "网络备份"; note: "当前账号在备份服务器上的文件夹"; checked: true }
        }
    }

    Card {
        x: Theme.pageMargin
        y: 672
        width: 1840
        height: 264

        Icon { x: 48; y: 46; width: 40; height: 40; name: "help"; color: view.restores ? Theme.attention : Theme.blue }
        Item {
            id: advice

            property string text  // its first line is the heading
            property int textFormat: Text.PlainText
            readonly property int heading: text.indexOf("\r")

            objectName: "WarmTipText"
            x: 108
            y: 40
            width: 1684
            height: 184

            Label { height: 52; text: advice.text.slice(0, advice.heading); color: view.restores ? Theme.attention : Theme.text; font.pixelSize: 32; font.bold: true }
            Paragraph { y: 72; width: parent.width; text: advice.text.slice(advice.heading).replace(/\r/g, "") }
        }
    }

    ActionBar {
        Slider { objectName: "ProgressSlider"; x: Theme.pageMargin; y: 28; width: 1400; enabled: false; visible: false }
        Button { objectName: "SureButton"; x: 1552; y: 20; width: 328; height: 72; font.pixelSize: 28; text: view.restores ? "开始恢复" : "立即备份" }
    }
}
