// The patient form. The patient's record (10121) and the requests that store it name their fields alike.

#include "core/gametool.h"
#include "core/logger.h"
#include "core/records/fields.h"
#include "core/ui/boundedslider.h"
#include "core/ui/panellogic.h"
#include "core/ui/panelmanager.h"
#include "device/devicedatamanager.h"
#include "device/messages/control.h"
#include "engine/subgame.h"
#include "net/awaited.h"
#include "net/innernetbridge.h"
#include "net/link/netsockethelper.h"
#include "net/messages/examinations.h"
#include "patients/manualtests.h"
#include "patients/optiontables.h"
#include "patients/screenparams.h"
#include "patients/screens/barcodescanner.h"
#include "patients/screens/formrules.h"
#include "patients/screens/patientfile.h"
#include "patients/usermanager.h"
#include "platform/clock.h"
#include "platform/datepicker.h"
#include "platform/frames.h"

namespace {

const QString content = u"ScrollView/Content/"_s;

struct ProfileInput {
    enum Kind { Typed, Lens, Sex, Acuity, Birthday, Rest, Distance };
    const char* path;
    QStringView field;
    Kind kind;
};
using enum ProfileInput::Kind;

constexpr ProfileInput profile[] = {
    {"HospitalGo/Input", u"people_number", Typed},   {"NameGo/Input", u"realname", Typed},
    {"PhoneGo/Input", u"telphone", Typed},           {"SexDropDown", u"sex", Sex},
    {"AgeGo/DatePicker", u"birthday", Birthday},     {"NudeEyeGo/RighyEYEDp", u"lrighteye", Acuity},
    {"NudeEyeGo/LeftEYEDp", u"llefteye", Acuity},    {"CVAEyeGo/RighyEYEDp", u"jrighteye", Acuity},
    {"CVAEyeGo/LeftEYEDp", u"jlefteye", Acuity},     {"LightStateGo/RightDSInput", u"rds", Lens},
    {"LightStateGo/LeftDSInput", u"lds", Lens},      {"LightStateGo/RightDCInput", u"rdc", Lens},
    {"LightStateGo/LeftDCInput", u"ldc", Lens},      {"LightStateGo/RightCInput", u"rquguang", Typed},
    {"LightStateGo/LeftCInput", u"lquguang", Typed}, {"TrainTime", u"intervalbreaktime", Rest},
    {"EyeDistance", u"pupillarydis", Distance},
};

// An input at work. Its widget may show a stored value only roughly, 0.35 as 0.4: until a person has touched
// it, the stored one counts.
struct Input {
    std::function<void(const QString& value)> show;
    std::function<QString()> read;
    QString shown;
    bool isChosen = false;  // anew, though it may be what was shown

    bool isTouched() const { return isChosen || read() != shown; }
};

// The patient's training or examination, and the choice that ends it. It may also end by itself under the
// form. Until the server has that end, its lists say that the work goes on: saving that would begin it anew.
class WorkChoice {
public:
    WorkChoice(const Dropdown& list, const QStringList& options) : m_list(list), m_options(options) {}

    void show(bool isAtWork) {
        m_isOffered = isAtWork;
        m_hasEnded = false;
        m_list.setOptions(isAtWork ? m_options : QStringList{u"请选择"_s});
        m_list.setIndex(0);
    }

    void follow(bool isAtWork) {
        if (isAtWork || !m_isOffered) return;
        show(false);
        m_hasEnded = true;
    }

    bool isLeft() const { return m_list.index() == 1; }
    bool isOver() const { return isLeft() || m_hasEnded; }

private:
    const Dropdown& m_list;
    const QStringList m_options;
    bool m_isOffered = false;
    bool m_hasEnded = false;
};

class UserAddParameView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void Init() override {
        for (size_t i = 0; i < std::size(profile); ++i) connect(m_inputs[i], profile[i]);
        m_scanner.emplace(child("ScanPanel"), child<InputField>(content + u"HospitalGo/Input"_s));
        mSelfLuRuToggle_f.onChange([this](bool on) { showManualEntries(on); });
        child<Text>(content + u"JawDistance"_s)
            .setText(format(u"{0} – {1}", GameConfig::JAW_DISTANCE_LOW, GameConfig::JAW_DISTANCE_HIGHT));
    }

