#pragma once

#include "platform/widgets.h"

// A code that is sent to a phone: the button that asks for it once a minute, and the test of what is typed.
class PhoneCode : public Owner {
public:
    static constexpr int length = 6;

    // Who judges what is typed: the server, when the code travels with the next request, or the tablet, when
    // the server has told it the code.
    enum Judge { Server, Tablet };
    explicit PhoneCode(Judge judge) : m_judge(judge) {}

    static bool sendsMessages();  // else the code is in the clinic's settings

    void attach(const Text& button);  // once, in a view's Init

    // False: too early. Otherwise the caller sends the request, and a countdown begins. Where no messages are
    // sent, there is no countdown, and the operator is told which code counts.
    bool ask(const QString& phone);
    void sentTo(const QString& phone, const QString& code = {});
    bool isCountingDown() const { return mFindCodeCd > 0; }
    void endCountdown();

    // May the step go on? A code is good for the number that it went to, and for no other.
    bool accepts(const QString& phone, const QString& typed) const;
    bool isKnownFor(const QString& phone) const { return phone == m_phone && !m_code.isEmpty(); }
    void forget();  // the code has served, and another may be asked for at once

private:
    void pass(double seconds);

    const Judge m_judge;
    Text m_button;
    QString m_caption;       // of the button at rest
    double mFindCodeCd = 0;  // seconds until the next request
    QString m_phone;
    QString m_code;
};
