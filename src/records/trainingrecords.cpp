/*
 * Turns one training result into the texts of a record block and puts that block into the scene.
 * trainingBlock finds the kind by the result's traintype in the table kinds, which gives the
 * prefab and the function that words the fields; date and time are put in front for all kinds.
 * addTrainingBlock then makes the prefab and writes each text into the node of the same name. The
 * kinds share the fields of TrainingResult but read them differently: eyeNMT, for one, is an eye
 * in one kind and an eye with a lens sign in another.
 */
#include "records/trainingrecords.h"

#include <cmath>

#include "core/gametool.h"
#include "core/logger.h"
#include "patients/gametypes.h"
#include "patients/optiontables.h"
#include "patients/reportedvalues.h"
#include "platform/widgets.h"

// At most two decimals, and no zeros at their end.
static QString shortDecimal(double number) {
    // For example, 1.005 * 100 comes out as 100.49999999999999, which would round to 100; with the
    // slack it gives 101 and the text "1.01".
    constexpr double slack = 1e-6;  // so that a half is rounded up also where binary digits fall short of it
    QString text = QString::number(std::round(number * 100 + slack) / 100, 'f', 2);
    while (text.endsWith(u'0')) text.chop(1);
    // Two decimals are written first, so the loop stops at the point at the latest and can't eat
    // zeros of the whole part: 100 goes from "100.00" to "100." and then to "100".
    return text.endsWith(u'.') ? text.chopped(1) : text;
}

// Divides by 60.0, as whole numbers would drop the part of a minute: 90 s gives "1.5", and 120 s
// gives "2".
QString minutesText(quint32 seconds) { return shortDecimal(seconds / 60.0); }

QString rateText(const QString& fraction) {
    if (fraction.trimmed().isEmpty()) return {};
    auto share = decimal(fraction);
    // The factor 100 comes before the rounding, so a rate keeps two decimals of a per cent:
    // "0.3333" becomes "33.33%".
    return share ? shortDecimal(*share * 100) + u'%' : fraction;
}

