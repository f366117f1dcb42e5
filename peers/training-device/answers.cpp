/*
 * Makes up what a training device reports: the code and first state of an item, and the results of
 * trainings and checks. Results are built in layers. Fixed values come first, then the parameters
 * whose names match a field, then whatever has to be converted or has another name. For trainings
 * the add overloads do this last step, and addOfItsKind picks the one that fits the parameters'
 * actual class.
 */
#include "training-device/answers.h"

#include <nlohmann/json.hpp>

#include "core/records/fields.h"
#include "core/records/json.h"
#include "patients/gametypes.h"
#include "patients/lenses.h"
#include "patients/optiontables.h"
#include "platform/text.h"

using Json = nlohmann::ordered_json;
using Result = Model_cmd_resp_bt_training_results;

// Most fields of states and results are called like the parameter that they come from.
static void fill(Record& record, const char* values, const SubGameBaseTrainingParam& param) {
    // The fixed values go in first, so that a parameter of the same name replaces them.
    fromJson(record, Json::parse(values));
    fromJson(record, toJson(param));
}

// The eye, lens or distance of an item.
static quint32 variantOf(const Json& param) {
    // The first name that is present decides, and an item with none of them has variant 0.
    for (const char* name : {"EyeNMT", "eyeChoose", "isNear"})
        if (param.contains(name)) return param[name];
    return 0;
}

// Checks have no code and give 0. Otherwise the last digit is the variant plus 1 and the digits
// before it come from the type: a GameType of 1003 with variant 2 would give 3 * 10 + 2 + 1 = 33.
quint16 itemCode(const SubGameBaseTrainingParam& param) {
    if (param.GameType >= GAME_TYPE_ENUM::ADJUST_CHECK_PRE) return 0;
    auto* fusion = dynamic_cast<const SubGameExamTrainingParam*>(&param);
    // Fusion items differ in two ways at once. With ExamRH from 0 to 2 and isNear 0 or 1 the sum
    // runs from 0 to 5 without a clash; variantOf would return only one of the two.
    quint32 variant = fusion ? fusion->ExamRH + 3 * fusion->isNear : variantOf(toJson(param));
    return static_cast<quint16>(param.GameType % 1000 * 10 + variant + 1);
}

std::shared_ptr<SubGameSysBaseData> firstState(quint32 type, quint32 game,
                                               const SubGameBaseTrainingParam& param) {
    // The state is read from an empty object, and the parameters then fill the fields that they
    // share with it.
    auto state = readLiveState(type, game, u"{}"_s);
    fill(*state, "{}", param);
    return state;
}

// Parameters have a lens as the word of the wheels, results and plans as its place among the options.
static quint32 placeOf(quint32 lens, const QStringList& options) {
    // Each option is turned into its number by GetGlassIndexInt and compared with the lens. A lens
    // that isn't among the options gets place 0, the same as the first one.
    auto found = std::ranges::find(options, lens, SubGameConfig::GetGlassIndexInt);
    return found == options.end() ? 0 : static_cast<quint32>(found - options.begin());
}

static QString share(quint32 correct, quint32 total) {
    // No answers give "0.00" rather than a division by zero.
    return QString::number(total ? static_cast<double>(correct) / total : 0, 'f', 2);
}

static void add(Result& result, const SubGameAdjustTrainingParam& item) {
    result.LeftPosMirror = placeOf(item.LefteyePositive, GameConfig::ADJUST_POSITION_GLASS_LIST);
    result.LeftNegMirror = placeOf(item.LefteyeNegative, GameConfig::ADJUST_NEGATIVE_GLASS_LIST);
    result.RightPosMirror = placeOf(item.RighteyePositive, GameConfig::ADJUST_POSITION_GLASS_LIST);
    result.RightNegMirror = placeOf(item.RighteyeNegative, GameConfig::ADJUST_NEGATIVE_GLASS_LIST);
    // The original size is set to the present one here; addBeginning replaces it if the item began
    // with another.
    result.PPicSize = result.POriPicSize = item.PSightingMarkSize;
    result.NPicSize = result.NOriPicSize = item.NSightingMarkSize;
    result.TJResponsetime = item.ResponseTime;
    result.TJLockSightingMakeSize = item.LockSightingMarkSize;
    result.TJLockGlass = item.LockGlass;
    // An odd answer goes to the positive lens: 7 right of 9 become 3 of 4 for the negative one and
    // 4 of 5 for the positive one, shares of 0.75 and 0.80.
    result.NegCorrectCount = result.CorrectCount / 2;
    result.NegTotalCount = result.TotalCount / 2;
    result.PosCorrectCount = result.CorrectCount - result.NegCorrectCount;
    result.PosTotalCount = result.TotalCount - result.NegTotalCount;
    result.PosAccuracy = share(result.PosCorrectCount, result.PosTotalCount);
    result.NegAccuracy = share(result.NegCorrectCount, result.NegTotalCount);
    result.Relax = u"2.8"_s;
    result.Nervous = u"3.4"_s;
}

