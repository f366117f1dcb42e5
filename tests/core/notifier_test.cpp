/*
 * Sends one event through a Notifier and reads from a string which handlers ran and in which
 * order. Every Listener method appends its mark to a string shared with the fixture; dispatched()
 * clears it, sends the event and returns what has gathered. The tests cover the match of payload
 * and parameter, changes made while a dispatch runs, and destroyed listeners.
 */
#include "core/notifier.h"

#include <gtest/gtest.h>

namespace {

constexpr QLatin1StringView event{"EVENT"};

struct Listener : Owner {
    explicit Listener(Notifier& bus, std::string& calls) : bus(bus), calls(calls) {}
    void a(const EventArguments&) { calls += 'a'; }
    void b(const EventArguments&) { calls += 'b'; }
    void once(const EventArguments& arguments) {
        calls += '1';
        arguments.Remove({this, &Listener::once});
        bus.Regist(event, {this, &Listener::b});
    }
    void again(const EventArguments& arguments) {
        calls += '(';
        // Must come off before the nested dispatch, or this handler would call itself without end.
        arguments.Remove({this, &Listener::again});
        bus.DispatchCmd(event);
        calls += ')';
    }
    void number(const EventArguments& arguments) {
        if (auto value = arguments.param.as<IntValue>()) calls += std::to_string(*value);
    }
    void plain() { calls += '-'; }
    void id(quint32 value) { calls += std::to_string(value); }
    void text(const std::string& value) { calls += value; }
    Notifier& bus;
    std::string& calls;
};

struct Bus : testing::Test {
    std::string dispatched(const Payload& param = {}) {
        calls.clear();
        bus.DispatchCmd(event, param);
        return calls;
    }
    Notifier bus;
    std::string calls;
    Listener listener{bus, calls};
};

// A handler whose parameter doesn't fit the payload is skipped: UIntValue{7} reaches id, which
// takes a quint32, but IntValue{7} doesn't. plain takes nothing and runs for every payload.
TEST_F(Bus, HandsAMethodWhatItTakesOrPassesItBy) {
    bus.Regist(event, {&listener, &Listener::id});
    bus.Regist(event, {&listener, &Listener::text});
    bus.Regist(event, {&listener, &Listener::plain});
    EXPECT_EQ(dispatched(), "-");
    EXPECT_EQ(dispatched(UIntValue{7}), "-7");
    EXPECT_EQ(dispatched(IntValue{7}), "-");
    EXPECT_EQ(dispatched(std::string("x")), "-x");
    EXPECT_EQ(dispatched(std::make_shared<std::string>("y")), "-y");
    bus.Remove(event, {&listener, &Listener::text});
    EXPECT_EQ(dispatched(std::string("x")), "-");
}

TEST_F(Bus, CallsTheNewestFirstAndEachOnce) {
    EXPECT_EQ(dispatched(), "");
    bus.Regist(event, {&listener, &Listener::a});
    bus.Regist(event, {&listener, &Listener::b});
    // Registering a again moves it to the front and adds no second call: the result is "ab", not
    // "aba".
    bus.Regist(event, {&listener, &Listener::a});
    EXPECT_EQ(dispatched(), "ab");
    bus.Remove(event, {&listener, &Listener::a});
    EXPECT_EQ(dispatched(), "b");
    bus.RemoveAll(event);
    EXPECT_EQ(dispatched(), "");
}

TEST_F(Bus, ChangesDuringADispatchComeAfterIt) {
    bus.Regist(event, {&listener, &Listener::a});
    bus.Regist(event, {&listener, &Listener::once});
    EXPECT_EQ(dispatched(), "1a");
    EXPECT_EQ(dispatched(), "ba");
}

// The inner dispatch gives 1a and takes once off, yet the outer one still calls it, hence the
// second 1a. By then b has been registered twice, but the next dispatch calls it a single time.
TEST_F(Bus, ADispatchWithinADispatchLeavesTheOuterOneItsHandlers) {
    bus.Regist(event, {&listener, &Listener::a});
    bus.Regist(event, {&listener, &Listener::once});
    bus.Regist(event, {&listener, &Listener::again});
    EXPECT_EQ(dispatched(), "(1a)1a");
    EXPECT_EQ(dispatched(), "ba");
}

TEST_F(Bus, ForgetsObjectsThatAreGone) {
    // The next listener stands at the same address.
    std::optional<Listener> passing(std::in_place, bus, calls);
    bus.Regist(event, {&*passing, &Listener::a});
    EXPECT_EQ(dispatched(), "a");
    // Destroys the first listener and builds another in the same storage, so a registration left
    // over from the old one would match by address.
    passing.emplace(bus, calls);
    bus.Regist(event, {&*passing, &Listener::a});
    EXPECT_EQ(dispatched(), "a");
    EXPECT_EQ(dispatched(), "a");
}

TEST_F(Bus, PayloadsKeepTheirType) {
    bus.Regist(event, {&listener, &Listener::number});
    EXPECT_EQ(dispatched(42), "");
    bus.DispatchCmdInt(event, -3);
    EXPECT_EQ(calls, "-3");

    QString text;
    const QString constant;
    EXPECT_EQ(Payload(text).as<QString>(), &text);
    EXPECT_EQ(Payload(&text).as<const QString>(), &text);
    // A const object can't be had back as a mutable one.
    EXPECT_EQ(Payload(constant).as<QString>(), nullptr);
    EXPECT_EQ(Payload(constant).as<const QString>(), &constant);
    EXPECT_EQ(Payload(nullptr).as<QString>(), nullptr);
    // Equality has a tolerance: a difference of 0.000008 passes, one of 0.00002 doesn't.
    EXPECT_TRUE(FloatValue{1.000001f} == FloatValue{1.000009f});
    EXPECT_FALSE(FloatValue{1.0f} == FloatValue{1.00002f});
}

}  // namespace
