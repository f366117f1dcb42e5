/*
 * Two popups change settings on a connected device: one the pupillary distance, the other the
 * volume and the effect sounds. Their common base pauses the device on show, lets it go on when
 * the popup hides, and swaps the form for a waiting overlay while an answer is due. OnShow() finds
 * the device and pauses it before begin() of the popup fills the form or asks for values. OnSure()
 * then starts a wait and sends the change, and OnChanged() ends that wait when the news comes in.
 * The two screens at the end bind buttons and events to these methods.
 */
#include "views/devicesettings.h"

#include "core/logger.h"
#include "core/ui/boundedslider.h"
#include "core/ui/waitingdots.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "net/messages/patients.h"
#include "patients/newestrecord.h"
#include "patients/optiontables.h"
#include "patients/patientdialogs.h"
#include "platform/frames.h"
#include "views/devicepanel.h"

namespace {

class DeviceSettingView : public DevicePanel {
public:
    using DevicePanel::DevicePanel;

    void OnShow() final {
        // Settles a pause that an earlier showing still owes, before the flag is set anew below.
        // With none owed it does nothing.
        resume();
        device = devices().GetBluetoothConnectedData(patient().Mac);
        if (!device) {
            Logger::LogError(format(u"Patient {0} has no device to be set", patient().Pid));
            // The flag is still false here, so the OnHide() that follows sends no RESUME for a
            // pause that never went out.
            return Close();
        }
        // Read before PAUSE goes out: afterwards the device's state could no longer tell who had
        // paused it.
        m_hasPaused = !isPaused();
        if (m_hasPaused) send<REQ_cmd_req_bt_running_state>(RUNNING_STATE::PAUSE);
        // Comes last, so that a popup's begin() can count on device being set.
        begin();
    }
    void OnHide() final {
        m_waiting.endLife();
        resume();
    }

protected:
    virtual void begin() = 0;

    const PlayerUnit& patient() const { return *params<PlayerUnit>(); }

    bool isWaiting() const { return m_overlay.activeSelf(); }
    // Form and overlay are never active together, and the confirm button is blocked during a wait,
    // so a change can't be sent twice by an impatient press.
    void setWaiting(bool waits) {
        m_overlay.setActive(waits);
        m_form.setActive(!waits);
        m_sure.setInteractable(!waits);
        // Ends the dots and the timeout of the former state. A timeout left from an earlier press
        // would otherwise unlock the form in the middle of the next wait.
        m_waiting.endLife();
        if (waits) start(m_waiting, waitingDots({m_left, m_centre, m_right}));
    }
    // Waits for the device's answer to a change. When none comes in time, the form can be used again.
    void awaitChange() {
        setWaiting(true);
        // Must follow setWaiting(), which ends whatever runs on m_waiting. Started before it, the
        // timeout would be dropped at once.
        start(m_waiting, losePatience());
    }

private:
    Routine losePatience() {
        co_await seconds(10);
        // Has to stay the last step, because setWaiting() ends the life of m_waiting, on which
        // this routine itself runs.
        setWaiting(false);
    }

    // A device that was paused before the popup opened stays paused.
    void resume() {
        // The exchange clears the flag as it reads it, so one PAUSE gets one RESUME, although both
        // OnShow() and OnHide() call this.
        if (std::exchange(m_hasPaused, false)) send<REQ_cmd_req_bt_running_state>(RUNNING_STATE::RESUME);
    }

    Child<> m_form{this, "BgDark"}, m_overlay{this, "DarkBg"};
    Child<> m_left{this, "DarkBg/BallLeft"}, m_centre{this, "DarkBg/BallCenter"},
        m_right{this, "DarkBg/BallRight"};
    Child<Button> m_sure{this, "SureButton"};
    Owner m_waiting;
    bool m_hasPaused = false;
};

// The pupillary distance goes to the server, and from its reply to the device. The jaw rest is set by hand.
class PupillarydisJawdisSettingView : public DeviceSettingView {
public:
    using DeviceSettingView::DeviceSettingView;

