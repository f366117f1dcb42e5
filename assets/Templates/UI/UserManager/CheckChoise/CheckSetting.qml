import QtQuick
import Kit
import Platform

// The details of one check. One of the groups is shown.
View {
    id: view

    readonly property Item group: [adjust, eyes, blend, position, titmus, stereo, sensitivity].find(g => g.visible) || blend

    component Group: Item { x: frame.x + 48; y: frame.y + 112; width: 904; height: 80 }
    component Caption: Label { width: 200; height: 64; color: Theme.quiet; font.pixelSize: 24 }
    component Hint: Label { x: 200; width: 704; color: Theme.quiet; font.pixelSize: Theme.label; wrapMode: Text.Wrap }
    component Box: Toggle {
        id: box

        property int place

        x: 200 + 220 * place
        width: 200
        height: 64
        leftPadding: 20
        font.pixelSize: Theme.body
        Component.onCompleted: indicator.x = 20
        background: Rectangle {
            radius: Theme.controlRadius
            color: box.checked ? Theme.softBlue : Theme.card
            border.width: 2
            border.color: box.checked ? Theme.blue : Theme.line
        }
    }
    component Eye: Box {
        property point anchor: Qt.point(0, 1)

        Icon { x: 156; y: 16; name: "grip"; color: Theme.quiet }
    }
    component Size: Dropdown {
        property int place
        property alias caption: above.text

        x: 200 + 240 * place
        y: 184
        width: 224
        leftPadding: 16
        rightPadding: 44
        font.pixelSize: 24

        Label { id: above; y: -40; height: 36; color: Theme.quiet; font.pixelSize: Theme.label }
    }

    Popup { id: frame; width: 1000; height: view.group.height + 256; titleName: "Title"; isForm: true; closeName: "" }

    Group {
        id: adjust
        objectName: "Adjust"
        height: 392

        Caption { text: "检查眼别" }
        DragArea {
            objectName: "SettingEye"
            x: 183
            y: -8
            width: 680
            height: 80

            Eye { objectName: "leftTg"; text: "左眼" }
            Eye { objectName: "rightTg"; text: "右眼" }
            Eye { objectName: "shuangTg"; text: "双眼" }
        }
        Hint { y: 76; text: "按从左到右的顺序检查，拖动可调整顺序" }
        Caption { y: 184; text: "视标大小" }
        Size { objectName: "OSDropdown"; caption: "左眼 OS" }
        Size { objectName: "ODDropdown"; place: 1; caption: "右眼 OD" }
        Size { objectName: "OUDropdown"; place: 2; caption: "双眼 OU" }
        Hint { y: 256; text: "近视力检查结束后，视标大小会按其结果重新设定" }
        Caption { y: 320; text: time.visible ? "检查时长" : "镜片步长（度）" }
        Size { id: time; objectName: "TmDropdown"; y: 320 }
        Size { objectName: "GlassKdDropdown"; y: 320 }
        Toggle { objectName: "PreAdjust"; x: 440; y: 324; font.pixelSize: Theme.body; text: "先做调节检查引导" }
    }
    Group {
        id: eyes
        objectName: "NRAPNA"
        height: fine.visible ? 244 : 80

        Caption { text: "检查眼别" }
        Item {
            objectName: "SettingEye"

            Box { objectName: "leftTg"; text: "左眼" }
            Box { objectName: "rightTg"; place: 1; text: "右眼" }
            Box { objectName: "shuangTg"; place: 2; text: "双眼" }
        }
        Hint { y: 76; visible: fine.visible; text: "只查一只眼时，该用户今后的各项调节检查也只查这只眼" }
        Caption { y: 140; visible: fine.visible; text: "视标" }
        Toggle { id: fine; objectName: "IsUse12Tg"; x: 200; y: 144; font.pixelSize: Theme.body; text: "使用 1.2 视标" }
        Hint { objectName: "Tip"; y: 204; text: "不勾选时，最小的视标为 1.0" }
    }
    Group {
        id: blend
        objectName: "Blend"
        height: 120

        // These boxes' names mislead: they choose the pictures. The operator's account sets which points are measured.
        Caption { text: "检查模式" }
        Box { objectName: "FailurePointTg"; text: "普通图像" }
        Box { objectName: "LituraTg"; place: 1; width: 280; text: "随机点立体图" }
        Hint { y: 76; text: "用普通图像检查时，需要医生在放大的画面中协助" }
    }
    Group {
        id: position
        objectName: "EyePos"
        height: 176

        Caption { text: "检查方向" }
        Box { objectName: "HorizontalTg"; text: "水平眼位" }
        Box { objectName: "VerticalTg"; place: 1; text: "垂直眼位" }
        Caption { y: 96; text: "检查距离" }
        Box { objectName: "NearEyePos"; y: 96; text: "近眼位" }
        Box { objectName: "FarEyePos"; y: 96; place: 1; text: "远眼位" }
    }
    Group {
        id: titmus
        objectName: "Titmus"

        Caption { text: "检查内容" }
        Box { objectName: "LituraTg"; text: "一级 苍蝇" }
        Box { objectName: "FailurePointTg"; place: 1; text: "二级 动物" }
        Box { objectName: "RecoveryPointTg"; place: 2; text: "三级 圆环" }
    }
    Group {
        id: stereo
        objectName: "NearStereopsis"

        Caption { text: "视标类型" }
        Box { objectName: "ESign"; text: "E 视标" }
        Box { objectName: "Graphy"; place: 1; text: "图形" }
    }
    Group {
        id: sensitivity
        objectName: "Sensitivity"
        height: 120

        Caption { text: "检查模式" }
        Box { objectName: "ESign"; text: "随机点" }
        Box { objectName: "Graphy"; place: 1; text: "普通图像" }
        Hint { y: 76; text: "两种模式都显示 E 视标" }
    }

    component Answer: Button { y: frame.y + frame.height - 112; width: 196; height: 72 }
    Answer { objectName: "CloseBtn"; x: frame.x + 536; kind: "outlined"; text: "取消" }
    Answer { objectName: "SureButton"; x: frame.x + 756; text: "确定" }
}
