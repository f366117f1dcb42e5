#pragma once

#include "core/ui/boundedslider.h"
#include "core/ui/panel.h"
#include "net/messages/patients.h"

// The inputs of the patient form, each for a field of the patient's record. What a person has touched stays
// until it is stored, and the rest follows the record.
class ProfileInputs {
public:
    enum Kind { Typed, Lens, Sex, Acuity, Birthday, Rest, Distance };

    ProfileInputs();
    ProfileInputs(const ProfileInputs&) = delete;

    void attach(const BasePanel& view, const QString& form);  // once, in the view's Init
    void show(const Model_cmd_peopleinfo_suc& patient, bool isNew);
    void follow(const Model_cmd_peopleinfo_suc& patient);
    void settle(const REQ_cmd_peopleupdate_req& change);  // this change is stored now

    bool areReadable() const;  // else nothing may be stored

    // Writes what a person has changed, or all values of a new patient, into a request with the same field
    // names. Gives the names of the fields that it has written.
    QStringList store(Record& request) const;

private:
    struct Input {
        std::function<void(const QString& value)> show;
        std::function<QString()> read;
        QLatin1StringView field;
        QString stored;         // in the record
        QString shown;          // the same as the widget shows it, perhaps only roughly: 0.35 as 0.4
        bool isChosen = false;  // a person has chosen it, though it may be what was shown
        bool isSent = false;    // but not answered: the record has the value, and may lose it again

        bool isTouched() const { return isSent || (read() != stored && (isChosen || read() != shown)); }
        void begin(const QString& value);
    };
    void connect(Input& input, Kind kind, const BasePanel& view, const QString& path);

    std::vector<Input> m_inputs;
    QList<InputField> m_powers;  // of lenses
    BoundedSlider TrainTime, EyeDistance;
};
