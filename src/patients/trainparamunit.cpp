/*
 * Turns the codes and indexes of a training plan item into display text, and a unit back into a
 * plan item. A static table has a row for each kind with its names and the function that makes its
 * unit, and trainKind finds the row from a training code. Lens, picture size and parameter texts
 * come from the overrides of the kinds, which use their fields as indexes into option lists; the
 * base class supplies placeholders for what a kind lacks.
 */
#include "patients/trainparamunit.h"

#include <algorithm>

#include "core/logger.h"
#include "patients/gametypes.h"
#include "patients/optiontables.h"

static const QString unknown = u"未知"_s;
static const QString occluder = u"黑"_s;

// The lambda captures nothing, so it converts to the plain function pointer in TrainKind::make.
// Each row thereby carries its own Unit type, and a caller can build the right one without a
// switch.
template <class Unit>
static TrainKind row(int kind, const QString& name, const QString& shortName, const QStringList& suffixes,
                     const QStringList& variants, const QStringList& eyes) {
    auto make = [](const PlanItem& item) -> std::shared_ptr<TrainParamUnit> {
        return std::make_shared<Unit>(item);
    };
    return {kind, name, shortName, suffixes, variants, eyes, make};
}

const QList<TrainKind>& trainKinds() {
    static const QStringList eyes = {u"左眼"_s, u"右眼"_s, u"双眼"_s};
    static const QStringList suppressed = {u"左眼被抑制"_s, u"右眼被抑制"_s, u"交替抑制"_s};
    static const QStringList lenses = {u"左眼正镜"_s, u"左眼负镜"_s, u"右眼正镜"_s, u"右眼负镜"_s};
    // The order within the lists matters: variant 1 reads suffix 0, while eyes is read by EyeNMT
    // itself. An empty last suffix gives the bare name, so fusion variant 1 is 融合训练(散开) and
    // variant 4 is 融合训练. For lens reading, eyes must also keep the order of LensParamUnit::Lens,
    // because EyeNMT is compared with that enum.
    static const QList<TrainKind> all = {
        row<AdjustParamUnit>(PlanKind::Accommodation, u"调节训练"_s, u"调节训练"_s, eyes, eyes, eyes),
        row<SimultaneouslyParamUnit>(PlanKind::SimultaneousVision, u"同时视训练"_s, u"训练"_s, suppressed,
                                     suppressed, {u"左眼抑制"_s, u"右眼抑制"_s, u"交替抑制"_s}),
        row<RongHeParamUnit>(PlanKind::Fusion, u"融合训练"_s, u"训练"_s,
                             {u"散开"_s, u"集合"_s, u"调节"_s, u""_s},
                             {u"融合散开"_s, u"融合集合"_s, u"融合调节"_s, u"远融合散开"_s, u"远融合集合"_s,
                              u"远融合调节"_s, u""_s},
                             {u"近融合"_s, u"远融合"_s}),
        row<LiTiParamUnit>(PlanKind::Stereo, u"立体视训练"_s, u"立体视训练"_s, {}, {},
                           {u"近立体"_s, u"远立体"_s}),
        row<AfterimageParamUnit>(PlanKind::Afterimage, u"后像训练"_s, u"后像训练"_s, eyes, eyes,
                                 {u"左眼后像"_s, u"右眼后像"_s}),
        row<YanDongParamUnit>(PlanKind::Fixation, u"注视训练"_s, u"注视训练"_s, {}, {}, {}),
        row<YanDongParamUnit>(PlanKind::Saccade, u"扫视训练"_s, u"扫视训练"_s, {}, {}, {}),
        row<YanDongParamUnit>(PlanKind::Pursuit, u"跟随训练"_s, u"跟随训练"_s, {}, {}, {}),
        row<ReadParamUnit>(
            PlanKind::LensReading, u"镜片阅读训练"_s, u"镜片阅读"_s, lenses + QStringList(u""_s), lenses,
            {u"左眼正镜镜片阅读"_s, u"左眼负镜镜片阅读"_s, u"右眼正镜镜片阅读"_s, u"右眼负镜镜片阅读"_s}),
    };
    return all;
}

