#pragma once

#include "core/singleton.h"
#include "net/messages/plans.h"

struct Model_cmd_peopleinfo_suc;

// The engine behind examinations and trainings. It has no screen: it reacts to what the clinic server and the
// devices say, and raises the events that screens listen to.
class SubGame : public TSingleton<SubGame> {
public:
    void Init() override;  // before the first message arrives, so that screens hear of it after the engine

private:
    // Patients and their plans, whoever asked for them
    void OnPeopelInfoSuc(const Model_cmd_peopleinfo_suc& reply);
    void OnPeopleTrainInfoOver(const Model_cmd_peopletraininfo_over& reply);
    void OnPeopleTrainOldInfoOver(const Model_cmd_peopletrainoldinfo_over& reply);
};
