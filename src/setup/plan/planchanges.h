#pragma once

#include "core/singleton.h"
#include "net/awaited.h"
#include "patients/playerunit.h"
#include "platform/text.h"

// A plan changes at the server first. What it answers is stored here, with the patient whom it names,
// whichever screen is open by then.
class PlanChanges : public VQSingleton<PlanChanges> {
public:
    void Init();

    // Events on the panel bus, raised when the patient's plan is up to date
    static constexpr auto ITEM_STORED = "EVENT_PLAN_ITEM_STORED"_L1;    // with a Stored
    static constexpr auto ITEM_DELETED = "EVENT_PLAN_ITEM_DELETED"_L1;  // with the patient's id
    struct Stored {
        const PlanItem& item;
        bool isNew;
        bool isMove;  // only its place was to change
    };

    // Adds or changes the item of that code; of its parameters only those of its kind are sent.
    static void send(const PlanItem& item);
    static void move(const PlanItem& item);  // the same, for the sake of its place
    static void remove(const PlanItem& item);

    // Does a device of this tablet run that item now? Its result would undo a change of the plan alone.
    std::function<bool(const PlanItem&)> isRunning = [](const PlanItem&) { return false; };

private:
    void OnPeopleTrainChangeSuc(const Resp& reply);
    void OnPeopleTrainDelSuc(const Resp& reply);

    Awaited m_moves;
};

PlanItem planItemOf(const TrainParamUnit& unit);

// The items by their Sort; among equals as the plan has them.
QList<PlanItem> inOrder(const PlanItems& plan);

// What has to be sent for two items of such a list to change places: these two, and then those that had no
// place of their own.
QList<PlanItem> exchanged(const QList<PlanItem>& items, qsizetype begin, qsizetype end);
