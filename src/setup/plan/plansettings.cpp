/*
 * Describes the settings of a plan item: caption, field, options and the numbers stored for them.
 * Small builders make the common kinds, and planSettings() gathers the results in one shared
 * table. Where a setting lists no values, the stored number is the option's index, so the order of
 * such a list is part of the data format. The functions at the end turn slider positions into
 * stored speeds and keep two linked reading fields in agreement.
 */
#include "setup/plan/plansettings.h"

#include <algorithm>
#include <cmath>

#include "patients/gametypes.h"
#include "patients/optiontables.h"
#include "platform/text.h"

// Returns -1 when no option stands for the value; the form then has unlistedText to show. With a
// list of values the value is searched for, without one it is the index itself.
int PlanSetting::optionOf(quint32 value) const {
    if (!values.isEmpty()) return static_cast<int>(values.indexOf(value));
    return value < options.size() ? static_cast<int>(value) : -1;
}

// Gives the last option that is not above the value, or the first option if the value lies below
// them all. Of the minutes, 530 seconds become 480, though 540 is closer, and 30 become 60. The
// values have to rise, and there has to be at least one option.
quint32 PlanSetting::nearest(quint32 value) const {
    // The mark for "not measured" is no point on the scale and must survive, or opening an item
    // would turn it into a real reading.
    if (mayBeUnmeasured && value == notMeasured) return value;
    qsizetype option = options.size() - 1;
    while (option > 0 && valueOf(option) > value) --option;
    return valueOf(option);
}

QString PlanSetting::unlistedText(quint32 value) const {
    return mayBeUnmeasured && value == notMeasured ? u"未测量"_s : format(unlisted, value);
}

// Both ends are included. The text shows the number and the value holds it times unit: the minutes
// 1 to 20 are stored as 60 to 1200. Values are listed even when unit is 1, because the first
// option need not be 0.
static PlanSetting numbers(const QString& caption, PlanField field, quint32 from, quint32 to,
                           QStringView pattern, quint32 unit = 1) {
    PlanSetting setting{.caption = caption, .field = field, .unlisted = pattern};
    for (quint32 number = from; number <= to; ++number) {
        setting.options += format(pattern, number);
        setting.values += number * unit;
    }
    return setting;
}

// The minus sign of divergence is part of the text alone: "-18△" is stored as 18.
static PlanSetting prisms(const QString& caption, PlanField field, quint32 from, quint32 to,
                          QStringView pattern) {
    PlanSetting setting = numbers(caption, field, from, to, pattern);
    setting.mayBeUnmeasured = true;
    return setting;
}

// The list is taken by value, so adding the D leaves the shared list of powers as it was. What is
// stored is the index in that list.
static PlanSetting lenses(const QString& caption, PlanField field, QStringList powers) {
    for (QString& power : powers) power += u'D';
    return {caption, field, powers};
}

// No is option 0 and yes is option 1, the same numbers that the two toggles of PlanForm set.
static PlanSetting yesNo(const QString& caption, PlanField field) {
    return {caption, field, {u"否"_s, u"是"_s}, {}, PlanSetting::YesNo};
}

// The two smallest sizes go at the end, so the indexes of the shared list keep their meaning.
static QStringList sizesUpTo001(QStringView note) {
    return GameConfig::VISION_CARD_LIST + QStringList{format(u"0.03({0})", note), format(u"0.01({0})", note)};
}

// The order is stored: 0 none, 1 both, 2 plus, 3 minus. lockAtMinus350 writes the 1.
static QStringList locksOf(QStringView what) {
    return {u"不锁定"_s, format(u"锁定正负镜{0}", what), format(u"锁定正镜{0}", what),
            format(u"锁定负镜{0}", what)};
}

