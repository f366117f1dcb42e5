import QtQuick
import Kit

// The parts that reports are made of.
Item {
    ResultColumn { objectName: "Content"; TrendGroup { objectName: "RongheChart"; kind: "fusion" } }
    ManualForm { objectName: "info" }
}
