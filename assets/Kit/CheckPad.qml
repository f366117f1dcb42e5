import QtQuick

// The directions of an examination, at the lower right.
TrainingPad { objectName: "dir"; names: ["up", "down", "left", "right"] }
