/*
 * Shows how far one patient has come with the day's planned training, and gives way to the live
 * view when the device plays. On opening, the page copies the device's address and patient number,
 * draws an empty day and starts two routines. One asks the server for the training items and
 * redraws the page from the answer. The other looks once a frame at a flag that the device's state
 * reports set, and swaps the page for the live view. Both are started for as long as the page is
 * shown.
 */
#include "console/board/trainingtime.h"

#include "core/logger.h"
#include "core/ui/objecttool.h"
#include "core/ui/panelmanager.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "net/ask.h"
#include "net/innernetbridge.h"
#include "net/messages/trainings.h"
#include "patients/usermanager.h"
#include "platform/frames.h"

namespace {

using DayItem = Model_cmd_peopletraininginfo_sucItem;

// "12", "7.5", "0.3333333"
QString minutes(qint64 seconds) { return QString::number(static_cast<float>(seconds) / 60, 'g', 7); }

// The part done, from 0 to 1. Nothing planned gives 0 instead of a division by zero, and extra
// time is cut off: 450 of 600 seconds give 0.75, 700 of 600 give 1.
double share(qint64 played, qint64 planned) {
    return planned > 0 ? std::min(1.0, static_cast<double>(played) / static_cast<double>(planned)) : 0;
}

// The time done is capped at the planned time, so neither bar nor text goes beyond the plan. With
// 300 of 600 seconds the bar is 125 wide and the text says 5 minutes; with 0 played it says that
// the training hasn't begun.
void addRow(const SceneObject& grid, const DayItem& item) {
    constexpr double MAX_SLIDER_WITH = 250;
    SceneObject row = GameObjectTool::AddChild(grid, u"UI/ControlUI/TrainItem"_s);
    quint32 done = std::min(item.playtime, item.sumtime);
    SceneObject mFill = row.find(u"Fill"_s);
    mFill.setSize({share(done, item.sumtime) * MAX_SLIDER_WITH, mFill.size().height()});
    row.find<Text>(u"type"_s).setText(format(
        u"{0}({1}分钟)", TrainParamUnit::GetTrainNameByTrainType(item.traintype), minutes(item.sumtime)));
    row.find<Text>(u"Text"_s).setText(done ? format(u"已训练{0}分钟", minutes(done)) : u"未开始"_s);
}

class TrainingTimeView : public BasePanel {
public:
    using BasePanel::BasePanel;

    // The flag is cleared before giveWay starts, so that a report from an earlier showing can't
    // make the page leave at once.
    void OnShow() override {
        auto* device = params<ConnectedDeviceData>();
        m_mac = device->Mac;
        m_pid = device->Pid;
        const PlayerUnit* p = UserManager::GetPlayerUnit(m_pid);
        m_player.setText(
            format(u"{0} · {1}", p ? p->Name : QString(), devices().GetBluetoothDeviceName(m_mac)));
        // This day stands until the server answers: bar at 0, the three figures at 0, and the hint
        // visible, since a share of 0 is below 1.
        showDay({});
        m_isPlaying = false;
        start(whileShown, giveWay());
        start(whileShown, RefreshTrainTimeView());
    }

    // Reports of other devices are ignored. A later report of another state takes the flag back,
    // so a device that stops while the page is covered doesn't cause the change.
    void OnBtRunStateChange(const Model_cmd_resp_bt_running_state& report) {
        if (report.Mac == m_mac)
            m_isPlaying = static_cast<DEVICE_STATE>(report.State) == DEVICE_STATE::GAME_PLAYING;
    }

    void OnBackBt() { UIPanelManager::DestroyPanel(this); }

private:
    // To the live view, once the device plays. Another patient's report that lies over this page is read
    // first.
    Routine giveWay() {
        // Empty at first, so at least one frame passes before the page can leave. The record is
        // looked up afresh in each frame that is due, and the loop goes on until that record names
        // a patient whom UserManager knows.
        DeviceDataManager::ConnectedDevice device;
        while (!device || !UserManager::GetPlayerUnit(device->Pid)) {
            co_await nextFrame();
            const bool isDue = m_isPlaying && !UIPanelManager::isCovered(screen.panel);
            device = isDue ? devices().GetBluetoothConnectedData(m_mac) : nullptr;
        }
        UIPanelManager::DestroyPanel(this);
        sendCommand(PanelEvents::PANEL_TRAINING_OPEN, device);
    }

