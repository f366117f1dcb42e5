pragma Singleton
import QtQuick

QtObject {
    readonly property color blue: "#0076FE"
    readonly property color softBlue: "#E8F2FF"
    readonly property color text: "#333333"
    readonly property color quiet: "#8692A6"
    readonly property color muted: "#5B6678"  // on paper in place of quiet, which a printer loses
    readonly property color line: "#E6EBF2"
    readonly property color frame: "#D5DCE8"  // around a button
    readonly property color edge: "#C3CCDA"  // around a tick, and on paper in place of line
    readonly property color page: "#F3F6FA"
    readonly property color card: "#FFFFFF"
    readonly property color good: "#12B76A"
    readonly property color attention: "#F79009"
    readonly property color bad: "#F04438"
    readonly property color dimmed: "#EEF1F6"
    readonly property color dimmedText: "#A6AFBF"
    readonly property color ink: "#0B3B78"  // of titles and rules on paper

    // Where a live view shows what the patient sees
    readonly property color stage: "#0E1B2C"
    readonly property color stageText: "#8FA3BF"
    readonly property color redFilter: "#FF5A4F"
    readonly property color blueFilter: "#2F86FF"

    property real hairline: 1  // one pixel of the window, or 1 if that is more; the stage sets it

    readonly property int cardRadius: 16
    readonly property int controlRadius: 12
    readonly property int pageMargin: 40
    readonly property int innerMargin: 32
    readonly property int touch: 56

    readonly property string family: "Noto Sans CJK SC"
    readonly property int title: 36
    readonly property int body: 26
    readonly property int label: 22
}