// Several settings share a field, and the item's code decides which of them applies. fusiontype,
// for example, holds the fusion kind, the fixation or the greatest reading power. A section must
// therefore not use two settings with the same field.
const PlanSettings& planSettings() {
    using Item = PlanItem;
    const QStringList &plus = GameConfig::ADJUST_POSITION_GLASS_LIST,
                      &minus = GameConfig::ADJUST_NEGATIVE_GLASS_LIST,
                      &readPlus = GameConfig::READ_POSITION_GLASS_LIST,
                      &readMinus = GameConfig::READ_NEGATIVE_GLASS_LIST_TRAIN_RECORDE;
    // Created once: the address of a setting is its identity in forms and sections, so it must not
    // change.
    static const PlanSettings all = {
        .minutes = numbers(u"训练时长（分钟）"_s, &Item::sumtime, 1, 20, u"{0}", 60),

        .leftPlus = lenses(u"左眼正镜"_s, &Item::lefteyepositive, plus),
        .leftMinus = lenses(u"左眼负镜"_s, &Item::lefteyenegative, minus),
        .rightPlus = lenses(u"右眼正镜"_s, &Item::righteyepositive, plus),
        .rightMinus = lenses(u"右眼负镜"_s, &Item::righteyenegative, minus),
        .mark = {u"视标类型"_s, &Item::sightingmarktype, {u"E视标"_s}},
        .plusSize = {u"正镜视标大小"_s, &Item::ppicsize, sizesUpTo001(u"仅限单纯字母")},
        .minusSize = {u"负镜视标大小"_s, &Item::npicsize, sizesUpTo001(u"仅限单纯字母")},
        .response = numbers(u"反应时间"_s, &Item::tj_responsetime, 0, 10, u"{0}s"),
        .span = {u"镜片步长"_s, &Item::stepspan, {u"50度"_s, u"100度"_s}},
        .sizeLock = {u"锁定视标大小"_s, &Item::tj_locksightingmarksize, locksOf(u"视标大小")},
        .lensLock = {u"锁定镜片"_s, &Item::tj_lockglass, locksOf(u"镜片")},

        .figure = {u"图片大小"_s, &Item::ppicsize, {u"5度"_s}},
        .background = yesNo(u"刺激背景"_s, &Item::stimulatebackground),
        .flashing = {u"交替闪烁"_s, &Item::tss_alternateflashingtime, {u"轻度"_s, u"中度"_s, u"重度"_s}},
        .isFlash = yesNo(u"闪烁"_s, &Item::isFlash),
        .suppression = numbers(u"优势眼抑制"_s, &Item::iinhibitionarg, 0, 9, u"{0}阶"),

        .fusionPicture = {u"视标类型"_s, &Item::sightingmarktype, {u"图像"_s}},
        .fusionKind = {u"融合类型"_s, &Item::fusiontype, {u"散开"_s, u"集合"_s, u"调节"_s}},
        .divergence = prisms(u"散开"_s, &Item::fusiondivide, 1, 40, u"-{0}△"),
        .convergence = prisms(u"集合"_s, &Item::fusionconverge, 4, 46, u"{0}△"),
        .fusionSize = {u"图片大小"_s, &Item::ppicsize, {u"5度"_s, u"3度"_s}},
        .fusionMode = {u"训练模式"_s, &Item::fusiontraintype, {u"自动模式"_s, u"手动模式"_s}},
        .vectorMode = {u"训练模式"_s, &Item::fusiontraintype, {u"自动"_s, u"手动"_s}},
        .speed = {.caption = u"速度"_s,
                  .field = &Item::speed,
                  .widget = PlanSetting::Speed,
                  .isScale = false},

        .stereoPicture = {u"视标类型"_s, &Item::sightingmarktype, {u"图像"_s, u"随机点"_s}},
        .disparity = {.caption = u"立体视锐度"_s,
                      .field = &Item::stere,
                      .options = u"40'' 60'' 100'' 200'' 400'' 800'' 1200''"_s.split(u' '),
                      .values = {40, 60, 100, 200, 400, 800, 1200},
                      .isScale = false,
                      .unlisted = u"{0}''"},
        .fixation = {u"注视性质"_s, &Item::fusiontype, {u"旁中心注视"_s, u"旁黄斑注视"_s, u"周边注视"_s}},
        .targetSize = {u"视标大小"_s, &Item::ppicsize, GameConfig::VISION_CARD_LIST},

        .readLens = {lenses(u"左眼正镜"_s, &Item::lefteyepositive, readPlus),
                     lenses(u"左眼负镜"_s, &Item::lefteyenegative, readMinus),
                     lenses(u"右眼正镜"_s, &Item::righteyepositive, readPlus),
                     lenses(u"右眼负镜"_s, &Item::righteyenegative, readMinus)},
        .readSize = {u"视标大小"_s, &Item::ppicsize, sizesUpTo001(u"仅限一个E字符")},
        .readRow = {u"每行视标"_s,
                    &Item::sightingmarktype,
                    {u"一个：一行一个E字符"_s, u"三个：一行三个E字符"_s}},
        .readCount = {u"每级视标个数"_s, &Item::fusiontraintype, {u"15个"_s, u"30个"_s, u"40个"_s}},
        .readStep = {u"每级增加度数"_s, &Item::stepspan, {u"0.50D"_s, u"1.00D"_s}},
        .readMax = {u"最大度数"_s, &Item::fusiontype, {u"-6.00D"_s, u"-8.00D"_s}},
        .readMode = {u"训练模式"_s, &Item::iinhibitionarg, {u"E视标"_s, u"故事模式"_s}},
        .readLock = {u"锁定镜片"_s, &Item::tj_lockglass, {u"不锁定"_s, u"锁定"_s}},
    };
    return all;
}

// Rounds instead of cutting off: 1.27 gives 12.7 and so 13, where a plain cast would give 12.
// PlanForm divides by 10 again to show the value.
quint32 speedOf(double slider) { return static_cast<quint32>(std::nearbyint(slider * 10)); }

// Keeps the lens and the greatest power of a minus-lens reading in agreement after one of them has
// changed. It writes to the other field only, and PlanForm::change picks that up by comparing the
// items.
void keepReadingLimit(PlanItem& item, PlanField changed) {
    if (item.traintype != 212 && item.traintype != 214) return;
    constexpr quint32 minusSix = 11;
    // 212 leads to readLens[1] and 214 to readLens[3], the minus lenses of the left and the right
    // eye.
    PlanField lens = planSettings().readLens[item.traintype - 211].field,
              deepest = planSettings().readMax.field;
    // The greatest power follows the lens both ways: option 12 sets it to 1, which is -8.00D, and
    // option 11 sets it back to 0, which is -6.00D.
    if (changed == lens) item.*deepest = item.*lens > minusSix;
    // Lowering the limit to -6.00D pulls a stronger lens back to option 11. Raising it leaves the
    // lens alone.
    if (changed == deepest && item.*deepest == 0) item.*lens = std::min(item.*lens, minusSix);
}
