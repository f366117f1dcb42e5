#pragma once

#include "setup/plan/planchanges.h"

// A changed setting goes from the popup to the server, and only what the server has stored goes to the
// device: to that of the item's patient, if it runs that item, whatever is on the screen by then. Then
// EVENT_RECEIVE_TRAIN_PARAMS is raised with its MAC.
class SettingsRelay : public VQSingleton<SettingsRelay> {
public:
    void Init();  // also gives the popup its sections for trainings

private:
    void OnPeopleTrainChangeSuc(const PlanChanges::Stored& stored);
};
