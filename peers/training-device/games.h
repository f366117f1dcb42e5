#pragma once

#include <QTimer>
#include <nlohmann/json_fwd.hpp>

#include "device/messages/control.h"
#include "device/messages/examinations.h"
#include "device/messages/packages.h"
#include "device/messages/trainings.h"
#include "training-device/game.h"

// What the device runs: one item of a patient's plan, or one step of an examination. It shows its state every
// second and gives its result at the end. It goes on while the tablet is away.
class Games {
public:
    explicit Games(TabletLink& link);

    void finishNow(const QByteArray& findings);  // as if its time had passed
    void toggleChoice();  // the patient goes to the device's own choice of trainings, or back to the game

private:
    void tellWhatRuns(const REQ_cmd_req_bt_is_need_update& answer);
    void beginTraining(const REQ_cmd_req_bt_training_params& order);
    void confirm();
    void play(const REQ_cmd_req_bt_begin_training_confirmed&);
    void beginCheck(const REQ_cmd_req_bt_begin_check& order);
    void endCheck(const REQ_cmd_req_bt_check_end_to_b&) { rest(); }
    void changeState(const REQ_cmd_req_bt_running_state& order);

    // While it runs
    void takeDirection(const REQ_cmd_req_bt_A_recognition_result& order);
    void passOn(const BluetoothRequest& message);
    void changeParameters(const REQ_cmd_req_bt_right_side_check_train& order);
    void changeSize(const REQ_cmd_req_bt_follow_train& order);
    void changeMode(const REQ_cmd_req_bt_variable_train& order);
    void runWith(const nlohmann::ordered_json& change);
    void startTimeAgain(const REQ_cmd_req_restart_check_train&);

    bool isCheck() const;
    int length() const;  // in seconds
    quint32 chooseGame(quint32 type, const QString& games);
    void begin(quint32 type, quint32 id, std::shared_ptr<SubGameBaseTrainingParam> param);
    void tellParameters();
    void enter(DEVICE_STATE state);
    void passSecond();
    void goOn();  // shows the game, or ends it when it is over
    void tellState();
    void tellPicture();
    void finish(const QByteArray& findings = {});  // JSON, in place of those that are made up
    void stop();
    void rest();  // until the tablet has something to do

    TabletLink& m_link;
    QTimer m_clock;
    QTimer m_choice;               // runs while the patient chooses
    std::unique_ptr<Game> m_game;  // none: nothing runs
    DEVICE_STATE m_state = DEVICE_STATE::PARAMING;
    QHash<quint32, qsizetype> m_turns;  // how often each kind of training has run
    quint32 m_examination = 0;
    quint16 m_shown = 0;
};
