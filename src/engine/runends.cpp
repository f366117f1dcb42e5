#include "engine/runends.h"

#include "core/deviceserver.h"
#include "core/events.h"
#include "core/gametool.h"
#include "core/ui/panelmanager.h"
#include "device/bindings.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "device/messages/examinations.h"
#include "device/subgamedatamanager.h"
#include "engine/openwork.h"
#include "net/messages/trainings.h"
#include "patients/checkrecordinfo.h"
#include "patients/patientdialogs.h"
#include "patients/usermanager.h"
#include "platform/frames.h"
#include "platform/intent.h"

// Asks only the operator whose work it was: the next one may be of another clinic. The offer waits for the
// open question, and for the last offer, until the report that it led to is closed. It comes again when
// anything but its own buttons closes it, such as the next step in another patient's live view.
static Routine offerInTurn(std::shared_ptr<Run> last, quint32 peopleid, QString title, QString question,
                           std::function<void()> show) {
    while (last && last->running()) co_await nextFrame();
    QLatin1StringView report;  // the screen that the offer has led to
    auto open = [&report, show] {
        Intent::change();           // a late answer must not close the report
        games().closeLivePopups();  // another patient's would lie over the report
        show();
        if (auto* shown = UIPanelManager::mCurShowPanel) report = shown->screen.panel;
    };
    for (bool isAnswered = false; !isAnswered;) {
        while (CommonTools::isDialogOpen()) {
            co_await CommonTools::untilRead();
            co_await seconds(1);  // a finger may still be on its way to the question that has gone
        }
        if (UserManager::hasLeft || workOperators().ofLast(peopleid) != UserManager::UserId) co_return;
        auto offer = TipPanelParam::Get();
        offer->Init(titleAbout(peopleid, title), question, u"是"_s, u"否"_s, open, CommonTools::justClose);
        isAnswered = co_await CommonTools::show(offer);
        // By then the pressed button has opened the report, or the operator who logged out counts as gone.
        co_await nextFrame();
    }
    while (UIPanelManager::IsOpen(report)) co_await nextFrame();
    co_await seconds(1);  // the next question looks alike: the operator has to see that this one has gone
}

static void offerReport(quint32 peopleid, const QString& title, const QString& question,
                        std::function<void()> show) {
    static std::shared_ptr<Run> last;
    last = start(games(), offerInTurn(last, peopleid, title, question, std::move(show)));
}

void endExamination(const Model_cmd_peoplecheckmsgup_suc& model) {
    // The last result may come from a device that the patient has left meanwhile.
    QString boundTo = devices().BoundBluetoothDeviceMac(model.peopleid);
    QString mac = boundTo.isEmpty() ? model.mac : boundTo;
    if (!devices().servesAnother(mac, model.peopleid)) {
        SubGameDataManager::Instance().closeLiveView(mac);
        NewDeviceRequest<REQ_cmd_req_bt_check_end_to_b>(mac, model.peopleid, model.checkindex)->Send();
    }

    PlayerUnit* player = UserManager::GetPlayerUnit(model.peopleid);
    // The device repeats a last result that the tablet stored before its restart.
    if (!player && workOperators().isOver(model.peopleid)) return;
    if (!player) {
        Logger::LogError(format(u"OnTCPUpCheckSuc PlayerUnit==null peopleid:{0}", model.peopleid));
        return CommonTools::OneBtnTip(u"错误"_s, u"训练用户数据错误"_s, u"确定"_s);
    }
    player->UpdateCheckState(ServerCheck::None, 0);
    if (!boundTo.isEmpty()) {
        CacheUtil::DelGameTypeByMac(mac);
        devices().unbind(mac);
    }
    CheckRecordInfoViewData report{.peopleid = model.peopleid, .id = model.checkindex};
    offerReport(model.peopleid, u"检查结束"_s, u"检查已结束，是否查看检查报告"_s, [report] {
        sendCommand(PanelEvents::PANEL_CHECK_RECORD_INFO_VIEW_CLOSE);  // so that it comes to the front
        sendCommand(PanelEvents::PANEL_CHECK_RECORD_INFO_VIEW_OPEN, report);
    });
}

void offerTrainingReport(quint32 peopleid) {
    Model_cmd_peopletraindaylist_sucItem day;  // taken now: the operator may answer tomorrow
    day.SetData(UserManager::UserId, peopleid, GameTool::GetCurrentTimestamp(), 0);
    offerReport(peopleid, u"训练结束"_s, u"训练已结束，是否查看训练报告"_s, [day] {
        sendCommand(PanelEvents::PANEL_USERTRIANRECORD_INFO_CLOSE);  // so that it comes to the front
        sendCommand(PanelEvents::PANEL_USERTRIANRECORD_INFO_OPEN, day);
    });
}

bool forceTrainingEnd(quint32 peopleid, const QString& mac) {
    Logger::Log(u"当前是强制结束，记录查看后续会执行的。"_s);
    PlayerUnit* player = UserManager::GetPlayerUnit(peopleid);
    if (player && player->TrainState() != DayState::Idle) {
        Logger::Log(u"=====================>停止训练"_s);
        player->EndAllTrain();
    }
    if (devices().servesAnother(mac, peopleid)) return false;
    CacheUtil::DelGameTypeByMac(mac);
    auto device = devices().GetBluetoothConnectedData(mac);
    if (!device || !device->HadPlayerUnit()) return false;

    bool isRunning = device->IsWorking() && DeviceServer::current->isConnected(mac);
    devices().unbind(mac);
    NewDeviceRequest<REQ_cmd_req_bt_running_state>(mac, RUNNING_STATE::OVER)->Send();
    return isRunning;
}

static void refresh(quint32 pid) {
    sendCommand(PanelEvents::PANEL_USERMAIN_REFRESH);
    // Results change the plan, and the next day has to train the new one.
    PlayerUnit* player = UserManager::GetPlayerUnit(pid);
    if (player && player->TrainPlan.exists) SendRequest<REQ_cmd_peopletraininfo_req>(pid);
}

void afterDayEnd(quint32 pid) {
    if (games().dayEnd(pid) == DayEnd::Requested) games().setDayEnd(pid, DayEnd::Answered);
    // The reply to a question from before the end may have brought the day back into memory.
    if (UserManager::GetPlayerUnit(pid)) SendRequest<REQ_cmd_peopleinfo_req>(pid);
    refresh(pid);
}

void afterUpload(const Resp& reply) {
    if (auto* day = reply.as<Model_cmd_peopleendtrain_suc>()) afterDayEnd(day->Pid);
    if (auto* examination = reply.as<Model_cmd_peoplecheckend_suc>()) refresh(examination->PeopleId);
    if (auto* step = reply.as<Model_cmd_peoplecheckmsgup_suc>(); step && step->next != 1)
        refresh(step->peopleid);
}
