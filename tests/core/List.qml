import QtQuick
import Kit

Item {
    Column { objectName: "Rows" }
    Label { objectName: "NoFind"; visible: false }
    Prototype {
        objectName: "Row"

        Item {
            Label { objectName: "Text" }
            Button { objectName: "Open" }
        }
    }
}
