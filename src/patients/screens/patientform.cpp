// The patient form. The patient's record (10121) and the requests that store it name their fields alike.

#include "core/gametool.h"
#include "core/logger.h"
#include "core/records/fields.h"
#include "core/ui/panellogic.h"
#include "core/ui/saving.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "engine/formrefusals.h"
#include "engine/relays.h"
#include "engine/subgame.h"
#include "net/ask.h"
#include "patients/newestrecord.h"
#include "patients/optiontables.h"
#include "patients/patientdialogs.h"
#include "patients/screenparams.h"
#include "patients/screens/barcodescanner.h"
#include "patients/screens/manualentries.h"
#include "patients/screens/patientfile.h"
#include "patients/screens/profileinputs.h"
#include "patients/usermanager.h"
#include "platform/clock.h"

namespace {

const QString content = u"ScrollView/Content/"_s;

// The patient's training or examination, and the choice that ends it.
class WorkChoice {
public:
    WorkChoice(const Dropdown& list, const QStringList& options) : m_list(list), m_options(options) {}

    void show(bool isAtWork) {
        m_isAtWork = isAtWork;
        m_list.setOptions(isAtWork ? m_options : QStringList{u"请选择"_s});
        m_list.setIndex(0);
    }
    // Rebuilds the list only when the state changes: show() sets the index back to 0, which on
    // each Update() would undo the operator's choice.
    void follow(bool isAtWork) {
        if (isAtWork != m_isAtWork) show(isAtWork);
    }
    // The second option is the one that ends the work. At rest the list has a single option, so
    // this can't be true then.
    bool isLeft() const { return m_list.index() == 1; }

private:
    // Only a reference: the dropdown has to outlive this object.
    const Dropdown& m_list;
    const QStringList m_options;
    bool m_isAtWork = false;
};

// Adds a patient while mPlayer is null and edits mPlayer otherwise. OnShow() fills the inputs from
// record(), and Update() keeps following that record while the form is open. SendNetReq() checks
// the inputs and sends either one request for a new patient or what saveChanges() collects. These
// and a deletion all pass through submit(), which covers the form, and exchange(), which takes the
// answers and tells the operator.
class UserAddParameView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void Init() override {
        m_inputs.attach(*this, content);
        m_entries.attach();
        m_scanner.emplace(child("ScanPanel"), child<InputField>(content + u"HospitalGo/Input"_s));
        child<Text>(content + u"JawDistance"_s)
            .setText(format(u"{0} – {1}", GameConfig::JAW_DISTANCE_LOW, GameConfig::JAW_DISTANCE_HIGHT));
    }

    void OnShow() override {
        Root.takeFocus();
        mLogic->SetIsNeedUpdate(true);
        auto* mod = params<UserParamViewMod>();
        // An opening without parameters, or with Add, leaves no patient, even if Player is set.
        mPlayer = mod && mod->ShowType == UserParamViewMod::Edit ? mod->Player : nullptr;
        m_scanner->StopScanning();

        mTitleTx.setText(mPlayer ? u"信息修改"_s : u"添加用户"_s);
        m_playerText.setText(mPlayer ? mPlayer->nameAndPhone() : QString());
        for (const QString& path : {u"ConfirmBt"_s, content + u"searchingBt"_s})
            child(path).setActive(!mPlayer);
        for (const QString& path :
             {u"SureBt"_s, u"DelBt"_s, content + u"tx_times"_s, content + u"TrainCheckState"_s})
            child(path).setActive(mPlayer);
        // Typed results are stored under the patient's Pid, which a new patient doesn't have yet.
        m_entries.offer(mPlayer && UserManager::HasSelfLuRu == 1);
        mView.scrollToTop();

        m_inputs.show(record(), !mPlayer);
        // Both lists start at rest, which also drops a choice left from the last opening; Update()
        // then gives a patient at work the real options.
        m_training.show(false);
        m_examination.show(false);
        Update();
    }