namespace trainings {
namespace {

using Texts = QList<TrainingBlock::Entry>;

// An index from a result may lie beyond the list; it then reads as a parameter error, without the
// unit. The index is unsigned, so the upper end is the only one to check.
QString option(const QStringList& options, quint32 index, const QString& unit = {}) {
    return index < options.size() ? options[index] + unit : u"参数错误"_s;
}
QString lens(const QStringList& lenses, quint32 index) { return option(lenses, index, u"D"_s); }
QString size(quint32 index, const QString& form = {}) {
    return option(GameConfig::VISION_CARD_LIST_NEW, index, form);
}
QString count(quint32 number) { return QString::number(number); }

Texts accommodation(const TrainingResult& r) {
    // Words all three cases and picks one by eyeNMT: 0 left, 1 right, 2 both. For a single eye,
    // the other eye's index may be out of range without showing. Any other eyeNMT gives an empty
    // text here, while the title says that the parameter is wrong.
    auto lenses = [&](const QStringList& list, quint32 left, quint32 right) {
        QString both = format(u"L:{0} R:{1}", lens(list, left), lens(list, right));
        return QStringList{lens(list, left), lens(list, right), both}.value(r.eyeNMT);
    };
    // The result holds totals and correct answers, so the wrong ones are worked out by wrongCount,
    // which gives 0 where a plain unsigned subtraction would wrap round.
    return {
        {"tx_title", option({u"左眼调节训练"_s, u"右眼调节训练"_s, u"双眼调节训练"_s}, r.eyeNMT)},
        {"tx_sensitivity", count(r.averageperiod) + u"cpm/分钟"_s},
        {"tx_score", count(r.score)},

        {"tx_glass_positive",
         lenses(GameConfig::ADJUST_POSITION_GLASS_LIST, r.lefteyepositive, r.righteyepositive)},
        {"tx_start_E_positive", size(r.POriPicSize)},
        {"tx_end_E_positive", size(r.picsize)},
        {"tx_relax_tension_positive", r.Relax},
        {"tx_p_correct_number", count(r.PosCorrectCount)},
        {"tx_p_wrong_number", count(wrongCount(r.PosTotalCount, r.PosCorrectCount))},
        {"tx_correct_rate_positive", rateText(r.PosAccuracy)},

        {"tx_glass_negative",
         lenses(GameConfig::ADJUST_NEGATIVE_GLASS_LIST, r.lefteyenegative, r.righteyenegative)},
        {"tx_start_E_negative", size(r.NOriPicSize)},
        {"tx_end_E_negative", size(r.NPicSize)},
        {"tx_relax_tension_negative", r.Nervous},
        {"tx_n_correct_number", count(r.NegCorrectCount)},
        {"tx_n_wrong_number", count(wrongCount(r.NegTotalCount, r.NegCorrectCount))},
        {"tx_correct_rate_negative", rateText(r.NegAccuracy)},
    };
}

Texts simultaneousVision(const TrainingResult& r) {
    // The remainder keeps the index within the three names, so this text can't turn into the
    // parameter error: 3 reads like 0, and 4 like 1.
    return {
        {"tx_eye", option({u"(左眼抑制)"_s, u"(右眼抑制)"_s, u"(交替抑制)"_s}, r.eyeNMT % 3)},
        {"tx_correct_rate", rateText(r.accuracy)},
        {"tx_score", count(r.score)},
    };
}

Texts fusion(const TrainingResult& r) {
    // A value that stands for "past the end of the scale" and isn't a number of prisms. prisms has
    // to test it, and notMeasured, before it formats: 12 becomes "-12Δ" or "+12Δ", but 1000
    // becomes "<-47Δ" or ">47Δ".
    constexpr quint32 beyondRange = 1000;
    auto prisms = [](quint32 value, const char* sign, const QString& beyond) {
        return value == notMeasured   ? u"-"_s
               : value == beyondRange ? beyond
                                      : format(u"{0}{1}Δ", sign, value);
    };
    // The type isn't sent; it follows from which of the two values were measured. Both make it 调节,
    // one alone names its own direction, and neither leaves the text empty.
    bool diverged = r.exam_rh_divide != notMeasured, converged = r.exam_rh_fucou != notMeasured;
    // Without a single answer there is nothing to rate, so rate and score show "-" and not a zero
    // that would look like a bad result.
    bool answered = r.correct != 0 || r.wrong != 0;
    return {
        {"tx_type", diverged && converged ? u"(调节)"_s
                    : diverged            ? u"(散开)"_s
                    : converged           ? u"(集合)"_s
                                          : QString()},
        {"tx_picsize", option({u"5度"_s, u"3度"_s}, r.picsize % 2)},
        {"tx_spread", prisms(r.exam_rh_divide, "-", u"<-47Δ"_s)},
        {"tx_gather", prisms(r.exam_rh_fucou, "+", u">47Δ"_s)},
        {"tx_correct", answered ? rateText(r.accuracy) : u"-"_s},
        {"tx_score", answered ? count(r.score) : u"-"_s},
    };
}

Texts stereo(const TrainingResult& r) {
    // A device that has no value sends 0, which would read as the best acuity of all.
    auto acuity = [](quint32 seconds) {
        // The mark after the number stands for seconds of arc: 60 reads 60".
        return seconds == notMeasured || seconds == 0 ? u"-"_s : count(seconds) + u'"';
    };
    return {
        {"tx_startSte", acuity(r.exam_stere)},
        {"tx_endSte", acuity(r.stere)},
        {"tx_correct", rateText(r.accuracy)},
        {"tx_score", count(r.score)},
    };
}

// eyeNMT has only two names here, and FusionTrainType selects the kind of fixation. No rate or
// score is shown.
Texts afterimage(const TrainingResult& r) {
    return {
        {"tx_eye", option({u"左眼后像"_s, u"右眼后像"_s}, r.eyeNMT)},
        {"tx_kind", option({u"旁中心注视"_s, u"旁黄斑注视"_s, u"周边注视"_s}, r.FusionTrainType)},
    };
}

// Three rows of kinds use this function, so the prefabs of all three need these four nodes.
Texts eyeMovement(const TrainingResult& r) {
    return {
        {"tx_correct", count(r.correct)},
        {"tx_wrong", count(r.wrong)},
        {"tx_correct_rate", rateText(r.accuracy)},
        {"tx_score", count(r.score)},
    };
}

// The left eye's two lens fields hold the first and the last lens, whichever eye read.
Texts lensReading(const TrainingResult& r) {
    // Here eyeNMT codes eye and lens together: 0 and 1 are the left eye with plus and minus
    // lenses, 2 and 3 the right eye. The order of the titles has to keep to that.
    static const QStringList titles = {u"左眼正镜阅读训练"_s, u"左眼负镜阅读训练"_s, u"右眼正镜阅读训练"_s,
                                       u"右眼负镜阅读训练"_s};
    // An odd code means minus lenses, so 3 picks the negative list. From 4 on the list is empty,
    // which makes option report a wrong parameter for both lenses, as it does for the title.
    const QStringList lenses = r.eyeNMT >= titles.size() ? QStringList()  // not even their sign is known
                               : r.eyeNMT % 2            ? GameConfig::READ_NEGATIVE_GLASS_LIST_TRAIN_RECORDE
                                                         : GameConfig::READ_POSITION_GLASS_LIST;
    return {
        {"tx_title", option(titles, r.eyeNMT)},
        {"tx_E_size", size(r.picsize, r.PicsizeType != 0 ? u"(三字符)"_s : QString())},
        {"tx_start_glass", lens(lenses, r.lefteyepositive)},
        {"tx_end_glass", lens(lenses, r.lefteyenegative)},
        {"tx_correct", count(r.correct)},
        {"tx_wong", count(r.wrong)},
        {"tx_correct_rate", rateText(r.accuracy)},
        {"tx_score", count(r.score)},
    };
}

// To show a further kind, add a row with its type, the last part of the prefab's path and the
// function for its texts. A type that isn't listed gets no block.
constexpr struct Kind {
    quint32 type;
    const char* prefab;
    Texts (*texts)(const TrainingResult&);
} kinds[] = {
    {GAME_TYPE_ENUM::ADJUST, "TrianRecordPanelAdjustCeil", accommodation},
    {GAME_TYPE_ENUM::SIMULTANEOUSVISION, "TrianRecordPanelSimultaneouslyCeil", simultaneousVision},
    {GAME_TYPE_ENUM::BLEND, "TrianRecordPanelblendCeil", fusion},
    {GAME_TYPE_ENUM::STEREO, "TrianRecordPanelLitishiCeil", stereo},
    {GAME_TYPE_ENUM::AFTERIMAGE_TRAIN, "TrianRecordPanelHouxiangiCeil", afterimage},
    {GAME_TYPE_ENUM::WATCH_TRAIN, "TrianRecordPanelZhushiCeil", eyeMovement},
    {GAME_TYPE_ENUM::SCAN_TRAIN, "TrianRecordPanelSaoshiCeil", eyeMovement},
    {GAME_TYPE_ENUM::FOLLOW_TRAIN, "TrianRecordPanelGensuiCeil", eyeMovement},
    {GAME_TYPE_ENUM::PN_READING_TRAIN, "TrianRecordPaneReadCeil", lensReading},
};

}  // namespace
}  // namespace trainings

