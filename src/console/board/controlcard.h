#pragma once

#include "console/board/cardrules.h"
#include "console/shell.h"
#include "core/ui/panel.h"

// The card of one device on the control board.

extern const Screen ControlCardScreen;

// What a card shows, as plain values. The card itself doesn't need it.
struct MControlMainParam {
    QString WorkPath, WorkStateingTx, ToolNameTx, UserName;
    float SliderValueTx = 0;
    bool IsPeople = false;
};

// One device on the control board. It reads the records of the device and its patient at each redraw and at
// each press.
class MControlItemView : public BasePanel {
public:
    struct ControlItemParam {
        std::shared_ptr<ConnectedDeviceData> BD;
        ControlBaseParame UIParame;
    };

    explicit MControlItemView(const Screen& screen = ControlCardScreen) : BasePanel(screen) {}

    void SetParams(const ControlItemParam& param);
    void OnShow() override { RefrshView(); }
    bool Update() override;
    void RefrshView();

    bool BindPlayer(quint32 pid);  // false: refused, and the operator has been told why

    void OnPlayChangeBt();
    void OnPauseBt();
    void OnChangeSizeBt();
    void OnAddUserBt();
    void OnChangeOTGPattern();

private:
    // What changes without an event for the board: a link is lost, a live state arrives, the engine goes on.
    struct Drawn {
        DEVICE_STATE state = DEVICE_STATE::DEFAULT;
        const PlayerUnit* patient = nullptr;
        const TrainParamUnit* item = nullptr;
        DayState trainState = DayState::Idle;
        Errand toWorking = Errand::None;
        quint16 gameType = 0;
        bool operator==(const Drawn&) const = default;
    };
    Drawn toDraw() const;

    CardFacts facts() const { return factsOf(mConnectedData.get()); }
    PlayerUnit* patient() const;
    void showPatient(PlayerUnit& p, bool isExamined);
    QString examinationLine(const PlayerUnit& p) const;
    void resynchronise(PlayerUnit& p);
    void follow(const CardOutcome& outcome);
    void take(CardStep step);

    std::shared_ptr<ConnectedDeviceData> mConnectedData;
    PlayerUnit* mPlayer = nullptr;  // handed over by the patient list, and still free
    Drawn m_drawn;

    Child<Image> WorkStateingImg{this, "WorkStateingImg"};
    Child<Text> WorkStateingTx{this, "WorkStateingTx"};
    Child<Image> mWorkPatternButton{this, "WorkPatternButton"};
    Child<Text> ToolNameTx{this, "ToolNameTx"};
    Child<Button> ChangeSizeBt{this, "ChangeSizeBt"};

    Child<> StateingGo{this, "StateingGo"};
    Child<Text> UserName{this, "StateingGo/UserName"};
    Child<Text> CheckText{this, "StateingGo/CheckText"};
    Child<> TrainGo{this, "StateingGo/TrainGo"};
    Child<Text> AlikeEyeTx{this, "StateingGo/TrainGo/AlikeEyeTx"};
    Child<Text> SliderValueTx{this, "StateingGo/TrainGo/AlikeEyeTx/SliderValueTx"};
    Child<Slider> slider{this, "StateingGo/TrainGo/Slider"};
    Child<Text> PlayChangeBt{this, "StateingGo/PlayChangeBt"};
    Child<Image> PlayChangeBtIcon{this, "StateingGo/PlayChangeBt"};

    Child<> StateOffGo{this, "StateOffGo"};
    Child<Text> AddUserBt{this, "StateOffGo/AddUserBt"};
    Child<> UpdateGo{this, "StateOffGo/UpdateGo"};
    Child<Slider> UpdateSlider{this, "StateOffGo/UpdateGo/Slider"};
};