    void OnShow() override {
        Root.takeFocus();
        mLogic->SetIsNeedUpdate(true);
        auto* mod = params<UserParamViewMod>();
        mPlayer = mod && mod->ShowType == UserParamViewMod::Edit ? mod->Player : nullptr;
        m_awaited.clear();
        m_question.clear();
        m_isRefused = false;
        m_scanner->StopScanning();

        mTitleTx.setText(mPlayer ? u"信息修改"_s : u"添加用户"_s);
        for (const QString& path : {u"ConfirmBt"_s, content + u"searchingBt"_s})
            child(path).setActive(!mPlayer);
        for (const QString& path :
             {u"SureBt"_s, u"DelBt"_s, content + u"tx_times"_s, content + u"TrainCheckState"_s})
            child(path).setActive(mPlayer);
        mSelfLuRuToggle_f.setActive(mPlayer && UserManager::HasSelfLuRu == 1);
        clearManualEntries();
        mView.scrollToTop();

        mTxTimes.setText(format(u"{0}次", mPlayer ? mPlayer->TraiNnum : 0));
        m_training.show(isTraining());
        m_examination.show(isExamined());
        Model_cmd_peopleinfo_suc patient = stored();
        for (size_t i = 0; i < std::size(profile); ++i) {
            Input& input = m_inputs[i];
            input.show(fieldText(patient, profile[i].field));
            input.shown = input.read();
            input.isChosen = false;
        }
    }

    bool Update() override {
        if (!mIsOpen) return true;
        m_training.follow(isTraining());
        m_examination.follow(isExamined());
        return true;
    }

    void OnHide() override { m_scanner->StopScanning(); }

    void OnScan() { m_scanner->StartScanning(); }
    void OnScanClose() { m_scanner->StopScanning(); }

    void SendNetReq() {
        constexpr double patience = 10;  // seconds, in which another press would only store it twice
        if ((m_awaited.any() || m_question.any()) && Frames::instance().time() < m_sentAt + patience) return;
        // This very press has ended the editing of an entry, which was refused.
        if (UIPanelManager::IsOpen(TipPanelScreen.panel)) return;
        if (!acceptsInputs()) return;
        m_sentAt = Frames::instance().time();
        // A change has all fields and both states, which another tablet may have changed under the form.
        if (mPlayer && NetSocketHelper::GetInstance().isLoggedIn())
            return m_question.send(NewRequest<REQ_cmd_peopleinfo_req>(mPlayer->Pid));
        if (mPlayer) return saveChanges();
        auto request = NewRequest<REQ_cmd_newpeople_req>();
        fill(*request);
        m_awaited.send(request);
    }

    void OnPatientKnown(const Resp& reply) {
        if (m_question.isAnswer(reply) && acceptsInputs()) saveChanges();
    }

    // What was confirmed isn't lost with a server that is slow to answer.
    void OnBack() {
        if (m_question.any() && acceptsInputs()) saveChanges();
        Close();
    }

    void OnSearch() {
        if (!Tool::CheckPhoneIsAble(PhoneInput.text())) return CommonTools::tell(u"请输入正确的手机号码"_s);
        SendRequest<REQ_cmd_peoplesome_req>(PhoneInput.text(), NameInput.text());
    }

    void OnDelete() {
        if (mPlayer->IsTraining() || !mPlayer->Mac.isEmpty())
            return CommonTools::OneBtnTip(u"警告"_s, u"该用户正在训练中，请终止训练后再删除！！"_s,
                                          u"确认"_s);
        auto remove = [this, pid = mPlayer->Pid] { m_awaited.send(NewRequest<REQ_cmd_peopledel_req>(pid)); };
        CommonTools::ask(u"确认删除用户吗?"_s, remove);
    }

    void OnAdded(const Resp& reply) { finish(reply, u"添加用户成功"_s); }
    void OnChanged(const Resp& reply) { finish(reply, u"用户信息修改成功"_s); }
    void OnDeleted(const Resp& reply) { finish(reply, u"用户删除成功"_s); }

    // After a refusal that was sent with them, the refusal stays on screen, and the entries don't go again.
    void OnEntriesStored(const Resp& reply) {
        if (!m_isRefused)
            finish(reply, u"录入检查数据修改成功"_s);
        else if (m_awaited.isAnswer(reply))
            clearManualEntries();
    }

