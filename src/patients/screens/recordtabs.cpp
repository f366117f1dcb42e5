// The frame around a patient's records. Each of its tabs is a screen of its own.

#include "core/ui/panel.h"
#include "net/link/clientserverproxy.h"
#include "patients/screenparams.h"
#include "patients/screens/patientfile.h"
#include "patients/usermanager.h"

namespace {

// By RecordeViewMod::PageNum
constexpr struct {
    QLatin1StringView open, close;
} tabs[] = {
    {PanelEvents::PANEL_USERTRIANRECORD_OPEN, PanelEvents::PANEL_USERTRIANRECORD_CLOSE},
    {PanelEvents::PANEL_CHECK_RECORD_VIEW_OPEN, PanelEvents::PANEL_CHECK_RECORD_VIEW_CLOSE},
    {PanelEvents::PANEL_RECHARGERECORD_OPEN, PanelEvents::PANEL_RECHARGERECORD_CLOSE},
};
constexpr int tabCount = std::size(tabs);

class RecordeView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void Init() override {
        for (int tab = 0; tab < tabCount; ++tab)
            mToggles[tab].onToggle([this, tab](bool) {
                m_awaitsPatient = false;
                turnTo(tab);
            });
    }

    void OnShow() override {
        auto& mod = *params<RecordeViewMod>();
        mPlayer = mod.Player;
        m_playerText.setText(mPlayer->nameAndPhone());
        // So that the records are complete
        ClientServerProxy::Current().SendCacheDelayUSendReq(mPlayer->Pid);

        // The trainings are shown with what the server knows of the patient now.
        int tab = std::clamp(mod.PageIdx, 0, tabCount - 1);
        m_awaitsPatient = tab == RecordeViewMod::TrainPage;
        if (m_awaitsPatient) SendRequest<REQ_cmd_peopleinfo_req>(mPlayer->Pid);
        if (tab != mCurPidx || !m_awaitsPatient) turnTo(tab);
    }

    void OnPatient(quint32 pid) {
        if (pid == mPlayer->Pid && std::exchange(m_awaitsPatient, false)) turnTo(RecordeViewMod::TrainPage);
    }

    void OnBack() {
        sendCommand(tabs[mCurPidx].close);
        Close();
    }

private:
    void turnTo(int tab) {
        if (tab != mCurPidx) sendCommand(tabs[mCurPidx].close);
        mCurPidx = tab;
        mToggles[tab].setOn(true);
        sendCommand(tabs[tab].open, mPlayer);
    }

    PlayerUnit* mPlayer = nullptr;
    int mCurPidx = RecordeViewMod::TrainPage;
    bool m_awaitsPatient = false;
    Child<Text> m_playerText{this, "TitleImg/PlayerText"};
    Children<Toggle, tabCount> mToggles{this, "toggleGroup/toggle{0}"};
};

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
    .hears = {hears(PanelEvents::EVENT_GET_PEOPLE_INFO, &RecordeView::OnPatient)},
    .buttons = {press("TitleImg/BackBt", &RecordeView::OnBack)},
    .newView = newView<RecordeView>,
};