    void Init() override {
        EyeDistance.attach(child<Slider>("EyeDistance/Slider"), child<InputField>("EyeDistance/Input"));
        JawDistance.attach(child<Slider>("JawDistance/Slider"), child<InputField>("JawDistance/Input"));
    }

    void OnSure() {
        if (CommonTools::isDialogOpen()) return;
        m_isSent = true;
        // The wait begins before the request goes out, since OnChanged() ignores news that comes
        // while nothing is awaited.
        awaitChange();
        SendRequest<REQ_cmd_peoplechangejp_req>(patient().Pid, EyeDistance.value());
    }
    // Closing doesn't take back a change that was sent. In that case a message says that it is
    // under way and can't be cancelled.
    void OnCancel() {
        sendCommand(screen.close);
        if (m_isSent) CommonTools::tell(u"瞳距的修改已经提交，正在进行，不能取消。"_s);
    }
    void OnChanged(const QString& mac) {
        // The event must also fit the value asked for. With the slider at 64 and the patient's
        // record at 62, the popup goes on waiting.
        bool isThisOne = static_cast<int>(patient().Pupillarydis) == EyeDistance.value();
        if (mac == device->Mac && isWaiting() && isThisOne) sendCommand(screen.close);
    }

private:
    void begin() override {
        m_isSent = false;
        // The eye distance starts from the patient's newest record. The jaw rest has no stored
        // value here and starts at its lower bound on each opening.
        EyeDistance.set(newestRecord(patient()).pupillarydis);
        JawDistance.set(GameConfig::JAW_DISTANCE_LOW);
        setWaiting(false);
    }

    BoundedSlider EyeDistance{GameConfig::PUPIL_DISTANCE_LOW, GameConfig::PUPIL_DISTANCE_HIGHT, u"mm"_s};
    BoundedSlider JawDistance{GameConfig::JAW_DISTANCE_LOW, GameConfig::JAW_DISTANCE_HIGHT, u"mm"_s, 0.5};
    bool m_isSent = false;  // a change, since the popup was opened
};

class SoundSettingView : public DeviceSettingView {
public:
    // The operator also hears how a change went when he has left the popup.
    explicit SoundSettingView(const Screen& screen) : DeviceSettingView(screen) {
        InnerNetBridge::Instance().Regist(cmd_resp_bt_change_sound_complete,
                                          {this, &SoundSettingView::OnChanged});
    }

    // setVolume() writes the rounded value back, so the handle snaps to tenths: a share of 0.47
    // gives 4.7, which becomes volume 5 and puts the slider at 0.5.
    void InitEvent() override {
        // Half a tenth goes to the even neighbour: 0.25 becomes 0.2, and 0.35 becomes 0.4. Single precision
        // hides that the slider's share is inexact.
        m_slider.onMove([this](double share) { setVolume(std::lrint(static_cast<float>(share) * 10.f)); });
    }

    void OnSettings(const Model_cmd_resp_bt_get_sound_complete& settings) {
        // Settings that arrive when the form is already in use must not overwrite what the
        // operator has chosen.
        if (!isWaiting()) return;
        setWaiting(false);
        setVolume(settings.soundValue);
        m_effects.setOn(settings.effectSound == 1);
    }
    void OnStep(int tenths) { setVolume(m_volume + tenths); }

    void OnSure() {
        // Stored before sending, so that the answer finds it. The name is kept because the answer
        // may come after the popup has closed. A second press for the same device replaces the
        // first entry.
        m_sent.insert(device->Mac, {Intent(), patient().Name});
        awaitChange();
        send<REQ_cmd_req_bt_up_sound>(m_volume, m_effects.isOn());
    }
    void OnChanged(const Model_cmd_resp_bt_change_sound_complete& result) {
        // Answers to changes that weren't sent from here are ignored. take() removes the entry, so
        // a repeated answer is ignored as well.
        if (!m_sent.contains(result.Mac)) return;
        auto [press, name] = m_sent.take(result.Mac);
        // The result is told in any case, but the form is unlocked only if the popup is open and
        // the press still holds.
        if (mIsOpen && press.holds()) setWaiting(false);
        Told told{.text = u"声音设置失败！"_s};
        // Success brings the close command along. After a failure the popup stays, and the
        // operator can try again.
        if (result.State == 0) told = {.text = u"声音设置成功！"_s, .closes = {screen.close}};
        start(*this, tell(told, press, name));
    }

private:
    struct Change {
        Intent press;
        QString patient;
    };

