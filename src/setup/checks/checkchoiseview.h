/*
 * Holds the state of the check choice and ties its three concerns together: the checks, the
 * templates and the start. The lists of data lead and the lists of rows follow them by index, so a
 * change to the data has to be followed by the method that shows it. Replies are matched against
 * m_pid, since they can arrive after the panel has moved on to another patient.
 */
#pragma once

#include <optional>

#include "net/ask.h"
#include "net/messages/checktemplates.h"
#include "patients/checkarg.h"
#include "setup/checks/checkitem.h"
#include "setup/checks/swappablerows.h"

// The view of CheckChoiseScreen. What concerns the operator's templates stands in checktemplates.cpp.
class CheckChoiseView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnDestroy() override;

    // The checks
    void OnRecieveCheckArgUp(const Resp& reply);
    void OnSelectAllClick() { selectAll(true); }
    void OnCancelAllClick() { selectAll(false); }

    // The start
    void OnStartCheckClick();
    // Serves two message types that both carry peopleid. Success for another patient leaves this
    // panel open.
    template <class Reply>
    void OnRecieveStartCheck(const Reply& reply) {
        if (reply.peopleid == m_pid) leave();
    }
    // The patient is taken from the panel here, whereas startCheck takes it from the request it
    // sent.
    void OnPeopleStartCheckErr(const Model_cmd_peoplestartcheck_err& reply) {
        explainRefusal(m_pid, reply.err);
    }
    void OnBackBt();  // takes the start back

    // The templates
    void OnAddModeBtnClick() { NotSelectMode(); }
    void OnSaveModeBtnClick();
    void OnSaveModelSureBtnClick();
    void OnSaveModelCloseBtnClick() { mAddModelView.setActive(false); }
    void OnDeleteModeBtnClick();

private:
    // The members are looked up from what the ListRow constructor has set up, which works because
    // a base is built before the members.
    struct CheckItemView : ListRow {
        using ListRow::ListRow;
        Toggle toggle = go.as<Toggle>();
        Text title = child<Text>("Title");
        Image icon = child<Image>("Icon");
        SceneObject mask = child("mask");
        SceneObject setting = child("Setting");
    };
    using CheckMode = Model_cmd_userchecktemplate_sucItem;
    struct CheckModeView : ListRow {
        using ListRow::ListRow;
        void OnDelClick() const;

        Toggle toggle = go.as<Toggle>();
        Text title = child<Text>("Title");
        CheckMode mCheckMode;
        CheckChoiseView* choice = nullptr;
    };

    Routine readCheckArgs();
    void SetNomalData();
    void RefreshView();
    void showTicks();
    void selectAll(bool isOn);
    void OnSelect(qsizetype row, bool isOn);
    bool IsSelectACA() const;
    void requireHorizontalEyePosition();
    void OnSettingClick(qsizetype row);
    void OnChangeItemSuc(qsizetype dragged, qsizetype target);
    QStringList selectedIds() const;
    void leave();
    // Static, so it can't reach for the panel's present patient after its wait; what it needs
    // comes with the request, which the shared pointer keeps alive.
    static Routine startCheck(std::shared_ptr<REQ_cmd_peoplechecksql_req> request);
    static void explainRefusal(quint32 pid, const QString& err);

    void initTemplates();
    Routine CheckModeListReq();
    void RefreshCheckMode(const Model_cmd_userchecktemplate_over& reply);
    void showModes(QList<CheckMode> modes);
    void NotSelectMode();
    void useMode(int id);
    void switchOn(int id);
    void OnModeToggled(qsizetype row, bool isOn);
    Routine fetchMode(int id);
    void ChangeMode(const Model_cmd_userchecktemplateid_over& reply);
    void OnChangeModeSuc(qsizetype dragged, qsizetype target);
    qsizetype rowOfMode(int id) const;
    QString GetCurModeTitle() const;
    bool mayAddMode() const;  // tells the operator when not
    void save(const std::shared_ptr<TcpRequest>& change, const QString& success);
    Routine changeModes(std::shared_ptr<TcpRequest> change, QString success, bool beginsAnew);

    static constexpr int MAX_MODEL_COUNT = 8;
    static constexpr int noMode = -1;

    quint32 m_pid = 0;
    std::shared_ptr<Run> m_start;         // of the last press on the start button
    // A check without a record has no entry, and its settings can't be opened then.
    QHash<quint32, CheckArg> mCheckArgs;  // by check
    QList<CheckItem> mCheckItemList;      // by Sort; row i shows item i
    // Empty before Init and after OnDestroy.
    std::optional<SwappableRows<CheckItemView>> mCheckItemViewList;

    int curCheckModeId = noMode;      // the template in use, or that is being fetched
    Owner m_fetch;                    // ends with the next choice
    QList<CheckMode> mCheckModeData;  // by sort; row i shows template i
    std::optional<SwappableRows<CheckModeView>> mModeList;

    Child<Text> mNameText{this, "NameText"};
    Child<> m_loading{this, "Loading"};
    Child<> m_saving{this, "Saving"}, m_fetching{this, "Fetching"};
    Child<Text> m_chosen{this, "Chosen"};
    Child<Toggle> mIsWatchToggle{this, "IsWatchToggle"};
    Child<> m_noModes{this, "SelectModel/NoModel"};
    Child<> mSaveBtn{this, "SaveBtn"};
    Child<> mAddBtn{this, "AddBtn"};
    Child<> mDeleteBtn{this, "DeleteBtn"};
    Child<> mAddModelView{this, "AddModelView"};
    Child<InputField> mModelNameInput{this, "AddModelView/bg/Input"};
};
