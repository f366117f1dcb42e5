/*
 * Runs the message pump frame by frame against devices that speak different protocol versions. The
 * test object is the device server itself: frames for a device end up in sent as hex, while
 * receive() and acknowledge() put messages into the receive queue, which a later tick() works off.
 * Handled state reports land in states and may trigger more through onReport. The tests pin down
 * the order of frames, the acknowledgements, the repeats of an order, and what becomes of orders
 * when a device goes away and returns.
 */
#include "core/deviceserver.h"
#include "net/link.h"

using testing::ElementsAre;

namespace {

constexpr int cmd_state = 15006, cmd_long = 15007, cmd_order = 25006;
// receive() writes just the base model, so a message under cmd_long lacks the bytes of more and
// can't be read.
RECORD(Model_long, BluetoothIModelCmd, (Int32, more));
RECORD(REQ_order, BluetoothRequest, (Int16, State));
const MessageType types[] = {
    {cmd_state, MessageKind::Reply, "RESP_state", &BluetoothIModelCmd::staticType},
    {cmd_long, MessageKind::Reply, "RESP_long", &Model_long::staticType},
    {cmd_order, MessageKind::Request, "REQ_order", &REQ_order::staticType},
};

struct Pump : LinkTest, DeviceServer {
    Pump() {
        addMessageTypes(types);
        DeviceServer::current = this;
        InnerNetBridge::Instance().Regist(cmd_state, {this, &Pump::onState});
    }
    bool isConnected(const QString&) const override { return isThere; }
    void SendPrivateMessage(const QString& mac, const QByteArray& frame) override {
        // Without the first four bytes and the last two, the hex begins with the protocol number:
        // 25006 shows as 61ae.
        sent += mac + u' ' + QString::fromLatin1(frame.sliced(4).chopped(2).toHex());
    }
    void onState(const Resp& message) {
        states += message.Index;
        onReport();
    }

    static void receive(int protocol, const char* mac, quint16 version, quint16 index) {
        BluetoothIModelCmd model;
        model.Mac = QString::fromLatin1(mac);
        SocketHelper::Instance().AddToReceiveQueue(writeDeviceMessage(protocol, version, index, model) +
                                                   "\r\n");
    }
    static void acknowledge(const char* mac, quint16 index) {
        Model_cmd_resp_bt_sure model;
        model.Mac = QString::fromLatin1(mac);
        model.respIndex = index;
        SocketHelper::Instance().AddToReceiveQueue(writeDeviceMessage(cmd_resp_bt_sure, 3, 0, model));
    }
    static quint16 order(const char* mac) {
        auto request = NewDeviceRequest<REQ_order>(QString::fromLatin1(mac), 2);
        request->Send();
        return request->Index;
    }

