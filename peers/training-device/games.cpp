#include "training-device/games.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include "core/json.h"
#include "patients/gametypes.h"
#include "training-device/answers.h"

Games::Games(TabletLink& link) : m_link(link) {
    link.hear(this, &Games::beReady);
    link.hear(this, &Games::beginTraining);
    link.hear(this, &Games::play);
    link.hear(this, &Games::beginCheck);
    link.hear(this, &Games::endCheck);
    link.hear(this, &Games::changeState);
    link.hear(this, &Games::takeAnswer);
    link.hear(this, &Games::takeChoice);
    link.hear(this, &Games::changeParameters);
    link.hear(this, &Games::startTimeAgain);
    link.hear(this, &Games::startCheckAgain);
    link.hear(this, &Games::endStereo);
    link.hear(this, &Games::measureEyes);
    link.hear(this, &Games::changeFusion);
    link.hear(this, &Games::tellFusion);
    link.lost = [this] { stop(); };
    m_clock.setTimerType(Qt::PreciseTimer);
    QObject::connect(&m_clock, &QTimer::timeout, [this] { passSecond(); });
}

bool Games::isCheck() const { return m_type >= GAME_TYPE_ENUM::ADJUST_CHECK_PRE; }

void Games::beReady(const REQ_cmd_req_bt_is_need_update& answer) {
    if (answer.Update == 0) rest();
}

void Games::beginTraining(const REQ_cmd_req_bt_training_params& order) {
    auto param = readGameParam(order.GameType, order.JsonContent);
    if (!param) return;
    auto games = QJsonDocument::fromJson(order.GameInfoJsonContent.toUtf8()).array();
    begin(order.GameType, games.first()[u"GameId"].toInt(), param, param->GameTotalSecond);
    m_link.tell<Model_cmd_resp_bt_begin_training_confirmed>();
    auto* reading = dynamic_cast<SubGamePNReadingTrainingParam*>(param.get());
    if (reading && reading->TrainMode == 1) m_link.tell<Model_cmd_resp_bt_send_b_reading>(1, u"Reading"_s);
}

void Games::play(const REQ_cmd_req_bt_begin_training_confirmed&) {
    if (isRunning()) go();
}

void Games::beginCheck(const REQ_cmd_req_bt_begin_check& order) {
    if (!order.CheckParam) return;
    m_examination = order.CheckIndex;
    begin(order.CheckType, 0, order.CheckParam, checkSeconds);
    if (m_type == GAME_TYPE_ENUM::BLEND_CHECK) m_link.tell<Model_cmd_resp_bt_sys_blend_init_param>(0, 0, 0);
    go();
}

void Games::begin(quint32 type, quint32 game, std::shared_ptr<SubGameBaseTrainingParam> param, int seconds) {
    std::tie(m_type, m_game, m_param, m_length, m_seconds) =
        std::tuple(type, game, std::move(param), seconds, 0);
    Model_cmd_resp_bt_sys_cur_param current;
    current.GameType = static_cast<quint16>(type);
    current.GameParam = m_param;
    m_link.tell(current);
    m_link.tell<Model_cmd_resp_bt_change_gametype>(type, game, u"0"_s);
}

void Games::go() {
    m_link.tell(DEVICE_STATE::GAME_PLAYING);
    m_clock.start(m_link.options.milliseconds(1));
}

void Games::changeState(const REQ_cmd_req_bt_running_state& order) {
    if (order.State == RUNNING_STATE::OVER) {
        if (!isCheck()) finish();  // what was trained so far counts
        return rest();
    }
    if (!isRunning()) return;
    switch (order.State) {
        case RUNNING_STATE::PAUSE:
            m_clock.stop();
            m_link.tell(DEVICE_STATE::GAME_PAUSE);
            break;
        case RUNNING_STATE::RESUME: go(); break;
        case RUNNING_STATE::OVER_STEP: finish(); break;
    }
}

void Games::passSecond() {
    ++m_seconds;
    showState();
    if (m_seconds >= m_length) finish();
}

void Games::showState() {
    if (!isRunning()) return;
    QByteArray state = toJsonText(*madeUpState(m_type, m_game, *m_param, m_seconds));
    m_link.tell<Model_cmd_resp_bt_e_orientation>(++m_shown, m_type, m_game, QString::fromUtf8(state));
}

void Games::finish() {
    if (!isRunning()) return;
    auto param = m_param;
    stop();
    if (!isCheck()) {
        auto result = madeUpTraining(m_game, *param, m_seconds);
        return m_link.tell(result);
    }
    Model_cmd_resp_bt_sys_check_result result;
    result.set(param->PeopleId, m_examination, m_type, param->RandOnlyOneSign);
    result.SaveData = madeUpCheck(m_type, *param);
    m_link.tell(result);
}

void Games::stop() {
    m_clock.stop();
    m_param.reset();
}

void Games::rest() {
    stop();
    m_link.tell(DEVICE_STATE::PARAMING);
}

void Games::changeParameters(const REQ_cmd_req_bt_right_side_check_train& order) {
    if (isRunning()) fromJsonText(*m_param, order.arg.toUtf8());
}

void Games::startTimeAgain(const REQ_cmd_req_restart_check_train&) {
    m_seconds = 0;
    m_link.tell<Model_cmd_resp_bt_sys_restart_time_param>(1);
}

void Games::measureEyes(const REQ_cmd_req_bt_eye_pos_move&) {
    m_link.tell<Model_cmd_resp_bt_eye_pos>(++m_measured, -2.f, 0.f);
}

void Games::changeFusion(const REQ_cmd_req_bt_blend_state_change& order) {
    m_link.tell<Model_cmd_resp_bt_blend_confirm>(order.State, order.CurState, order.ModeIndex, order.JSLMD);
}

void Games::tellFusion(const REQ_cmd_req_bt_request_training_param&) {
    SubGameSysARequestBlendData markers;
    markers.SubGameSysARequestBaseData::set(GAME_TYPE_ENUM::BLEND_CHECK);
    markers.set(-10.f, 10.f);
    m_link.tell<Model_cmd_resp_bt_response_training_param>(GAME_TYPE_ENUM::BLEND_CHECK,
                                                           QString::fromUtf8(toJsonText(markers)));
}
