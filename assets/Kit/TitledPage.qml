import QtQuick

// The root of a screen that has a title bar and no bar at its foot.
View {
    property alias title: bar.title
    property alias backIsDimmed: bar.backIsDimmed

    color: Theme.page

    // Its ground reaches on, in a window that is higher than the stage.
    Rectangle { y: parent.height - 1; width: parent.width; height: 1000; color: Theme.page }
    TitleBar { id: bar; lined: false }
}