    void OnAddErr(const Resp& reply) {
        if (m_awaited.isAnswer(reply)) CommonTools::tell(u"已存在该用户，请使用检索导入数据"_s);
    }

    void OnUpPeopleErr(const Resp& reply) {
        auto* refusal = reply.as<Model_cmd_peopleupdate_err>();
        if (!m_awaited.isAnswer(reply) || !refusal) return;
        m_isRefused = true;
        Logger::Log(format(u"OnUpPeopleErr {0}", refusal->ErrorCode));
        if (refusal->ErrorCode == 1) CommonTools::OneBtnTip(u"失败"_s, u"修改的电话号码已存在"_s, u"确认"_s);
    }

    void OnFound(const Model_cmd_peoplesome_suc& found) {
        if (mPlayer) return;
        sendCommand(PanelEvents::PANEL_USERSEARCHING_OPEN,
                    UserSearchViewMod{found.pid, found.codeId, found.phone, found.name});
    }

    void OnNotFound() {
        if (!mPlayer) sendCommand(PanelEvents::PANEL_USERNOSEARCHING_OPEN);
    }

private:
    void connect(Input& input, const ProfileInput& row) {
        QString path = content + QLatin1StringView(row.path);
        auto choose = [&input](auto...) { input.isChosen = true; };
        if (row.kind == Typed || row.kind == Lens) {
            auto field = child<InputField>(path);
            auto written = [kind = row.kind](const QString& text) {
                return kind == Lens ? lensPower(text) : text;
            };
            input.show = [=](const QString& value) { field.setText(written(value)); };
            input.read = [=] { return written(field.text()); };
            field.onEndEdit(input.show);
        } else if (row.kind == Sex || row.kind == Acuity) {
            auto list = child<Dropdown>(path);
            if (row.kind == Acuity) list.setOptions(acuityOptions());
            input.show = [list, kind = row.kind](const QString& value) {
                list.setIndex(kind == Acuity ? acuityOption(value) : value != u"男"_s);
            };
            input.read = [list] { return list.options().value(list.index()); };
            list.onChoose(choose);
        } else if (row.kind == Birthday) {
            auto picker = child<DatePicker>(path);
            input.show = [picker](const QString& value) {
                picker.setDate(Tool::birthdayOf(value.toUInt()), Clock::now());
            };
            input.read = [picker] { return QString::number(Tool::GetSecondByDateTime(picker.date())); };
        } else {
            BoundedSlider& slider = row.kind == Rest ? TrainTime : EyeDistance;
            int unit = row.kind == Rest ? 60 : 1;
            slider.attach(child<Slider>(path + u"/Slider"_s), child<InputField>(path + u"/Input"_s));
            input.show = [&slider, unit](const QString& value) { slider.set(value.toInt() / unit); };
            input.read = [&slider, unit] { return QString::number(slider.value() * unit); };
            slider.onChange = choose;
        }
    }

    // Tells the operator when it doesn't.
    bool acceptsInputs() const {
        if (NameInput.text().isEmpty())
            CommonTools::tell(u"姓名不能为空！！"_s);
        else if (!PhoneInput.text().trimmed().isEmpty() && !Tool::CheckPhoneIsAble(PhoneInput.text()))
            CommonTools::tell(u"请输入正确的电话号码"_s);
        else
            return true;
        return false;
    }

    bool isTraining() const { return mPlayer && mPlayer->SvrTrainState != ServerDay::None; }
    bool isExamined() const { return mPlayer && mPlayer->SvrCheckState() == ServerCheck::Running; }

    Model_cmd_peopleinfo_suc stored() const {
        Model_cmd_peopleinfo_suc patient;
        patient.sex = u"男"_s;
        patient.birthday = Tool::GetSecondByDateTime(Clock::now());
        if (mPlayer) mPlayer->store(patient);
        return patient;
    }

    // False: it is all as the patient's record has it.
    bool fill(Record& request) const {
        bool isChanged = false;
        Model_cmd_peopleinfo_suc patient = stored();
        for (size_t i = 0; i < std::size(profile); ++i) {
            QString old = fieldText(patient, profile[i].field);
            QString value = !mPlayer || m_inputs[i].isTouched() ? m_inputs[i].read() : old;
            setFieldText(request, profile[i].field, value);
            isChanged |= value != old;
        }
        return isChanged;
    }

