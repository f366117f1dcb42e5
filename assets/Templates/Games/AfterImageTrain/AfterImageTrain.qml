import QtQuick
import Kit

// The picture that the patient of an after-image training looks at, and the level that it belongs to.
TrainingView {
    component Level: Item { anchors.fill: parent; visible: false }
    component Shown: Picture { anchors.centerIn: parent; width: 480; height: 480 }
    component Step: Rectangle {
        property bool current
        property string title
        property string picture

        width: 584
        height: 132
        radius: Theme.controlRadius
        color: current ? Theme.softBlue : "transparent"

        Rectangle { x: 20; y: 18; width: 96; height: 96; radius: Theme.controlRadius; color: parent.current ? Theme.stage : Theme.dimmedText }
        Picture { x: 32; y: 30; width: 72; height: 72; picture: parent.picture }
        Label {
            x: 144
            height: parent.height
            color: parent.current ? Theme.blue : Theme.quiet
            font.pixelSize: 32
            font.bold: parent.current
            text: parent.title
        }
    }

    LiveStage {
        Level { id: first; objectName: "first"; Shown { objectName: "circle" } }
        Level { id: second; objectName: "two"; Shown { objectName: "Img" } }
        Level { id: third; objectName: "three"; Shown { objectName: "Img" } }
    }
    SideCard {
        height: 488
        caption: "训练阶段"

        Column {
            x: 12
            y: 80

            Step { current: first.visible; title: "第 1 级  圆环"; picture: "Texture/Games/AfterImageTrain/circle/small" }
            Step { current: second.visible; title: "第 2 级  动物"; picture: "Texture/Games/AfterImageTrain/cat/1" }
            Step { current: third.visible; title: "第 3 级  图形"; picture: "Texture/Games/AfterImageTrain/three/1" }
        }
    }
    Instruction { y: 636; height: 404; text: "请患者仔细观察视标物。阶段和图片由设备切换，无需代答。" }
}
