/*
 * Decides what the buttons of a device's card lead to and which icons it shows. factsOf takes a
 * snapshot of the device, its patient and its connection; the rules read it and return a
 * CardOutcome, and the card shows the dialog and carries out the step. No rule here sends an order
 * or changes a binding, so the card can also call one just to learn whether a press would be
 * refused.
 */
#include "console/board/cardrules.h"

#include "core/deviceserver.h"
#include "core/logger.h"
#include "device/devicedatamanager.h"
#include "engine/subgame.h"
#include "patients/usermanager.h"

using enum CardStep;

// Without a device the defaults stay, and these say listed and linked; playPress therefore tests
// the device first. The facts hold plain pointers, so they are taken afresh for each decision
// instead of being stored.
CardFacts factsOf(const ConnectedDeviceData* device) {
    if (!device) return {};
    return {device, UserManager::GetPlayerUnit(device->Pid),
            devices().GetBluetoothConnectedData(device->Mac) != nullptr,
            DeviceServer::current->isConnected(device->Mac)};
}

static const CardOutcome notReady = {None, u"设备准备中，请稍后"_s};

static CardOutcome question(CardStep step, const QString& text) {
    return {step, text, u"操作"_s, u"确认"_s, true};
}

// Also between two games
static bool isBusy(const ConnectedDeviceData& device) {
    // In these two states no game runs, but the device isn't free for a new start either.
    return device.IsWorking() || device.State == DEVICE_STATE::GAME_RESULT ||
           device.State == DEVICE_STATE::GAME_CHOISE;
}

CardOutcome playPress(const CardFacts& card) {
    if (!card.device) return {Quit, u"设备运行异常，请退出APP重新运行"_s};
    const ConnectedDeviceData& device = *card.device;
    // A device that has only lost its link keeps its card and its patient.
    if (!card.isListed || !card.isLinked)
        return {card.isListed ? None : RemoveDevice, u"蓝牙设备断开链接，请确保设备运行正常"_s};
    if (device.State == DEVICE_STATE::CONNECTED) return notReady;
    if (!card.patient) return {None, u"请确认训练用户是否正确"_s, u"警告"_s, u"确认"_s};

    const PlayerUnit& p = *card.patient;
    if (p.NeedBreakTime() > 0) return {None, u"休息中，请稍后"_s};
    // A device that was paused before the tablet started again may have told its state, but not its game.
    const bool isChecking =
        device.IsChecking() || (p.IsHaveCheck() && device.IsWorking() && device.GameType == 0);
    // Example: an examination paused before the tablet restarted has IsHaveCheck, IsWorking and
    // GameType 0, so it counts as checking, and GAME_PAUSE leads to Resume.
    if (isChecking) return {device.State == DEVICE_STATE::GAME_PAUSE ? Resume : Pause};
    if (p.IsHaveCheck()) return isBusy(device) ? notReady : CardOutcome{BeginCheck};
    if (p.ToWorking == Errand::Examination) return {ChooseChecks};
    // Must precede the tests of TrainState: the day may be running or paused while this device is
    // idle, and then there is nothing here to pause or resume, but an item to start.
    if (SubGame::isDayUnderWay(p) && !isBusy(device)) return {BeginTraining};
    if (p.TrainState() == DayState::Paused) return {Resume};
    if (p.TrainState() != DayState::Idle) return question(Pause, u"确认要暂停仪器工作吗？"_s);
    // From here on the day is idle. A new one needs a training session left and then a plan, so a
    // patient who lacks both is first sent to top up.
    if (!p.TraiNnum) return {TopUp, u"训练次数不足，请添加训练次数！！"_s, u"提示"_s, u"确认"_s};
    if (p.TrainPlan.isEmpty())
        return {AddPlanItem, u"该用户暂无训练项目，请前往添加"_s, u"提示"_s, u"确认"_s};
    return {PrepareTraining};
}

// A patient implies a device, because factsOf fills both or neither, so the lines below can use
// the device.
CardOutcome stopPress(const CardFacts& card) {
    if (!card.patient) return {Redraw};
    if (showsExamination(card)) return question(EndCheck, u"确认要结束当前检查吗？"_s);
    // The day belongs to another tablet, so just the binding is dissolved and the day isn't ended.
    if (!isBusy(*card.device) && SubGame::isDayElsewhere(*card.patient))
        return question(Release, u"该用户正在另一台平板上训练，是否只解除与此设备的绑定？"_s);
    if (card.patient->TrainState() == DayState::Idle) return question(Release, u"确认要结束当前训练吗？"_s);
    return question(EndTraining, u"确认要结束训练吗？"_s);
}