static void add(Result& result, const SubGameSimultaneousTrainingParam& item) {
    result.TSSStimulatebackground = item.isFlickerBg;
    result.TSSAlternateFlashingTime = item.FlickerTime;
    result.inhibitionarg = item.Dominanteye;
    result.ExamTongShiShi = 2;
}

// Divergence or convergence has no value when it wasn't trained.
static void add(Result& result, const SubGameExamTrainingParam& item) {
    enum { Divergence, Convergence };
    result.FusionType = item.ExamRH;
    result.PPicSize = item.ESize;
    result.fusiondivide = item.Divide;
    result.fusionconverge = item.Fucou;
    // An ExamRH other than the two named ones sets both fields. A field that is passed over keeps
    // what it had before, which in madeUpTraining is notMeasured for whole numbers.
    if (item.ExamRH != Convergence) result.ExamRHDivide = item.Divide;
    if (item.ExamRH != Divergence) result.ExamRHFucou = item.Fucou;
}

static void add(Result& result, const SubGameStereoTrainingParam& item) {
    result.ExamStere = result.stere = item.Stere;
}

static void add(Result& result, const SubGamAfterImageTrainingParam& item) {
    result.FusionType = result.Fusiontraintype = item.AfterimageType;
}

// Whichever lens is trained, LeftPosMirror has the one that the item began with, and LeftNegMirror the last.
static void add(Result& result, const SubGamePNReadingTrainingParam& item) {
    // The order has to match EyeNMT: the odd places are the negative lenses, which is what the
    // choice of the option list below relies on. An EyeNMT outside the list gives lens 0.
    QList lenses = {item.LeftEyePositive, item.LeftEyeNegative, item.RightEyePositive, item.RightEyeNegative};
    result.LeftNegMirror = placeOf(lenses.value(item.EyeNMT),
                                   item.EyeNMT % 2 ? GameConfig::READ_NEGATIVE_GLASS_LIST_TRAIN_RECORDE
                                                   : GameConfig::READ_POSITION_GLASS_LIST);
    // First and last lens are the same until addBeginning puts in the one from the first
    // parameters.
    result.LeftPosMirror = result.LeftNegMirror;
    result.POriPicSize = item.PicSize;
    result.SightingMarkType = item.SignKind;
    result.FusionType = item.MaxDegree;
    result.Fusiontraintype = item.Count;
    result.stepspan = item.Step;
    result.inhibitionarg = item.TrainMode;
    result.TJLockGlass = item.LockGlass;
}

// Goes through the kinds and calls add for the one whose class is exactly that of param. A class
// derived from one of them doesn't count, and without a match the result stays as it is.
template <class... Kinds>
static void addOfItsKind(Result& result, const SubGameBaseTrainingParam& param) {
    ((typeid(param) == typeid(Kinds) ? add(result, static_cast<const Kinds&>(param)) : void()), ...);
}

static void addItem(Result& result, const SubGameBaseTrainingParam& param) {
    addOfItsKind<SubGameAdjustTrainingParam, SubGameSimultaneousTrainingParam, SubGameExamTrainingParam,
                 SubGameStereoTrainingParam, SubGamAfterImageTrainingParam, SubGamePNReadingTrainingParam>(
        result, param);
}

// The operator may have changed the item since it began.
static void addBeginning(Result& result, const SubGameBaseTrainingParam& first) {
    // A copy takes the first parameters as if they were the present ones, and only the fields
    // about the beginning are carried back. The other fields keep the values of the item as it
    // ended.
    Result then = result;
    addItem(then, first);
    result.POriPicSize = then.POriPicSize;
    result.NOriPicSize = then.NOriPicSize;
    result.ExamStere = then.ExamStere;
    // For other kinds LeftPosMirror is the present lens and must not be replaced.
    if (first.GameType == GAME_TYPE_ENUM::PN_READING_TRAIN) result.LeftPosMirror = then.LeftPosMirror;
}

