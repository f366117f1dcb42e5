import QtQuick
import Kit

// A record that was entered by hand, on paper.
Sheet {
    head: title
    legend: "OD 右眼　OS 左眼　OU 双眼"

    Column {
        objectName: "CheckSelfInfo"

        SheetHead { id: title; objectName: "Title"; kind: "检查结果记录表"; namesPatient: false }
        ManualForm { objectName: "info"; paper: true }
    }
}
