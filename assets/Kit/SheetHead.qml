import QtQuick

// The head of a report's first Sheet: the clinic, the kind of report, the patient and the date.
Item {
    id: head

    property alias kind: kind.text
    property bool namesPatient: true
    readonly property string whose: (name.text + "　" + time.text).trim()

    width: 2100
    height: Math.round(patient.y + patient.height + 8)

    component Line: Label { font.pixelSize: 36 }

    Label {
        id: hospital
        objectName: "Title"
        width: head.width
        color: Theme.ink
        font.pixelSize: 72
        font.bold: true
        font.letterSpacing: 6
        lineHeight: 0.9
        wrapMode: Text.Wrap
        maximumLineCount: 4
        horizontalAlignment: Text.AlignHCenter
    }
    Label {
        id: kind
        y: hospital.height + 8
        width: head.width
        height: text ? implicitHeight : 0
        leftPadding: 24
        font.pixelSize: 48
        font.letterSpacing: 24
        horizontalAlignment: Text.AlignHCenter
    }
    Rectangle { id: rule; y: kind.y + kind.height + 32; width: head.width; height: 8; color: Theme.ink }
    Rectangle { y: rule.y + 14; width: head.width; height: 2; color: Theme.ink }
    Item {
        id: patient
        x: 24
        y: rule.y + 16
        width: head.width - 2 * x
        height: 112

        Row {
            anchors.verticalCenter: parent.verticalCenter
            spacing: 120
            visible: head.namesPatient

            Line { id: name; objectName: "tx_name"; width: Math.min(implicitWidth, 720); elide: Text.ElideRight; font.bold: true }
            Line { objectName: "tx_sex" }
            Line { objectName: "tx_age" }
        }
        Line { id: time; objectName: "checkTimeTx"; anchors.right: parent.right; height: parent.height }
    }
}
