#include "console/form.h"

#include <QScopeGuard>

#include "core/gametool.h"
#include "core/overlays/dialogs.h"
#include "net/link/pendingrequests.h"
#include "net/passwordrule.h"
#include "patients/usermanager.h"
#include "platform/frames.h"

namespace {

void closeAndOpen(BasePanel& view, QLatin1StringView open) {
    view.Close();
    sendCommand(open);
}

void emptyInputs(const SceneObject& object) {
    if (auto input = object.as<InputField>()) return input.setText({});
    for (const SceneObject& child : object.children()) emptyInputs(child);
}

Routine restDuring(Button button, std::shared_ptr<Run> exchange) {
    button.setInteractable(false);
    auto wake = qScopeGuard([&button] { button.setInteractable(true); });
    double until = Frames::instance().time() + PendingRequests::REQ_ERRO_OVER_TIME;
    while (exchange->running() && Frames::instance().time() < until) co_await nextFrame();
}

Routine storeIfGranted(std::shared_ptr<TcpRequest> request, NetProtocols granted, std::function<void()> store,
                       Answer<bool> isStored) {
    Resp reply = co_await ask(request);
    // Whoever was thrown out must not get a password back, with which the link would log him in again.
    bool counts = reply.is(granted) && !UserManager::Password.isEmpty();
    if (counts) store();
    isStored.give(counts);
}

}  // namespace

ButtonPress sends(QAnyStringView path, QLatin1StringView command) {
    return {path.toString(), [command](BasePanel&) { sendCommand(command); }};
}

ButtonPress leavesFor(QAnyStringView path, QLatin1StringView open) {
    return {path.toString(), [open](BasePanel& view) { closeAndOpen(view, open); }};
}

ButtonPress onlyClicks(QAnyStringView path) {
    return {path.toString(), [](BasePanel&) {}};
}

bool holdsOrTell(bool holds, const QString& complaint) {
    if (!holds) CommonTools::tell(complaint);
    return holds;
}

bool checkPhone(const QString& phone) {
    return holdsOrTell(Tool::CheckPhoneIsAble(phone), u"请输入正确的手机号码"_s);
}

bool checkPassword(const QString& password) {
    return holdsOrTell(followsPasswordRule(password), u"请输入不少于6个字符的密码"_s);
}

bool checkPassword(const QString& password, const QString& confirmation) {
    return checkPassword(password) && holdsOrTell(confirmation == password, u"确认密码与新密码不一致"_s);
}

void FormView::OnShow() { emptyInputs(Root); }

void FormView::leaveFor(QLatin1StringView open) { closeAndOpen(*this, open); }

void FormView::submit(const Button& button, Routine exchange) {
    start(whileShown, restDuring(button, start(whileShown, std::move(exchange))));
}

Answer<bool> FormView::changeAccount(std::shared_ptr<TcpRequest> request, NetProtocols granted,
                                     std::function<void()> store) {
    Answer<bool> isStored;
    start(*this, storeIfGranted(std::move(request), granted, std::move(store), isStored));
    return isStored;
}

CodeFormView::CodeFormView(const Screen& screen, const QString& group)
    : FormView(screen),
      TelephoneInput(this, group + u"/TelephoneInput"_s),
      CodeInput(this, group + u"/CodeInput"_s),
      FindCodeBt(this, group + u"/FindCodeBt"_s) {}

bool CodeFormView::checkCode(const QString& complaint) const {
    return holdsOrTell(m_code.accepts(TelephoneInput.text(), CodeInput.text()), complaint);
}
