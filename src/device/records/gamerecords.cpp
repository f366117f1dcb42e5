#include "device/records/gamerecords.h"

#include "core/records/json.h"
#include "device/records/checkstates.h"
#include "device/records/trainingstates.h"
#include "patients/gametypes.h"

namespace {

struct GameRecords {
    quint32 type;
    const RecordType* (*state)();  // gives nullptr when each game of the training has its own
    const RecordType* (*param)();
    const RecordType* (*result)();
};

template <class State, class Param, class Result>
constexpr GameRecords check(quint32 type) {
    return {type, &State::staticType, &Param::staticType, &Result::staticType};
}
template <class State, class Param>
constexpr GameRecords training(quint32 type) {
    return check<State, Param, SubGameCheckSaveBaseData>(type);
}
using OfEachGame = Record;

const GameRecords gameRecords[] = {
    training<OfEachGame, SubGameAdjustTrainingParam>(GAME_TYPE_ENUM::ADJUST),
    training<OfEachGame, SubGameSimultaneousTrainingParam>(GAME_TYPE_ENUM::SIMULTANEOUSVISION),
    training<OfEachGame, SubGameExamTrainingParam>(GAME_TYPE_ENUM::BLEND),
    training<SubGameSysStereoData, SubGameStereoTrainingParam>(GAME_TYPE_ENUM::STEREO),
    training<SubGameSysAfterImageData, SubGamAfterImageTrainingParam>(GAME_TYPE_ENUM::AFTERIMAGE_TRAIN),
    training<SubGameSysWatchData, SubGameWatchTrainingParam>(GAME_TYPE_ENUM::WATCH_TRAIN),
    training<SubGameSysScanTrainingData, SubGameScanTrainingParam>(GAME_TYPE_ENUM::SCAN_TRAIN),
    training<OfEachGame, SubGameFollowTrainingParam>(GAME_TYPE_ENUM::FOLLOW_TRAIN),
    training<SubGameSysPNReadingTrainingData, SubGamePNReadingTrainingParam>(
        GAME_TYPE_ENUM::PN_READING_TRAIN),
    check<SubGameSysAdjustCheckData, SubGameAdjustPreCheckParam, SubGameAdjustCheckSaveData>(
        GAME_TYPE_ENUM::ADJUST_CHECK_PRE),
    check<SubGameSysVisualCheckData, SubGameVisuakExaminationCheckParam, SubGameVisualCheckSaveData>(
        GAME_TYPE_ENUM::NEAR_VISION_CHECK),
    check<SubGameNRAPRANewCheckData, SubGameNRAPRACheckParam, SubGameNRAPRANewCheckSaveData>(
        GAME_TYPE_ENUM::NRA_CHECK),
    check<SubGameSysBCCCheckData, SubGameBaseCheckParam, SubGameBCCCheckSaveData>(GAME_TYPE_ENUM::BCC_CHECK),
    check<SubGameNRAPRANewCheckData, SubGameNRAPRACheckParam, SubGameNRAPRANewCheckSaveData>(
        GAME_TYPE_ENUM::PRA_CHECK),
    check<SubGameSysAdjustCheckData, SubGameAdjustCheckParam, SubGameAdjustCheckSaveData>(
        GAME_TYPE_ENUM::ADJUST_CHECK),
    check<SubGameSysAMPCheckData, SubGameAMPCheckParam, SubGameAMPCheckSaveData>(GAME_TYPE_ENUM::AMP_CHECK),
    check<SubGameSysSimultaneousCheckData, SubGameBaseCheckParam, SubGameSimultaneousCheckSaveData>(
        GAME_TYPE_ENUM::SIMULTANEOUSVISION_CHECK),
    check<SubGameSysEyePosCheckData, SubGameEyePosCheckParam, SubGameEyePosCheckSaveData>(
        GAME_TYPE_ENUM::EYE_POS_CHECK),
    check<SubGameSysACACheckData, SubGameACACheckParam, SubGameACACheckSaveData>(GAME_TYPE_ENUM::ACA_CHECK),
    check<SubGameSysBlendCheckData, SubGameBlendCheckParam, SubGameBlendCheckSaveData>(
        GAME_TYPE_ENUM::BLEND_CHECK),
    check<SubGameSysStereoCheckData, SubGameStereoCheckParam, SubGameStereoCheckSaveData>(
        GAME_TYPE_ENUM::STEREO_CHECK),
    check<SubGameSysSensitivityCheckData, SubGameSensitivityCheckParam, SubGameSensitivityCheckSaveData>(
        GAME_TYPE_ENUM::POLYACID_SENSITIVITY_CHECK),
    check<SubGameSysTitmusCheckData, SubGameTitmusCheckParam, SubGameTitmusCheckSaveData>(
        GAME_TYPE_ENUM::TITMUSCHECK),
};

struct GameState {
    quint32 type, id;
    const RecordType* (*state)();
};

#define STATE(type, id, Record) \
    { GAME_TYPE_ENUM::type, TRAINING_GAME_ID::id, &Record::staticType }
const GameState gameStates[] = {
    STATE(ADJUST, E, SubGameSysAdjustTrainingData),
    STATE(ADJUST, MICE_EAT_COOKIES, SubGameSysAdjustMiceEatCookiesTrainingData),
    STATE(ADJUST, RINGTOSS, SubGameSysAdjustRingtossTrainingData),
    STATE(ADJUST, SHOOT_TARGET, SubGameSysAdjustShootTargetTrainingData),
    STATE(ADJUST, SHOPPING, SubGameSysAdjustShopingTrainingData),
    STATE(ADJUST, BOMB_DISPOSAL_EXPERT, SubGameSysAdjustBombTrainingData),
    STATE(ADJUST, CUBE, SubGameSysAdjustCubeGameTrainingData),
    STATE(ADJUST, MULE_SIMPLE_GAME, SubGameSysAdjustMulETrainingData),
    STATE(ADJUST, MULE_DIFFICULT_GAME, SubGameSysAdjustMulETrainingData),
    STATE(SIMULTANEOUSVISION, SIMULTANEOUSTRAINING, SubGameSysSimultaneousData),
    STATE(SIMULTANEOUSVISION, RBDEINHIBITION, SubGameSysRBDeinhibitionData),
    STATE(SIMULTANEOUSVISION, SCANDOCOTOR, SubGameSysScanDocotorData),
    STATE(BLEND, IMAGEBLEND, SubGameSysBlendData),
    STATE(BLEND, REDBLUE, SubGameSysVariableData),
    STATE(FOLLOW_TRAIN, FOLLOW_TRAIN, SubGameSysFollowData),
    STATE(FOLLOW_TRAIN, EYE_FOLLOW_TRAIN, SubGameEyeFollowData),
};
#undef STATE

// Any other type: an examination that has nothing of its own.
const GameRecords& recordsOf(quint32 type) {
    static const GameRecords others =
        check<SubGameSysBaseData, SubGameBaseCheckParam, SubGameCheckSaveBaseData>(0);
    auto found = std::ranges::find(gameRecords, type, &GameRecords::type);
    return found == std::end(gameRecords) ? others : *found;
}

// nullptr: the training has no such game
const RecordType* stateOf(quint32 type, quint32 id) {
    if (const RecordType* state = recordsOf(type).state()) return state;
    auto found = std::ranges::find_if(
        gameStates, [&](const GameState& game) { return game.type == type && game.id == id; });
    return found == std::end(gameStates) ? nullptr : found->state();
}

}  // namespace

