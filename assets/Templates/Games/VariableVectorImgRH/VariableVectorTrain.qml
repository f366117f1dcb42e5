import QtQuick
import Kit

// Fusion with a variable vector: two pictures move apart until the patient sees them as two.
TrainingView {
    Item {
        objectName: "bg"

        LiveStage {
            caveat: "这里已经分开时，患者可能仍看成一个"

            // At 46△ code has moved each picture by 675.
            Item {
                anchors.centerIn: parent
                scale: 0.66

                Centred { objectName: "ImageBlue"; side: 400; asynchronous: true; opacity: 0.9 }
                Centred { objectName: "ImageRed"; side: 400; asynchronous: true; opacity: 0.75 }
            }
        }
        Instruction {
            height: 376
            text: (rightward.visible ? "患者用摇杆左右移动图像。" : "图像会自动分开。")
                  + "\n患者说图像变成两个时，请按“确定”。\n\n"
                  + (rightward.visible ? "“向左”“向右”代患者左右推动摇杆。" : "“向左”代患者向左推动摇杆。")
        }
        SideCard { y: 720; height: 320 }
        AnswerButton { objectName: "overBt"; fromBelow: 1; width: rightward.visible ? 264 : 544; kind: "outlined"; sign: "left"; text: "向左" }
        AnswerButton { id: rightward; objectName: "right"; fromBelow: 1; x: 1584; width: 264; visible: false; kind: "outlined"; sign: "right"; text: "向右" }
        AnswerButton { objectName: "SignBt"; sign: "up"; text: "确定" }
    }
    SideCard {
        objectName: "DownGray"
        caption: "当前棱镜度（△）"

        Finding { objectName: "tx_angle"; text: "-" }
    }
}
