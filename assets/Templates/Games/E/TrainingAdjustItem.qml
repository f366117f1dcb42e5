import QtQuick
import Kit
import "../Common"

// The plain optotype of an accommodation training.
Item {
    width: 1920
    height: 1080

    LiveStage {
        Picture { objectName: "ESign"; anchors.centerIn: parent }
    }
    BasePanel {}
}
