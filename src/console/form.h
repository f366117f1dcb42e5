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

// The operator's last change of this kind that isn't answered yet: his own settings start from it, and from
// nobody else's.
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

    // The reply to a change of the operator's account. An exchange that belongs to the view, and not to what
    // is shown, also stores it when the screen has been left.
    static bool isGranted(const Resp& reply, NetProtocols granted);
};

// One that has a phone number confirmed by a code. The code and its countdown outlast a visit.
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
        if (!ClientServerProxy::Current().isConnect()) m_code.endCountdown();  // nor does it go out later
        Resp reply = co_await ask(NewRequest<Request>(phone));
        auto* sent = reply.as<Model>();
        if (!sent) {
            m_code.endCountdown();  // he may correct the number at once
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
