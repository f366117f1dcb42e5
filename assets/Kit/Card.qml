import QtQuick

// The ground for what belongs together.
Rectangle {
    radius: Theme.cardRadius
    color: Theme.card
}
