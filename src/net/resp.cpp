#include "net/resp.h"

#include "core/logger.h"

int Resp::GetMatchReqProtocol() const {
    if (type->answers == 0) Logger::Log_Red(u"can't get Match Req Protocol"_s);
    return type->answers;
}
