import QtQuick
import Kit

// The eye position, horizontal and vertical.
LineAndPoint {
    id: view
    titleName: "titleTx"

    SkipButton {}
    Item {
        objectName: "bt"

        SideButton { objectName: "confirm"; leadsOn: true; kind: "primary"; sign: "check"; text: "确认位置" }
        CheckPad { confirms: view.vertical ? "left" : "up"; idle: view.vertical ? "right" : "down" }
    }
}
