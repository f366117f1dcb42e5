import QtQuick
import Platform

// A line through points that count from its middle, with y upwards.
Item {
    property alias points: line.points
    property alias thickness: line.thickness
    property alias color: line.color

    Item {
        anchors.centerIn: parent

        Polyline {
            id: line
        }
    }
}
