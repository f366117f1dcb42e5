import QtQuick

// Stands on a tab whose screen doesn't exist yet.
Label { objectName: "MissingPage"; anchors.centerIn: parent; color: Theme.quiet; text: "此版本还不能显示这一页" }
