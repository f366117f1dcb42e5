#pragma once

#include <QTimer>

#include "device/messages/control.h"
#include "device/messages/examinations.h"
#include "device/messages/packages.h"
#include "device/messages/trainings.h"
#include "training-device/tabletlink.h"

// What the device runs: one item of a patient's plan, or one step of an examination. It shows its state every
// second and gives its result at the end.
class Games {
public:
    explicit Games(TabletLink& link);

private:
    static constexpr int checkSeconds = 5;

    void beReady(const REQ_cmd_req_bt_is_need_update& answer);
    void beginTraining(const REQ_cmd_req_bt_training_params& order);
    void play(const REQ_cmd_req_bt_begin_training_confirmed&);
    void beginCheck(const REQ_cmd_req_bt_begin_check& order);
    void endCheck(const REQ_cmd_req_bt_check_end_to_b&) { rest(); }
    void changeState(const REQ_cmd_req_bt_running_state& order);

    // While it runs
    void takeAnswer(const REQ_cmd_req_bt_A_recognition_result&) { showState(); }
    void takeChoice(const REQ_cmd_req_bt_bcc_check&) { showState(); }
    void changeParameters(const REQ_cmd_req_bt_right_side_check_train& order);
    void startTimeAgain(const REQ_cmd_req_restart_check_train&);
    void startCheckAgain(const REQ_cmd_req_bt_check_reset&) { m_seconds = 0; }
    void endStereo(const REQ_cmd_req_bt_stereo_ckeck_end&) { finish(); }
    void measureEyes(const REQ_cmd_req_bt_eye_pos_move&);
    void changeFusion(const REQ_cmd_req_bt_blend_state_change& order);
    void tellFusion(const REQ_cmd_req_bt_request_training_param&);

    bool isRunning() const { return m_param != nullptr; }
    bool isCheck() const;
    void begin(quint32 type, quint32 game, std::shared_ptr<SubGameBaseTrainingParam> param, int seconds);
    void go();
    void passSecond();
    void showState();
    void finish();
    void stop();
    void rest();  // until the tablet has something to do

    TabletLink& m_link;
    QTimer m_clock;
    std::shared_ptr<SubGameBaseTrainingParam> m_param;  // none: nothing runs
    quint32 m_type = 0;
    quint32 m_game = 0;
    quint32 m_examination = 0;
    int m_seconds = 0;
    int m_length = 0;
    quint16 m_shown = 0;
    quint32 m_measured = 0;
};
