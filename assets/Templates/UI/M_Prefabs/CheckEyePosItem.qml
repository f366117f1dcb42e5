import QtQuick
import Kit

// The eye position, horizontal and vertical.
LineAndPoint {
    titleName: "titleTx"

    SkipButton {}
    Item {
        objectName: "bt"

        SideButton { objectName: "confirm"; kind: "primary"; sign: "check"; text: "确认位置" }
        CheckPad {}
    }
}
