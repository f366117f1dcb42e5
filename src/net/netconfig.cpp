/*
 * Hands out the message indexes and stores a number ahead of them, so that a run that ends without
 * notice can't lead the next one to reuse an index.
 */
#include "net/netconfig.h"

#include <QRandomGenerator>
#include <optional>
#include <utility>

#include "core/logger.h"
#include "platform/preferences.h"

static const QString aheadKey = u"TCP_INDEX_AHEAD"_s;
static std::optional<quint16> ahead;  // the stored index, after which the next run begins

static void stayAheadOf(quint16 index) {
    constexpr quint16 lead = 256;
    // With 1000 stored, indexes 744 to 1000 write nothing; 1001 gives the distance 65535 and
    // stores 1257. The cast keeps this right when the numbers go round.
    if (!ahead || static_cast<quint16>(*ahead - index) <= lead) return;
    ahead = index + lead;
    Preferences::set(aheadKey, *ahead);
    Preferences::save();
}

void NetConfig::continueNumbering() {
    // Without a stored number the start is random. Until this has run, stayAheadOf stores nothing.
    ahead = Preferences::integer(aheadKey, QRandomGenerator::global()->bounded(0x10000));
    SetTCPIndex(*ahead);
}

quint16 NetConfig::GetAutoIncrementTCPIndex() {
    stayAheadOf(++TCPIndex);
    Logger::Log(format(u"GetAutoIncrementTCPIndex TCPIndex:{0}", TCPIndex));
    return TCPIndex;
}

void NetConfig::SetTCPIndex(quint16 index) {
    quint16 old = std::exchange(TCPIndex, index);
    stayAheadOf(index);
    Logger::Log(format(u"SetTCPIndex new index:{0},old index:{1}", index, old));
}

void NetConfig::numberBehind(quint16 index) {
    // At 65530 an incoming 5 counts as newer, since the difference is -11 as a qint16.
    if (isOlder(TCPIndex, index)) SetTCPIndex(index);
}

void NetConfig::SetHadBackTCPIndex(quint16 index) {
    int old = std::exchange(HadBackTCPIndex, index);
    Logger::Log(format(u"SetHadBackTCPIndex new index:{0},old index:{1}", index, old));
}
