import QtQuick

// The directions of a training, at the lower right.
SideCard {
    property alias names: pad.names
    property alias confirms: pad.confirms
    property alias idle: pad.idle
    property alias leadsOn: pad.leadsOn

    y: 648
    height: 392

    AnswerPad { id: pad; x: 32; y: 16 }
}
