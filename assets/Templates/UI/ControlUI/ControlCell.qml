import QtQuick
import Kit

// One device: its name and state, its patient and the work there, and its buttons.
Card {
    id: card

    readonly property bool tall: height > 400
    readonly property int margin: tall ? Theme.innerMargin : 24
    readonly property int inner: width - 2 * margin
    readonly property rect stage: Qt.rect(margin, tall ? 96 : 80, inner, height - (tall ? 260 : 226))
    readonly property real buttonWidth: (inner - 2 * 14) / 3

    width: parent && parent.cell ? parent.cell.width : 594
    height: parent && parent.cell ? parent.cell.height : 560

    component Action: Button {
        property int place

        x: card.margin + place * (width + 14)
        y: card.height - height - 24
        width: card.buttonWidth
        height: 60
    }
    component Name: Label {
        x: card.margin
        y: card.stage.y + card.stage.height
        width: card.inner
        height: card.height - 84 - y
        font.pixelSize: 28
        elide: Text.ElideRight
    }
    component Shown: Label {
        x: card.margin + 16
        width: card.inner - 32
        color: "white"
        font.pixelSize: card.tall ? 40 : 28
        font.bold: true
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: 18
        elide: Text.ElideRight
        horizontalAlignment: Text.AlignHCenter
    }
    component Below: Label {
        y: parent.height
        width: parent.width
        height: card.tall ? 56 : 32
        color: "#A9BCD6"
        font.pixelSize: card.tall ? 28 : Theme.label
        horizontalAlignment: Text.AlignHCenter
    }

    Label {
        objectName: "ToolNameTx"
        x: card.margin
        width: role.x - x
        height: card.stage.y
        font.pixelSize: 30
        font.bold: true
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: 22
        elide: Text.ElideRight
    }
    PictureButton {
        id: role
        objectName: "WorkPatternButton"
        x: chip.x - width
        y: (card.stage.y - height) / 2
        width: Theme.touch
        height: Theme.touch
    }
    Rectangle {
        id: chip
        x: card.width - card.margin - width
        y: (card.stage.y - height) / 2
        width: label.width + 48
        height: 40
        radius: 8
        color: Theme.page

        Picture { objectName: "WorkStateingImg"; x: 12; y: 13; width: 14; height: 14 }
        Label { id: label; objectName: "WorkStateingTx"; x: 34; height: parent.height; font.pixelSize: Theme.label }
    }
    Action { objectName: "ChangeSizeBt"; place: 2; visible: bound.visible || !dimmed; kind: "soft"; text: "放大" }

    Item {
        id: bound
        objectName: "StateingGo"

        Rectangle {
            x: card.stage.x
            y: card.stage.y
            width: card.stage.width
            height: card.stage.height
            radius: Theme.controlRadius
            color: Theme.stage
        }
        Shown { id: check; objectName: "CheckText"; y: card.stage.y; height: card.stage.height }
        Item {
            objectName: "TrainGo"

            Shown {
                objectName: "AlikeEyeTx"
                y: card.stage.y + card.stage.height / 2 - height - 4
                height: card.tall ? 64 : 42

                Below { id: timeLeft; objectName: "SliderValueTx" }
                Below { visible: !timeLeft.visible; text: "未开始" }
            }
            Progress {
                objectName: "Slider"
                x: card.stage.x + card.margin
                y: card.stage.y + card.stage.height - (card.tall ? 44 : 20)
                width: card.inner - 2 * card.margin
                height: card.tall ? 12 : 8
                Component.onCompleted: background.color = "#2C3E57"
            }
        }
        Name { objectName: "UserName"; width: card.inner - 72 }
        Name {
            color: Theme.quiet
            font.pixelSize: 24
            horizontalAlignment: Text.AlignRight
            text: check.visible ? "检查" : "训练"
        }
        Action {
            id: play

            property alias picture: sign.picture

            objectName: "PlayChangeBt"
            contentItem: Item {
                Row {
                    anchors.centerIn: parent
                    spacing: 6

                    Picture { id: sign; anchors.verticalCenter: parent.verticalCenter; width: 26; height: 26 }
                    Label { objectName: "Text"; color: play.color; text: play.text }
                }
            }
        }
        Action { objectName: "PauseBt"; place: 1; kind: "outlined"; text: "结束" }
    }

    Item {
        objectName: "StateOffGo"

        Button {
            id: add
            objectName: "AddUserBt"
            x: card.stage.x
            y: card.stage.y
            width: card.stage.width
            height: card.stage.height
            kind: "plain"
            dimmed: update.visible
            contentItem: Label {
                objectName: "Text"
                color: add.lit ? Theme.blue : Theme.dimmedText
                font.pixelSize: 30
                elide: Text.ElideRight
                horizontalAlignment: Text.AlignHCenter
                text: add.text
            }
        }
        Name { color: Theme.quiet; text: update.visible ? "正在接收更新 " + Math.round(100 * sent.value) + "%" : "未绑定用户" }
        Item {
            id: update
            objectName: "UpdateGo"

            Progress { id: sent; objectName: "Slider"; x: card.margin; y: card.height - 66; width: card.inner }
        }
    }
}
