/*
 * Gives small input screens their shared steps: inputs are emptied at each show, failed checks
 * report their own complaint, and a submitted exchange runs under the child named Saving. The
 * button helpers pair a path with a handler, so a screen's declaration can use them without a view
 * method. The checks return whether they held, so callers can chain them with && and stop at the
 * first complaint.
 */
#include "console/form.h"

#include "core/gametool.h"
#include "core/overlays/dialogs.h"
#include "core/ui/saving.h"
#include "net/passwordrule.h"
#include "patients/usermanager.h"

namespace {

void closeAndOpen(BasePanel& view, QLatin1StringView open) {
    view.Close();
    sendCommand(open);
}

// An input is emptied and not searched further. Any other object passes the call on to its
// children, so nested inputs are reached too.
void emptyInputs(const SceneObject& object) {
    if (auto input = object.as<InputField>()) return input.setText({});
    for (const SceneObject& child : object.children()) emptyInputs(child);
}

}  // namespace

// The handler copies only the string view, so the command's characters must outlive the button, as
// a literal's do.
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

// The rule comes first, so a password that is both too short and wrongly confirmed brings one
// message, not two.
bool checkPassword(const QString& password, const QString& confirmation) {
    return checkPassword(password) && holdsOrTell(confirmation == password, u"确认密码与新密码不一致"_s);
}

void FormView::OnShow() { emptyInputs(Root); }

void FormView::leaveFor(QLatin1StringView open) { closeAndOpen(*this, open); }

void FormView::submit(std::shared_ptr<Run> exchange) {
    start(whileShown, coverWhile(child("Saving"), std::move(exchange)));
}

// The password is empty after a logout. If it got a new value, the link would log the operator in again.
bool FormView::isGranted(const Resp& reply, NetProtocols granted) {
    return reply.is(granted) && !UserManager::Password.isEmpty();
}

CodeFormView::CodeFormView(const Screen& screen, const QString& group)
    : FormView(screen),
      TelephoneInput(this, group + u"/TelephoneInput"_s),
      CodeInput(this, group + u"/CodeInput"_s),
      FindCodeBt(this, group + u"/FindCodeBt"_s) {}

bool CodeFormView::checkCode(const QString& complaint) const {
    return holdsOrTell(m_code.accepts(TelephoneInput.text(), CodeInput.text()), complaint);
}
