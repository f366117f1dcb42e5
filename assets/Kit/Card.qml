import QtQuick

Rectangle {
    radius: Theme.cardRadius
    color: Theme.card
}
