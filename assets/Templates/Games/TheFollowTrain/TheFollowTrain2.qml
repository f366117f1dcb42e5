import QtQuick
import Kit

// Line tracing: five items, their tangled lines and their labels, on paper. First the mode is chosen.
TrainingView {
    component Word: Label {
        width: 152
        height: 112
        horizontalAlignment: Text.AlignHCenter
        color: "black"
        font.pixelSize: 44
        font.bold: true
        fontSizeMode: Text.Fit
        minimumPixelSize: 18
        elide: Text.ElideRight
    }

    LiveStage {
        Card {
            x: 32
            y: 80
            width: 1136
            height: 800
            clip: true

            Item {
                objectName: "Left"

                Repeater {
                    model: 5
                    Item {
                        objectName: index
                        x: 12
                        y: 64 + index * 140

                        Picture { objectName: "Image"; x: 20; width: 112; height: 112; asynchronous: true }
                        Word { objectName: "Text" }
                    }
                }
            }
            // The lines run from -400 to 400, and end at the heights of the rows.
            Item {
                objectName: "Lines"
                anchors.fill: parent

                Repeater {
                    model: 5
                    Curve { objectName: index; anchors.fill: parent; z: Qt.colorEqual(color, "black") ? 0 : 1 }
                }
            }
            Item {
                objectName: "Right"

                Repeater {
                    model: 5
                    Item { objectName: index; x: 972; y: 64 + index * 140; Word { objectName: "Text" } }
                }
            }
        }
    }
    Item {
        objectName: "Answer"

        SideCard {
            height: 256
            caption: "当前题目"

            Picture { objectName: "AnserImage"; x: 52; y: 96; width: 112; height: 112; asynchronous: true }
            Word { objectName: "AnserText"; x: 32; y: 96 }
            Label { objectName: "HitText"; x: 208; y: 72; width: 368; height: 160; wrapMode: Text.Wrap }
        }
        SideCard {
            objectName: "Down"
            y: 404
            height: 636
            caption: "点击患者所说的答案（红色为正确答案）"

            Repeater {
                model: 5
                Toggle {
                    id: choice
                    objectName: index
                    x: 32
                    y: 76 + index * 108
                    width: 544
                    height: 96
                    leftPadding: 0
                    focusPolicy: Qt.NoFocus  // Tab leads to its btn, which sends the answer
                    group: "answer"
                    indicator: Label { x: 400; height: choice.height; visible: choice.checked; color: Theme.blue; font.pixelSize: 24; text: "患者选中" }
                    background: Rectangle {
                        radius: Theme.controlRadius
                        color: choice.checked ? Theme.softBlue : Theme.card
                        border { width: choice.checked ? 3 : 2; color: choice.checked ? Theme.blue : Theme.frame }
                    }
                    contentItem: Word { objectName: "Text"; leftPadding: 160; rightPadding: 160 }

                    Button { objectName: "btn"; anchors.fill: parent; kind: "link" }
                }
            }
        }
    }
    Rectangle {
        objectName: "TipPanel"
        y: 96
        width: 1920
        height: 984
        color: Theme.page

        MultiPointTouchArea { anchors.fill: parent; maximumTouchPoints: 10 }
        Item {
            objectName: "Bg"
            y: -96

            LiveStage { Label { anchors.centerIn: parent; color: Theme.stageText; font.pixelSize: 36; text: "正在选择训练模式" } }
            Instruction { y: 128; height: 308; text: "患者要沿着线条，找到左侧图片或文字所连的答案。\n请先选择训练模式。" }
            SideCard { y: 456; height: 584; caption: "训练模式" }
            Column {
                objectName: "ModeToggle"
                x: 1304
                y: 532
                spacing: 16

                Repeater {
                    model: ["图片", "单字", "词语"]
                    Choice { objectName: index; width: 544; height: 96; checked: index === 0; text: modelData }
                }
            }
            AnswerButton { objectName: "SureButton"; text: "确定" }
        }
    }
}
