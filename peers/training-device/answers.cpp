#include "training-device/answers.h"

#include <nlohmann/json.hpp>

#include "core/json.h"
#include "patients/gametypes.h"
#include "platform/text.h"

using Json = nlohmann::ordered_json;

// Most fields of states and results are called like the parameter that they come from.
static void fill(Record& record, const char* values, const SubGameBaseTrainingParam& param) {
    fromJson(record, Json::parse(values));
    fromJson(record, toJson(param));
}

std::shared_ptr<SubGameSysBaseData> madeUpState(quint32 type, quint32 game,
                                                const SubGameBaseTrainingParam& param, int second) {
    auto state = readLiveState(type, game, u"{}"_s);
    fill(*state, R"({"dirs":[1,2,3,4],"DirList":[1,2,3,4],"mAnswerIndex":[0,1,2],"mAnswerIndex_b":[0,1,2],
                     "CurPositive":true,"CurPositiveTx":"+1.50","CurNegativeTx":"-1.50","Accuracy":"1"})",
         param);
    bool isTraining = type < GAME_TYPE_ENUM::ADJUST_CHECK_PRE;
    quint32 variant = toJson(param).value("EyeNMT", quint32(param.GameId));
    state->SubGameSysBaseData::set(type, game, isTraining ? type % 1000 * 10 + variant + 1 : 0,
                                   second % 4 + 1);
    if (auto* training = dynamic_cast<SubGameSysTrainingBaseData*>(state.get()))
        training->SubGameSysTrainingBaseData::set(second, second);
    return state;
}

Model_cmd_resp_bt_training_results madeUpTraining(quint32 game, const SubGameBaseTrainingParam& param,
                                                  int seconds) {
    Model_cmd_resp_bt_training_results result;
    for (const Field& field : result.recordType().fields())
        if (field.type.kind == ValueKind::Int32)
            *static_cast<quint32*>(field.in(result)) = 999;  // not measured
    fill(result,
         R"({"WrongCount":1,"AveragePeriod":2,"Score":95,"speed":0,"fusiondivide":0,"fusionconverge":0,
                     "stere":0,"isflash":0,"inhibitionarg":0,"stepspan":0,"Picsizetype":0,"Fusiontraintype":0,
                     "State":0})",
         param);
    result.GameId = game;
    result.TrainTime = seconds;
    result.SumTime = param.GameTotalSecond;
    result.CorrectCount = seconds;
    result.TotalCount = seconds + 1;
    result.Accuracy = QString::number(static_cast<double>(seconds) / (seconds + 1), 'f', 2);
    if (param.GameType == GAME_TYPE_ENUM::ADJUST || param.GameType == GAME_TYPE_ENUM::PN_READING_TRAIN) {
        result.PPicSize = result.NPicSize = result.POriPicSize = result.NOriPicSize = 3;
        result.LeftPosMirror = result.LeftNegMirror = result.RightPosMirror = result.RightNegMirror = 4;
        result.PosCorrectCount = result.NegCorrectCount = result.CorrectCount / 2;
        result.PosTotalCount = result.NegTotalCount = result.TotalCount / 2;
        result.PosAccuracy = result.NegAccuracy = result.Accuracy;
    }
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
    auto made = std::ranges::find(results, type, &std::pair<quint32, const char*>::first);
    auto result = readCheckResult(type, u"{}"_s);
    fill(*result, made == std::end(results) ? "{}" : made->second, param);
    return result;
}
