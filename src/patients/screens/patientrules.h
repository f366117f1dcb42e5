#pragma once

#include "patients/playerunit.h"

// What may be done with a patient: the rules behind the buttons of the patient list. In each of them the
// first case that fits counts.

// The device that a patient is bound to
struct BoundDevice {
    QString mac;          // empty: none
    bool isBusy = false;  // at work, or its patient is choosing a game

    explicit operator bool() const { return !mac.isEmpty(); }
};

// How the button that starts a training looks.
struct TrainButton {
    QString text;
    bool isLit;
};
TrainButton trainButton(const PlayerUnit& p, const BoundDevice& device);

enum class PatientStep {
    None,
    // These first ask the server about the patient.
    Edit,
    ShowPlan,
    Train,
    Check,
    // These don't.
    ShowProgress,
    ShowRecords,
    TopUp,          // more trainings
    StartOnDevice,  // the training, on the device that the patient is bound to
    ChooseDevice,
};

// What a press, or the server's answer to it, leads to: a step, after a dialog with one button if there is a
// text for it.
struct Outcome {
    PatientStep step = PatientStep::None;
    QString title = {};
    QString text = {};
    QString button = {};
};

Outcome checkPress(const PlayerUnit& p, const BoundDevice& device);
Outcome checkAnswer(const PlayerUnit& p);

Outcome trainPress(const PlayerUnit& p, const BoundDevice& device, const QString& buttonText);
Outcome trainAnswer(const PlayerUnit& p, const BoundDevice& device);  // the plan was known before
Outcome trainPlanAnswer(const PlayerUnit& p);                         // it has just come
