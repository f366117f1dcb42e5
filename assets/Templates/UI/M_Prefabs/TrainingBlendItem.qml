import QtQuick
import Kit

// Fusion of pictures: the pair for the two eyes, and below it the marks to choose from.
Item {
    width: 1920
    height: 1080

    TrainingHead {}
    LiveStage {
        Centred { objectName: "LeftImg"; side: 280; at: Qt.point(-190, 250) }
        Centred { objectName: "RightImg"; side: 280; at: Qt.point(190, 250) }
        Card {
            objectName: "ResultImg"
            x: 370
            y: 404
            width: 460
            height: 460
            visible: false

            Rectangle { anchors.centerIn: parent; width: 140; height: 140; radius: 12; border { width: 4; color: Theme.blue } }
            Centred { objectName: "CorrectImg"; side: 104 }
            Item {
                objectName: "content"
                anchors.fill: parent

                Centred { objectName: "Up"; side: 104; at: Qt.point(0, 148) }
                Centred { objectName: "Down"; side: 104; at: Qt.point(0, -148) }
                Centred { objectName: "Left"; side: 104; at: Qt.point(-148, 0) }
                Centred { objectName: "Right"; side: 104; at: Qt.point(148, 0) }
            }
        }
    }
    Item {
        objectName: "DownGray"

        SideCard { objectName: "FenKai"; width: 294; caption: "散开"; Finding { objectName: "CorrectCount"; width: 230; text: "/" } }
        SideCard { objectName: "FuCou"; x: 1586; width: 294; caption: "集合"; Finding { objectName: "WrongCount"; width: 230; text: "/" } }
    }
    SideCard { y: 324; caption: "本题倒计时"; Finding { objectName: "TimeText" } }
    Instruction {
        y: 520
        height: 520
        text: "患者把红、蓝两幅图像看成一幅，再用语音或摇杆回答它与哪个方位的图像一致。\n\n本训练由患者自己作答。"
    }
}
