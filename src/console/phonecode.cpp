/*
 * Ties a code to the number it was sent to and limits how often one can be requested. ask() starts
 * a countdown of 60 seconds, pass() lowers it frame by frame on the button, and endCountdown()
 * restores the caption that attach() saved, so attach() comes first.
 */
#include "console/phonecode.h"

#include "core/deployment.h"
#include "core/overlays/dialogs.h"
#include "platform/frames.h"

void PhoneCode::attach(const Text& button) {
    m_button = button;
    m_caption = button.text();
}

bool PhoneCode::sendsMessages() { return !Deployment::flag("offline"); }

bool PhoneCode::ask(const QString& phone) {
    if (isCountingDown()) return false;
    // Another number discards the old code; the same number keeps it.
    if (phone != m_phone) sentTo(phone);
    if (!sendsMessages()) {
        CommonTools::tell(u"单机模式不发送短信，请输入本门诊设置的验证码。"_s);
        return true;
    }
    mFindCodeCd = 60;
    Frames::instance().add({this, &PhoneCode::pass});
    // Shows 60 at once, without waiting for a frame.
    pass(0);
    return true;
}

void PhoneCode::sentTo(const QString& phone, const QString& code) {
    m_phone = phone;
    m_code = code;
}

void PhoneCode::endCountdown() {
    mFindCodeCd = 0;
    Frames::instance().remove({this, &PhoneCode::pass});
    m_button.as<Button>().setDimmed(false);
    m_button.setText(m_caption);
}

bool PhoneCode::accepts(const QString& phone, const QString& typed) const {
    // Only the number and the six characters are tested here; the server judges the code itself.
    if (m_judge == Server) return phone == m_phone && typed.size() == length;
    return isKnownFor(phone) && typed == m_code;
}

void PhoneCode::forget() {
    m_code.clear();
    endCountdown();
}

void PhoneCode::pass(double seconds) {
    mFindCodeCd -= seconds;
    if (mFindCodeCd <= 0) return endCountdown();
    m_button.as<Button>().setDimmed(true);
    m_button.setText(format(u"重新发送({0})", static_cast<int>(mFindCodeCd)));
}
