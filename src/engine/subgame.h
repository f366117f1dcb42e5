#pragma once

#include <QHash>
#include <QSet>

#include "core/notifier.h"
#include "core/singleton.h"
#include "device/articles.h"
#include "device/devicereports.h"
#include "net/link/clientserverproxy.h"
#include "net/request.h"
#include "net/resp.h"

struct BluetoothIModelCmd;
struct Model_cmd_peoplecheck_err;
struct Model_cmd_peoplecheck_suc;
struct Model_cmd_peoplecheckend_suc;
struct Model_cmd_peoplecheckmsgup_suc;
struct Model_cmd_peopleendtrain_suc;
struct Model_cmd_peoplenextcheckarg_suc;
struct Model_cmd_peoplestartcheck_suc;
struct Model_cmd_peoplestarttrain_suc;
struct Model_cmd_resp_bt_after_setparams_serial;
struct Model_cmd_resp_bt_begin_training_confirmed;
struct Model_cmd_resp_bt_e_orientation;
struct Model_cmd_resp_bt_running_state;
struct Model_cmd_resp_bt_send_b_reading;
struct Model_cmd_resp_bt_sys_cur_param;
struct Model_cmd_resp_bt_sys_restart_time_param;
struct PlayerUnit;
struct SubGameBaseTrainingParam;

// The engine behind examinations and trainings. It has no screen: it reacts to what the clinic server and the
// devices say, and raises the events that screens listen to. What it only passes on is in relays.cpp.
class SubGame : public TSingleton<SubGame> {
public:
    void Init() override;  // before the first message arrives, so that screens hear of it after the engine

    void BeginCheck(const QString& mac, quint32 pid);  // the step at which the examination stands
    void EndCheck(quint32 peopleid);                   // by the operator

    void BeginTraining(const QString& mac);  // the current item of the device's patient, from zero
    // The operator goes on with a day that is under way. It may be another tablet's, and may be over by now.
    void continueTraining(quint32 peopleid, const QString& mac);
    // The state is an EndedBy. A day ends once, however often this is called.
    void EndTraining(quint32 peopleid, const QString& mac, quint32 state);

    // A device has logged in: it gets its patient back, and what was under way goes on.
    void resumeWork(const QString& mac);
    static bool isDayUnderWay(const PlayerUnit& player);
    static bool isDayElsewhere(const PlayerUnit& player);  // under way on another tablet

private:
    static constexpr double timeToReport = 2;  // seconds, for a device that has gone on by itself

    // examinationflow.cpp
    void RegistCheck();
    void OnPeopleStartCheckSqlOver(const Resp& message);
    void OnPeopleStartCheckSuc(const Model_cmd_peoplestartcheck_suc& reply);
    void OnPeopleNextCheckArgSuc(const Model_cmd_peoplenextcheckarg_suc& reply);
    void StartCheck(quint32 checkIndex, quint32 next, std::shared_ptr<SubGameBaseTrainingParam> param);
    void OnBtSysCheckResult(const Resp& message);
    void OnPeopleCheckMsgUpSuc(const Model_cmd_peoplecheckmsgup_suc& reply);
    Routine afterResult(Model_cmd_peoplecheckmsgup_suc reply);
    void OnPeopleEndCheckSuc(const Model_cmd_peoplecheckend_suc& reply);
    void OnTCPGetCheckParamSuc(const Model_cmd_peoplecheck_suc& reply);
    void OnTCPGetCheckParamErr(const Model_cmd_peoplecheck_err& reply);
    void OnTCPGetCheckingParamSuc(const Model_cmd_peoplecheck_suc& reply);
    Routine pickUp(Model_cmd_peoplecheck_suc reply);
    void SetData(quint32 peopleid, bool isReconnected);

    // trainingflow.cpp
    void registTraining();
    void OnPeopleStartTrainPreOver(const Resp& message);
    void OnPeopleStartTrainSuc(const Model_cmd_peoplestarttrain_suc& reply);
    Routine beginDay(Model_cmd_peoplestarttrain_suc reply);
    template <class Refusal>
    void OnPeopleStartTrainErr(const Resp& reply);
    void OnAfterSetTrainingParam(const Model_cmd_resp_bt_after_setparams_serial& model);
    void OnTrainingBeginConfirmed(const Model_cmd_resp_bt_begin_training_confirmed& model);
    void OnBtRunStateChange(const Model_cmd_resp_bt_running_state& model);
    void OnBtSysRestartTimeParam(const Model_cmd_resp_bt_sys_restart_time_param& model);
    void OnBtTrainResults(const Resp& message);
    Routine takeResult(Resp message);
    void OnPeopleTrainUpSuc(const Resp& message);
    void afterItem(quint32 pid, const QString& mac);
    static void leaveDay(quint32 pid, const QString& mac);  // which has ended already
    void OnPeopleEndTrainSuc(const Model_cmd_peopleendtrain_suc& reply);
    void OnSendArticleToB(const Model_cmd_resp_bt_send_b_reading& model);

    // resuming.cpp
    void startAnew(quint32 pid, Routine routine);
    Routine continueDay(quint32 pid, QString mac);
    Routine takeOverDay(quint32 pid, QString mac);
    const PlayerUnit* patientToGoOn(quint32 pid, const QString& mac);
    Routine resume(QString mac);
    bool stopFormerWork(const QString& mac);
    Routine freeDevice(QString mac);
    static bool hasEnded(const PlayerUnit& player);  // his work here, and no tablet has begun any since
    static bool goesOnByItself(const PlayerUnit& player);
    bool isAtTraining(quint32 pid) const;
    bool awaitsDevice(quint32 pid) const;
    static quint32 storedPatient(const QString& mac);
    static quint32 bindAgain(const QString& mac);  // the patient whom the device had; 0: none
    Routine uploadAll(quint32 pid);
    Routine fetchPatient(quint32 pid);
    void OnWorkReported(const Model_cmd_resp_bt_sys_cur_param& report);
    void OnLogin(const EventArguments&);
    void OnDeviceLogin(const BluetoothIModelCmd& device);
    void OnPictureReported(const Model_cmd_resp_bt_e_orientation& picture);
    void nameGame(const QString& mac) const;
    bool isResuming(const QString& mac) const;
    void stopResuming(const QString& mac);
    void takeOver(const QString& mac, quint32 pid);  // the engine gives the device work

    // subgame.cpp
    static PlayerUnit* patientAt(const QString& mac);  // nullptr: none is bound, or the record is missing
    static PlayerUnit* patientAt(const QString& mac, quint32 pid);  // nullptr also when another one is bound
    bool admit(DeviceReports::Kind kind, const Resp& result, const QString& sign, const char* handler);
    static void tellThatItIsStoring(quint32 pid);
    void acknowledge(const Resp& result, const QString& sign);
    static Routine firstLogin();
    Routine store(std::shared_ptr<TcpUserRequest> request, quint32 pid, Resp result, QString sign);

    // By mac
    QHash<QString, std::shared_ptr<Run>> m_resuming;
    QHash<QString, ArticleStock> mArticles;

    QSet<quint32> m_followed;  // patients whose work the engine has seen since the tablet started
    quint32 m_operator = 0;    // who logged in last
};