std::optional<TrainingBlock> trainingBlock(const TrainingResult& result) {
    auto* kind = std::ranges::find(trainings::kinds, result.traintype, &trainings::Kind::type);
    if (kind == std::end(trainings::kinds)) return {};
    // Both times are in seconds: 90 of 300 reads "1.5/5(分钟)". These two nodes are needed in the
    // prefab of each kind.
    trainings::Texts common = {
        {"tx_date", Tool::GetDateStr(result.createtime, u"yyyy - MM - dd HH:mm:ss"_s)},
        {"tx_time", format(u"{0}/{1}(分钟)", minutesText(result.sumtime), minutesText(result.traintime))},
    };
    return TrainingBlock{format(u"UI/UserManager/TrainRecord/Item/{0}", kind->prefab),
                         common + kind->texts(result)};
}

SceneObject addTrainingBlock(const SceneObject& parent, const TrainingResult& result) {
    auto block = trainingBlock(result);
    if (!block) return {};
    SceneObject made = Scene::instantiate(block->prefab);
    // The names are looked up exactly as written above, so a node renamed in a prefab has to be
    // renamed there too. The log names the prefab and the node that don't match.
    for (const auto& [node, text] : block->texts) {
        auto label = made.find<Text>(QString::fromLatin1(node));
        if (!label) Logger::LogError(format(u"{0} has no text {1}", block->prefab, node));
        label.setText(text);
    }
    // The texts are filled in before the block joins the parent, and x is set afterwards, since it
    // counts from the parent.
    made.setParent(parent);
    made.setProperty("x", 0);
    return made;
}
