// The operator changes his phone number: one code confirms the number that he has, another the new one.

#include "console/form.h"
#include "console/person/personscreens.h"
#include "core/gametool.h"
#include "core/overlays/dialogs.h"
#include "core/sounds.h"
#include "net/messages/account.h"
#include "patients/usermanager.h"
#include "platform/intent.h"

namespace {

// The step shared by both screens: it asks for a code for the number in the field, and the derived
// class decides through checkNumber which number may get one.
class PhoneStepView : public CodeFormView {
public:
    explicit PhoneStepView(const Screen& screen) : CodeFormView(screen, u"PChangePhoneGo"_s) {}

    void OnFindCodeBt() {
        // A press during the countdown ends here, before the sound. The button is registered with
        // silent, so the sound is played by hand for a press that counts.
        if (m_code.isCountingDown()) return;
        SourceManager::Instance().PlayButtonAudio();
        if (checkNumber(TelephoneInput.text())) start(whileShown, findCode());
    }

private:
    virtual bool checkNumber(const QString& phone) const = 0;

    Routine findCode() { co_await askForCode<REQ_cmd_telphonecode_req, Model_cmd_telphonecode_suc>(); }
};

class PChangePhoneView : public PhoneStepView {
public:
    using PhoneStepView::PhoneStepView;

    // Nothing is sent to the server for this step. The code is dropped before leaving, as it was
    // meant for the old number and the next step needs one of its own.
    void OnLastBt() {
        if (!checkCode()) return;
        m_code.forget();
        leaveFor(PanelEvents::PANEL_PCHANGENEWPHONE_OPEN);
    }

private:
    bool checkNumber(const QString& phone) const override {
        // Both conditions share one message: the number must equal the stored one and also pass
        // the format check.
        return holdsOrTell(phone == UserManager::Telphone && Tool::CheckPhoneIsAble(phone),
                           u"请输入原来的手机号码"_s);
    }
};

class PChangeNewPhoneView : public PhoneStepView {
public:
    using PhoneStepView::PhoneStepView;

    void OnConfirmBt() {
        if (checkCode()) submit(start(*this, change(TelephoneInput.text())));
    }

private:
    bool checkNumber(const QString& phone) const override {
        // The format is tested first, so a malformed number gets the message of checkPhone and not
        // the one about a different number.
        return checkPhone(phone) && holdsOrTell(phone != UserManager::Telphone, u"请输入不同的手机号码"_s);
    }

    // Takes the number by value: the coroutine outlives the press, and the field may be edited
    // while it waits. The number that was sent is therefore the one that is stored.
    Routine change(QString phone) {
        // Made before the first co_await, so that it stands for the moment of the press. After the
        // reply it decides between moving on and merely telling.
        const Intent press;
        Answer<Resp> answer = ask(NewRequest<REQ_cmd_updateusertel_req>(phone));
        Resp reply = co_await answer;
        // A refusal ends here, with the stored number and the code as they were.
        if (!isGranted(reply, cmd_updateusertel_suc)) co_return;
        // Stored only once the server has agreed; both checkNumber tests compare with this value.
        UserManager::ChangeTelPhone(phone);
        m_code.forget();
        if (press.holds()) co_return leaveFor(PanelEvents::PANEL_PSUCCSEPHONE_OPEN);
        co_await CommonTools::untilRead();
        CommonTools::tell(u"手机号已更换"_s);
    }
};

}  // namespace

const Screen PChangePhoneScreen = {
    .logic = E_LogicName::PChangePhoneLogic,
    .panel = UI_PANEL_NAME::PANEL_PCHANGEPHONE_VIEW,
    .prefab = "UI/PresonUI/PChangePhonePanel"_L1,
    .open = PanelEvents::PANEL_PCHANGEPHONE_OPEN,
    .close = PanelEvents::PANEL_PCHANGEPHONE_CLOSE,
    .buttons = {leavesFor("TitleImg/BackBt", PanelEvents::PANEL_PERSONMIAN_OPEN),
                silent(press("PChangePhoneGo/FindCodeBt", &PhoneStepView::OnFindCodeBt)),
                press("PChangePhoneGo/LastBt", &PChangePhoneView::OnLastBt)},
    .newView = newView<PChangePhoneView>,
};

const Screen PChangeNewPhoneScreen = {
    .logic = E_LogicName::PChangeNewPhoneLogic,
    .panel = UI_PANEL_NAME::PANEL_PCHANGENEWPHONE_VIEW,
    .prefab = "UI/PresonUI/PChangeNewPhonePanel"_L1,
    .open = PanelEvents::PANEL_PCHANGENEWPHONE_OPEN,
    .close = PanelEvents::PANEL_PCHANGENEWPHONE_CLOSE,
    .buttons = {leavesFor("TitleImg/BackBt", PanelEvents::PANEL_PCHANGEPHONE_OPEN),
                silent(press("PChangePhoneGo/FindCodeBt", &PhoneStepView::OnFindCodeBt)),
                press("PChangePhoneGo/ConfirmBt", &PChangeNewPhoneView::OnConfirmBt)},
    .newView = newView<PChangeNewPhoneView>,
};

// The last step has no view class of its own, since its two buttons do nothing but lead to other
// screens.
const Screen PSuccsePhoneScreen = {
    .logic = E_LogicName::PSuccsePhoneLogic,
    .panel = UI_PANEL_NAME::PANEL_PSUCCSEPHONE_VIEW,
    .prefab = "UI/PresonUI/SuccsePhonePanel"_L1,
    .open = PanelEvents::PANEL_PSUCCSEPHONE_OPEN,
    .close = PanelEvents::PANEL_PSUCCSEPHONE_CLOSE,
    .buttons = {leavesFor("TitleImg/BackBt", PanelEvents::PANEL_PCHANGENEWPHONE_OPEN),
                leavesFor("SuccsePhoneGo/BackBt", PanelEvents::PANEL_PERSONMIAN_OPEN)},
};
