import QtQuick
import Kit

// Holds the live view of one device.
View { color: Theme.page }
