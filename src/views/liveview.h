#pragma once

#include "device/records/livestates.h"
#include "views/devicepanel.h"

struct Model_cmd_resp_bt_e_identify_results;

// A live view mirrors what one device shows, and passes on what the operator answers for the patient. It is a
// class that draws the live state of its game, and a declaration with its template, its buttons (answers.h)
// and what else it hears:
//
//     struct AdjustCheckPreView : LiveView<SubGameSysAdjustCheckData> {
//         using LiveView::LiveView;
//         Child<Image> e{this, "ESign"};
//         void show(const SubGameSysAdjustCheckData& now) override {
//             showE(e, smallestFirst, now.CurESignSpriteIndex, turnOfDirection(now.CurESignDir));
//         }
//     };
//     const Screen AdjustCheckPre = liveView<AdjustCheckPreView>(
//         "UI/M_Prefabs/CheckAdjustPreItem", pad("bt/dir", Clicks) << spread());
//
// The host makes a new view each time that it opens. The base fills the head of the template, which stands at
// its root or below "BasePanel": "TitleText" or "ProgramText", "PlayerText", "StateChip" and "LeftTime".
class TrainningTypeBaseView : public DevicePanel {
public:
    using DevicePanel::DevicePanel;

    void OnShow() override;  // an override calls this first

    // Replaces the base's send. What a live view sends is about what the patient sees now, so it isn't
    // repeated to a device that was away.
    template <class Message, class... Values>
    void send(Values&&... values) const {
        auto request = NewDeviceRequest<Message>(device->Mac, std::forward<Values>(values)...);
        request->isForNow = true;
        request->Send();
    }

    // What the host passes on from this device.
    virtual void SysGameInfo() = 0;  // it shows something new
    virtual void ReceiveBOtherInfo(const QString& json);
    virtual void ReceiveBeginConfirmed();
    virtual void SysSpeechRecognize(const Model_cmd_resp_bt_e_identify_results& model);

    // No time passes while the device is paused.
    virtual void OnUpdate(double /*seconds*/) {}
    virtual void OnUpdateSecond(int /*passTime*/) {}
    virtual void OnResume() {}

    // The eye or level that a check is at. A stray second click doesn't answer for the next one.
    virtual QString part() const { return device->GetOtherNameInfo(); }

protected:
    virtual QString title() const;  // the examination and its eye; of a training, the plan item
    void showHead();

private:
    Routine passTime();
    SceneObject inHead(const QString& name) const;

    Text m_title, m_player, m_state, m_leftTime;
    quint16 CurPassTotalTime = 0;
};

template <class State>
struct LiveView : TrainningTypeBaseView {
    using TrainningTypeBaseView::TrainningTypeBaseView;

    virtual void show(const State& now) = 0;

    // nullptr: the device has reported none of this game
    const State* state() const { return dynamic_cast<const State*>(device->SysData.get()); }

    void SysGameInfo() final {
        if (auto* now = state()) show(*now);
        showHead();
    }
};

template <class View>
Screen liveView(const char* prefab, const QList<ButtonPress>& answers,
                const QList<Subscription>& hears = {}) {
    static_assert(std::is_base_of_v<TrainningTypeBaseView, View>);
    return {.prefab = QLatin1StringView(prefab),
            .type = EPanelType::Component,
            .level = PanelLevel::Third,
            .hears = hears,
            .buttons = answers,
            .newView = newView<View>};
}