// The device must not be null. The card also uses this rule to dim its button: an outcome with a
// text dims it.
CardOutcome enlargePress(const CardFacts& card) {
    const ConnectedDeviceData& device = *card.device;
    bool isWorking = device.IsWorking(), isBound = device.HadPlayerUnit();
    if (isWorking && isBound && device.SysData) return {ShowLiveView};
    if (isWorking && isBound) return {None, u"参数正在设置中，请稍后"_s};
    if (isWorking) return {ListPatients, u"请先添加训练用户"_s};
    if (isBound && device.State == DEVICE_STATE::GAME_CHOISE) return {ShowTimes};
    return notReady;
}

// BindPlayer calls this too, with false, as a test: an outcome without a text means that the
// device can take a patient.
CardOutcome addPress(const CardFacts& card, bool hasHandedOver) {
    const ConnectedDeviceData& device = *card.device;
    if (!card.isListed) return {None, u"蓝牙设备断开链接，请确保设备运行正常"_s};
    if (device.State == DEVICE_STATE::GAME_UPDATE) return {None, u"设备更新中，请稍后"_s};
    if (device.State == DEVICE_STATE::CONNECTED) return notReady;
    if (device.HadPlayerUnit()) return {None, u"已添加用户，请勿重复添加"_s};
    return {hasHandedOver ? BindHandedOver : FindPatient};
}

bool isUnderWay(const CardFacts& card) {
    if (!card.device->HadPlayerUnit()) return false;
    const PlayerUnit* p = card.patient;
    // If UserManager doesn't know the patient, the device's own state decides alone.
    return isBusy(*card.device) ||
           (p && (SubGame::isDayUnderWay(*p) || p->SvrCheckState() == ServerCheck::Running));
}

CardOutcome movePatient(const CardFacts& card) {
    // Release without a text is consent. A device that has lost its link can't hold its patient
    // back.
    if (!card.isLinked || !isUnderWay(card)) return {Release};
    bool isExamined =
        card.patient && (card.patient->SvrCheckState() == ServerCheck::Running || showsExamination(card));
    return {None, isExamined ? u"当前正在检查，请勿重复检查"_s : u"当前正在训练，请勿重复训练"_s, u"错误"_s,
            u"退出"_s};
}

bool showsExamination(const CardFacts& card) {
    // The patient must not be null; callers test him first.
    return card.patient->ToWorking == Errand::Examination || card.device->IsChecking();
}

DayState playIconState(const CardFacts& card) {
    if (!card.patient || !card.isLinked) return DayState::Idle;
    // A running day at an idle device shows Idle, so that the button offers to start there.
    if (!showsExamination(card)) return isBusy(*card.device) ? card.patient->TrainState() : DayState::Idle;
    if (card.device->State == DEVICE_STATE::GAME_PAUSE) return DayState::Paused;
    return card.device->IsWorking() ? DayState::Running : DayState::Idle;
}

DEVICE_STATE shownState(const CardFacts& card) {
    return card.isLinked ? card.device->State : DEVICE_STATE::DISCONNECTED_WHILE;
}

QString GetStateIconPath(DEVICE_STATE state) {
    switch (state) {
        case DEVICE_STATE::GAME_PAUSE:
        case DEVICE_STATE::GAME_UPDATE: return u"Texture/ControlItem/yuan_3"_s;
        case DEVICE_STATE::DISCONNECTED_WHILE: return u"Texture/ControlItem/yuan_1"_s;
        default: return u"Texture/ControlItem/yuan_2"_s;
    }
}

QString GetPlayChangeBtIconPath(DayState iconState) {
    Logger::Log(format(u"GetPlayChangeBtIconPath state:{0}", iconState));
    // Relies on the order of DayState: Running and the values after it get the pause picture.
    return iconState >= DayState::Running ? u"Texture/ControlItem/pause"_s : u"Texture/ControlItem/working"_s;
}