    QStringList sent;
    QList<int> states;
    std::function<void()> onReport = [] {};
    bool isThere = true;
};

TEST_F(Pump, OneRequestLeavesAFrame) {
    for (int i = 0; i < 3; ++i) SendRequest<REQ_cmd_peopleinfo_req>(i);
    for (int i = 0; i < 3; ++i) {
        takeLog();
        tick();
        QStringList log = takeLog().filter(u"cmd req:10121"_s);
        // Three requests wait, but a tick lets one out, in the order of sending.
        ASSERT_EQ(log.size(), 1);
        EXPECT_TRUE(log.first().contains(format(u"\"peopleid\":{0}", i)));
    }
}

TEST_F(Pump, ABurstOfDevicesIsHandledWithinTheFrame) {
    for (quint16 i = 1; i <= 20; ++i) receive(cmd_state, "A", 3, i);
    SocketHelper::Instance().AddToReceiveQueue(writeReply(cmd_peopledel_suc, 0, 0));
    SocketHelper::Instance().AddToReceiveQueue(writeReply(cmd_peopledel_suc, 0, 0));
    receive(cmd_state, "A", 3, 21);
    int frames = 0;  // one on an idle machine
    for (; states.size() < 20 && frames < 20; ++frames) tick();
    // At one message a frame the twenty reports would take twenty frames, so staying below shows
    // that several are handled in one.
    EXPECT_LT(frames, 20);
    // Report 21 stands behind two server replies and has to wait for a later frame.
    EXPECT_EQ(states.last(), 20);
    tick(3);
    EXPECT_EQ(states.last(), 21);
    ASSERT_EQ(sent.size(), 21);
    EXPECT_TRUE(sent.last().endsWith(u"0015"_s));
}

TEST_F(Pump, EachDeviceIsWrittenInItsOwnVersion) {
    receive(cmd_state, "A", 1, 0);
    receive(cmd_state, "B", 2, 7);
    receive(cmd_state, "C", 3, 8);
    tick(3);
    EXPECT_THAT(states, ElementsAre(0, 7, 8));
    // Only C asks for acknowledgements. The mac is a text with its length, its bytes and a 0.
    ASSERT_EQ(sent.size(), 1);
    EXPECT_TRUE(sent.takeFirst().endsWith(u"0000000243000008"_s));

    for (const char* mac : {"A", "B", "C", "unknown"}) order(mac);
    tick(4);
    EXPECT_EQ(sent[0],
              u"A 61ae00000009"
              "00000002410000"
              "02"_s);
    // Versions 2 and 3 take two bytes more than version 1, which are four hex digits. The unknown
    // device below is written like version 1.
    EXPECT_EQ(sent[1].size(), sent[0].size() + 4);
    EXPECT_EQ(sent[2].size(), sent[1].size());
    EXPECT_EQ(sent[3],
              u"unknown 61ae00000009"
              "00000008756e6b6e6f776e00"
              "0002"_s);
    sent.clear();
    tick(1, 3.1);
    tick();
    // Once three seconds have passed, C is written again, while A and B owe no acknowledgement.
    EXPECT_EQ(sent.filter(u"C "_s).size(), 1);
    EXPECT_EQ(sent.filter(u"A "_s).size() + sent.filter(u"B "_s).size(), 0);
}

TEST_F(Pump, ADeviceMessageIsSentUntilItIsAcknowledged) {
    receive(cmd_state, "A", 3, 1);
    tick();
    sent.clear();
    quint16 first = order("A"), second = order("A");
    NewDeviceRequest<REQ_cmd_req_bt_sure>(u"A"_s, 5)->Send();
    tick(2, 0.1);
    EXPECT_EQ(sent.size(), 3);
    acknowledge("A", first);
    // 4711 belongs to neither order and must not silence the second.
    acknowledge("A", 4711);
    tick(2, 1.4);
    EXPECT_EQ(sent.size(), 3);
    // Three seconds have passed without a repeat. These 0.4 more carry the second order beyond its
    // wait, while the acknowledged first stays quiet.
    tick(2, 0.2);
    ASSERT_EQ(sent.size(), 4);
    EXPECT_EQ(sent[3], sent[1]);
    tick(3, 3.1);
    EXPECT_GT(sent.size(), 4);
    tick();
    acknowledge("A", second);
    tick(2);
    sent.clear();
    // Ten long waits stay silent, so the REQ_cmd_req_bt_sure from above isn't repeated either,
    // though nothing acknowledged it.
    tick(10, 3.1);
    EXPECT_TRUE(sent.isEmpty());
}

TEST_F(Pump, WhatCantBeReadIsAcknowledgedAllTheSame) {
    for (int protocol : {cmd_long, 15999}) {
        sent.clear();
        receive(protocol, "A", 2, 8);
        receive(protocol, "A", 3, 9);
        tick(3);
        // Version 2 gets no acknowledgement, version 3 gets one with its index 9. The log tells of
        // the two unreadable messages once.
        ASSERT_EQ(sent.size(), 1);
        EXPECT_TRUE(sent.first().startsWith(u"A 61a4"_s) && sent.first().endsWith(u"0009"_s));
        EXPECT_EQ(takeLog().filter(format(u"[Error]Message {0} of A can't be read", protocol)).size(), 1);
    }
}

TEST_F(Pump, ADeviceThatReturnsIsWrittenInItsNewVersion) {
    receive(cmd_state, "A", 3, 1);
    order("A");
    tick(2);
    sent.clear();
    SocketHelper::Instance().OnDeviceHello(u"A"_s);
    EXPECT_EQ(NetConfig::versionOf(u"A"_s), 0);
    tick(3, 3.1);
    EXPECT_TRUE(sent.isEmpty());  // what it owes an acknowledgement for waits
    receive(cmd_state, "A", 1, 0);
    // Version 1 knows no acknowledgement, so the waiting order goes out once, in the short form,
    // and isn't repeated in these 18 seconds.
    tick(6, 3.1);
    EXPECT_THAT(sent, ElementsAre(u"A 61ae000000090000000241000002"_s));
}

TEST_F(Pump, WhatADeviceHasMissedComesBeforeAnythingNew) {
    receive(cmd_state, "A", 3, 1);
    tick();
    sent.clear();
    for (int i = 0; i < 2; ++i) {
        order("A");
        tick(1, 1);
    }
    const QStringList missed = sent;
    tick(3, 0.8);  // the first goes again, and stands behind the second
    sent.clear();
    SocketHelper::Instance().OnDeviceHello(u"A"_s);
    receive(cmd_state, "A", 3, 1);
    tick(3);
    // What counts is the order of the first sending, though the repeat had moved the first behind
    // the second.
    EXPECT_EQ(sent.filter(u"A 61ae"_s), missed);
}

// The patient has gone on to his other eye meanwhile.
TEST_F(Pump, ADeviceThatWasAwayHearsNoAnswerToWhatItShowedBefore) {
    receive(cmd_state, "A", 3, 1);
    tick();
    auto answer = NewDeviceRequest<REQ_order>(u"A"_s, 2);
    answer->isForNow = true;
    answer->Send();
    order("A");
    tick(2);
    const QString other = sent.last();
    SocketHelper::Instance().OnDeviceHello(u"A"_s);
    sent.clear();
    receive(cmd_state, "A", 3, 2);
    tick(3, 3.1);
    // The plain order may be repeated meanwhile, hence Each rather than an exact list. The answer
    // marked isForNow must be gone.
    EXPECT_THAT(sent.filter(u"A 61ae"_s),
                testing::AllOf(testing::Not(testing::IsEmpty()), testing::Each(other)));
}

TEST_F(Pump, ADeviceIsOutOfEarshotUntilItAcknowledgesAnAnswerOrSpeaks) {
    receive(cmd_state, "A", 3, 1);
    tick();
    auto isOutOfEarshot = [] { return netLink.isOutOfEarshot(u"A"_s); };
    for (bool speaks : {false, true}) {
        order("A");  // isn't about the picture
        tick(12, 0.1);
        auto answer = NewDeviceRequest<REQ_order>(u"A"_s, 2);
        answer->isForNow = true;
        answer->Send();
        // After 2 seconds without an acknowledgement the answer doesn't count as missed yet, after
        // 8 it does. The limit lies in between.
        tick(20, 0.1);
        EXPECT_FALSE(isOutOfEarshot());
        tick(60, 0.1);  // it is repeated meanwhile
        EXPECT_TRUE(isOutOfEarshot());
        EXPECT_FALSE(netLink.isOutOfEarshot(u"B"_s));
        if (speaks)
            receive(cmd_state, "A", 3, 2);
        else
            acknowledge("A", answer->Index);
        tick();
        EXPECT_FALSE(isOutOfEarshot());
    }
}

TEST_F(Pump, WhatADevicesReturnBringsAboutGoesBehindWhatItHasMissed) {
    receive(cmd_state, "A", 3, 1);
    tick();
    order("A");
    tick();
    const QString missed = sent.last();
    SocketHelper::Instance().OnDeviceHello(u"A"_s);
    sent.clear();
    // The new order arises while the report that ends the absence is being handled, so it could
    // get ahead of the missed one.
    onReport = [] { order("A"); };
    receive(cmd_state, "A", 3, 2);
    tick(3);
    const QStringList orders = sent.filter(u"A 61ae"_s);
    ASSERT_EQ(orders.size(), 2);
    EXPECT_EQ(orders.first(), missed);
}

TEST_F(Pump, ALongBodyIsLoggedShortened) {
    receive(cmd_state, QByteArray(500'000, 'A'), 1, 0);
    tick();
    EXPECT_LT(takeLog().join(u' ').size(), 20'000);
}

// The absences last 28 seconds, after which the order still goes on, and 34, after which it has
// been dropped. An order given during an absence waits as well, here for 10 seconds.
TEST_F(Pump, ADeviceThatHasGoneIsWaitedForHalfAMinute) {
    receive(cmd_state, "A", 3, 1);
    tick();
    order("A");
    tick(600, 0.1);
    isThere = false;
    tick(280, 0.1);
    sent.clear();
    isThere = true;
    tick(100, 0.1);
    EXPECT_FALSE(sent.isEmpty());
    isThere = false;
    tick(340, 0.1);
    sent.clear();
    isThere = true;
    tick(100, 0.1);
    EXPECT_TRUE(sent.isEmpty());

    isThere = false;
    order("A");  // while it is away
    tick(100, 0.1);
    sent.clear();
    isThere = true;
    tick(40, 0.1);
    EXPECT_FALSE(sent.isEmpty());
}

}  // namespace