    // The reply stays in the routine while its items are drawn, because day points into it. A
    // reply of another type is logged and leaves the empty day on show.
    Routine RefreshTrainTimeView() {
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_peopletraininginfo_req>(m_pid));
        Resp reply = co_await answer;
        auto* day = reply.as<Model_cmd_peopletraininginfo_over>();
        if (!day) co_return Logger::LogError(u"RefreshTrainTimeView: model is null"_s);
        showDay(day->itemList);
    }

    // Rebuilds everything from the items: the old groups go first, then each item adds a row to
    // the group of its kind. Items of 600 and 300 planned seconds with 450 played in all give a
    // bar at 0.5 and the figures 15, 7.5 and 7.5.
    void showDay(const QList<DayItem>& items) {
        for (const SceneObject& group : mRoot.children()) group.destroy();
        // Counted before the loop, since a group gets its height when its first item comes up.
        // Items of a type that trainKind doesn't know don't count.
        auto known = std::ranges::count_if(items, trainKind, &DayItem::traintype);
        QHash<int, SceneObject> mTrainingKindDict;
        qint64 played = 0, planned = 0;
        for (const DayItem& item : items) {
            // A kind met for the first time gets an empty entry here; through the reference the
            // new group is stored in it, and later items of that kind find it.
            SceneObject& group = mTrainingKindDict[PlanKind::of(item.traintype)];
            if (!group) group = addGroup(item.traintype, known > 3);
            addRow(group.find(u"grid"_s), item);
            played += item.playtime;
            planned += item.sumtime;
        }
        mTrainTmSliderImg.setValue(share(played, planned));
        mTrainSumTmTx.setText(minutes(planned));
        mTrainTmTx.setText(minutes(played));
        mTrainLeftTmTx.setText(minutes(planned - played));
        mTrainTmHit.setActive(share(played, planned) < 1);
    }

    // The title comes from the first item of the group. Only the lens reading group grows, and
    // only on a day with more than three known items; its width is kept.
    SceneObject addGroup(quint32 trainType, bool isLongDay) const {
        const TrainKind* kind = trainKind(trainType);
        SceneObject group = Root.clone(u"item"_s, mRoot);
        if (isLongDay && PlanKind::of(trainType) == PlanKind::LensReading)
            group.setSize({group.size().width(), 310});
        group.find<Text>(u"Title"_s).setText(kind ? kind->name : u"未知"_s);
        return group;
    }

    QString m_mac;
    quint32 m_pid = 0;
    bool m_isPlaying = false;  // the device, as it has told since this page opened

    Child<Text> m_player{this, "PlayerText"};
    Child<Slider> mTrainTmSliderImg{this, "content/time/bg/slider"};
    Child<Text> mTrainSumTmTx{this, "content/time/minute"};
    Child<Text> mTrainTmTx{this, "content/time/TrainTm/minute"};
    Child<Text> mTrainLeftTmTx{this, "content/time/TrainTmLeft/minute"};
    Child<> mTrainTmHit{this, "content/time/Text"};
    Child<> mRoot{this, "content/Scroll View/Viewport/trainProject"};
};

}  // namespace

// OnShow reads the record without asking whether there is one, so whoever opens this screen must
// hand one over. The subscription feeds m_isPlaying; without it giveWay would wait for as long as
// the page is shown.
const Screen TrainingTimeScreen = {
    .logic = E_LogicName::TrainingTimeLogic,
    .panel = UI_PANEL_NAME::PANEL_TRAIN_TIME_VIEW,
    .prefab = "UI/ControlUI/TrainingTimePanel"_L1,
    .open = PanelEvents::PANEL_TRAIN_TIME_OPEN,
    .close = PanelEvents::PANEL_TRAIN_TIME_CLOSE,
    .closeDestroys = true,
    .takes = takes<ConnectedDeviceData>,
    .hears = {hears(cmd_resp_bt_running_state, &TrainingTimeView::OnBtRunStateChange)},
    .buttons = {press("TitleImg/BackBt", &TrainingTimeView::OnBackBt)},
    .newView = newView<TrainingTimeView>,
};

// Both buttons end in BasePanel::Close, so the screen needs no view class of its own.
const Screen OpreteScreen = {
    .logic = E_LogicName::MOpreteLogic,
    .panel = UI_PANEL_NAME::PANEL_CONTROLOPRETE_VIEW,
    .prefab = "UI/ControlUI/OpretePanel"_L1,
    .open = PanelEvents::PANEL_CONTROLOPRETE_OPEN,
    .close = PanelEvents::PANEL_CONTROLOPRETE_CLOSE,
    .buttons = {press("OpreteImg/ConfrimBt", &BasePanel::Close),
                press("OpreteImg/CloseBt", &BasePanel::Close)},
};
