// How patients answer on the devices, and the devices' voice prompts. The engine takes the server's reply,
// and tells the devices.

#include "console/form.h"
#include "console/person/personscreens.h"
#include "core/logger.h"
#include "core/overlays/dialogs.h"
#include "core/ui/panelmanager.h"
#include "net/messages/patients.h"
#include "patients/usermanager.h"

namespace {

// The operator chooses voice, keyboard or both, and a speed for the prompts, where 0 means no
// prompts. RefreshToggle and OnSure both start from newest(), so a change that is still on its way
// is shown as current and isn't sent a second time.
class InputControlView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void InitEvent() override {
        mVoiceToggle.onToggle([this](bool) { checkControls(); });
        mKeyboardToggle.onToggle([this](bool) { checkControls(); });
        mVoiceTipToggle.onToggle([this](bool on) { mVoiceTipSpeedObj.setActive(on); });
        mVoiceTipSpeedSlider.onMove([this](double place) { snap(place); });
    }
    void OnShow() override { RefreshToggle(); }

    void OnSure() {
        if (!checkControls()) return;
        quint32 voice = mVoiceToggle.isOn(), keyboard = mKeyboardToggle.isOn();
        // The slider counts only while prompts are on: at 0.5 the speed is 2 with the toggle on,
        // and 0 with it off.
        quint32 speed = mVoiceTipToggle.isOn() ? speedAt(mVoiceTipSpeedSlider.value()) : 0;
        Logger::Log(
            format(u"voicecontrol:{0},new_voicecontrol:{1},keyboardcontrol:{2},new_keyboardcontrol:{3} "
                   u"voiceTipSpeed:{4},new_voiceTipSpeed:{5}",
                   UserManager::Voicecontrol, voice, UserManager::Keyboardcontrol, keyboard,
                   UserManager::VoiceTipSpeed, speed));
        auto [nowVoice, nowKeyboard, nowSpeed] = newest();
        if (voice == nowVoice && keyboard == nowKeyboard && speed == nowSpeed)
            return Logger::Log(u"没有什么变化，这里不请求服务器了"_s);
        SendRequest<REQ_cmd_peoplechangecontrol_req>(voice, keyboard, speed);
        UIPanelManager::DestroyPanel(this);
    }

private:
    // The order of the fields matters: newest() fills them and its callers unpack them by
    // position.
    struct Controls {
        quint32 voice, keyboard, speed;
    };
    // An unanswered change goes before the stored values. If keyboard alone was just sent while
    // UserManager still holds voice, the screen opened again shows keyboard alone.
    static Controls newest() {
        if (auto change = ownChange<REQ_cmd_peoplechangecontrol_req>())
            return {change->voicecontrol, change->keyboardcontrol, change->voiceTipSpeed};
        return {UserManager::Voicecontrol, UserManager::Keyboardcontrol, UserManager::VoiceTipSpeed};
    }

    // The speeds 1 to 3 stand at the slider's left end, its middle and its right end.
    static quint32 speedAt(double place) { return place <= 0.33 ? 1 : place < 0.66 ? 2 : 3; }
    // Speeds 1, 2 and 3 give the places 0, 0.5 and 1, which speedAt turns back into the same
    // speeds. Any other speed, such as 0, leaves the slider where it is.
    void showSpeed(quint32 speed) {
        if (speed >= 1 && speed <= 3) mVoiceTipSpeedSlider.setValue((speed - 1) / 2.0);
    }

    // Pulls the slider to the place of the speed it stands for: 0.4 reads as 2 and goes to 0.5,
    // 0.7 reads as 3 and goes to 1. Those places lead back to themselves, so a further call with
    // the new place moves nothing.
    void snap(double place) {
        if (!mVoiceTipToggle.isOn()) return Logger::Log(u"语音提示没有开启，这里不设置语速了"_s);
        showSpeed(speedAt(place));
    }

    void RefreshToggle() {
        Logger::Log(format(
            u"InputControlView RefreshToggle UserManager.Voicecontrol:{0},UserManager.Keyboardcontrol:{1}",
            UserManager::Voicecontrol, UserManager::Keyboardcontrol));
        auto [voice, keyboard, speed] = newest();
        mVoiceToggle.setOn(voice == 1);
        mKeyboardToggle.setOn(keyboard == 1);
        mVoiceTipToggle.setOn(speed != 0);
        showSpeed(speed);
        // Set directly, so that the slider's visibility is right whether or not setOn calls the
        // toggle's handler.
        mVoiceTipSpeedObj.setActive(mVoiceTipToggle.isOn());
    }

    // At least one way to answer must stay on. Confirming the message runs RefreshToggle, which
    // takes back all choices on this screen that weren't sent, the prompt speed included.
    bool checkControls() {
        if (mVoiceToggle.isOn() || mKeyboardToggle.isOn()) return true;
        CommonTools::OneBtnTip(u"提示"_s, u"请至少选择一种交互控制方式"_s, u"确定"_s,
                               Handler<void()>(this, &InputControlView::RefreshToggle));
        return false;
    }

    Child<Toggle> mVoiceToggle{this, "VoiceToggle"};
    Child<Toggle> mKeyboardToggle{this, "KeyboardToggle"};
    Child<Toggle> mVoiceTipToggle{this, "VoiceTipToggle"};
    Child<> mVoiceTipSpeedObj{this, "VoiceTipSpeed"};
    Child<Slider> mVoiceTipSpeedSlider{this, "VoiceTipSpeed/Slider"};
};

}  // namespace

// Close and cancel do the same: they send the close command without passing through OnSure, so the
// choices made are not sent.
const Screen InputControlScreen = {
    .logic = E_LogicName::InputControl,
    .panel = UI_PANEL_NAME::PANEL_INPUTCONTROL_VIEW,
    .prefab = "UI/PresonUI/InputSettingPanel"_L1,
    .open = PanelEvents::PANEL_INPUTSETTING_OPEN,
    .close = PanelEvents::PANEL_INPUTSETTING_CLOSE,
    .closeDestroys = true,
    .buttons = {sends("CloseButton", PanelEvents::PANEL_INPUTSETTING_CLOSE),
                sends("CancelButton", PanelEvents::PANEL_INPUTSETTING_CLOSE),
                press("SureButton", &InputControlView::OnSure)},
    .newView = newView<InputControlView>,
};