std::shared_ptr<Result> madeUpTraining(const Game& game) {
    const SubGameBaseTrainingParam& param = *game.parameters;
    auto result = std::make_shared<Result>();
    // Whole numbers start as notMeasured, so that a field which nothing below touches doesn't look
    // like a measured 0.
    for (const Field& field : result->recordType().fields())
        if (field.type.kind == ValueKind::Int32) setFieldNumber(*result, field.name, notMeasured);
    // These fields are 0 and not notMeasured when the parameters don't name them.
    fill(*result,
         R"({"AveragePeriod":9,"speed":0,"fusiondivide":0,"fusionconverge":0,"stere":0,"isflash":0,
             "inhibitionarg":0,"stepspan":0,"Picsizetype":0,"Fusiontraintype":0,"State":0,"FusionType":0,
             "SightingMarkType":0})",
         param);
    Json values = toJson(param);
    result->EyeNMT = variantOf(values);
    // Parameters without a PicSize give 0 here, and addItem below puts in the size for the kinds
    // that name it otherwise. That is why addItem has to come later.
    result->PPicSize = values.value("PicSize", 0u);
    result->GameId = game.id;
    result->TrainTime = game.seconds;
    result->SumTime = param.GameTotalSecond;
    result->CorrectCount = game.correct;
    result->WrongCount = game.wrong;
    result->TotalCount = game.correct + game.wrong;
    result->Accuracy = share(result->CorrectCount, result->TotalCount);
    // The multiplication comes first, since whole numbers would otherwise give 0 for any share
    // below 1. 34 right of 44 score 3400 / 44 = 77, rounded down.
    result->Score = result->TotalCount ? 100 * result->CorrectCount / result->TotalCount : 0;
    addItem(*result, param);
    // Without first parameters the item counts as unchanged, and its beginning equals its end.
    if (game.firstParameters) addBeginning(*result, *game.firstParameters);
    return result;
}

std::shared_ptr<SubGameCheckSaveBaseData> madeUpCheck(quint32 type, const SubGameBaseTrainingParam& param) {
    static const std::pair<quint32, const char*> results[] = {
        {GAME_TYPE_ENUM::NEAR_VISION_CHECK,
         R"({"LeftEyeResult":"0.8","RightEyeResult":"1.0","BothEyeResult":"1.0"})"},
        {GAME_TYPE_ENUM::NRA_CHECK, R"({"BothResult":"2.25","LeftResult":"2.00","RightResult":"2.25"})"},
        {GAME_TYPE_ENUM::BCC_CHECK, R"({"bcc":"0.50"})"},
        {GAME_TYPE_ENUM::PRA_CHECK, R"({"BothResult":"-2.50","LeftResult":"-2.25","RightResult":"-2.50"})"},
        {GAME_TYPE_ENUM::ADJUST_CHECK,
         R"({"LeftAdjustCPM":12,"RightAdjustCPM":13,"BothAdjustCPM":9,"LeftPosCorrect":12,"LeftNegCorrect":12,
             "RightPosCorrect":13,"RightNegCorrect":13,"EyesPosCorrect":9,"EyesNegCorrect":9,
             "LeftPosAveResTime":"2.4","LeftNegAveResTime":"2.6","RightPosAveResTime":"2.2",
             "RightNegAveResTime":"2.4","BothPosAveResTime":"3.2","BothNegAveResTime":"3.4","Adjusttime":60})"},
        {GAME_TYPE_ENUM::AMP_CHECK,
         R"({"leftEyeResult":"12.5","rightEyeResult":"13","DoubleEyeResult":"14"})"},
        {GAME_TYPE_ENUM::SIMULTANEOUSVISION_CHECK, R"({"exam_tongshishi":2})"},
        {GAME_TYPE_ENUM::EYE_POS_CHECK, R"({"levelpos":"-2","verticalpos":"0"})"},
        {GAME_TYPE_ENUM::ACA_CHECK, R"({"leftpostime":"-4","leftnegtime":"4"})"},
        {GAME_TYPE_ENUM::BLEND_CHECK,
         R"({"exam_rh_divide_MH":12,"exam_rh_divide_FL":20,"exam_rh_divide_HF":11,
             "exam_rh_fucou_MH":16,"exam_rh_fucou_FL":20,"exam_rh_fucou_HF":10})"},
        {GAME_TYPE_ENUM::STEREO_CHECK, R"({"Stere":60})"},
        {GAME_TYPE_ENUM::POLYACID_SENSITIVITY_CHECK,
         R"({"CPMResult":13,"SeparateResult":"2.10","ConvergeResult":"2.20"})"},
        {GAME_TYPE_ENUM::TITMUSCHECK, R"-({"Result1":"7200\"(+)","Result2":"100\"","Result3":"60\""})-"},
    };
    // The values depend only on the type of the check. A type that isn't in the table is no error:
    // its result has just what the parameters provide.
    auto made = std::ranges::find(results, type, &std::pair<quint32, const char*>::first);
    auto result = readCheckResult(type, u"{}"_s);
    fill(*result, made == std::end(results) ? "{}" : made->second, param);
    // The picture size of both eyes has three names.
    Json values = toJson(param);
    // BothPicsize goes before Picsize, and a check with neither has size 0. This comes after fill,
    // so it replaces what fill may have put into the two fields.
    quint32 size = values.value("BothPicsize", values.value("Picsize", 0u));
    fromJson(*result, Json{{"BothPicsize", size}, {"eyepicsize", size}});
    return result;
}