// Only the kind part of the code counts, so the variants of a kind share a row. The pointer leads
// into the static table and must not be deleted.
const TrainKind* trainKind(quint32 trainType) {
    auto row = std::ranges::find(trainKinds(), PlanKind::of(trainType), &TrainKind::kind);
    return row == trainKinds().end() ? nullptr : &*row;
}

// The virtual parameters() starts a fresh item with the kind's own values; the store here then
// adds code, place and time.
PlanItem TrainParamUnit::item() const {
    PlanItem item = parameters();
    store(item);
    return item;
}

static QString unknownType(quint32 trainType) { return format(u"未知类型{0}", trainType); }

QString TrainParamUnit::GetTrainKindName() const {
    Logger::Log(format(u"trainKind:{0},TrainType:{1}", GetTrainKind(), TrainType));
    const TrainKind* kind = trainKind(TrainType);
    if (!kind) return unknownType(TrainType);
    QString suffix = textOrLast(kind->suffixes, TrainType % 10 - 1);
    return suffix.isEmpty() ? kind->name : format(u"{0}({1})", kind->name, suffix);
}

QString TrainParamUnit::GetTrainNameByTrainType(quint32 trainType, quint32 eye) {
    const TrainKind* kind = trainKind(trainType);
    return kind ? textOrLast(kind->variants, eye) + kind->shortName : unknownType(trainType);
}

// Takes the variant from the code itself: fusion variant 1 becomes index 0 and gives 融合散开训练. For
// variant 0 the unsigned subtraction wraps to 4294967295, which counts as a further index and
// picks the last name.
QString TrainParamUnit::GetTrainNameByTrainType(quint32 trainType) {
    return GetTrainNameByTrainType(trainType, trainType % 10 - 1);
}

QString TrainParamUnit::GetTrainKindNameByTrainType(quint32 trainType) {
    const TrainKind* kind = trainKind(trainType);
    // A kind numbered above PlanKind::Stereo gets the unknown-type text here, even when the table
    // has a row for it.
    return kind && kind->kind <= PlanKind::Stereo ? kind->name : unknownType(trainType);
}

// Whole minutes, rounded down: 90 seconds show as 1分钟.
QString TrainParamUnit::GetSumTimeStr() const { return format(u"{0}分钟", SumTime / 60); }
QString TrainParamUnit::GetEyeNMTName() const { return {}; }
QString TrainParamUnit::GetParamStr() const { return u"-"_s; }
QString TrainParamUnit::GetPicSizeStr() const { return u"-"_s; }
QString TrainParamUnit::GetGlassStr() const { return u"空"_s; }

// The kind must have a row in the table, because that row is read directly. Multiplying by 10
// makes a code of variant 0, which is enough for trainKind. An index past the list is logged and
// shown as 未知.
static QString eyeName(quint32 kind, quint32 eye) {
    const QStringList& eyes = trainKind(kind * 10)->eyes;
    if (eye >= eyes.size()) Logger::LogError(format(u"GetEyeNMTName Error EyeNMT:{0}", eye));
    return eyes.value(eye, unknown);
}

QString AdjustParamUnit::GetEyeNMTName() const { return eyeName(PlanKind::Accommodation, EyeNMT); }
QString SimultaneouslyParamUnit::GetEyeNMTName() const {
    return eyeName(PlanKind::SimultaneousVision, EyeNMT);
}
QString RongHeParamUnit::GetEyeNMTName() const { return eyeName(PlanKind::Fusion, EyeNMT); }
QString LiTiParamUnit::GetEyeNMTName() const { return eyeName(PlanKind::Stereo, EyeNMT); }
QString AfterimageParamUnit::GetEyeNMTName() const { return eyeName(PlanKind::Afterimage, EyeNMT); }
QString ReadParamUnit::GetEyeNMTName() const { return eyeName(PlanKind::LensReading, EyeNMT); }

// One type serves fixation, saccade and pursuit, so the name follows TrainType instead of a fixed
// kind. Variants other than 1 show the code number.
QString YanDongParamUnit::GetEyeNMTName() const {
    const TrainKind* kind = trainKind(TrainType);
    return kind && TrainType % 10 == 1 ? kind->name : QString::number(TrainType);
}

