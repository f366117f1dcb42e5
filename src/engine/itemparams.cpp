/*
 * Turns an item of a training plan into the parameters that a device runs with. trainingParamOf()
 * derives the game type, ofItsKind() chooses the record and fills its own fields, and setCommon()
 * adds what all kinds share. The result is null when a lens has no usable index or the type is
 * unknown, so callers have to check it.
 */
#include "engine/itemparams.h"

#include "core/logger.h"
#include "patients/gametypes.h"
#include "patients/lenses.h"
#include "patients/newestrecord.h"
#include "patients/usermanager.h"

using Param = std::shared_ptr<SubGameBaseTrainingParam>;

// The values are the fields of the kind's record, in their order.
template <class Kind, class... Values>
static Param make(quint32 gameId, Values&&... values) {
    auto param = std::make_shared<Kind>();
    // The id is cut to 16 bits: 65537 would become 1. It is no part of the values given to set().
    param->GameId = static_cast<quint16>(gameId);
    param->set(std::forward<Values>(values)...);
    return param;
}

template <class Unit>
static const Unit& as(const TrainParamUnit& item) {
    // A cast to a reference throws std::bad_cast on a mismatch, so the item's class has to fit its
    // train kind.
    return dynamic_cast<const Unit&>(item);
}

static Param ofItsKind(const TrainParamUnit& item, quint32 gameType) {
    QList<quint32> lenses;  // plus and minus of the left eye, then of the right
    if (auto* through = dynamic_cast<const LensParamUnit*>(&item)) {
        using enum LensParamUnit::Lens;
        for (auto lens : {LeftPlus, LeftMinus, RightPlus, RightMinus})
            lenses += SubGameConfig::GetGlassIndexInt(through->lens(lens));
        // One index of 0 is enough to give up the whole item. An item without lenses has an empty
        // list and passes.
        if (lenses.contains(0u)) return nullptr;
    }
    switch (gameType) {
        case GAME_TYPE_ENUM::ADJUST: {
            auto& it = as<AdjustParamUnit>(item);
            // The first argument is the game id, which is why EyeNMT appears twice. The four
            // indexes need a filled list, so AdjustParamUnit must be a LensParamUnit; the same
            // holds for ReadParamUnit below.
            return make<SubGameAdjustTrainingParam>(it.EyeNMT, lenses[0], lenses[1], lenses[2], lenses[3],
                                                    it.PPicSize, it.NPicSize, it.EyeNMT, it.SightingMarkType,
                                                    it.ResponseTime, it.LockSightingMarkSize, it.LockGlass,
                                                    it.StepSpan, it.PicsizeType);
        }
        case GAME_TYPE_ENUM::SIMULTANEOUSVISION: {
            auto& it = as<SimultaneouslyParamUnit>(item);
            return make<SubGameSimultaneousTrainingParam>(
                it.EyeNMT, it.EyeNMT, it.StimulateBackground, it.AlternateFlashingTime, it.PicSize,
                it.Iinhibitionarg, it.LevelPos, it.VerticalPos, it.IsFlash);
        }
        case GAME_TYPE_ENUM::BLEND: {
            auto& it = as<RongHeParamUnit>(item);
            return make<SubGameExamTrainingParam>(it.EyeNMT, it.FuCou, it.Divide, it.EyeNMT, it.PicSize,
                                                  it.FusionType, it.LevelPos, it.VerticalPos,
                                                  it.SightingMarkType, it.Speed, it.FusionTrainType);
        }
        case GAME_TYPE_ENUM::STEREO: {
            auto& it = as<LiTiParamUnit>(item);
            return make<SubGameStereoTrainingParam>(it.EyeNMT, it.Stere, it.EyeNMT, it.SightingMarkType);
        }
        case GAME_TYPE_ENUM::AFTERIMAGE_TRAIN: {
            auto& it = as<AfterimageParamUnit>(item);
            // Here the game id is 0, and EyeNMT is only a field of the record.
            return make<SubGamAfterImageTrainingParam>(0, it.EyeNMT, it.AfterimageType);
        }
        case GAME_TYPE_ENUM::WATCH_TRAIN:
            // The three eye-movement kinds share one item class and differ only in the record they
            // make.
            return make<SubGameWatchTrainingParam>(0, as<YanDongParamUnit>(item).PicSize);
        case GAME_TYPE_ENUM::SCAN_TRAIN:
            return make<SubGameScanTrainingParam>(0, as<YanDongParamUnit>(item).PicSize);
        case GAME_TYPE_ENUM::FOLLOW_TRAIN:
            return make<SubGameFollowTrainingParam>(0, as<YanDongParamUnit>(item).PicSize);
        case GAME_TYPE_ENUM::PN_READING_TRAIN: {
            auto& it = as<ReadParamUnit>(item);
            return make<SubGamePNReadingTrainingParam>(it.EyeNMT, it.EyeNMT, it.PicSize, lenses[0], lenses[1],
                                                       lenses[2], lenses[3], it.Step, it.SignKind, it.Count,
                                                       it.MaxDegree, it.TrainMode, it.LockGlass);
        }
    }
    Logger::LogError(format(u"OnGetGameTypeGameInfoOver Enter Default with gameType:{0}", gameType));
    return nullptr;
}

Param trainingParamOf(const TrainParamUnit& item, const PlayerUnit& player) {
    // Game types lie 1000 above the train kinds: kind 5 becomes type 1005.
    quint32 gameType = item.GetTrainKind() + 1000;
    Logger::Log(format(u"OnGetGameTypeGameInfoOver gameType:{0}", gameType));
    Param param = ofItsKind(item, gameType);
    // The game id is handed back as make() stored it, because setCommon() takes it along with the
    // rest. The pupillary distance comes from the patient's newest record, not from the item.
    if (param)
        param->setCommon(player.Pid, gameType, param->GameId, item.SumTime, newestRecord(player).pupillarydis,
                         UserManager::Keyboardcontrol, UserManager::Voicecontrol, 0,
                         UserManager::VoiceTipSpeed);
    return param;
}
