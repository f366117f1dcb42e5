/*
 * Describes, in one table, which settings of each running training can be changed and how they
 * travel between plan, popup and device. An entry is found by game type and id, and its code
 * function derives the plan item's code from the device's parameters. That code decides which rows
 * are shown, dimmed or hidden. asRunning carries values from the parameters to the plan item,
 * formRows picks the widgets, and apply carries the edited values back. The entry's tell function
 * then builds the device's message from the item. Lenses need translating on the way, as the two
 * sides store them differently.
 */
#include "trainings/settings/trainingsettings.h"

#include <algorithm>
#include <limits>

#include "core/records/fields.h"
#include "device/messages/trainings.h"
#include "patients/gametypes.h"
#include "patients/lenses.h"
#include "views/devicepanel.h"

namespace {

using Param = TrainingSettings::Param;
using Rows = std::vector<RunningSetting>;
using Message = std::shared_ptr<BluetoothRequest>;
using enum RunningSetting::Use;
using enum RunningSetting::Value;

// The option of the same power, whatever its sign; -1: none.
int optionOfLens(const PlanSetting& lenses, quint32 word) {
    // isLens stays false when the word's text is no number, and the loop then doesn't run. The
    // option texts lose their last character before they are read as numbers. Comparing doubles
    // exactly works here because both sides are parsed from decimal text.
    bool isLens = false;
    double power = std::abs(SubGameConfig::GetGlassDegree(word).toDouble(&isLens));
    for (int option = 0; isLens && option < lenses.options.size(); ++option)
        if (std::abs(lenses.options[option].chopped(1).toDouble()) == power) return option;
    return -1;
}

// Writes every row in table order, hidden ones and those without a widget too, so the device gets
// the full set each time. Values come from the plan item, so a lens goes out as its option index
// and not as the word that apply stores.
Message asJson(const TrainingSettings& settings, const QString& mac, const PlanItem& item, const Param&) {
    QStringList members;
    for (const RunningSetting& row : settings.rows)
        members += format(u"\"{0}\":{1}", row.key ? row.key : row.param, item.*row.setting.field);
    return NewDeviceRequest<REQ_cmd_req_bt_right_side_check_train>(mac, u'{' + members.join(u',') + u'}');
}

template <class Request>
Message asPicSize(const TrainingSettings&, const QString& mac, const PlanItem& item, const Param&) {
    return NewDeviceRequest<Request>(mac, item.ppicsize);
}

Message asVectorMode(const TrainingSettings&, const QString& mac, const PlanItem& item,
                     const Param& running) {
    // The time is capped at 32767, the largest signed 16-bit number: 40000 seconds would be sent
    // as 32767. The message carries the time along with the mode, so it has to come from the
    // running parameters.
    auto seconds = std::min<quint16>(running.GameTotalSecond, std::numeric_limits<qint16>::max());
    return NewDeviceRequest<REQ_cmd_req_bt_variable_train>(mac, seconds, item.fusiontraintype);
}

template <quint32 code>
quint32 always(const Param&) {
    return code;
}
// The codes are computed from parameters that no row writes, so applying a change can't alter
// which item the device is taken to run. Here EyeNMT 2 gives 13.
quint32 adjustCode(const Param& running) { return 11 + fieldNumber(running, "EyeNMT"); }
quint32 simultaneousCode(const Param& running) { return 21 + fieldNumber(running, "eyeChoose"); }
quint32 fusionCode(const Param& running) {
    // Gives 31 to 33, and 34 to 36 when isNear is 1: ExamRH 1 with isNear 1 is 31 + 1 + 3 = 35.
    // Without the cap, an ExamRH of 3 would run into the near codes.
    return 31 + std::min(fieldNumber(running, "ExamRH"), 2u) + 3 * fieldNumber(running, "isNear");
}
quint32 stereoCode(const Param& running) { return fieldNumber(running, "isNear") ? 42 : 41; }
quint32 afterimageCode(const Param& running) { return 111 + fieldNumber(running, "EyeNMT"); }
// The cap keeps the code within 211 to 214, so exactly one of the four lens rows of the reading
// table applies.
quint32 readingCode(const Param& running) { return 211 + std::min(fieldNumber(running, "EyeNMT"), 3u); }

// The codes are template arguments so that each instance is a plain function, which is what
// RunningSetting::use can hold.
template <quint32... codes>
RunningSetting::Use only(quint32 code) {
    return ((code == codes) || ...) ? Shown : Hidden;
}
template <quint32... codes>
RunningSetting::Use unless(quint32 code) {
    return ((code == codes) || ...) ? Hidden : Shown;
}
// Meant for the reading codes, where the even ones, 212 and 214, are those with the minus lenses.
// For 211 and 213 the row stays in the form, dimmed and 0.
RunningSetting::Use withMinusLens(quint32 code) { return code % 2 == 0 ? Shown : Unused; }

// clang-format off
std::vector<TrainingSettings> allSettings() {
    // The rows keep references to these settings, not copies, so planSettings has to return
    // objects that outlive the table.
    const PlanSettings& s = planSettings();
    // The order of the rows is that of the JSON; the number after the path orders the widgets.
    // KeyGlassTx is the tenth member but stands third in the form, at place 2. Places must differ
    // among rows shown together, as formRows keeps one row for each.
    const Rows adjust = {
        {"LPositiveTx/trianTimeDropdown",        0,  s.leftPlus,   "LefteyePositive",  nullptr, Lens},
        {"LNegativeTx/trianTimeDropdown",        1,  s.leftMinus,  "LefteyeNegative",  nullptr, Lens},
        {"RPositiveTx/trianTimeDropdown",        3,  s.rightPlus,  "RighteyePositive", nullptr, Lens},
        {"RNegativeTx/trianTimeDropdown",        4,  s.rightMinus, "RighteyeNegative", nullptr, Lens},
        {"PositiveSignSizeTx/trianTimeDropdown", 6,  s.plusSize,   "PSightingMarkSize"},
        {"NegativeSignSizeTx/trianTimeDropdown", 7,  s.minusSize,  "NSightingMarkSize"},
        {"SignKindTx/trianTimeDropdown",         9,  s.mark,       "SightingMarkType"},
        {"PassTimeTx/trianTimeDropdown",         10, s.response,   "ResponseTime"},
        {"KeySignSizeTx/trianTimeDropdown",      8,  s.sizeLock,   "LockSightingMarkSize"},
        {"KeyGlassTx/trianTimeDropdown",         2,  s.lensLock,   "LockGlass"},
        {"RankTx/trianTimeDropdown",             5,  s.span,       "StepSpan"},
    };
    // The picture size has no widget, but its row is needed: through it the size gets into the
    // JSON and back from the parameters. The goodEye row is hidden for code 23, which is eyeChoose
    // 2.
    const Rows simultaneous = {
        {"isBg/YesToggle",            2, s.background,  "isFlickerBg", "stimulatebackground"},
        {"flash/trianTimeDropdown",   1, s.flashing,    "FlickerTime", "tss_alternateflashingtime"},
        {"isFlash/YesToggle",         0, s.isFlash,     "IsFlash",     "isFlash"},
        {"goodEye/trianTimeDropdown", 3, s.suppression, "Dominanteye", "iinhibitionarg", AsIs, unless<23>},
        {nullptr,                     4, s.figure,      "PicSize",     "ppicsize"},
    };
    // Codes 31 and 34 hide convergence, 32 and 35 hide divergence. 33 and 36 show both and hide
    // the mode instead.
    const Rows fusion = {
        {"jihe/trianTimeDropdown",       1, s.convergence, "Fucou",           nullptr, AsIs, unless<31, 34>},
        {"sankai/trianTimeDropdown",     0, s.divergence,  "Divide",          nullptr, AsIs, unless<32, 35>},
        {"SignSizeTx/trianTimeDropdown", 2, s.fusionSize,  "ESize"},
        {"mSlider",                      4, s.speed,       "Speed"},
        {"trainType/trianTimeDropdown",  3, s.fusionMode,  "Fusiontraintype", nullptr, AsIs, unless<33, 36>},
    };
    const Rows vector = {
        {"modelTx/trianTimeDropdown", 0, s.vectorMode, "Fusiontraintype", nullptr, AsIs, unless<33, 36>},
    };
    const Rows stereo = {
        {"stereo/trianTimeDropdown",     1, s.disparity,     "Stere"},
        {"SignKindTx/trianTimeDropdown", 0, s.stereoPicture, "Sightingmarktype"},
    };
    // The device's message for an after-image training carries the item's picture size, not its kind of
    // fixation.
    const Rows afterimage = {{nullptr, 0, s.targetSize, "AfterimageType"}};
    // Shared by the watch, scan and both follow trainings. The key differs from the parameter in
    // its first letter and matters for the scan training, the one of these that sends JSON.
    const Rows size = {{"sizeTx/picSizeDp", 0, s.targetSize, "PicSize", "picSize"}};
    // Four lens rows share one widget and place 0. That works because each is limited to one code,
    // so no two of them are shown at once.
    const Rows reading = {
        {"sizeTx/trianTimeDropdown",        3, s.readSize,    "PicSize"},
        {"SignKindTx/trianTimeDropdown",    0, s.readLens[0], "LeftEyePositive",  nullptr, Lens, only<211>},
        {"SignKindTx/trianTimeDropdown",    0, s.readLens[1], "LeftEyeNegative",  nullptr, Lens, only<212>},
        {"SignKindTx/trianTimeDropdown",    0, s.readLens[2], "RightEyePositive", nullptr, Lens, only<213>},
        {"SignKindTx/trianTimeDropdown",    0, s.readLens[3], "RightEyeNegative", nullptr, Lens, only<214>},
        {"Step/trianTimeDropdown",          6, s.readStep,    "Step",             nullptr, AsIs, withMinusLens},
        {"KindESign/trianTimeDropdown",     4, s.readRow,     "SignKind"},
        {"StepCount/trianTimeDropdown",     5, s.readCount,   "Count"},
        {"MaxStepDegree/trianTimeDropdown", 7, s.readMax,     "MaxDegree",        nullptr, AsIs, withMinusLens},
        {"TrainMode/trianTimeDropdown",     2, s.readMode,    "TrainMode"},
        {"LockGlass/LockGlassDropdown",     1, s.readLock,    "LockGlass"},
    };

    using Type = GAME_TYPE_ENUM;
    using Id = TRAINING_GAME_ID;
    constexpr quint32 any = GameView::anyId;
    constexpr auto follow = asPicSize<REQ_cmd_req_bt_follow_train>;
    constexpr auto sizeLog = "mod.ppicsize=={ppicsize}";
    const std::string adjustLog =
        "mod.lefteyepositive=={lefteyepositive},mod.lefteyenegative:{lefteyenegative},"
        "mod.tj_lockglass:{tj_lockglass},mod.tj_locksightingmarksize:{tj_locksightingmarksize},"
        "mod.npicsize:{npicsize},mod.ppicsize:{ppicsize},mod.tj_responsetime:{tj_responsetime},"
        "mod.righteyenegative:{righteyenegative},mod.righteyepositive:{righteyepositive},"
        "mod.sightingmarktype:{sightingmarktype},mod.stepspan:{stepspan}";
    // settingsOf takes the first match, so an entry for one id has to stand before the entry for
    // any id of the same type, as the two for ADJUST do.
    return {
        {Type::ADJUST, Id::E, "adjustTrain", adjustCode, adjust, asJson, adjustLog},
        {Type::ADJUST, any, "adjustTrain", adjustCode, adjust, asJson, "GameItem===============" + adjustLog},
        {Type::SIMULTANEOUSVISION, Id::SIMULTANEOUSTRAINING, "SimultaneousTrain", simultaneousCode, simultaneous, asJson,
         "mod.ppicsize=={ppicsize},mod.iinhibitionarg:{iinhibitionarg},"
         "mod.tss_alternateflashingtime:{tss_alternateflashingtime},mod.isFlash:{isFlash},"
         "mod.stimulatebackground:{stimulatebackground}"},
        {Type::BLEND, Id::IMAGEBLEND, "TrainingBlendItem", fusionCode, fusion, asJson,
         "mod.fusiondivide=={fusiondivide},mod.fusionconverge:{fusionconverge},mod.ppicsize:{ppicsize},"
         "mod.speed:{speed}"},
        {Type::BLEND, Id::REDBLUE, "VariableVectorTrain/Center", fusionCode, vector, asVectorMode, ""},
        {Type::STEREO, any, "TrainingStereoItem", stereoCode, stereo, asJson,
         "mod.sightingmarktype=={sightingmarktype},mod.stere:{stere}"},
        {Type::AFTERIMAGE_TRAIN, any, nullptr, afterimageCode, afterimage, asPicSize<REQ_cmd_req_bt_afterimage_train>,
         "mod.ppicsize==={ppicsize}"},
        {Type::WATCH_TRAIN, any, "Watch", always<121>, size, follow, ""},
        {Type::SCAN_TRAIN, any, "ScanViewTrain", always<131>, size, asJson, sizeLog},
        {Type::FOLLOW_TRAIN, Id::FOLLOW_TRAIN, "TheFollowTrain", always<141>, size, follow, sizeLog},
        // No message for line tracing: the device would take a size for a mode or an answer.
        {Type::FOLLOW_TRAIN, Id::EYE_FOLLOW_TRAIN, nullptr, always<141>, size, nullptr, sizeLog},
        {Type::PN_READING_TRAIN, any, "PNLensReading", readingCode, reading, asJson,
         "mod.ppicsize=={ppicsize},lenses:{lefteyepositive},{lefteyenegative},{righteyepositive},{righteyenegative},"
         "step:{stepspan},row:{sightingmarktype},count:{fusiontraintype},max:{fusiontype},mode:{iinhibitionarg},"
         "lock:{tj_lockglass}"},
    };
}
// clang-format on

}  // namespace

