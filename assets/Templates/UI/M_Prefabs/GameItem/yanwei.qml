import QtQuick
import Kit

// In which directions the eye position is measured.
Item {
    width: 1184
    height: 100

    FieldCaption { text: "检查方向" }
    Toggle { objectName: "htg"; y: 40; text: "水平眼位" }
    Toggle { objectName: "vtg"; x: 301; y: 40; text: "垂直眼位" }
}
