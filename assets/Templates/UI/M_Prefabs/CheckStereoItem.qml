import QtQuick
import Kit

// Random-dot stereo vision, with an E or with one of four shapes.
CheckView {
    SkipButton {}
    LiveStage {
        caveat: "这里看得出的图形，患者未必看得出"

        DotLayer { objectName: "ImageBlue"; width: 720 }
        DotLayer { objectName: "ImageRed"; width: 720 }
    }
    Instruction { y: 128; height: 392; textName: "Text"; text: "正在等待仪器…" }
    Item {
        objectName: "bt"
        visible: false

        SideButton { objectName: "endBtn"; text: "结束此项" }
        CheckPad { leadsOn: true }
    }
    Item {
        objectName: "Answer"
        visible: false

        SideButton { objectName: "NoClear"; leadsOn: true; text: "看不清" }
        SideCard { y: 648; height: 392 }

        component Shape: IconButton { width: 264; height: 156; leadsOn: true; signSize: 64; font.pixelSize: 28 }
        Shape { objectName: "one"; x: 1304; y: 680; sign: "cross"; text: "十字" }
        Shape { objectName: "two"; x: 1584; y: 680; sign: "circle"; text: "圆形" }
        Shape { objectName: "three"; x: 1304; y: 852; sign: "square"; text: "方形" }
        Shape { objectName: "four"; x: 1584; y: 852; sign: "triangle"; text: "三角形" }
    }
}