// Built on the first call and not changed afterwards, so pointers to its entries, as settingsOf
// returns and Running keeps, stay valid.
const std::vector<TrainingSettings>& trainingSettings() {
    static const std::vector<TrainingSettings> all = allSettings();
    return all;
}

// An id without an entry of its own falls back to the type's entry for any id, if there is one.
// FOLLOW_TRAIN has none, so an id other than its two gives nullptr.
const TrainingSettings* settingsOf(quint32 type, quint32 id) {
    for (const TrainingSettings& settings : trainingSettings())
        if (settings.type == type && (settings.id == id || settings.id == GameView::anyId)) return &settings;
    return nullptr;
}

QList<FormRow> TrainingSettings::formRows(const Param& running) const {
    // The map sorts by place, which turns the JSON order of the rows into the order of the form. A
    // second row with the same place would replace the first.
    QMap<int, FormRow> byPlace;
    for (const RunningSetting& row : rows) {
        RunningSetting::Use use = row.use(code(running));
        if (row.path && use != Hidden) byPlace.insert(row.place, {row.path, &row.setting, use == Unused});
    }
    return byPlace.values();
}

// Works on its own copy of the item, so fields that no row names, such as the planned time, come
// back as they were.
PlanItem TrainingSettings::asRunning(PlanItem item, const Param& running) const {
    for (const RunningSetting& row : rows) {
        RunningSetting::Use use = row.use(code(running));
        // An unused setting counts as 0 whatever the device reports, which matches its dimmed
        // widget. A hidden one that isn't a lens is still copied from the parameters.
        quint32 value = use == Unused ? 0 : fieldNumber(running, row.param);
        if (row.value == AsIs)
            item.*row.setting.field = value;
        else if (int option = use == Hidden ? -1 : optionOfLens(row.setting, value); option >= 0)
            item.*row.setting.field = option;
    }
    return item;
}

// Relies on the item's type being the code of the running parameters, as it decides by that type
// which lens rows count; tellDevice checks this beforehand. Hidden rows that aren't lenses are
// written as well.
bool TrainingSettings::apply(const PlanItem& item, Param& running) const {
    // The values are collected first and written after the loop, so a lens that is refused in a
    // later row can't leave the parameters half changed.
    QList<std::pair<const char*, quint32>> values;
    for (const RunningSetting& row : rows) {
        quint32 value = item.*row.setting.field;
        if (row.value == Lens) {
            if (row.use(item.traintype) == Hidden) continue;  // the occluder stays
            // Has to come before the indexing below, which would otherwise read past the options
            // for an unknown index.
            if (row.setting.optionOf(value) < 0) return false;
            // The way back from optionOfLens: the plan's index picks the option's text, and that
            // is turned into the word the parameters hold.
            value = SubGameConfig::GetGlassIndexInt(row.setting.options[value]);
        }
        values.emplaceBack(row.param, value);
    }
    for (auto [name, value] : values) setFieldNumber(running, name, value);
    return true;
}
