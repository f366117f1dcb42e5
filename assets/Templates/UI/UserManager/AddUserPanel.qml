import QtQuick
import Kit
import Platform

// A patient's data, to enter or to change.
View {
    color: Theme.page

    TitleBar {
        titleName: "title"
        lined: patient.text

        Label { id: patient; objectName: "PlayerText"; x: parent.rest; width: 900; height: parent.height; elide: Text.ElideRight }
    }

    component Heading: Label { height: 48; font.pixelSize: 28; font.bold: true }
    component Section: Card {
        default property alias content: column.data

        x: 40
        width: 1840
        height: column.height + 40

        Column { id: column; x: 32; y: 16; width: 1776; spacing: 12 }
    }
    // Fields side by side, as many rows as they need.
    component Fields: Flow { width: 1776; spacing: 24 }
    component Cell: Item { property alias title: name.text; width: 426; height: 100; FieldCaption { id: name } }
    component Entry: Field { y: 36; width: 426; height: 64 }
    component Choose: Dropdown { y: 36; width: 426 }
    // The values of the right eye and the left one.
    component Eyes: Column { property alias title: name.text; spacing: 12; FieldCaption { id: name; height: 36 } }
    component Value: Field { width: 292; height: 64; isRetyped: true }
    component Acuity: Dropdown { width: 292 }

    ScrollList {
        id: page
        objectName: "ScrollView"
        y: 96
        width: 1920
        height: 872
        topMargin: 24
        bottomMargin: 24
        spacing: 20

        Section {
            Item {
                width: parent.width
                height: 56

                Heading { text: "基本资料" }
                Button { objectName: "searchingBt"; x: parent.width - width; height: 56; kind: "soft"; font.pixelSize: 24; text: "检索已有用户" }
            }
            Fields {
                Cell { objectName: "NameGo"; title: "姓名"; Entry { objectName: "Input" } }
                Cell { title: "性别"; Choose { objectName: "SexDropDown"; model: ["男", "女"] } }
                Cell { objectName: "AgeGo"; title: "出生日期"; DateField { objectName: "DatePicker"; y: 36; width: 426 } }
                Cell { objectName: "PhoneGo"; title: "手机号"; Entry { objectName: "Input" } }
                Cell {
                    objectName: "HospitalGo"
                    title: "医院编号"
                    Entry { objectName: "Input"; width: 350 }
                    IconButton { objectName: "ScanningBt"; x: 362; y: 36; width: 64; height: 64; kind: "soft"; sign: "scan" }
                }
                Cell {
                    objectName: "tx_times"
                    title: "剩余训练次数"
                    Label { objectName: "Text"; y: 36; height: 64; font.pixelSize: 32; font.bold: true }
                }
                Row {
                    objectName: "TrainCheckState"
                    spacing: 24

                    Cell { title: "训练状态"; Choose { objectName: "TrainStateDown" } }
                    Cell { title: "检查状态"; Choose { objectName: "CheckStateDown" } }
                }
            }
        }
        Section {
            Row {
                spacing: 25

                Column {
                    width: 191
                    spacing: 12

                    Heading { height: 36; text: "视力与屈光" }
                    Label { height: 64; text: "右眼" }
                    Label { height: 64; text: "左眼" }
                }
                // Tab leads through all values of one eye, then through the other's.
                Eyes {
                    objectName: "NudeEyeGo"
                    title: "裸眼视力"
                    Acuity { objectName: "RighyEYEDp"; KeyNavigation.tab: rightCorrected }
                    Acuity { id: leftUnaided; objectName: "LeftEYEDp"; KeyNavigation.tab: leftCorrected }
                }
                Eyes {
                    objectName: "CVAEyeGo"
                    title: "矫正视力"
                    Acuity { id: rightCorrected; objectName: "RighyEYEDp"; KeyNavigation.tab: rightSphere }
                    Acuity { id: leftCorrected; objectName: "LeftEYEDp"; KeyNavigation.tab: leftSphere }
                }
                Row {
                    objectName: "LightStateGo"
                    spacing: 25

                    Eyes {
                        title: "球镜 DS"
                        Value { id: rightSphere; objectName: "RightDSInput"; KeyNavigation.tab: rightCylinder }
                        Value { id: leftSphere; objectName: "LeftDSInput"; KeyNavigation.tab: leftCylinder }
                    }
                    Eyes {
                        title: "柱镜 DC"
                        Value { id: rightCylinder; objectName: "RightDCInput"; KeyNavigation.tab: rightAxis }
                        Value { id: leftCylinder; objectName: "LeftDCInput"; KeyNavigation.tab: leftAxis }
                    }
                    Eyes {
                        title: "轴位"
                        Value { id: rightAxis; objectName: "RightCInput"; KeyNavigation.tab: leftUnaided }
                        Value { id: leftAxis; objectName: "LeftCInput" }
                    }
                }
            }
        }
        Section {
            id: last

            Fields {
                BoundedSlider { objectName: "TrainTime"; title: "两次训练之间的休息（分钟）"; low: "1"; high: "30" }
                BoundedSlider { objectName: "EyeDistance"; title: "瞳距（mm）"; low: "52"; high: "76" }
            }
            Row {
                height: 56
                spacing: 24

                Item {
                    width: 876
                    height: 56

                    Toggle { objectName: "SelfLuRuToggle_f"; text: "手工录入其他检查的结果"; onToggled: if (checked) toEntries.restart() }
                }
                FieldCaption { height: 56; text: "下颚支撑架（mm）" }
                FieldCaption { objectName: "JawDistance"; height: 56 }
            }
        }
        Flow { objectName: "LuRuPanel_f"; x: 40; width: 1840; spacing: 20; visible: false }
    }
    // The toggle and the first entries come into sight.
    NumberAnimation { id: toEntries; target: page; property: "contentY"; to: last.y + last.height - 80; duration: 200 }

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

            isRetyped: true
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
    Saving { y: 96; width: parent.width; height: parent.height - y }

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
