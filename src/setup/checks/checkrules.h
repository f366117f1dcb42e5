#pragma once

#include <optional>

#include "setup/checks/checkitem.h"

// Which checks need others, and in which order they may stand.

// The check without which this one can't be made; None for most.
quint32 prerequisiteOf(quint32 id);

// Ticks what the ticked checks need, as far as it is in the list.
void tickPrerequisites(QList<CheckItem>& items);

// Checks by their place. None leaves a place empty.
using CheckOrder = QList<quint32>;

// One check was dragged onto another.
CheckOrder afterDrag(CheckOrder order, quint32 dragged, quint32 target);

// Pulls NRA, BCC and PRA, or eye position and AC/A together where this one of them stands.
CheckOrder ModifyCheckOrder(CheckOrder order, quint32 checkType);

// Worth's four dots come before every check that needs both eyes to see at once.
CheckOrder ResetSimultaneousSort(CheckOrder order);

// The bits of an argument; nothing when it isn't a number.
std::optional<quint32> bitsOf(const QString& arg);

// The order of eyes for flipper and amplitude: "2,0," is both eyes, then the left one.
struct EyeTurn {
    enum Eye { Left, Right, Both } eye;
    bool isOn;
    bool operator==(const EyeTurn&) const = default;
};
QList<EyeTurn> eyeOrderOf(const QString& arg);  // always all three
QString eyeOrderText(const QList<EyeTurn>& order);
