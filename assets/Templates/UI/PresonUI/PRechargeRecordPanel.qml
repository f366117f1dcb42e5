import QtQuick
import Kit

// The operator's own top-ups, of which there are none.
TitledPage {
    title: "充值记录"

    Card {
        x: Theme.pageMargin
        y: 128
        width: 1840
        height: 920

        Label { anchors.centerIn: parent; color: Theme.quiet; text: "还没有充值记录" }
    }
}
