#pragma once

#include "net/messages/devicelink.h"
#include "setup/plan/planform.h"

struct SubGameBaseTrainingParam;

// What can be changed while a device runs a training. One row joins a widget of the popup, a field of the
// plan item, a field of the device's parameters and its key in the JSON that the device gets.
struct RunningSetting {
    enum Use { Shown, Hidden, Unused };  // what is unused is shown dimmed, and is 0
    enum Value { AsIs, Lens };           // the parameters have a lens as its word, the plan as its index

    const char* path;  // nullptr: no widget
    int place;         // in the popup
    const PlanSetting& setting;
    const char* param;
    const char* key = nullptr;  // nullptr: the same as param
    Value value = AsIs;
    Use (*use)(quint32 code) = [](quint32) { return Shown; };
};

struct TrainingSettings {
    using Param = SubGameBaseTrainingParam;
    using Tell = std::shared_ptr<BluetoothRequest> (*)(const TrainingSettings&, const QString& mac,
                                                       const PlanItem& item, const Param& running);
    quint32 type;
    quint32 id;
    const char* section;               // of the popup; nullptr: it has none
    quint32 (*code)(const Param&);     // of the plan item that the device runs
    std::vector<RunningSetting> rows;  // in the order of the JSON
    Tell tell;                         // the message for the device; nullptr: it gets none
    std::string log;                   // with fields of the item in braces

    QList<FormRow> formRows(const Param& running) const;

    // The plan's item with the values that the device runs with.
    PlanItem asRunning(PlanItem planned, const Param& running) const;

    // Puts the item's values into the device's parameters. False, with nothing changed, when the item names a
    // lens that the wheels don't have.
    bool apply(const PlanItem& item, Param& running) const;
};

const std::vector<TrainingSettings>& trainingSettings();
const TrainingSettings* settingsOf(quint32 type, quint32 id);  // nullptr: that game has none
