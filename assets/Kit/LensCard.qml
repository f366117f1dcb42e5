import QtQuick

// Which lens is in front of the eye.
SideCard {
    caption: "当前镜片"

    Picture { id: sign; objectName: "PositiveSign"; x: 32; y: 82; width: 60; height: 60 }
    Finding {
        x: sign.picture ? 112 : 32
        width: 400
        text: !sign.picture ? "-" : sign.picture.endsWith("fujing") ? "负镜" : "正镜"
    }
}
