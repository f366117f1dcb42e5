/*
 * Lets the user change a training while a device runs it. The popup's section fills a form from
 * the plan and the device's parameters and hands the confirmed item to PlanChanges. When
 * ITEM_STORED comes back, a coroutine finds the device again, writes the values into its cached
 * parameters, sends the message and raises the event. Both ends take the table entry and
 * parameters from Running, so they agree on what the device runs. Init has to be called for any of
 * this to be connected.
 */
#include "trainings/settings/settingsrelay.h"

#include <optional>

#include "core/logger.h"
#include "core/overlays/dialogs.h"
#include "core/records/fields.h"
#include "device/devicedatamanager.h"
#include "device/messages/trainings.h"
#include "device/subgamedatamanager.h"
#include "net/link/netsockethelper.h"
#include "patients/usermanager.h"
#include "trainings/settings/trainingsettings.h"
#include "views/livepopup.h"

namespace {

// What a device trains with; none unless its last parameters are those of this game and of its patient.
struct Running {
    // Any mismatch returns with both members null. settings is assigned last and stays null for a
    // game without an entry, so testing it alone covers param too.
    explicit Running(const ConnectedDeviceData& device) {
        auto cached = SubGameDataManager::Instance().GetCurTrainingUseBTParam(device.Mac);
        if (!cached || !cached->GameParam || cached->GameType != device.GameType ||
            cached->GameParam->PeopleId != device.Pid)
            return;
        param = cached->GameParam;
        settings = settingsOf(device.GameType, device.GameId);
    }
    explicit operator bool() const { return settings; }
    // Needs a Running that tests true, as both pointers are followed unchecked.
    quint32 code() const { return settings->code(*param); }

    const TrainingSettings* settings = nullptr;
    std::shared_ptr<SubGameBaseTrainingParam> param;
};

// The device that has this item now; between two items it still has the parameters of the last.
DeviceDataManager::ConnectedDevice deviceRunning(const PlanItem& item) {
    // The patient must be at an item of this type, and the device must be working or between
    // games. The second state counts because the next item is already current then.
    const PlayerUnit* player = UserManager::GetPlayerUnit(item.peopleid);
    auto device = devices().GetBluetoothConnectedData(devices().BoundBluetoothDeviceMac(item.peopleid));
    bool isAtIt = player && player->CurTrain && player->CurTrain->TrainType == item.traintype;
    bool isBusy = device && (device->IsWorking() || device->State == DEVICE_STATE::GAME_CHOISE);
    return isAtIt && isBusy ? device : nullptr;
}

class SettingsSection : public GameItemSection {
public:
    using GameItemSection::GameItemSection;

    void OnShow() override {
        Running running(*device);
        if (!running) return;
        const QString section = QString::fromLatin1(running.settings->section);
        // The part before the first slash names the root, the rest the grid:
        // "VariableVectorTrain/Center" gives "VariableVectorTrain" and "Center".
        Root.setName(section.section(u'/', 0, 0));
        m_grid.setName(section.section(u'/', 1));

        m_player = player();
        // A running item that is missing from the plan still gets a form: a blank item with the
        // running code, filled by asRunning. OnConfirm then refuses to store it.
        PlanUnit planned = m_player ? m_player->planAsLeft().inPlaceOf(running.code()) : nullptr;
        PlanItem item = planned ? planned->item() : PlanItem();
        if (!planned) item.traintype = running.code();
        // What was set last may still be on its way to the device.
        if (!PlanChanges::isChanging(item)) item = running.settings->asRunning(item, *running.param);
        m_form.emplace(m_grid, running.settings->formRows(*running.param), item);
    }

