#pragma once

#include "console/phonecode.h"
#include "core/ui/panel.h"
#include "net/ask.h"
#include "net/link/clientserverproxy.h"

// The small screens of the console: a few inputs, a few buttons, and at most one request to the server.

// Buttons of a declaration that need no method of a view.
ButtonPress sends(QAnyStringView path, QLatin1StringView command);
ButtonPress leavesFor(QAnyStringView path, QLatin1StringView open);  // closes its own screen first
ButtonPress onlyClicks(QAnyStringView path);

// Each of these tells the operator what is wrong.
bool holdsOrTell(bool holds, const QString& complaint);
bool checkPhone(const QString& phone);
bool checkPassword(const QString& password);
bool checkPassword(const QString& password, const QString& confirmation);

// The operator's last change of this kind that isn't answered yet. The screens for his settings start from
// it; another operator's change doesn't count.
template <class Change>
std::shared_ptr<const Change> ownChange() {
    return newestChange<Change>([](const Change& sent) { return sent.OperatorId == TcpUserRequest::UserId; });
}

class FormView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override;  // empties all inputs

protected:
    void leaveFor(QLatin1StringView open);

    void submit(std::shared_ptr<Run> exchange);  // the form takes no input meanwhile

    // Has the server accepted this change of the operator's account, and is he still logged in? Start the
    // exchange with *this, not with whileShown: then the change is stored also when the screen has been left.
    static bool isGranted(const Resp& reply, NetProtocols granted);
};

// A form in which a code confirms a phone number. The code and its countdown stay when the screen is left.
class CodeFormView : public FormView {
public:
    CodeFormView(const Screen& screen, const QString& group);

    void Init() override { m_code.attach(FindCodeBt); }

protected:
    // For the typed number. Gives the operator whose number it is, 0 for nobody; nothing when no code came.
    template <class Request, class Model>
    Task<std::optional<quint32>> askForCode() {
        QString phone = TelephoneInput.text();
        if (!m_code.ask(phone)) co_return std::nullopt;
        // Without a link the request is lost, not sent later, and the operator may press again at once.
        if (!ClientServerProxy::Current().isConnect()) m_code.endCountdown();
        Resp reply = co_await ask(NewRequest<Request>(phone));
        auto* sent = reply.as<Model>();
        if (!sent) {
            m_code.endCountdown();  // the operator may correct the number at once
            co_return std::nullopt;
        }
        m_code.sentTo(phone, sent->code);
        co_return sent->userid;
    }
    bool checkCode(const QString& complaint = u"请输正确的验证码"_s) const;

    PhoneCode m_code{PhoneCode::Tablet};
    Child<InputField> TelephoneInput;
    Child<InputField> CodeInput;

private:
    Child<Text> FindCodeBt;
};
