import QtQuick

// The root of a screen in the shell: its objects stand between the title bar and the tabs, which stay free.
View {
    default property alias content: area.data

    modal: false

    Item {
        id: area
        x: Theme.pageMargin
        y: 128
        width: parent.width - 2 * Theme.pageMargin
        height: 808
    }
}