    bool Update() override {
        if (!mIsOpen) return true;
        const Model_cmd_peopleinfo_suc patient = record();
        if (mPlayer) m_inputs.follow(patient);  // a new patient has no record yet
        mTxTimes.setText(format(u"{0}次", patient.trainnum));
        m_training.follow(patient.trainstatus != ServerDay::None);
        m_examination.follow(patient.checkstatus == ServerCheck::Running);
        return true;
    }

    void OnHide() override { m_scanner->StopScanning(); }

    void OnScan() { m_scanner->StartScanning(); }
    void OnScanClose() { m_scanner->StopScanning(); }

    void SendNetReq() {
        if (CommonTools::isDialogOpen() || !acceptsInputs()) return;
        if (mPlayer) return saveChanges();
        auto patient = NewRequest<REQ_cmd_newpeople_req>();
        m_inputs.store(*patient);
        submit({patient}, patient->realname);
    }

    void OnSearch() {
        if (!Tool::CheckPhoneIsAble(PhoneInput.text())) return CommonTools::tell(u"请输入正确的手机号码"_s);
        start(whileShown, searchPatient(PhoneInput.text(), NameInput.text()));
    }

    void OnDelete() {
        // A bound device is enough to refuse, even when no training is running.
        if (mPlayer->IsTraining() || !mPlayer->Mac.isEmpty())
            return CommonTools::OneBtnTip(u"警告"_s, u"该用户正在训练中，请终止训练后再删除！！"_s,
                                          u"确认"_s);
        // Captures the patient the question is about, as mPlayer may be another one, or null, when
        // the answer comes.
        CommonTools::ask(u"确认删除用户吗?"_s, [this, patient = mPlayer] {
            submit({NewRequest<REQ_cmd_peopledel_req>(patient->Pid)}, patient->Name);
        });
    }

private:
    // Tells the operator when an input isn't accepted.
    bool acceptsInputs() const {
        if (NameInput.text().trimmed().isEmpty())
            CommonTools::tell(u"姓名不能为空！！"_s);
        else if (!acceptsPhone(PhoneInput.text().trimmed()))
            CommonTools::tell(u"请输入正确的电话号码"_s);
        else if (!m_inputs.areReadable())
            CommonTools::tell(u"请输入正确的度数"_s);
        else
            return true;
        return false;
    }

    // A number that the clinic has stored already may be of another kind, such as a landline's.
    bool acceptsPhone(const QString& phone) const {
        return phone.isEmpty() || phone == record().telphone.trimmed() || Tool::CheckPhoneIsAble(phone);
    }

    // The state that the inputs are filled from and changes are measured against. It is read anew
    // at each call; a new patient gets a blank one with a preset sex and the current time as
    // birthday.
    Model_cmd_peopleinfo_suc record() const {
        if (mPlayer) return newestRecord(*mPlayer);
        Model_cmd_peopleinfo_suc patient;
        patient.sex = u"男"_s;
        patient.birthday = Tool::GetSecondByDateTime(Clock::now());
        return patient;
    }

    // Collects up to two requests, first the changed profile and then the typed results, and sends
    // nothing if neither has content. Work that the operator has chosen to end is ended here at
    // once, without waiting for the server's answer.
    void saveChanges() {
        QList<std::shared_ptr<TcpRequest>> requests;
        auto change = NewRequest<REQ_cmd_peopleupdate_req>();
        // The whole record goes in first and the inputs are written over it, so fields without an
        // input keep their values. touched names the changed ones, and if it stays empty the
        // update isn't sent.
        copyFields(record(), *change);
        change->touched = m_inputs.store(*change);
        if (m_examination.isLeft()) {
            change->checkstatus = ServerCheck::None;
            change->touched += u"checkstatus"_s;
        }
        if (m_training.isLeft()) {
            change->trainstatus = ServerDay::None;
            change->touched += u"trainstatus"_s;
        }
        if (!change->touched.isEmpty()) requests += change;
        if (auto entries = m_entries.request(mPlayer->Pid)) requests += entries;
        if (requests.isEmpty()) return CommonTools::tell(u"信息未修改，请修改信息后再提交！！"_s);

        const quint32 oldDistance = record().pupillarydis;
        if (!change->touched.isEmpty()) {
            Logger::Log(format(u"mPlayer.Mac==={0},ed==={1},mPlayer.Pupillarydis==={2}", mPlayer->Mac,
                               change->pupillarydis, oldDistance));
            // Ends the examination only if that is the patient's present errand; otherwise just
            // the stored state changes.
            if (m_examination.isLeft() && mPlayer->ToWorking == Errand::Examination)
                SubGame::Instance().EndCheck(mPlayer->Pid);
            if (m_training.isLeft()) endTraining();
        }
        submit(requests, change->realname);
        // If only typed results go out, change still holds the copied distance, so the device
        // isn't told anything.
        if (change->pupillarydis != oldDistance) tellDevice(*mPlayer, change->pupillarydis);
    }

