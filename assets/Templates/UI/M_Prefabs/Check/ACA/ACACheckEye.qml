import QtQuick
import Kit

// AC/A: the horizontal eye position through lenses.
LineAndPoint {
    Item {
        objectName: "bt"

        SkipButton {}
        SideButton { objectName: "sure"; leadsOn: true; kind: "primary"; sign: "check"; text: "确认位置" }
        CheckPad { confirms: "up"; idle: "down" }
    }
}
