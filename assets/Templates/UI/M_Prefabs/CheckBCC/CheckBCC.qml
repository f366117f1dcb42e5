import QtQuick
import Kit

// Accommodative response: which lines of a cross are the clearer ones.
CheckView {
    LiveStage {
        Repeater {
            model: 10

            Rectangle {
                required property int index
                readonly property real away: (index % 5 - 2) * 36
                x: 600 - width / 2 + (index < 5 ? away : 0)
                y: 456 - height / 2 + (index < 5 ? 0 : away)
                width: index < 5 ? 10 : 560
                height: index < 5 ? 560 : 10
            }
        }
    }
    Instruction { y: 128; height: 428; text: "请患者比较十字视标的竖线和横线，哪一组更清晰，再按下患者的回答。" }
    SideCard { y: 576; height: 464 }

    component Answer: AnswerButton { leadsOn: true }  // to another lens
    Answer { objectName: "colBtn"; fromBelow: 2; text: "竖线清晰" }
    Answer { objectName: "rowBtn"; fromBelow: 1; text: "横线清晰" }
    Answer { objectName: "sameBtn"; text: "一样清晰" }
}
