#include "device/records/gamerecords.h"

#include "core/json.h"
#include "patients/gametypes.h"

namespace {

struct GameRecords {
    quint32 type;
    const RecordType* (*param)();
    const RecordType* (*result)();
};

template <class Param, class Result = SubGameCheckSaveBaseData>
constexpr GameRecords game(quint32 type) {
    return {type, &Param::staticType, &Result::staticType};
}

const GameRecords games[] = {
    game<SubGameAdjustTrainingParam>(GAME_TYPE_ENUM::ADJUST),
    game<SubGameSimultaneousTrainingParam>(GAME_TYPE_ENUM::SIMULTANEOUSVISION),
    game<SubGameExamTrainingParam>(GAME_TYPE_ENUM::BLEND),
    game<SubGameStereoTrainingParam>(GAME_TYPE_ENUM::STEREO),
    game<SubGamAfterImageTrainingParam>(GAME_TYPE_ENUM::AFTERIMAGE_TRAIN),
    game<SubGameWatchTrainingParam>(GAME_TYPE_ENUM::WATCH_TRAIN),
    game<SubGameScanTrainingParam>(GAME_TYPE_ENUM::SCAN_TRAIN),
    game<SubGameFollowTrainingParam>(GAME_TYPE_ENUM::FOLLOW_TRAIN),
    game<SubGamePNReadingTrainingParam>(GAME_TYPE_ENUM::PN_READING_TRAIN),
    game<SubGameAdjustPreCheckParam, SubGameAdjustCheckSaveData>(GAME_TYPE_ENUM::ADJUST_CHECK_PRE),
    game<SubGameVisuakExaminationCheckParam, SubGameVisualCheckSaveData>(GAME_TYPE_ENUM::NEAR_VISION_CHECK),
    game<SubGameNRAPRACheckParam, SubGameNRAPRANewCheckSaveData>(GAME_TYPE_ENUM::NRA_CHECK),
    game<SubGameBaseCheckParam, SubGameBCCCheckSaveData>(GAME_TYPE_ENUM::BCC_CHECK),
    game<SubGameNRAPRACheckParam, SubGameNRAPRANewCheckSaveData>(GAME_TYPE_ENUM::PRA_CHECK),
    game<SubGameAdjustCheckParam, SubGameAdjustCheckSaveData>(GAME_TYPE_ENUM::ADJUST_CHECK),
    game<SubGameAMPCheckParam, SubGameAMPCheckSaveData>(GAME_TYPE_ENUM::AMP_CHECK),
    game<SubGameBaseCheckParam, SubGameSimultaneousCheckSaveData>(GAME_TYPE_ENUM::SIMULTANEOUSVISION_CHECK),
    game<SubGameEyePosCheckParam, SubGameEyePosCheckSaveData>(GAME_TYPE_ENUM::EYE_POS_CHECK),
    game<SubGameACACheckParam, SubGameACACheckSaveData>(GAME_TYPE_ENUM::ACA_CHECK),
    game<SubGameBlendCheckParam, SubGameBlendCheckSaveData>(GAME_TYPE_ENUM::BLEND_CHECK),
    game<SubGameStereoCheckParam, SubGameStereoCheckSaveData>(GAME_TYPE_ENUM::STEREO_CHECK),
    game<SubGameSensitivityCheckParam, SubGameSensitivityCheckSaveData>(
        GAME_TYPE_ENUM::POLYACID_SENSITIVITY_CHECK),
    game<SubGameTitmusCheckParam, SubGameTitmusCheckSaveData>(GAME_TYPE_ENUM::TITMUSCHECK),
};

}  // namespace

static const GameRecords* recordsOf(quint32 type) {
    auto found = std::ranges::find(games, type, &GameRecords::type);
    return found == std::end(games) ? nullptr : found;
}

std::shared_ptr<Record> readJson(const RecordType& type, const QString& json,
                                 Qt::CaseSensitivity letterCase) {
    if (json.isEmpty() || json == u"null") return nullptr;
    std::shared_ptr<Record> record = type.make();
    if (!fromJsonText(*record, json.toUtf8(), letterCase))
        throw std::invalid_argument(std::string("no ") + type.name() + ": " + json.toStdString());
    return record;
}

void writeJson(DataStream& writer, const Record* record) {
    writer.WriteString32(record ? QString::fromUtf8(toJsonText(*record)) : QString());
}

std::shared_ptr<SubGameBaseTrainingParam> readGameParam(quint32 gameType, const QString& json) {
    const GameRecords* records = recordsOf(gameType);
    return readJson<SubGameBaseTrainingParam>(
        json, records ? *records->param() : *SubGameBaseCheckParam::staticType());
}

std::shared_ptr<SubGameCheckSaveBaseData> readCheckResult(quint32 checkType, const QString& json) {
    const GameRecords* records = recordsOf(checkType);
    return readJson<SubGameCheckSaveBaseData>(
        json, records ? *records->result() : *SubGameCheckSaveBaseData::staticType());
}
