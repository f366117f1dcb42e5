import QtQuick

// The chart of accommodative facility on paper, which says what eye and size it is of.
TrendGroup {
    objectName: "AdjustChart"
    kind: "facility"

    Label { objectName: "YanBieText"; height: parent.height; font.pixelSize: 30 }
    Label { objectName: "ShiBiaoText"; height: parent.height; font.pixelSize: 30 }
}
