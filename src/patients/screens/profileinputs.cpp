/*
 * Binds the widgets of the patient form to record fields through a table, and gives inputs of
 * different kinds the same pair of functions, show and read. Once attach has built these, show
 * fills the form, follow merges a changed record into it, store collects a person's changes and
 * settle clears the marks of those that got through. To tell a change from mere rounding, an input
 * compares what its widget reads with the record's value and with how that value looked in the
 * widget.
 */
#include "patients/screens/profileinputs.h"

#include "core/gametool.h"
#include "core/records/fields.h"
#include "patients/optiontables.h"
#include "patients/screens/formrules.h"
#include "platform/clock.h"
#include "platform/datepicker.h"

using enum ProfileInputs::Kind;

// The row number is also the index in m_inputs. Paths are relative to the form, whose own path
// attach puts in front.
static constexpr struct {
    const char* path;
    QLatin1StringView field;
    ProfileInputs::Kind kind;
} profile[] = {
    {"HospitalGo/Input", "people_number"_L1, Typed},   {"NameGo/Input", "realname"_L1, Typed},
    {"PhoneGo/Input", "telphone"_L1, Typed},           {"SexDropDown", "sex"_L1, Sex},
    {"AgeGo/DatePicker", "birthday"_L1, Birthday},     {"NudeEyeGo/RighyEYEDp", "lrighteye"_L1, Acuity},
    {"NudeEyeGo/LeftEYEDp", "llefteye"_L1, Acuity},    {"CVAEyeGo/RighyEYEDp", "jrighteye"_L1, Acuity},
    {"CVAEyeGo/LeftEYEDp", "jlefteye"_L1, Acuity},     {"LightStateGo/RightDSInput", "rds"_L1, Lens},
    {"LightStateGo/LeftDSInput", "lds"_L1, Lens},      {"LightStateGo/RightDCInput", "rdc"_L1, Lens},
    {"LightStateGo/LeftDCInput", "ldc"_L1, Lens},      {"LightStateGo/RightCInput", "rquguang"_L1, Typed},
    {"LightStateGo/LeftCInput", "lquguang"_L1, Typed}, {"TrainTime", "intervalbreaktime"_L1, Rest},
    {"EyeDistance", "pupillarydis"_L1, Distance},
};

// m_inputs gets its full size here and must not grow later: the callbacks made in connect hold
// references to its elements.
ProfileInputs::ProfileInputs()
    : m_inputs(std::size(profile)),
      TrainTime(GameConfig::PUPIL_TRAIN_TIME_LOW, GameConfig::PUPIL_TRAIN_TIME_HIGHT, u"min"_s),
      EyeDistance(GameConfig::PUPIL_DISTANCE_LOW, GameConfig::PUPIL_DISTANCE_HIGHT, u"mm"_s) {}

void ProfileInputs::attach(const BasePanel& view, const QString& form) {
    for (size_t i = 0; i < m_inputs.size(); ++i) {
        m_inputs[i].field = profile[i].field;
        connect(m_inputs[i], profile[i].kind, view, form + QLatin1StringView(profile[i].path));
    }
}

void ProfileInputs::connect(Input& input, Kind kind, const BasePanel& view, const QString& path) {
    auto choose = [&input](auto...) { input.isChosen = true; };
    if (kind == Typed || kind == Lens) {
        auto field = view.child<InputField>(path);
        auto written = [kind](const QString& text) { return kind == Lens ? lensPower(text) : text; };
        input.show = [=](const QString& value) { field.setText(written(value)); };
        input.read = [=] { return written(field.text()); };
        if (kind == Typed) return;
        field.onEndEdit([=, show = input.show](const QString& typed) {
            if (!written(typed).isEmpty()) show(typed);  // what can't be read stays, to be corrected
        });
        m_powers += field;
    } else if (kind == Sex || kind == Acuity) {
        auto list = view.child<Dropdown>(path);
        if (kind == Acuity) list.setOptions(acuityOptions());
        input.show = [=](const QString& value) {
            // Any sex other than 男, an empty one too, selects entry 1.
            list.setIndex(kind == Acuity ? acuityOption(value) : value != u"男"_s);
        };
        input.read = [=] { return list.options().value(list.index()); };
        list.onChoose(choose);
    } else if (kind == Birthday) {
        auto picker = view.child<DatePicker>(path);
        input.show = [=](const QString& value) {
            picker.setDate(Tool::birthdayOf(value.toUInt()), Clock::now());
        };
        input.read = [=] { return QString::number(Tool::GetSecondByDateTime(picker.date())); };
    } else {
        BoundedSlider& slider = kind == Rest ? TrainTime : EyeDistance;
        // The record counts the rest in seconds, the slider in minutes. If the slider's bounds
        // allow it, 1250 is shown as 20 and reads back as 1200; Input::shown keeps such a
        // difference from passing for a change.
        int unit = kind == Rest ? 60 : 1;
        slider.attach(view.child<Slider>(path + u"/Slider"_s), view.child<InputField>(path + u"/Input"_s));
        input.show = [&slider, unit](const QString& value) { slider.set(value.toInt() / unit); };
        input.read = [&slider, unit] { return QString::number(slider.value() * unit); };
        slider.onChange = choose;
    }
}

// read has to follow show, to catch the value as the widget rounds it. The flags are cleared last,
// because setting a widget may itself call back and set isChosen.
void ProfileInputs::Input::begin(const QString& value) {
    show(stored = value);
    shown = read();
    isChosen = isSent = false;
}

void ProfileInputs::show(const Model_cmd_peopleinfo_suc& patient, bool isNew) {
    for (Input& input : m_inputs) {
        input.begin(fieldText(patient, input.field));
        // With isChosen set and stored empty, each input of a new patient that reads as non-empty
        // text counts as a change, so that store also writes defaults nobody touched.
        input.isChosen = isNew;
        if (isNew) input.stored.clear();
    }
}

void ProfileInputs::follow(const Model_cmd_peopleinfo_suc& patient) {
    for (Input& input : m_inputs) {
        QString value = fieldText(patient, input.field);
        if (value == input.stored) continue;
        if (input.isTouched()) {
            input.stored = value;
            input.isChosen = true;  // even the value that was shown first would be a change by now
            // The record may have taken over the value from a change without an answer. If a name
            // goes from A to B, isSent becomes true; should the record fall back to A, isSent
            // keeps the input touched, B stays in the widget and store writes it again.
            input.isSent = input.read() == value;
        } else {
            input.begin(value);
        }
    }
}

void ProfileInputs::settle(const REQ_cmd_peopleupdate_req& change) {
    for (Input& input : m_inputs) {
        const QString value = input.read();
        // If the person has typed something else since the request was made, the input keeps its
        // marks and the newer value still has to be stored.
        if (!change.touched.contains(input.field) || value != fieldText(change, input.field)) continue;
        input.shown = value;
        input.isChosen = input.isSent = false;
    }
}

bool ProfileInputs::areReadable() const {
    return std::ranges::all_of(m_powers, [](const InputField& field) {
        // An empty power is allowed. For other text, an empty result of lensPower means that it
        // can't be read.
        return field.text().trimmed().isEmpty() || !lensPower(field.text()).isEmpty();
    });
}

QStringList ProfileInputs::store(Record& request) const {
    QStringList changed;
    for (const Input& input : m_inputs) {
        // The second test leaves out inputs with isSent: they count as touched, but the record has
        // their value already.
        if (!input.isTouched() || input.read() == input.stored) continue;
        setFieldText(request, input.field, input.read());
        changed += input.field;
    }
    return changed;
}