    // Tells the device the new distance. The day's next item gets it, too: otherwise it would set the old one
    // again.
    static void tellDevice(PlayerUnit& patient, quint32 distance) {
        if (patient.Mac.isEmpty() || patient.TrainState() == DayState::Idle) return;
        patient.UpdatePJ(distance);
        tellDistance(patient.Pid);
    }

    // A running training is ended through SubGame. An idle patient's device is merely unbound, and
    // only if it is still with this patient: by now the same mac may belong to another.
    void endTraining() {
        const QString mac = mPlayer->Mac;
        if (mac.isEmpty()) return;
        if (mPlayer->TrainState() != DayState::Idle)
            SubGame::Instance().EndTraining(mPlayer->Pid, mac, EndedBy::Operator);
        else if (auto device = devices().GetBluetoothConnectedData(mac);
                 device && device->Pid == mPlayer->Pid)
            devices().unbind(mac);
    }

    // Until the answers are there, the operator can only leave the form. After a change of a patient he may
    // go on after a while, but a new patient, or typed results, would be stored twice.
    void submit(const QList<std::shared_ptr<TcpRequest>>& requests, const QString& patient) {
        // saveChanges() adds typed results last, so the last request tells whether there are any.
        // The list must not be empty. A changed profile or a deletion frees the form after 10 s; a
        // new patient or typed results keep it covered until the answers are there.
        const bool hasEntries = requests.last()->GetProtocol() == cmd_manualentry_req;
        const double patience = mPlayer && !hasEntries ? 10 : std::numeric_limits<double>::infinity();
        // The cover belongs to the shown form, but exchange() is started for the view itself, so
        // that answers are still handled after the operator has left the form.
        start(whileShown, coverWhile(m_saving, start(*this, exchange(requests, patient)), patience));
    }

    // The arguments are taken by value, since they have to survive the waits. Each answer is told
    // on its own; tell() holds a second message back until the first has been closed.
    Routine exchange(QList<std::shared_ptr<TcpRequest>> requests, QString patient) {
        const Intent press;
        // Expires when this showing of the form ends. Without it a late answer would clear results
        // typed in a later showing, perhaps for another patient.
        const std::weak_ptr shown(whileShown.life());
        const QString name = mPlayer ? mPlayer->Name : patient;  // the old name: its change may be refused
        FormRefusals::Instance().noteSent(requests.first()->TcpIndex);
        // Null when the first request is no update; it is read only after an update's success has
        // come in.
        const auto change = std::dynamic_pointer_cast<REQ_cmd_peopleupdate_req>(requests.first());
        std::vector<Answer<Resp>> answers;
        // All requests go out before the first answer is awaited. The answers are then taken in
        // the order of the requests, whichever arrives first.
        for (const auto& request : requests) answers.push_back(ask(request));
        bool isRefused = false;
        for (const Answer<Resp>& answer : answers) {
            Resp reply = co_await answer;
            // The form may show another patient by now, whose inputs must not be settled with this
            // change.
            if (reply.is(cmd_peopleupdate_suc) && mPlayer && mPlayer->Pid == change->peopleid)
                m_inputs.settle(*change);
            // The form may stay open, and what is stored must not go again.
            if (reply.is(cmd_manualentryt_suc) && !shown.expired()) m_entries.clear();
            if (QString success = successOf(reply); success.isEmpty()) {
                // Only the first refusal is told; exchange() returns the old flag, so later ones
                // pass silently.
                if (!std::exchange(isRefused, true)) start(*this, tellRefusal(reply, press, patient));
            } else if (!isRefused) {
                // Nothing has been refused so far, so the form may close and the list is
                // refreshed.
                start(*this, tell({.text = success,
                                   .closes = {PanelEvents::PANEL_USERADDPARAME_CLOSE},
                                   .refreshes = {PanelEvents::PANEL_USERMAIN_REFRESH}},
                                  press, patient));
            } else {
                // Something before was refused, so the form stays open for another try: if the
                // profile is refused but the results are stored, only the success is told, under
                // the name the patient still has.
                start(*this, tell({.text = success}, press, name));
            }
        }
    }