std::shared_ptr<Record> readJson(const RecordType& type, const QString& json,
                                 Qt::CaseSensitivity letterCase) {
    if (json.isEmpty() || json == u"null") return nullptr;
    std::shared_ptr<Record> record = type.make();
    if (!fromJsonText(*record, json.toUtf8(), letterCase))
        throw std::invalid_argument(std::string("the text is no ") + type.name());
    return record;
}

void writeJson(DataStream& writer, const Record* record) {
    writer.WriteString32(record ? QString::fromUtf8(toJsonText(*record)) : QString());
}

std::shared_ptr<SubGameBaseTrainingParam> readGameParam(quint32 gameType, const QString& json) {
    return readJson<SubGameBaseTrainingParam>(json, *recordsOf(gameType).param());
}

std::shared_ptr<SubGameCheckSaveBaseData> readCheckResult(quint32 checkType, const QString& json) {
    return readJson<SubGameCheckSaveBaseData>(json, *recordsOf(checkType).result());
}

std::shared_ptr<SubGameSysBaseData> readLiveState(quint32 gameType, quint32 gameId, const QString& json) {
    if (const RecordType* type = stateOf(gameType, gameId))
        return std::static_pointer_cast<SubGameSysBaseData>(readJson(*type, json, Qt::CaseInsensitive));
    auto state = std::make_shared<SubGameSysBaseData>();
    state->set(gameType, gameId, 0, 0);
    return state;
}