QString AdjustParamUnit::lens(Lens which) const {
    bool isLeft = which == LeftPlus || which == LeftMinus;
    // Variant 1 trains the left eye and variant 2 the right, so the lenses of the other eye read
    // 黑. Other variants show all four lenses.
    if (TrainType % 10 == (isLeft ? 2 : 1)) return occluder;
    switch (which) {
        case LeftPlus: return GameConfig::ADJUST_POSITION_GLASS_LIST.value(LeftEyePositive, unknown);
        case LeftMinus: return GameConfig::ADJUST_NEGATIVE_GLASS_LIST.value(LeftEyeNegative, unknown);
        case RightPlus: return GameConfig::ADJUST_POSITION_GLASS_LIST.value(RightEyePositive, unknown);
        default: return GameConfig::ADJUST_NEGATIVE_GLASS_LIST.value(RightEyeNegative, unknown);
    }
}

// Both texts are built first; for a one-eyed variant the covered eye's text is 黑D/黑D and is
// dropped.
QString AdjustParamUnit::GetParamStr() const {
    QString left = format(u"{0}D/{1}D", GetLeftPositiveGlassStr(), GetLeftNegativeGlassStr());
    QString right = format(u"{0}D/{1}D", GetRightPositiveGlassStr(), GetRightNegativeGlassStr());
    switch (TrainType % 10) {
        case 1: return left;
        case 2: return right;
        default: return format(u"L:{0}\nR:{1}", left, right);
    }
}

QString AdjustParamUnit::GetPicSizeStr() const {
    return format(u"{0}/{1}", GameConfig::VISION_CARD_LIST_NEW.value(PPicSize, unknown),
                  GameConfig::VISION_CARD_LIST_NEW.value(NPicSize, unknown));
}

static QString degrees(quint32 picSize) { return QStringList{u"5度"_s, u"3度"_s}.value(picSize, unknown); }

QString SimultaneouslyParamUnit::GetPicSizeStr() const { return degrees(PicSize); }
QString SimultaneouslyParamUnit::GetGlassStr() const { return u"红蓝"_s; }

QString RongHeParamUnit::GetParamStr() const {
    return QStringList{u"散开"_s, u"集合"_s, u"调节"_s}.value(FusionType, unknown);
}
QString RongHeParamUnit::GetPicSizeStr() const { return degrees(PicSize); }
QString RongHeParamUnit::GetGlassStr() const { return u"红蓝"_s; }

QString LiTiParamUnit::GetGlassStr() const { return u"红蓝"_s; }

QString AfterimageParamUnit::GetParamStr() const {
    return QStringList{u"旁中心注视"_s, u"旁黄斑注视"_s, u"周边注视"_s}.value(AfterimageType, unknown);
}

QString YanDongParamUnit::GetPicSizeStr() const { return GameConfig::VISION_CARD_LIST.value(PicSize); }

// EyeNMT holds a Lens value here, eye and sign in one. With EyeNMT 1, LeftMinus gives the minus
// lens at LeftEyeNegative and the other three give 黑.
QString ReadParamUnit::lens(Lens which) const { return EyeNMT == which ? trainedLens() : occluder; }

QString ReadParamUnit::trainedLens() const {
    const QStringList& plus = GameConfig::READ_POSITION_GLASS_LIST;
    const QStringList& minus = GameConfig::READ_NEGATIVE_GLASS_LIST_TRAIN_RECORDE;
    switch (EyeNMT) {
        case LeftPlus: return plus.value(LeftEyePositive, unknown);
        case LeftMinus: return minus.value(LeftEyeNegative, unknown);
        case RightPlus: return plus.value(RightEyePositive, unknown);
        default: return minus.value(RightEyeNegative, unknown);
    }
}

QString ReadParamUnit::GetParamStr() const { return trainedLens() + u'D'; }
QString ReadParamUnit::GetPicSizeStr() const { return GameConfig::VISION_CARD_LIST_NEW.value(PicSize); }
