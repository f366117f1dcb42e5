import QtQuick
import Kit

// Near fusion: two pictures move apart until the patient no longer sees one.
CheckView {
    SkipButton {}
    LiveStage { caveat: "这里已经分开时，患者可能仍看成一个" }
    SideCard {
        objectName: "RongHeTitalText"
        caption: "当前棱镜度"

        Finding { objectName: "RongHeValueText"; font.pixelSize: 80; fontSizeMode: Text.FixedSize; text: "0Δ" }
    }

    Item {
        objectName: "model1"
        anchors.fill: parent

        // Code moves each picture by up to 846 to either side.
        Item {
            objectName: "Center"
            x: 640
            y: 584
            scale: 0.58

            Picture { objectName: "Blue"; x: -180; y: -180; width: 360; height: 360; picture: "Texture/Blend/blue" }
            Picture { objectName: "Red"; x: -180; y: -180; width: 360; height: 360; picture: "Texture/Blend/red" }
        }

        SideCard { y: 324; height: 312 }

        component Point: Label {
            property bool current: false
            width: 224
            height: 64
            font.pixelSize: 28
            font.bold: current
            color: current ? Theme.blue : Theme.text

            Rectangle {
                z: -1
                x: -20
                width: 264
                height: 64
                visible: parent.current
                radius: Theme.controlRadius
                color: Theme.softBlue
            }
        }
        component Points: Item {
            id: points
            property alias title: caption.text
            property int step: 0  // which of the three points is looked for: 1, 2, 3, or none

            y: 344
            Label {
                id: caption
                height: 52
                color: points.step ? Theme.blue : Theme.quiet
                font.pixelSize: 24
                font.bold: points.step
            }
            Column {
                y: 56
                spacing: 8

                Point { objectName: "mohu"; text: "模糊 -"; current: points.step === 1 }
                Point { objectName: "fenlie"; text: "破裂 -"; current: points.step === 2; Item { objectName: "Line_front" } }
                Point { objectName: "huifu"; text: "恢复 -"; current: points.step === 3 }
            }
        }
        Points { objectName: "SignTitalText"; x: 1304; title: "散开" }
        Points { objectName: "SignTitalText1"; x: 1604; title: "集合" }

        SideCard {
            objectName: "Down"
            y: 656
            height: 384

            component Tip: Label {
                x: 32
                y: 20
                width: 544
                height: 112
                font.pixelSize: 30
                font.bold: true
                wrapMode: Text.Wrap
                fontSizeMode: Text.Fit
                minimumPixelSize: 20
            }
            Tip { objectName: "LeftTipText" }
            Tip { id: waiting; objectName: "WaitText"; visible: false }

            // The start button covers the one that marks a point: when both are shown, there is nothing to mark yet.
            component Next: Button { x: 32; y: 144; width: 544; height: 120; leadsOn: true; font.pixelSize: 36; font.bold: true }
            Next { visible: waiting.visible; enabled: false; text: "请稍候" }
            Next { objectName: "SignButton"; visible: false; text: "标记破裂点" }
            Next { objectName: "BeginButton"; text: "开始" }

            component Other: IconButton { y: 288; width: 264; height: 72; kind: "outlined"; font.pixelSize: 28 }
            Other { objectName: "PauseButton"; x: 32; visible: false; text: "暂停"; sign: text === "继续" ? "play" : "pause" }
            Other { objectName: "ResetButton"; x: 312; sign: "reset"; text: "重置" }
        }
    }
    Item {
        id: dots
        objectName: "model2"
        property bool converges: false
        visible: false

        // Code moves each picture by up to 675 to either side.
        Item {
            objectName: "bg"
            x: 640
            y: 584
            scale: 0.58

            DotLayer { objectName: "ImageBlue"; width: 700 }
            DotLayer { objectName: "ImageRed"; width: 700 }
        }
        SideCard {
            y: 324
            caption: "当前阶段"
            Finding { text: dots.converges ? "集合" : "散开" }
        }
        Instruction { y: 520; height: 520; text: "本项由患者自己作答：用语音或摇杆回答E视标的开口方向，答对后两幅图像继续分开。" }
    }
}