    void begin() override {
        send<REQ_cmd_req_bt_get_sound>();
        // Starts no timeout, unlike awaitChange(): the overlay with its dots stays until an answer
        // ends the wait.
        setWaiting(true);
    }

    // Every change of m_volume goes through here, so slider, number and the value that OnSure()
    // sends agree. A step up from 10 gives 11, which is clamped back to 10 and shown as 1; a
    // volume of 7 is shown as 0.7.
    void setVolume(long tenths) {
        m_volume = static_cast<int>(std::clamp(tenths, 0L, 10L));
        m_slider.setValue(m_volume / 10.0);
        m_number.setText(QString::number(m_volume / 10.0));
    }

    Child<Slider> m_slider{this, "Slider"};
    Child<Text> m_number{this, "Slider/Text"};
    Child<Toggle> m_effects{this, "Toggle"};
    int m_volume = 0;               // in tenths
    QHash<QString, Change> m_sent;  // by the MAC of a device that hasn't said yet how the change went
};

// Takes the close command from the view whose button was pressed, so it fits any screen.
ButtonPress leaves(const char* path) {
    return {QString::fromLatin1(path), [](BasePanel& view) { sendCommand(view.screen.close); }};
}

}  // namespace

// Both ways out lead to OnCancel(), so neither skips the message about a change under way.
const Screen PupillarydisJawdisSettingScreen = {
    .logic = E_LogicName::PupillarydisJawdisSettingLogic,
    .panel = UI_PANEL_NAME::PANEL_PJSETTING_VIEW,
    .prefab = "UI/M_Prefabs/PupillarydisJawdisSettingPanel"_L1,
    .type = EPanelType::Tips,
    .open = PanelEvents::PANEL_PJSETTING_OPEN,
    .close = PanelEvents::PANEL_PJSETTING_CLOSE,
    .onTop = true,
    .closeDestroys = true,
    .takes = takes<PlayerUnit>,
    .hears = {hears(PanelEvents::EVENT_CHANGE_JP_SUCC, &PupillarydisJawdisSettingView::OnChanged)},
    .buttons = {press("SureButton", &PupillarydisJawdisSettingView::OnSure),
                press("CancleButton", &PupillarydisJawdisSettingView::OnCancel),
                press("CloseButton", &PupillarydisJawdisSettingView::OnCancel)},
    .newView = newView<PupillarydisJawdisSettingView>,
};

// Leaving needs no message here, as OnChanged() tells the result later. The two step buttons share
// OnStep() and pass it one tenth down or up.
const Screen SoundSettingScreen = {
    .logic = E_LogicName::SoundSettingLogic,
    .panel = UI_PANEL_NAME::PANEL_SOUNDSETTING_VIEW,
    .prefab = "UI/M_Prefabs/SoundSettingPanel"_L1,
    .type = EPanelType::Tips,
    .open = PanelEvents::PANEL_SOUNDSETTING_OPEN,
    .close = PanelEvents::PANEL_SOUNDSETTING_CLOSE,
    .onTop = true,
    .closeDestroys = true,
    .takes = takes<PlayerUnit>,
    .hears = {hearsDevice(cmd_resp_bt_get_sound_complete, &SoundSettingView::OnSettings)},
    .buttons = {press("SureButton", &SoundSettingView::OnSure), leaves("CancleButton"), leaves("CloseButton"),
                silent(press("Slider/ReduceBtn", &SoundSettingView::OnStep, -1)),
                silent(press("Slider/AddBtn", &SoundSettingView::OnStep, 1))},
    .newView = newView<SoundSettingView>,
};
