import QtQuick
import Kit

// One chart of a patient's results on paper: code shows one of the three.
Sheet {
    head: title
    legend: "最近一次检查在最左侧"

    Column {
        id: report

        readonly property bool paper: true
        readonly property real chartHeight: 1400

        objectName: "ChartInfo"

        SheetHead { id: title; objectName: "Title"; kind: "检查结果趋势图" }
        FacilityTrend { height: report.chartHeight; alone: true }
        TrendGroup { objectName: "RongheChart"; height: report.chartHeight; kind: "fusion"; alone: true }
        TrendGroup { objectName: "3DEyeChart"; height: report.chartHeight; kind: "stereo"; alone: true }
    }
}
