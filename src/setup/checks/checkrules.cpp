/*
 * Works out which checks bring others with them and how a drag rearranges them, and converts the
 * text arguments of checks to bits or eye orders and back. The functions keep no state: orders go
 * in and come out by value, and afterDrag chains the two ordering rules.
 */
#include "setup/checks/checkrules.h"

#include <algorithm>

using enum SubCheckEnum::CHECK_TYPE;

quint32 prerequisiteOf(quint32 id) {
    if (id == NRA || id == PRA || id == AdjustCheck || id == AMP) return NearVision;
    return id == ACA ? EyePosCheck : None;
}

void tickPrerequisites(QList<CheckItem>& items) {
    // One pass is enough, because NearVision and EyePosCheck, the checks that others need, have no
    // prerequisite themselves.
    for (CheckItem& item : items)
        item.IsSelect |= std::ranges::any_of(std::as_const(items), [&](const CheckItem& other) {
            return other.IsSelect && prerequisiteOf(other.Id) == item.Id;
        });
}

// The checks that follow each other in this order
static CheckOrder groupOf(quint32 id) {
    for (const CheckOrder& group : {CheckOrder{NRA, BCC, PRA}, CheckOrder{EyePosCheck, ACA}})
        if (group.contains(id)) return group;
    return {id};
}

CheckOrder afterDrag(CheckOrder order, quint32 dragged, quint32 target) {
    if (groupOf(dragged).contains(target)) return order;
    order.removeAll(None);
    order.swapItemsAt(order.indexOf(dragged), order.indexOf(target));
    // Dragging BCC onto X in {NRA, BCC, PRA, X} swaps them to {NRA, X, PRA, BCC}; pulling the
    // group to BCC then gives {X, NRA, BCC, PRA}. Worth's place comes last, as pulling a group can
    // shift it.
    return ResetSimultaneousSort(ModifyCheckOrder(ModifyCheckOrder(order, dragged), target));
}

// checkType must be in the order: its group is put in where it is met, and the other members are
// dropped elsewhere.
CheckOrder ModifyCheckOrder(CheckOrder order, quint32 checkType) {
    CheckOrder group = groupOf(checkType), pulled;
    group.removeIf([&](quint32 id) { return !order.contains(id); });
    for (quint32 id : std::as_const(order)) {
        if (id == checkType)
            pulled += group;
        else if (!group.contains(id))
            pulled += id;
    }
    return pulled;
}

CheckOrder ResetSimultaneousSort(CheckOrder order) {
    qsizetype first =
        std::ranges::find_if(order, [](quint32 id) { return id >= EyePosCheck; }) - order.begin();
    qsizetype worth = order.indexOf(SimultaneouslyCheck);
    // One that already stands before the first such check stays where it is.
    if (worth > first) order.move(worth, first);
    if (worth < 0 && first < order.size()) order.insert(first, None);  // its place stays empty
    return order;
}

std::optional<quint32> bitsOf(const QString& arg) {
    bool isNumber = false;
    quint32 bits = arg.toUInt(&isNumber);
    return isNumber ? std::optional(bits) : std::nullopt;
}

// "2,0," gives both and left switched on, then right added as off. Repeated and unknown keys are
// skipped, and with no key left both is switched on.
QList<EyeTurn> eyeOrderOf(const QString& arg) {
    QList<EyeTurn> order;
    auto add = [&order](EyeTurn::Eye eye, bool isOn) {
        if (!order.contains(EyeTurn{eye, true})) order += {eye, isOn};
    };
    static const QStringList keys = {u"0"_s, u"1"_s, u"2"_s};
    for (const QString& key : arg.split(u','))
        if (keys.contains(key)) add(static_cast<EyeTurn::Eye>(key.toInt()), true);
    if (order.isEmpty()) add(EyeTurn::Both, true);
    for (auto eye : {EyeTurn::Left, EyeTurn::Right, EyeTurn::Both}) add(eye, false);
    return order;
}

QString eyeOrderText(const QList<EyeTurn>& order) {
    QStringList keys;
    // An eye that is off leaves an empty entry, which eyeOrderOf skips, so it comes back behind
    // those that are on.
    for (auto [eye, isOn] : order) keys += isOn ? QString::number(eye) : QString();
    return keys.join(u',');
}
