import QtQuick

// The root of an examination's live view, with the bar over it. What the patient sees stands on the left, in a
// LiveStage; what was found and what to press, on the right in SideCards.
Item {
    property alias titleName: head.titleName

    width: 1920
    height: 1080

    LiveHead { id: head; titleName: "TitleText" }
    SpreadButton { x: 1670; y: 20; width: 210 }
}
