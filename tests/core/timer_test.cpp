/*
 * Drives an XTimerFloat by hand and checks when and in which order its update handlers and
 * timeouts run. The handlers and callbacks of Clockwork add letters to calls, and ticks adds a dot
 * after each tick. An expected text such as "egg.gg." thus shows what ran in which tick.
 */
#include "core/timer.h"

#include <gtest/gtest.h>

#include "platform/text.h"
#include "support/support.h"

namespace {

struct Clockwork : Owner {
    XTimerFloat timer;
    std::string calls;

    XTimerFloat::Callback note(char name) {
        return [this, name](TimeoutInfo*) { calls += name; };
    }
    // The value behind the comma is returned: false keeps a handler in the timer, true ends it.
    bool goesOn(float) { return calls += 'g', false; }
    bool ends(float) { return calls += 'e', true; }
    bool adds(float) {
        timer.SetTimeout(note('t'), 0.1f);
        timer.AddUpdateHandler({this, &Clockwork::goesOn});
        return true;
    }
    std::string ticks(int count, float seconds) {
        calls.clear();
        while (count--) timer.Tick(seconds), calls += '.';
        return calls;
    }
};

TEST(XTimerFloat, CallsHandlersNewestFirstUntilTheyEnd) {
    Clockwork c;
    c.timer.AddUpdateHandler({&c, &Clockwork::goesOn});
    c.timer.AddUpdateHandler({&c, &Clockwork::goesOn});
    c.timer.AddUpdateHandler({&c, &Clockwork::ends});
    EXPECT_EQ(c.ticks(2, 0.1f), "egg.gg.");
    // goesOn was added twice, and one removal takes away only one of them.
    c.timer.RemoveUpdateHandler({&c, &Clockwork::goesOn});
    EXPECT_EQ(c.ticks(1, 0.1f), "g.");
}

TEST(XTimerFloat, TakesUpChangesMadeDuringATick) {
    Clockwork c;
    c.timer.AddUpdateHandler({&c, &Clockwork::adds});
    EXPECT_EQ(c.ticks(2, 0.1f), "t.g.");  // the timeout counts at once, the handler from the next tick on
}

TEST(XTimerFloat, FiresTimeoutsWhenTheirTimeHasPassed) {
    Clockwork c;
    // So short a delay calls back at once and leaves nothing to cancel, hence the null.
    EXPECT_EQ(c.timer.SetTimeout(c.note('0'), 0.01f), nullptr);
    EXPECT_EQ(c.calls, "0");
    c.timer.SetTimeout(c.note('a'), 0.5f);
    c.timer.SetTimeout(c.note('b'), 0.5f);
    c.timer.InvokeRepeating(c.note('r'), 0.25f, 3);
    c.timer.InvokeRepeating(c.note('s'), 0.75f, -1);
    // At 0.5 r, b and a are due and run newest first; at 0.75 s precedes the third and last r.
    EXPECT_EQ(c.ticks(5, 0.25f), "r.rba.sr...");
    c.timer.TimeScale = 2;
    c.timer.SetTimeout(c.note('f'), 0.5f);
    // At double speed a tick of 0.25 counts as 0.5. The scaled time ends at 2.25 without another
    // s, so -1 has let it fire just once.
    EXPECT_EQ(c.ticks(2, 0.25f), "f..");
}

TEST(XTimerFloat, NeverFiresWhatWasCancelled) {
    Clockwork c;
    auto early = c.timer.SetTimeout(c.note('x'), 0.5f);
    c.timer.DelTimeout(early);
    c.timer.DelTimeout(nullptr);
    c.timer.InvokeRepeating(
        [&](TimeoutInfo* info) {
            c.calls += 'o';
            info->Cancel();
        },
        0.5f, 3);
    auto victim = c.timer.SetTimeout(c.note('x'), 0.5f);
    // Being newer, this runs before victim in the same tick and must still stop it.
    c.timer.SetTimeout([&](TimeoutInfo*) { c.timer.DelTimeout(victim); }, 0.5f);
    EXPECT_EQ(c.ticks(4, 0.5f), "o....");
}

TEST(XTimerFloat, WhatFailsStopsNothingElse) {
    struct Parts : Owner {
        int updates = 0;
        // Never true here, so the handler stays and counts each tick.
        bool count(float) { return ++updates == 0; }
        bool fail(float) { throw std::runtime_error("bad handler"); }
    } parts;
    Clockwork c;
    c.timer.AddUpdateHandler({&parts, &Parts::count});
    // Added last and so called first: count must run although this has thrown. The two timeouts
    // below stand in the same order.
    c.timer.AddUpdateHandler({&parts, &Parts::fail});
    c.timer.SetTimeout(c.note('o'), 0.5f);
    c.timer.SetTimeout([](TimeoutInfo*) { throw std::runtime_error("bad timeout"); }, 0.5f);
    EXPECT_EQ(c.ticks(2, 0.5f), "o..");
    EXPECT_EQ(parts.updates, 2);
    EXPECT_EQ(takeLog().filter(u"bad timeout"_s).size(), 1);
}

}  // namespace