    void saveChanges() {
        m_question.clear();
        bool endsCheck = m_examination.isLeft(), endsTraining = m_training.isLeft();
        auto change = NewRequest<REQ_cmd_peopleupdate_req>();
        // After a refusal the device may have a distance already that the server hasn't.
        bool wasRefused = std::exchange(m_isRefused, false);
        bool isChanged = fill(*change) || endsCheck || endsTraining || wasRefused;
        auto entries = manualEntries();
        if (!isChanged && !entries) return CommonTools::tell(u"信息未修改，请修改信息后再提交！！"_s);

        if (isChanged) {
            bool isNewDistance = change->pupillarydis != mPlayer->Pupillarydis;
            tellDevice(change->pupillarydis, isNewDistance || wasRefused);
            if (endsCheck && mPlayer->ToWorking == Errand::Examination)
                SubGame::Instance().EndCheck(mPlayer->Pid);
            if (endsTraining) endTraining();
            change->peopleid = mPlayer->Pid;
            change->checkstatus = m_examination.isOver() ? ServerCheck::None : mPlayer->SvrCheckState();
            change->trainstatus = m_training.isOver() ? ServerDay::None : mPlayer->SvrTrainState;
            m_awaited.send(change);
            // The answer to the change doesn't bring it, and a reset of the lenses would take the old one.
            if (isNewDistance) SendRequest<REQ_cmd_peopleinfo_req>(mPlayer->Pid);
        }
        if (entries) m_awaited.send(entries);
    }

    void tellDevice(quint32 distance, bool isNew) {
        Logger::Log(format(u"mPlayer.Mac==={0},ed==={1},mPlayer.Pupillarydis==={2}", mPlayer->Mac, distance,
                           mPlayer->Pupillarydis));
        if (mPlayer->Mac.isEmpty() || !isNew || mPlayer->TrainState() == DayState::Idle) return;
        NewDeviceRequest<REQ_cmd_req_bt_up_param>(mPlayer->Mac, distance)->Send();
        mPlayer->UpdatePJ(distance);  // else the day's next item would set the old one again
    }

    void endTraining() {
        const QString mac = mPlayer->Mac;
        if (mac.isEmpty()) return;
        if (mPlayer->TrainState() != DayState::Idle)
            SubGame::Instance().EndTraining(mPlayer->Pid, mac, EndedBy::Operator);
        else if (auto device = devices().GetBluetoothConnectedData(mac);
                 device && device->Pid == mPlayer->Pid)
            devices().unbind(mac);
    }

    void finish(const Resp& reply, const QString& text) {
        if (!m_awaited.isAnswer(reply)) return;
        tellSuccess(text, {PanelEvents::PANEL_USERADDPARAME_CLOSE, PanelEvents::PANEL_USERMAIN_REFRESH});
    }

    // Few operators ever ask for them: they are made when one does.
    void showManualEntries(bool on) {
        mLuRuPanel_f.setActive(on);
        if (!on || !m_entries.isEmpty()) return;
        for (const ManualTest& test : manualTests()) {
            SceneObject group = Root.clone(u"ManualTest"_s, mLuRuPanel_f);
            group.setName(QLatin1StringView(test.name));
            group.setProperty("title", test.title);
            group.setProperty("count", test.entries.size());
            auto& fields = m_entries.emplaceBack();
            for (const ManualEntry& entry : test.entries) fields += newEntry(entry, group);
        }
    }

    InputField newEntry(const ManualEntry& entry, const SceneObject& group) {
        auto field = Root.clone(u"ManualEntry"_s, group).as<InputField>();
        field.setName(QLatin1StringView(entry.name));
        field.setProperty("title", entry.label);
        field.onEndEdit([field, &entry](const QString& typed) {
            auto [text, complaint] = entry.judge(typed);
            field.setText(text);
            if (!complaint.isEmpty()) CommonTools::tell(complaint);
        });
        return field;
    }

    void clearManualEntries() {
        mSelfLuRuToggle_f.setOn(false);
        for (const auto& fields : m_entries)
            for (const InputField& field : fields) field.setText({});
    }

