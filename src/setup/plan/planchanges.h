#pragma once

#include "core/singleton.h"
#include "net/ask.h"
#include "patients/playerunit.h"
#include "platform/text.h"

// A plan changes at the server first. The server's answer is stored here, with the patient whom the answer
// names, whichever screen is open by then.
class PlanChanges : public VQSingleton<PlanChanges> {
public:
    void Init();

    // An event on the panel bus, with the PlanItem that the server has stored. A mere move raises none.
    static constexpr auto ITEM_STORED = "EVENT_PLAN_ITEM_STORED"_L1;

    // These give the server's answer. What is sent shows in the patient's planAsLeft at once.
    // Adds the item, or changes the one that has its code. With names in `touched`, only these fields change.
    static Answer<Resp> store(const PlanItem& item, const QStringList& touched = {});
    // Changes all but the item's place and time, which stay the plan's.
    static Answer<Resp> storeParameters(const PlanItem& item);
    static Answer<Resp> move(const PlanItem& item);
    static Answer<Resp> remove(const PlanItem& item);

    // Is a change of that item's parameters on its way?
    static bool isChanging(const PlanItem& item);

    // Does a device of this tablet run that item now? Its result would undo a change that only the plan gets.
    std::function<bool(const PlanItem&)> isRunning = [](const PlanItem&) { return false; };

private:
    void OnPeopleTrainChangeSuc(const Resp& reply);
    void OnPeopleTrainDelSuc(const Resp& reply);
};

// The items by their Sort; among equals as the plan has them.
QList<PlanItem> inOrder(const Plan& plan);

// The items to send so that two items of the list change places: these two, then those without a place of
// their own.
QList<PlanItem> exchanged(const QList<PlanItem>& items, qsizetype begin, qsizetype end);
