// The frame around a patient's records. Each of its tabs is a screen of its own.

#include "core/ui/panel.h"
#include "net/ask.h"
#include "net/link/clientserverproxy.h"
#include "patients/playerunit.h"
#include "patients/screenparams.h"
#include "patients/screens/patientfile.h"
#include "platform/intent.h"

namespace {

// By RecordeViewMod::PageNum
constexpr struct {
    // Commands to the tab's screen. The row number is also the number in the toggle's path, so
    // rows, PageNum and toggles must keep the same order.
    QLatin1StringView open, close;
} tabs[] = {
    {PanelEvents::PANEL_USERTRIANRECORD_OPEN, PanelEvents::PANEL_USERTRIANRECORD_CLOSE},
    {PanelEvents::PANEL_CHECK_RECORD_VIEW_OPEN, PanelEvents::PANEL_CHECK_RECORD_VIEW_CLOSE},
    {PanelEvents::PANEL_RECHARGERECORD_OPEN, PanelEvents::PANEL_RECHARGERECORD_CLOSE},
};
constexpr int tabCount = std::size(tabs);

// Keeps one tab's screen open below the title and steers it by commands. mCurPidx names the tab
// opened last and survives closing, so the next OnShow starts from it.
class RecordeView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void Init() override {
        for (int tab = 0; tab < tabCount; ++tab)
            mToggles[tab].onToggle([this, tab](bool) {
                // Ends a showTrainings that still waits, or its answer would pull the operator
                // back to the trainings.
                whileShown.endLife();
                turnTo(tab);
            });
    }

    void OnShow() override {
        auto& mod = *params<RecordeViewMod>();
        mPlayer = mod.Player;
        m_playerText.setText(mPlayer->nameAndPhone());
        // So that the records are complete
        ClientServerProxy::Current().SendCacheDelayUSendReq(mPlayer->Pid);

        // A page number out of range lands on the nearest tab: -1 gives 0, and 7 gives 2.
        int tab = std::clamp(mod.PageIdx, 0, tabCount - 1);
        // isOpen is false when the trainings are wanted and mCurPidx is already their tab. They
        // are then opened once, by the answer in showTrainings. Coming from another tab, they open
        // at once and again with the answer.
        bool showsTrainings = tab == RecordeViewMod::TrainPage, isOpen = tab != mCurPidx || !showsTrainings;
        if (isOpen) turnTo(tab);
        if (showsTrainings) start(whileShown, showTrainings(isOpen));
    }

    void OnBack() {
        // The tab is a screen of its own and doesn't close with the frame, so it gets its own
        // command.
        sendCommand(tabs[mCurPidx].close);
        Close();
    }

private:
    // Shows the trainings with what the server knows of the patient now, unless the operator chooses another
    // tab before it answers.
    Routine showTrainings(bool areOpen) {
        const Intent intent;
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_peopleinfo_req>(mPlayer->Pid));
        Resp reply = co_await answer;
        if (reply.model && (intent.holds() || !areOpen)) turnTo(RecordeViewMod::TrainPage);
    }

    // The tab that is already current isn't closed, but its open command is sent again with the
    // patient.
    void turnTo(int tab) {
        if (tab != mCurPidx) sendCommand(tabs[mCurPidx].close);
        mCurPidx = tab;
        mToggles[tab].setOn(true);
        sendCommand(tabs[tab].open, mPlayer);
    }

    PlayerUnit* mPlayer = nullptr;
    int mCurPidx = RecordeViewMod::TrainPage;
    Child<Text> m_playerText{this, "TitleImg/PlayerText"};
    Children<Toggle, tabCount> mToggles{this, "toggleGroup/toggle{0}"};
};

// A payload without a patient gives an empty parameter, since OnShow uses the patient without a
// test.
ScreenParam withPatient(const Payload& payload) {
    ScreenParam mod = takes<RecordeViewMod>(payload);
    return mod && mod.as<RecordeViewMod>()->Player ? mod : ScreenParam();
}

}  // namespace

const Screen RecordeScreen = {
    .logic = E_LogicName::RecordLogic,
    .panel = UI_PANEL_NAME::PANEL_USERRECORD_VIEW,
    .prefab = "UI/UserManager/RecordPanel"_L1,
    .level = PanelLevel::Second,
    .open = PanelEvents::PANEL_USERRECORD_OPEN,
    .close = PanelEvents::PANEL_USERRECORD_CLOSE,
    .takes = withPatient,
    .buttons = {press("TitleImg/BackBt", &RecordeView::OnBack)},
    .newView = newView<RecordeView>,
};