    static QString successOf(const Resp& reply) {
        // A reply without a type counts as protocol 0 and, like any kind not listed, gives an
        // empty text, which exchange() takes for a refusal.
        switch (reply.type ? reply.GetProtocol() : 0) {
            case cmd_newpeople_suc: return u"添加用户成功"_s;
            case cmd_peopleupdate_suc: return u"用户信息修改成功"_s;
            case cmd_manualentryt_suc: return u"录入检查数据修改成功"_s;
            case cmd_peopledel_suc: return u"用户删除成功"_s;
            default: return {};
        }
    }

    PlayerUnit* mPlayer = nullptr;  // nullptr: a new patient is added
    ProfileInputs m_inputs;
    ManualEntries m_entries{this, content};
    // Made in Init(), because its constructor already looks up the objects of the scan panel.
    std::optional<AndroidBarcodeScanner> m_scanner;

    Child<Text> mTitleTx{this, "TitleImg/title"};
    Child<Text> m_playerText{this, "TitleImg/PlayerText"};
    Child<ScrollList> mView{this, "ScrollView"};
    Child<> m_saving{this, "Saving"};
    Child<InputField> NameInput{this, content + u"NameGo/Input"_s};
    Child<InputField> PhoneInput{this, content + u"PhoneGo/Input"_s};
    Child<Text> mTxTimes{this, content + u"tx_times/Text"_s};
    Child<Dropdown> TrainStateDp{this, content + u"TrainCheckState/TrainStateDown"_s};
    Child<Dropdown> CheckStateDp{this, content + u"TrainCheckState/CheckStateDown"_s};
    // Has to stay below the dropdowns, as members are initialised in the order of their
    // declaration. The option that ends the work must be the second, since isLeft() checks for
    // index 1.
    WorkChoice m_training{TrainStateDp, {u"训练中"_s, u"退出训练"_s}};
    WorkChoice m_examination{CheckStateDp, {u"检查中"_s, u"退出检查"_s}};
};

}  // namespace

// ConfirmBt and SureBt do the same; OnShow() shows the first for a new patient and the second for
// an edited one.
const Screen UserAddParameScreen = {
    .logic = E_LogicName::UserAddParameLogic,
    .panel = UI_PANEL_NAME::PANEL_USERADDPARAME_VIEW,
    .prefab = "UI/UserManager/AddUserPanel"_L1,
    .level = PanelLevel::Second,
    .open = PanelEvents::PANEL_USERADDPARAME_OPEN,
    .close = PanelEvents::PANEL_USERADDPARAME_CLOSE,
    .takes = takesOrBlank<UserParamViewMod>,
    .buttons = {press("TitleImg/BackBt", &BasePanel::Close),
                press("ConfirmBt", &UserAddParameView::SendNetReq),
                press("SureBt", &UserAddParameView::SendNetReq), press("DelBt", &UserAddParameView::OnDelete),
                press(content + u"searchingBt"_s, &UserAddParameView::OnSearch),
                press(content + u"HospitalGo/ScanningBt"_s, &UserAddParameView::OnScan),
                press("ScanPanel/CloseBt", &UserAddParameView::OnScanClose)},
    .newView = newView<UserAddParameView>,
};
