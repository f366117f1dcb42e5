/*
 * The common part of the live views fills a head with title, patient, device, state and time left,
 * and drives the view's clock. OnShow() looks up the head's texts, starts passTime() and has the
 * view filled through SysGameInfo(). From then on passTime() runs once per frame, refreshes the
 * head and calls the update hooks while the device isn't paused.
 */
#include "views/liveview.h"

#include "core/deviceserver.h"
#include "core/logger.h"
#include "device/devicedatamanager.h"
#include "device/messages/trainings.h"
#include "patients/gametypes.h"
#include "patients/playerunit.h"
#include "platform/frames.h"

// Depends on the order of the enum: every type from this one on counts as an examination.
static bool isExamination(const ConnectedDeviceData& device) {
    return device.GameType >= GAME_TYPE_ENUM::ADJUST_CHECK_PRE;
}

// The record of a device that has gone keeps the state that it had.
static DEVICE_STATE linkedState(const ConnectedDeviceData& device) {
    // A missing connection means something only while the server runs. Otherwise the state in the
    // record counts.
    bool isGone = DeviceServer::current->IsStart() && !DeviceServer::current->isConnected(device.Mac);
    return isGone ? DEVICE_STATE::DISCONNECTED_WHILE : device.State;
}

// The device's state in a word, and the theme's colour for it.
static std::pair<QString, QString> stateOf(const ConnectedDeviceData& device) {
    switch (linkedState(device)) {
        case DEVICE_STATE::GAME_PLAYING:
        case DEVICE_STATE::GAME_CHECKING:
        case DEVICE_STATE::GAME_CHECK_ONE_FINISH:
            return {isExamination(device) ? u"检查中"_s : u"训练中"_s, u"good"_s};
        case DEVICE_STATE::GAME_PAUSE: return {u"暂停中"_s, u"attention"_s};
        case DEVICE_STATE::DISCONNECTED_WHILE: return {u"已断开"_s, u"bad"_s};
        case DEVICE_STATE::GAME_RESULT:
        case DEVICE_STATE::GAME_CHECK_OVER: return {u"结算中"_s, u"blue"_s};
        default: return {u"准备中"_s, u"blue"_s};
    }
}

void TrainningTypeBaseView::OnShow() {
    // Templates name the title differently; the first name found wins.
    m_title = inHead(u"ProgramText"_s).as<Text>();
    if (!m_title) m_title = inHead(u"TitleText"_s).as<Text>();
    if (!m_title) m_title = inHead(u"titleTx"_s).as<Text>();
    m_player = inHead(u"PlayerText"_s).as<Text>();
    m_state = inHead(u"StateChip"_s).as<Text>();
    m_leftTime = inHead(u"LeftTime"_s).as<Text>();
    start(whileShown, passTime());
    SysGameInfo();
}

// The head lies either directly below the root or inside a BasePanel. If neither has the name, the
// result is empty.
SceneObject TrainningTypeBaseView::inHead(const QString& name) const {
    SceneObject found = Root.find(name);
    return found ? found : Root.find(u"BasePanel/"_s + name);
}

QString TrainningTypeBaseView::title() const {
    if (isExamination(*device)) return device->gameNameAndEye(device->GameType);
    PlayerUnit* patient = player();
    // With neither a current training nor a plan, the text on show is returned, so showHead()
    // writes it back unchanged.
    return patient && (patient->CurTrain || !patient->TrainPlan.isEmpty()) ? patient->currentItemName()
                                                                           : m_title.text();
}

void TrainningTypeBaseView::showHead() {
    PlayerUnit* patient = player();
    QString where = devices().GetBluetoothDeviceName(device->Mac);
    auto [word, tone] = stateOf(*device);
    Root.setProperty("part", part());
    m_title.setText(title());
    m_player.setText(patient ? patient->Name + u" · "_s + where : where);
    m_state.setText(word);
    m_state.setProperty("toneName", tone);
    m_leftTime.setText(patient && patient->CurTrain ? u"剩余 "_s + patient->GetCurTrainedTimeLeftStr()
                                                    : QString());
}

Routine TrainningTypeBaseView::passTime() {
    double mTempTime = 0, last = Frames::instance().time();
    for (DEVICE_STATE shown = device->State;;) {
        co_await nextFrame();
        // Measured in paused frames too, so the length of a pause isn't added to the first frame
        // after it.
        double now = Frames::instance().time(), passed = now - std::exchange(last, now);
        DEVICE_STATE before = std::exchange(shown, linkedState(*device));
        // Stands before the check for a pause, so that the head shows a pause or a lost connection
        // at once and not with the next full second.
        if (shown != before) showHead();
        if (isPaused()) continue;
        // True just in the first unpaused frame after a pause, so OnResume() runs once and before
        // that frame's update.
        if (before == DEVICE_STATE::GAME_PAUSE) OnResume();
        OnUpdate(passed);
        mTempTime += passed;
        if (mTempTime <= 1) continue;
        // Keeps the rest, so that the seconds don't drift: 0.98 plus 0.03 makes 1.01, of which
        // 0.01 stays. After a frame of 2.5 seconds one second is counted now, and the next follows
        // in the next unpaused frame.
        mTempTime -= 1;
        showHead();
        OnUpdateSecond(++CurPassTotalTime);
    }
}

void TrainningTypeBaseView::ReceiveBOtherInfo(const QString& json) {
    Logger::Log(u"ReceiveBOtherInfo json:"_s + json);
    showHead();
}

void TrainningTypeBaseView::ReceiveBeginConfirmed() { Logger::Log(u"ReceiveBeginConfirmed"_s); }

void TrainningTypeBaseView::SysSpeechRecognize(const Model_cmd_resp_bt_e_identify_results& model) {
    Logger::Log(
        format(u"SysSpeechRecognize model Index:{0},Orientation:{1}", model.Index, model.Orientation));
}
