/*
 * Holds the table that ties item codes to editor sections, with the widgets and starting options
 * of each section. preset() turns a section into a new item, and openedItem() lays a stored item
 * over that preset for editing. formRows() passes the rows on to PlanForm. Table and settings are
 * built once and then shared, so pointers into them stay valid and serve as identity.
 */
#include "setup/plan/plansections.h"

#include <algorithm>

#include "patients/gametypes.h"

namespace {

using Rows = std::vector<EditorRow>;

// The presets are option numbers, not stored values: option 14 of the minutes is "15", stored as
// 900 seconds. Which eye is trained is decided by the two lens settings passed in; the other eye
// gets no row.
Rows oneEyeAdjust(const PlanSetting& plus, const PlanSetting& minus) {
    const PlanSettings& s = planSettings();
    return {{"TimeDropdown", s.minutes, 14},         {"PositiveDropdown", plus, 3},
            {"NegativeDropdown", minus, 1},          {"SyncTargetDropdown", s.lensLock},
            {"TargetKindDropdown", s.mark},          {"PTargetSizeDropdown", s.plusSize, 3},
            {"NTargetSizeDropdown", s.minusSize, 3}, {"SyncSizeDropdown", s.sizeLock},
            {"ResponseDropdown", s.response, 4},     {"SpanDropdown", s.span}};
}

// Has a lens pair for each eye, while the sizes, the locks and the step are shared by both.
Rows bothEyesAdjust() {
    const PlanSettings& s = planSettings();
    return {{"TimeDropdown", s.minutes, 14},
            {"LeftPositiveDropdown", s.leftPlus, 3},
            {"LeftNegativeDropdown", s.leftMinus, 1},
            {"SyncTargetDropdown", s.lensLock},
            {"TargetKindDropdown", s.mark},
            {"RightPositiveDropdown", s.rightPlus, 3},
            {"RightNegativeDropdown", s.rightMinus, 1},
            {"SpanDropdown", s.span},
            {"ResponseDropdown", s.response, 4},
            {"PTargetSizeDropdown", s.plusSize, 3},
            {"NTargetSizeDropdown", s.minusSize, 3},
            {"SyncSizeDropdown", s.sizeLock}};
}

// The row for the good eye's suppression appears when one eye is the suppressed one. Alternating
// suppression, code 23, leaves it out.
Rows simultaneous(bool hasGoodEye) {
    const PlanSettings& s = planSettings();
    Rows rows = {{"TimeDropdown", s.minutes, 9},
                 {"TargetKindDropdown", s.figure},
                 {"IsFlashToggleGroup/ToggleYes", s.isFlash, 1},
                 {"AlternatelyTimeDropdown", s.flashing, 2},
                 {"IsAddCJBGToggleGroup/ToggleYes", s.background}};
    if (hasGoodEye) rows.push_back({"GoodEyeDropdown", s.suppression});
    return rows;
}

// kind is the option of fusionKind: 0, 1 or 2. Its row is fixed, so the section decides the kind
// and the widget just displays it. The presets 17 mean 18 for divergence, which counts from 1, and
// 21 for convergence, which counts from 4.
Rows fusion(int kind) {
    const PlanSettings& s = planSettings();
    return {{"TimeDropdown", s.minutes, 9},          {"RongHeKindDropdown", s.fusionKind, kind, true},
            {"DivideDropdown", s.divergence, 17},    {"FuCouDropdown", s.convergence, 17},
            {"TargetKindDropdown", s.fusionPicture}, {"TargetSizeDropdown", s.fusionSize},
            {"RongHeModeDropdown", s.fusionMode},    {"JSLMDSlider", s.speed, 8}};
}

// eye indexes readLens: 0 left plus, 1 left minus, 2 right plus, 3 right minus. The codes 211 to
// 214 follow the same order, and keepReadingLimit depends on that.
Rows reading(int eye) {
    const PlanSettings& s = planSettings();
    Rows rows = {{"TimeDropdown", s.minutes, 4},        {"DegreeDropdown", s.readLens[eye], 2},
                 {"LockGlassDropdown", s.readLock},     {"TrainModeDropdown", s.readMode},
                 {"TargetSizeDropdown", s.readSize, 2}, {"SignKindDropdown", s.readRow},
                 {"LevelCountDropdown", s.readCount, 2}};
    // Odd numbers are the minus lenses, which alone have a step and a greatest power.
    if (eye % 2) {
        rows.push_back({"LevelDegreeDropdown", s.readStep});
        rows.push_back({"LevelMaxDropdown", s.readMax, 1});
    }
    return rows;
}

// A code may stand in one section only, since sectionOf returns the first match. The number after
// the codes becomes eyeNMT in the preset.
std::vector<PlanSection> allSections() {
    using enum PlanSection::Tick;
    const PlanSettings& s = planSettings();
    const Rows stereo = {{"TimeDropdown", s.minutes, 9},
                         {"TargetKindDropdown", s.stereoPicture},
                         {"SpeedDropdown", s.disparity, 4}};
    const Rows afterimage = {{"TimeDropdown", s.minutes, 9}, {"TrainKindDropdown", s.fixation}};
    const Rows eyeMovement = {{"TimeDropdown", s.minutes, 9}, {"TargetSizeDropdown", s.targetSize}};
    // clang-format off
    return {
        {"TiaoJieView", "Left", {11}, 0, On, u"左眼"_s, u"右眼遮盖"_s, oneEyeAdjust(s.leftPlus, s.leftMinus)},
        {"TiaoJieView", "Right", {12}, 1, Off, u"右眼"_s, u"左眼遮盖"_s, oneEyeAdjust(s.rightPlus, s.rightMinus)},
        {"TiaoJieView", "Eyes", {13}, 2, Off, u"双眼"_s, u"两眼的镜片分别设置"_s, bothEyesAdjust()},
        {"TongShiShiView", "Left", {21}, 0, On, u"左眼被抑制"_s, {}, simultaneous(true)},
        {"TongShiShiView", "Right", {22}, 1, Off, u"右眼被抑制"_s, {}, simultaneous(true)},
        {"TongShiShiView", "Alternately", {23}, 2, Off, u"交替抑制"_s, {}, simultaneous(false)},
        {"RongheView", "Near1", {31}, 0, On, u"近融合"_s, u"散开"_s, fusion(0)},
        {"RongheView", "Near2", {32}, 0, On, u"近融合"_s, u"集合"_s, fusion(1)},
        {"RongheView", "Near3", {33}, 0, On, u"近融合"_s, u"调节"_s, fusion(2)},
        {"RongheView", "Far1", {34}, 1, Off, u"远融合"_s, u"散开"_s, fusion(0)},
        {"RongheView", "Far2", {35}, 1, Off, u"远融合"_s, u"集合"_s, fusion(1)},
        {"RongheView", "Far3", {36}, 1, Off, u"远融合"_s, u"调节"_s, fusion(2)},
        {"LiTiView", "Near", {41, 42}, 0, Always, u"训练参数"_s, {}, stereo},
        {"AfterimageView", "Left", {111}, 0, On, u"左眼"_s, {}, afterimage},
        {"AfterimageView", "Right", {112}, 1, Off, u"右眼"_s, {}, afterimage},
        {"YanDongView", "Param", {121, 131, 141}, 0, Always, u"训练参数"_s, {}, eyeMovement},
        {"ReadView", "LeftPositive", {211}, 0, On, u"左眼正镜"_s, u"右眼遮盖"_s, reading(0)},
        {"ReadView", "LeftNegative", {212}, 1, On, u"左眼负镜"_s, u"右眼遮盖"_s, reading(1)},
        {"ReadView", "RightPositive", {213}, 2, On, u"右眼正镜"_s, u"左眼遮盖"_s, reading(2)},
        {"ReadView", "RightNegative", {214}, 3, On, u"右眼负镜"_s, u"左眼遮盖"_s, reading(3)},
    };
    // clang-format on
}

}  // namespace

