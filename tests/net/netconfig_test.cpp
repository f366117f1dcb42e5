/*
 * Checks that the TCP index kept on disk stays ahead of the ones handed out, so that a run
 * resuming from the file after a kill doesn't repeat a recent number.
 */
#include "net/netconfig.h"

#include <QJsonDocument>
#include <QJsonObject>

#include "platform/folders.h"
#include "platform/text.h"
#include "support/support.h"

namespace {

// The number at which the next run would begin.
quint16 stored() {
    QByteArray file = contentOf(Folders::persistent() + u"/preferences.json"_s);
    return QJsonDocument::fromJson(file)[u"TCP_INDEX_AHEAD"].toInt();
}

TEST(NetConfig, AKillAtAnyMomentLeavesTheNumberingAhead) {
    QSet<quint16> beginnings;
    for (int tablets = 0; tablets < 5; ++tablets) {
        NetConfig::continueNumbering();  // nothing is stored before an index is given
        beginnings += NetConfig::TCPIndex;
    }
    EXPECT_GT(beginnings.size(), 1);

    for (int i = 0; i < 1500; ++i) {
        if (i % 300 == 299) NetConfig::numberBehind(NetConfig::TCPIndex + 20'000);
        quint16 index = NetConfig::GetAutoIncrementTCPIndex();
        // The cast keeps the distance in 16 bits, across the wrap too: 10 stored and 65530 given
        // make 16. A stored number behind the index would make a huge one.
        ASSERT_LE(static_cast<quint16>(stored() - index), 256) << i;
    }
    NetConfig::TCPIndex = 0;
    NetConfig::continueNumbering();
    EXPECT_EQ(NetConfig::TCPIndex, stored());
}

}  // namespace
