#pragma once

#include "device/connecteddevicedata.h"
#include "patients/playerunit.h"
#include "platform/text.h"

// What a device's card shows, and what its buttons do. In each rule the first case that fits counts.

// All that the rules look at.
struct CardFacts {
    const ConnectedDeviceData* device = nullptr;
    const PlayerUnit* patient = nullptr;  // bound to the device; nullptr if UserManager doesn't know him
    bool isListed = true;                 // the tablet's list of devices (devices()) still has it
    bool isLinked = true;                 // its connection is open
};
CardFacts factsOf(const ConnectedDeviceData* device);  // as things are now

enum class CardStep {
    None,
    Redraw,
    Quit,
    RemoveDevice,
    // Work
    ChooseChecks,
    BeginCheck,  // the current one of an examination that is under way
    PrepareTraining,
    BeginTraining,  // the current item of a day that is under way
    Pause,
    Resume,
    EndCheck,
    EndTraining,
    // The binding
    BindHandedOver,
    FindPatient,
    ListPatients,  // without binding one
    Release,
    // Other screens
    AddPlanItem,
    TopUp,
    ShowLiveView,
    ShowTimes,
};

// What a press leads to: a step, after a dialog if there is a text for it.
struct CardOutcome {
    CardStep step = CardStep::None;
    QString text = {};
    QString title = u"提示"_s;
    QString sure = u"确定"_s;
    bool canCancel = false;
};

CardOutcome playPress(const CardFacts& card);
CardOutcome stopPress(const CardFacts& card);
CardOutcome enlargePress(const CardFacts& card);
CardOutcome addPress(const CardFacts& card, bool hasHandedOver);

// Has the patient begun a day or an examination at this device that isn't over yet?
bool isUnderWay(const CardFacts& card);

// The patient of this card is wanted at another device.
CardOutcome movePatient(const CardFacts& card);

bool showsExamination(const CardFacts& card);   // else the patient's training
DayState playIconState(const CardFacts& card);  // of an examination too
DEVICE_STATE shownState(const CardFacts& card);

QString GetStateIconPath(DEVICE_STATE state);
QString GetPlayChangeBtIconPath(DayState iconState);
