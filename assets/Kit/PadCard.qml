import QtQuick

// The directions of an examination, at the lower right.
SideCard {
    y: 648
    height: 392

    AnswerPad { objectName: "dir"; x: 32; y: 16; names: ["up", "down", "left", "right"] }
}
