import QtQuick

// A cell in the heading of a table.
FieldCaption { height: parent.height }
