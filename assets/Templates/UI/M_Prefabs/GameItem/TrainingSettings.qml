import QtQuick
import Kit

// The settings of a running training; the code brings the cells.
Item {
    width: 1184
    height: Math.max(0, Math.ceil(form.children.length / form.columns) * 120 - 20)  // known before it is laid out

    SettingForm { id: form; objectName: "Form"; columns: 3; columnSpacing: 22; cellWidth: 380 }
}
