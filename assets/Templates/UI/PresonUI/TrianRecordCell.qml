import QtQuick
import Kit

TableRow {
    width: 1776

    Label { objectName: "UserCellTx"; width: 720; height: parent.height; elide: Text.ElideRight }
    Label { objectName: "rechargeCellTime"; x: 760; height: parent.height }
    Label { objectName: "rechargeCellNum"; x: 1400; height: parent.height }
}
