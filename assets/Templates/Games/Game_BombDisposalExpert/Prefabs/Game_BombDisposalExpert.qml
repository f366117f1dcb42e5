import QtQuick
import Kit
import "../../Common"

// Four ranks of bombs, which the patient defuses one after the other by naming their optotypes.
Item {
    width: 1920
    height: 1080

    component Rank: Item {
        id: rank
        property int number
        property var names
        property real side: 320

        anchors.fill: parent
        visible: false

        Label {
            x: parent.width - width - 32
            y: 20
            color: "white"
            font.pixelSize: 30
            font.bold: true
            text: "第 " + rank.number + " 关"
        }
        Grid {
            objectName: "BombsBox"
            anchors.centerIn: parent
            anchors.verticalCenterOffset: 10
            columns: rank.names.length > 4 ? 3 : 2
            spacing: 24

            Repeater {
                id: bombs
                model: rank.names

                Item {
                    id: bomb
                    required property string modelData
                    required property int index
                    readonly property bool live: plate.sign.visible
                    readonly property Item before: bombs.count && index ? bombs.itemAt(index - 1) : null

                    objectName: modelData
                    width: rank.side
                    height: rank.side

                    // The bomb whose turn it is
                    Rectangle {
                        anchors.fill: parent
                        visible: bomb.live && !(bomb.before && bomb.before.live)
                        radius: Theme.cardRadius
                        color: "#22F79009"
                        border.width: 5
                        border.color: Theme.attention
                    }
                    Picture {
                        anchors.fill: parent
                        anchors.margins: 12
                        opacity: bomb.live ? 1 : 0.2
                        picture: "Texture/Games/Things/bomb"
                    }
                    // The device doesn't tell whether the answer was right.
                    Label {
                        x: plate.x - width / 2
                        y: plate.y - height / 2
                        visible: !bomb.live
                        color: "white"
                        font.pixelSize: 30
                        text: "已作答"
                    }
                    EPlate { id: plate; x: rank.side * 0.465; y: rank.side * 0.585; largest: rank.side * 0.48 }
                }
            }
        }
    }

    GameStage {
        scenery: "Texture/Games/Scenery/vault"

        Rank { objectName: "FirstRank"; number: 1; side: 520; names: ["Icon_E"] }
        Rank { objectName: "SecondRank"; number: 2; side: 460; names: ["One_E", "Two_E"] }
        Rank { objectName: "ThirdRank"; number: 3; side: 350; names: ["One_E", "Two_E", "Three_E", "Four_E"] }
        Rank { objectName: "FourthRank"; number: 4; names: ["One_E", "Two_E", "Three_E", "Four_E", "Five_E", "Six_E"] }
    }
    BasePanel {}
}
