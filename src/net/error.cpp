/*
 * Turns numeric codes into messages, with a general text that shows the number where a code has
 * none of its own.
 */
#include "net/error.h"

#include "platform/text.h"

QString Error::GetErrorContent(int code) {
    switch (code) {
        case 10104: return u"当前服务不支持"_s;
        case 10105: return u"没有权限,未通过服务端校验"_s;
        default: return format(u"错误，错误码{0}", code);
    }
}

QString Error::GetTcpErrorCodeString(TCP_CODE_STATE state, quint16 errorCode) {
    static const char* const names[] = {"NOME", "NORMAL", "REPEAT_SEND", "RELOGIN", "QUIT_APP"};
    // Adds the ShowDialog bit, so 21 and 128 + 21 = 149 both find UnknownPhone. Other states give
    // 0, which matches no case.
    switch (state == NORMAL ? ShowDialog | errorCode : 0) {
        case UnknownPhone: return u"手机号码未注册"_s;
        case NoRegistration: return u"服务器未开放注册，请联系管理员"_s;
        case CodeExpired: return u"验证已失效，请重新获取验证码"_s;
        case UnfitPassword: return u"密码须为6至15位字母、数字或符号"_s;
        case PhoneTaken: return u"该手机号码已被其他账号使用"_s;
    }
    return format(u"网络异常{0},{1}", names[state], errorCode);
}
