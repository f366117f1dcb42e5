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
    if (state == NORMAL && errorCode == 21) return u"手机号码未注册"_s;
    return format(u"网络异常{0},{1}", names[state], errorCode);
}
