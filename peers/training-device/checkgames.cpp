#include "core/json.h"
#include "device/messages/examinations.h"
#include "device/records/checkstates.h"
#include "patients/gametypes.h"
#include "training-device/game.h"

namespace {

struct EyePosition : Game {
    void begin() override { hear(this, &EyePosition::measure); }
    void measure(const REQ_cmd_req_bt_eye_pos_move&) {
        link->tell<Model_cmd_resp_bt_eye_pos>(++measured, -2.f, 0.f);
    }
    quint32 measured = 0;
};

struct NearFusion : Game {
    void begin() override {
        hear(this, &NearFusion::change);
        hear(this, &NearFusion::tellMarkers);
        link->tell<Model_cmd_resp_bt_sys_blend_init_param>(0, 0, 0);
    }
    void change(const REQ_cmd_req_bt_blend_state_change& order) {
        link->tell<Model_cmd_resp_bt_blend_confirm>(order.State, order.CurState, order.ModeIndex,
                                                    order.JSLMD);
    }
    void tellMarkers(const REQ_cmd_req_bt_request_training_param&) {
        SubGameSysARequestBlendData markers;
        markers.SubGameSysARequestBaseData::set(type);
        markers.set(-10.f, 10.f);
        link->tell<Model_cmd_resp_bt_response_training_param>(type, QString::fromUtf8(toJsonText(markers)));
    }
};

struct RandomDots : Game {
    void begin() override { hear(this, &RandomDots::end); }
    void end(const REQ_cmd_req_bt_stereo_ckeck_end&) { isOver = true; }
};

}  // namespace

std::span<const GameRow> checkGames() {
    static const GameRow rows[] = {
        {GAME_TYPE_ENUM::EYE_POS_CHECK, anyGame, newGame<EyePosition>},
        {GAME_TYPE_ENUM::ACA_CHECK, anyGame, newGame<EyePosition>},
        {GAME_TYPE_ENUM::BLEND_CHECK, anyGame, newGame<NearFusion>},
        {GAME_TYPE_ENUM::STEREO_CHECK, anyGame, newGame<RandomDots>},
    };
    return rows;
}