const std::vector<PlanSection>& planSections() {
    // Built at the first call and kept, so the pointers that sectionOf returns stay valid.
    static const std::vector<PlanSection> all = allSections();
    return all;
}

const PlanSection* sectionOf(quint32 code) {
    for (const PlanSection& section : planSections())
        if (section.codes.contains(code)) return &section;
    return nullptr;
}

quint32 PlanSection::codeOfKind(int kind) const {
    // Compares the kind of each code, not the code itself. The first match wins, so the order
    // within codes matters.
    auto code = std::ranges::find(codes, kind, PlanKind::of);
    return code == codes.end() ? 0 : *code;
}

PlanItem PlanSection::preset() const {
    PlanItem item;
    item.traintype = codes.first();
    item.eyeNMT = eye;
    // Fields without a row keep the defaults of PlanItem.
    for (const EditorRow& row : rows) item.*row.setting.field = row.setting.valueOf(row.preset);
    return item;
}

QList<FormRow> formRows(const PlanSection& section) {
    QList<FormRow> rows;
    // Takes the address of the shared setting, not of a copy. PlanForm and lockAtMinus350 compare
    // these addresses.
    for (const EditorRow& row : section.rows) rows += {row.path, &row.setting, row.isFixed};
    return rows;
}

// With a minus lens of -3.5D, an accommodation training changes neither its lenses nor its sizes by itself.
static void lockAtMinus350(OpenedItem& opened) {
    // Both are option numbers: 6 in the list of minus lenses, and 1 in the list made by locksOf,
    // which locks plus and minus together.
    constexpr quint32 minus350 = 6, bothLenses = 1;
    PlanItem& item = opened.item;
    if (PlanKind::of(item.traintype) != PlanKind::Accommodation ||
        (item.lefteyenegative != minus350 && item.righteyenegative != minus350))
        return;
    for (FormRow& row : opened.rows) {
        if (row.setting != &planSettings().sizeLock && row.setting != &planSettings().lensLock) continue;
        // Overrides what was stored. If the stored lock was 0, the item now differs from it, and
        // PlanForm::changes names the field although nobody touched it.
        item.*row.setting->field = bothLenses;
        row.isFixed = true;
    }
}

OpenedItem openedItem(const PlanSection& section, const PlanItem& stored) {
    constexpr quint32 farStereo = 42;
    // Starting from the preset means that stored values of fields without a row are not carried
    // over, apart from the three copied below.
    OpenedItem opened{section.preset(), formRows(section)};
    PlanItem& item = opened.item;
    item.peopleid = stored.peopleid;
    item.sort = stored.sort;
    // The preset has the first code of the section. A stored 42 would otherwise turn into 41.
    item.traintype = stored.traintype;
    // Both stereo codes share a section whose eye is 0, so the far one gets its own value here.
    if (item.traintype == farStereo) item.eyeNMT = 1;
    for (const auto& [path, setting, preset, isFixed] : section.rows) {
        quint32 value = stored.*setting.field;
        // A fixed row keeps the section's preset, whatever was stored.
        if (isFixed) continue;
        // A value off the scale moves to an option. Others stay as they are: a disparity of 90 is
        // kept and shown as 90''.
        item.*setting.field = setting.isScale ? setting.nearest(value) : value;
    }
    // Has to come after the loop, because it tests the lenses copied there.
    lockAtMinus350(opened);
    return opened;
}
