import QtQuick
import Kit

// A day of training on paper. Code adds a TrainingRecord for each result.
Sheet {
    head: title

    Column {
        readonly property bool paper: true

        objectName: "TrainInfo"
        spacing: 20

        SheetHead { id: title; objectName: "Title" }
    }
}
