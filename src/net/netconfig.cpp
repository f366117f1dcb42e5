#include "net/netconfig.h"

#include <utility>

#include "platform/log.h"
#include "platform/text.h"

quint16 NetConfig::GetAutoIncrementTCPIndex() {
    ++TCPIndex;
    writeLog(LogKind::Log, format(u"GetAutoIncrementTCPIndex TCPIndex:{0}", TCPIndex));
    return TCPIndex;
}

void NetConfig::SetTCPIndex(quint16 index) {
    quint16 old = std::exchange(TCPIndex, index);
    writeLog(LogKind::Log, format(u"SetTCPIndex new index:{0},old index:{1}", index, old));
}

void NetConfig::numberBehind(quint16 index) {
    if (static_cast<qint16>(index - TCPIndex) > 0) SetTCPIndex(index);
}

void NetConfig::SetHadBackTCPIndex(quint16 index) {
    quint16 old = std::exchange(HadBackTCPIndex, index);
    writeLog(LogKind::Log, format(u"SetHadBackTCPIndex new index:{0},old index:{1}", index, old));
}
