// Settings that the operator changes while a game runs.

#include <nlohmann/json.hpp>

#include "core/records/json.h"
#include "patients/gametypes.h"
#include "patients/lenses.h"
#include "patients/optiontables.h"
#include "training-device/games.h"

using Json = nlohmann::ordered_json;

// A change names a lens by its place among the options. It has a lens even for an eye that stays covered.
static void turnLenses(Json& change, const Game& game) {
    bool isReading = game.type == GAME_TYPE_ENUM::PN_READING_TRAIN;
    if (!isReading && game.type != GAME_TYPE_ENUM::ADJUST) return;
    const QStringList& plus =
        isReading ? GameConfig::READ_POSITION_GLASS_LIST : GameConfig::ADJUST_POSITION_GLASS_LIST;
    const QStringList& minus = isReading ? GameConfig::READ_NEGATIVE_GLASS_LIST_TRAIN_RECORDE
                                         : GameConfig::ADJUST_NEGATIVE_GLASS_LIST;
    const Json running = toJson(*game.parameters);
    for (auto& [key, value] : change.items()) {
        bool isPlus = key.ends_with("Positive");
        if (!isPlus && !key.ends_with("Negative")) continue;
        quint32 before = running.value(key, 0u);
        bool isCovered = before == SubGameConfig::GetGlassIndexInt(u"黑"_s);
        value = isCovered ? before : SubGameConfig::GetGlassIndexInt((isPlus ? plus : minus).value(value));
    }
}

void Games::changeParameters(const REQ_cmd_req_bt_right_side_check_train& order) {
    // Simultaneous vision gets its settings under the names of the plan.
    static constexpr std::pair<const char*, const char*> names[] = {
        {"stimulatebackground", "isFlickerBg"},
        {"tss_alternateflashingtime", "FlickerTime"},
        {"iinhibitionarg", "Dominanteye"},
        {"ppicsize", "PicSize"}};
    Json change = parseJson(order.arg.toUtf8());
    if (!m_game || !change.is_object()) return;
    for (auto [plan, own] : names)
        if (change.contains(plan)) change[own] = Json(change[plan]);
    turnLenses(change, *m_game);
    runWith(change);
}

void Games::changeSize(const REQ_cmd_req_bt_follow_train& order) {
    // For line tracing it is a mode or an answer.
    if (m_game && m_game->id != TRAINING_GAME_ID::EYE_FOLLOW_TRAIN) runWith({{"PicSize", order.picsize}});
}

void Games::changeMode(const REQ_cmd_req_bt_variable_train& order) {
    if (m_game) runWith({{"GameTotalSecond", order.gameTime}, {"Fusiontraintype", order.model}});
}

void Games::runWith(const Json& change) {
    fromJson(*m_game->parameters, change);
    m_link.happened(u"runs with "_s + QString::fromUtf8(toJsonText(*m_game->parameters)));
    if (isCheck()) return;
    fromJson(*m_game->liveState, change);
    m_game->next();
    goOn();
}
