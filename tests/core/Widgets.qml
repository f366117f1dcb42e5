import QtQuick
import Kit
import Platform

Item {
    DragArea {
        objectName: "Items"
        width: 300
        height: 100

        Rectangle { objectName: "a"; width: 100; height: 100 }
        Rectangle { objectName: "b"; x: 100; width: 100; height: 100 }
        Rectangle { objectName: "c"; x: 200; width: 100; height: 100 }
    }
    Button {
        objectName: "Button"
        y: 600
    }
    Field {
        objectName: "Field"
        y: 700
    }
    Slider {
        objectName: "Slider"
        y: 800
        value: 0.5
    }
    Label {
        objectName: "Text"
        y: 900
        font.pixelSize: 24
    }
    Dropdown {
        objectName: "Dropdown"
        x: 400
        model: ["5", "10"]
    }
    Toggle {
        objectName: "Toggle"
        x: 400
        y: 600
    }
    Entry {
        objectName: "Entry"
        x: 1000
        y: 600
    }
    PictureButton { x: 1000 }
}
