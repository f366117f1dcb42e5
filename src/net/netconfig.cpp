#include "net/netconfig.h"

#include <utility>

#include "core/logger.h"

quint16 NetConfig::GetAutoIncrementTCPIndex() {
    ++TCPIndex;
    Logger::Log(format(u"GetAutoIncrementTCPIndex TCPIndex:{0}", TCPIndex));
    return TCPIndex;
}

void NetConfig::SetTCPIndex(quint16 index) {
    quint16 old = std::exchange(TCPIndex, index);
    Logger::Log(format(u"SetTCPIndex new index:{0},old index:{1}", index, old));
}

void NetConfig::numberBehind(quint16 index) {
    if (static_cast<qint16>(index - TCPIndex) > 0) SetTCPIndex(index);
}

void NetConfig::SetHadBackTCPIndex(quint16 index) {
    quint16 old = std::exchange(HadBackTCPIndex, index);
    Logger::Log(format(u"SetHadBackTCPIndex new index:{0},old index:{1}", index, old));
}