    // Place and planned time stay those of the plan.
    void OnConfirm() override {
        // The form belongs to the patient it was opened for; if another one is there now, the
        // values must not go into that plan. A null m_player also means that no form may have been
        // built.
        if (!m_player || m_player != player()) return;
        const PlanItem item = m_form->item();
        if (!m_player->planAsLeft().inPlaceOf(item.traintype))
            return CommonTools::tell(
                u"该项目不在训练方案中，未作修改。\n"
                u"请等该项目结束后，再在方案中添加。"_s);
        // Storing comes before the warning, so a lost connection delays the change but doesn't
        // drop it.
        PlanChanges::storeParameters(item);
        if (NetSocketHelper::GetInstance().isWarning())
            CommonTools::tell(
                u"与服务器的连接已断开，修改将在恢复连接后生效。\n"
                u"若本项训练在此之前结束，修改从下次训练起生效。"_s);
    }

private:
    Child<> m_grid{this, "Form"};
    std::optional<PlanForm> m_form;
    const PlayerUnit* m_player = nullptr;
};

const Screen SettingsSectionScreen =
    gameItemSection<SettingsSection>("UI/M_Prefabs/GameItem/TrainingSettings");

// Replaces "{name}" by the item's value for 32-bit integer fields: "mod.stere:{stere}" becomes
// "mod.stere:3" when stere is 3. Other names in braces stay as they are.
QString logLine(const std::string& pattern, const PlanItem& item) {
    QString line = QString::fromStdString(pattern);
    for (const Field& field : item.recordType().fields())
        if (field.type.kind == ValueKind::Int32)
            line.replace(u'{' + QString::fromLatin1(field.name) + u'}', fieldText(item, field.name));
    return line;
}

}  // namespace

void SettingsRelay::Init() {
    std::vector<GameView> sections;
    // Trainings without a section get none in the popup, but a stored change of theirs still
    // reaches tellDevice.
    for (const TrainingSettings& settings : trainingSettings())
        if (settings.section) sections.push_back({settings.type, settings.id, &SettingsSectionScreen});
    GameItemSections::Instance().add(sections);
    PlanChanges::Instance().isRunning = [](const PlanItem& item) { return deviceRunning(item) != nullptr; };
    PanelEventsCenter::sNotifier.Regist(PlanChanges::ITEM_STORED,
                                        {this, &SettingsRelay::OnPeopleTrainChangeSuc});
}

void SettingsRelay::OnPeopleTrainChangeSuc(const PlanItem& item) { start(*this, tellDevice(item)); }

// The item is taken by value because the coroutine can be suspended, and the event's reference may
// be gone when it goes on.
Routine SettingsRelay::tellDevice(PlanItem item) {
    if (devices().isAwaited(item.peopleid)) {
        co_await devices().untilBack(item.peopleid);
        // Meanwhile the patient's plan may have got newer values.
        const PlayerUnit* player = UserManager::GetPlayerUnit(item.peopleid);
        // The newer values replace those of the event; if the item has left the plan, the event's
        // are kept.
        PlanUnit planned = player ? player->TrainPlan.value(item.traintype) : nullptr;
        if (planned) item = planned->item();
    }
    // Looked up after the wait, as the patient may have moved on to another item by then.
    auto device = deviceRunning(item);
    if (!device) co_return;

    const QString& mac = device->Mac;
    Running running(*device);
    const QString change = format(u"The change of item {0} of patient {1}", item.traintype, item.peopleid);
    // deviceRunning goes by the patient's current item, but the cached parameters can still be
    // those of the item before. Comparing the codes keeps the values out of the wrong parameters,
    // and apply relies on them being equal.
    if (!running || item.traintype != running.code())
        co_return Logger::Log(format(u"{0} isn't for what {1} runs", change, mac));
    const TrainingSettings& settings = *running.settings;
    if (!settings.log.empty()) Logger::Log(logLine(settings.log, item));
    // Apply comes first, so the message is built from updated parameters. When it fails, they are
    // unchanged and neither message nor event goes out.
    if (!settings.apply(item, *running.param)) co_return Logger::LogError(change + u" names no lens"_s);
    if (settings.tell) settings.tell(settings, mac, item, *running.param)->Send();
    sendCommand(PanelEvents::EVENT_RECEIVE_TRAIN_PARAMS, mac);
}