    // Nothing when none is filled.
    std::shared_ptr<REQ_cmd_manualentry_req> manualEntries() const {
        if (!mSelfLuRuToggle_f.isOn()) return nullptr;
        auto request = NewRequest<REQ_cmd_manualentry_req>();
        request->peopleid = mPlayer->Pid;
        bool isFilled = false;
        for (qsizetype i = 0; i < m_entries.size(); ++i) {
            QStringList texts;
            for (const InputField& field : m_entries[i]) texts += field.text();
            isFilled |= manualTests()[i].store(*request, texts);
        }
        return isFilled ? request : nullptr;
    }

    PlayerUnit* mPlayer = nullptr;  // none: a new one is added
    Input m_inputs[std::size(profile)];
    QList<QList<InputField>> m_entries;  // as manualTests() has them
    BoundedSlider TrainTime{GameConfig::PUPIL_TRAIN_TIME_LOW, GameConfig::PUPIL_TRAIN_TIME_HIGHT, u"min"_s};
    BoundedSlider EyeDistance{GameConfig::PUPIL_DISTANCE_LOW, GameConfig::PUPIL_DISTANCE_HIGHT, u"mm"_s};
    std::optional<AndroidBarcodeScanner> m_scanner;
    Awaited m_awaited;
    Awaited m_question;  // for the patient's record, before a change of it
    double m_sentAt = 0;
    bool m_isRefused = false;

    Child<Text> mTitleTx{this, "TitleImg/title"};
    Child<ScrollList> mView{this, "ScrollView"};
    Child<InputField> NameInput{this, content + u"NameGo/Input"_s};
    Child<InputField> PhoneInput{this, content + u"PhoneGo/Input"_s};
    Child<Text> mTxTimes{this, content + u"tx_times/Text"_s};
    Child<Dropdown> TrainStateDp{this, content + u"TrainCheckState/TrainStateDown"_s};
    Child<Dropdown> CheckStateDp{this, content + u"TrainCheckState/CheckStateDown"_s};
    Child<Toggle> mSelfLuRuToggle_f{this, content + u"SelfLuRuToggle_f"_s};
    Child<> mLuRuPanel_f{this, content + u"LuRuPanel_f"_s};
    WorkChoice m_training{TrainStateDp, {u"训练中"_s, u"退出训练"_s}};
    WorkChoice m_examination{CheckStateDp, {u"检查中"_s, u"退出检查"_s}};
};

}  // namespace

const Screen UserAddParameScreen = {
    .logic = E_LogicName::UserAddParameLogic,
    .panel = UI_PANEL_NAME::PANEL_USERADDPARAME_VIEW,
    .prefab = "UI/UserManager/AddUserPanel"_L1,
    .level = PanelLevel::Second,
    .open = PanelEvents::PANEL_USERADDPARAME_OPEN,
    .close = PanelEvents::PANEL_USERADDPARAME_CLOSE,
    .takes = takesOrBlank<UserParamViewMod>,
    .hears = {hears(cmd_peopleinfo_suc, &UserAddParameView::OnPatientKnown),
              hears(cmd_newpeople_suc, &UserAddParameView::OnAdded),
              hears(cmd_newpeople_err, &UserAddParameView::OnAddErr),
              hears(cmd_peopleupdate_suc, &UserAddParameView::OnChanged),
              hears(cmd_peopleupdate_err, &UserAddParameView::OnUpPeopleErr),
              hears(cmd_manualentryt_suc, &UserAddParameView::OnEntriesStored),
              hears(cmd_peopledel_suc, &UserAddParameView::OnDeleted),
              hears(cmd_peoplesome_suc, &UserAddParameView::OnFound),
              hears(cmd_peoplesome_err, &UserAddParameView::OnNotFound)},
    .buttons = {press("TitleImg/BackBt", &UserAddParameView::OnBack),
                press("ConfirmBt", &UserAddParameView::SendNetReq),
                press("SureBt", &UserAddParameView::SendNetReq), press("DelBt", &UserAddParameView::OnDelete),
                press(content + u"searchingBt"_s, &UserAddParameView::OnSearch),
                press(content + u"HospitalGo/ScanningBt"_s, &UserAddParameView::OnScan),
                press("ScanPanel/CloseBt", &UserAddParameView::OnScanClose)},
    .newView = newView<UserAddParameView>,
};
