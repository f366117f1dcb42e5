import QtQuick
import Kit

// Fusion of pictures: the pair for the two eyes, and below it the marks to choose from.
TrainingView {
    component Half: Centred { side: 280; asynchronous: true }
    component Mark: Centred { side: 104; asynchronous: true }

    LiveStage {
        Half { objectName: "LeftImg"; at: Qt.point(-190, 250) }
        Half { objectName: "RightImg"; at: Qt.point(190, 250) }
        Card {
            objectName: "ResultImg"
            x: 370
            y: 404
            width: 460
            height: 460
            visible: false

            Rectangle { anchors.centerIn: parent; width: 140; height: 140; radius: 12; border { width: 4; color: Theme.blue } }
            Mark { objectName: "CorrectImg" }
            Item {
                objectName: "content"
                anchors.fill: parent

                Mark { objectName: "Up"; at: Qt.point(0, 148) }
                Mark { objectName: "Down"; at: Qt.point(0, -148) }
                Mark { objectName: "Left"; at: Qt.point(-148, 0) }
                Mark { objectName: "Right"; at: Qt.point(148, 0) }
            }
        }
    }
    Item {
        objectName: "DownGray"

        SideCard { objectName: "FenKai"; width: 294; caption: "散开"; Finding { objectName: "CorrectCount"; width: 230; text: "/" } }
        SideCard { objectName: "FuCou"; x: 1586; width: 294; caption: "集合"; Finding { objectName: "WrongCount"; width: 230; text: "/" } }
    }
    SideCard {
        y: 324
        caption: "本题倒计时"

        Finding { id: countdown; objectName: "TimeText" }
        Finding { visible: !countdown.visible || !countdown.text; color: Theme.dimmedText; text: "-" }
    }
    Instruction {
        y: 520
        height: 520
        text: "患者把红、蓝两幅图像看成一幅，再用语音或摇杆回答它与哪个方位的图像一致。\n\n本训练由患者自己作答。"
    }
}
