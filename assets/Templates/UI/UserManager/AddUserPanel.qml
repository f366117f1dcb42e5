import QtQuick
import Kit
import Platform

// A patient's data, to enter or to change.
View {
    color: Theme.page

    TitleBar { titleName: "title"; lined: false }

    component Cell: Item { property alias title: name.text; width: 426; height: 100; FieldCaption { id: name } }
    component Entry: Field { y: 36; width: 426; height: 64 }
    component Choose: Dropdown { y: 36; width: 426 }
    component Heading: Label { height: 48; font.pixelSize: 28; font.bold: true }
    // A value of both eyes.
    component Eyes: Item { property alias title: name.text; y: 396; FieldCaption { id: name } }

    ScrollList {
        id: page
        objectName: "ScrollView"
        y: 96
        width: 1920
        height: 872

        Item {
            width: 1920
            height: 872

            Card { x: 40; y: 24; width: 1840; height: 328 }
            Heading { x: 72; y: 36; text: "基本资料" }
            Button { objectName: "searchingBt"; x: 1848 - width; y: 32; height: 56; kind: "soft"; font.pixelSize: 24; text: "检索已有用户" }

            Cell { objectName: "NameGo"; x: 72; y: 100; title: "姓名"; Entry { objectName: "Input" } }
            Cell { x: 522; y: 100; title: "性别"; Choose { objectName: "SexDropDown"; model: ["男", "女"] } }
            Cell { objectName: "AgeGo"; x: 972; y: 100; title: "出生日期"; DateField { objectName: "DatePicker"; y: 36; width: 426 } }
            Cell { objectName: "PhoneGo"; x: 1422; y: 100; title: "手机号"; Entry { objectName: "Input" } }
            Cell {
                objectName: "HospitalGo"
                x: 72
                y: 220
                title: "医院编号"
                Entry { objectName: "Input"; width: 350 }
                IconButton { objectName: "ScanningBt"; x: 362; y: 36; width: 64; height: 64; kind: "soft"; sign: "scan" }
            }
            Cell {
                objectName: "tx_times"
                x: 522
                y: 220
                title: "剩余训练次数"
                Label { objectName: "Text"; y: 36; height: 64; font.pixelSize: 32; font.bold: true }
            }
            Item {
                objectName: "TrainCheckState"
                Cell { x: 972; y: 220; title: "训练状态"; Choose { objectName: "TrainStateDown" } }
                Cell { x: 1422; y: 220; title: "检查状态"; Choose { objectName: "CheckStateDown" } }
            }

            Card { x: 40; y: 372; width: 1840; height: 240 }
            Heading { x: 72; y: 388; text: "视力与屈光" }
            Label { x: 72; y: 440; height: 64; text: "右眼" }
            Label { x: 72; y: 516; height: 64; text: "左眼" }
            Eyes {
                objectName: "NudeEyeGo"
                x: 288
                title: "裸眼视力"
                Dropdown { objectName: "RighyEYEDp"; y: 44; width: 292 }
                Dropdown { objectName: "LeftEYEDp"; y: 120; width: 292 }
            }
            Eyes {
                objectName: "CVAEyeGo"
                x: 605
                title: "矫正视力"
                Dropdown { objectName: "RighyEYEDp"; y: 44; width: 292 }
                Dropdown { objectName: "LeftEYEDp"; y: 120; width: 292 }
            }
            Item {
                objectName: "LightStateGo"

                component Value: Field { width: 292; height: 64 }
                FieldCaption { x: 922; y: 396; text: "球镜 DS" }
                FieldCaption { x: 1239; y: 396; text: "柱镜 DC" }
                FieldCaption { x: 1556; y: 396; text: "轴位" }
                Value { objectName: "RightDSInput"; x: 922; y: 440 }
                Value { objectName: "LeftDSInput"; x: 922; y: 516 }
                Value { objectName: "RightDCInput"; x: 1239; y: 440 }
                Value { objectName: "LeftDCInput"; x: 1239; y: 516 }
                Value { objectName: "RightCInput"; x: 1556; y: 440 }
                Value { objectName: "LeftCInput"; x: 1556; y: 516 }
            }

            Card { x: 40; y: 632; width: 1840; height: 220 }
            BoundedSlider { objectName: "TrainTime"; x: 72; y: 648; title: "两次训练之间的休息（分钟）"; low: "1"; high: "30" }
            BoundedSlider { objectName: "EyeDistance"; x: 972; y: 648; title: "瞳距（mm）"; low: "52"; high: "76" }

            Toggle {
                objectName: "SelfLuRuToggle_f"
                x: 72
                y: 780
                text: "手工录入其他检查的结果"
                onToggled: if (checked) toEntries.restart()
            }
            FieldCaption { x: 972; y: 792; text: "下颚支撑架（mm）" }
            FieldCaption { objectName: "JawDistance"; x: 1172; y: 792 }
        }
        Flow { objectName: "LuRuPanel_f"; x: 40; width: 1840; spacing: 20; bottomPadding: 24; visible: false }
    }
    NumberAnimation { id: toEntries; target: page; property: "contentY"; to: 772; duration: 200 }

    Prototype {
        objectName: "ManualTest"

        Card {
            property alias title: heading.text
            property int count  // of its entries

            width: count > 4 ? 1840 : 910
            height: 192

            Heading { id: heading; x: 32; y: 12 }
        }
    }
    Prototype {
        objectName: "ManualEntry"

        Field {
            id: entry
            property alias title: caption.text
            readonly property int place: parent ? Array.from(parent.children).indexOf(entry) - 1 : 0

            x: 32 + place * (width + 16)
            y: 100
            width: parent && parent.count > 4 ? 282 : 199
            height: 64

            FieldCaption { id: caption; y: -36 }
        }
    }

    ActionBar {
        IconButton { objectName: "DelBt"; x: 40; y: 20; height: 72; kind: "outlined"; color: Theme.bad; sign: "delete"; text: "删除用户" }
        Button { objectName: "ConfirmBt"; x: 1552; y: 20; width: 328; height: 72; font.pixelSize: 28; text: "添加用户" }
        Button { objectName: "SureBt"; x: 1552; y: 20; width: 328; height: 72; font.pixelSize: 28; text: "保存修改" }
    }

    View {
        objectName: "ScanPanel"
        visible: false

        Popup {
            width: 1040
            height: 920
            title: "扫描医院编号"

            Rectangle {
                x: 56
                y: 104
                width: 928
                height: 696
                color: Theme.stage

                CameraPreview { objectName: "Preview"; anchors.fill: parent }
                Rectangle { anchors.centerIn: parent; width: 720; height: 280; radius: 12; color: "transparent"; border.width: 3; border.color: Theme.blue }
            }
            Label { objectName: "StatusText"; y: 800; width: parent.width; height: 120; horizontalAlignment: Text.AlignHCenter }
        }
    }
}
