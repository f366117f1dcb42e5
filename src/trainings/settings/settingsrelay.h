#pragma once

#include "setup/plan/planchanges.h"

// A changed setting goes from the popup to the server. Once the server has stored it, the device of the
// item's patient gets it, if that device runs the item, whatever is on the screen by then. Then
// EVENT_RECEIVE_TRAIN_PARAMS is raised with the device's MAC.
class SettingsRelay : public VQSingleton<SettingsRelay> {
public:
    void Init();  // also gives the popup its sections for trainings

private:
    void OnPeopleTrainChangeSuc(const PlanItem& item);
    static Routine tellDevice(PlanItem item);
};
