import QtQuick
import Kit

// Reading through lenses: a row of optotypes with a pointer, or a page of a story.
TrainingView {
    LiveStage {
        // Code counts the pointer's places from here.
        Item {
            x: 822
            y: 516

            Item {
                objectName: "E"
                visible: false

                Repeater {
                    model: 3
                    Centred { objectName: "e" + (index + 1); at: Qt.point(index * 200 - 422, 90) }
                }
            }
            Picture { objectName: "handImg"; width: 112; height: 112; visible: false; picture: "Texture/Games/Things/hand" }
        }
    }
    Label {
        id: story
        objectName: "Content"
        x: 120
        y: 220
        width: 1040
        height: 760
        visible: false
        color: "white"
        font.pixelSize: 44
        lineHeight: 1.3
        wrapMode: Text.Wrap
        fontSizeMode: Text.Fit
        minimumPixelSize: 22
        elide: Text.ElideRight

        Item {
            x: -story.x
            y: -story.y

            Instruction { y: 540; height: 296; text: "患者朗读屏幕上的文字。\n读完一页后，请按“翻页”。" }
            SideCard { y: 856; height: 184 }
            AnswerButton { objectName: "skipPage"; sign: "right"; text: "翻页" }
        }
    }
    Item {
        objectName: "DownGray"

        Score { names: ["Correct/CorrectCount", "Wrong/CorrectCount", "CorrectRate/CorrectCount"] }
        SideCard {
            y: 328
            height: 192

            component Cell: Label { width: 160; height: 52; font.pixelSize: 28; elide: Text.ElideRight }
            component Caption: Cell { color: Theme.quiet; font.pixelSize: 24 }
            component Value: Item {
                property bool isNow: false

                y: isNow ? 122 : 70
                Cell { objectName: "CorrectCount"; width: 180; font.bold: parent.isNow; text: "-" }
            }
            Caption { x: 132; y: 18; text: "正镜" }
            Caption { x: 272; y: 18; text: "负镜" }
            Caption { x: 412; y: 18; text: "视标" }
            Caption { x: 32; y: 70; text: "开始" }
            Caption { x: 32; y: 122; text: "现在" }
            Value { objectName: "StartPositive"; x: 132 }
            Value { objectName: "StartNegative"; x: 272 }
            Value { objectName: "StartIcon"; x: 412 }
            Value { objectName: "CurPositive"; x: 132; isNow: true }
            Value { objectName: "CurNegative"; x: 272; isNow: true }
            Value { objectName: "CurIcon"; x: 412; isNow: true }
        }
    }
    Item {
        objectName: "AllBtn"

        SideButton { objectName: "NoClear"; text: "看不清" }
        TrainingPad {}
    }
}
