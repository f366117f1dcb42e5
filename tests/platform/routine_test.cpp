/*
 * Drives coroutine routines frame by frame and reads their progress from the letters that they
 * append to a log. A routine runs at once up to its first wait when start() is called, and after
 * that only tick() moves it on. Each test then checks how far it came, or that it ended.
 */
#include "platform/routine.h"

#include <gtest/gtest.h>

#include "platform/frames.h"
#include "support/support.h"

namespace {

struct Worker : Owner {
    Routine steps() {
        log += "a";
        co_await nextFrame();
        log += "b";
        co_await endOfFrame();
        log += "c";
        // One tick() passes both frame waits, so the log goes from "a" to "abc". Two ticks of 0.1
        // then make 0.2, short of 0.3, and the third one lets "d" through.
        co_await seconds(0.3);
        log += "d";
    }
    Routine forEver() {
        for (;;) {
            co_await endOfFrame();
            log += "e";
        }
    }
    Task<int> doubled(Answer<int> answer) {
        int value = co_await answer;
        co_return 2 * value;
    }
    Routine asks(Answer<int> answer) {
        try {
            log += std::to_string(co_await doubled(answer));
        } catch (const std::runtime_error& error) {
            log += error.what();
        }
    }
    Routine stopsItself() {
        co_await nextFrame();
        // Stopping doesn't cut the running step short: "last" is still logged, and the wait after
        // it is where the routine ends.
        run->stop();
        log += "last";
        co_await nextFrame();
        log += "never";
    }
    std::shared_ptr<Run> run;
    std::string log;
};

TEST(Routine, WaitsForFramesTheirEndAndSeconds) {
    Worker worker;
    auto run = start(worker, worker.steps());
    EXPECT_EQ(worker.log, "a");
    tick();
    EXPECT_EQ(worker.log, "abc");
    tick(2, 0.1);
    EXPECT_EQ(worker.log, "abc");
    tick(1, 0.1);
    EXPECT_EQ(worker.log, "abcd");
    EXPECT_FALSE(run->running());
}

TEST(Routine, AWaitForTheEndOfAFrameComesOnceAFrame) {
    Worker worker;
    start(worker, worker.forEver());
    tick(3);
    EXPECT_EQ(worker.log, "eee");
}

TEST(Routine, EndsWithItsOwner) {
    auto worker = std::make_unique<Worker>();
    auto run = start(*worker, worker->forEver());
    worker.reset();
    EXPECT_FALSE(run->running());
    tick();
}

TEST(Routine, StopsFromWithinAtItsNextWait) {
    Worker worker;
    worker.run = start(worker, worker.stopsItself());
    tick(3);
    EXPECT_EQ(worker.log, "last");
}

TEST(Routine, TakesAnswersAndTheirFailures) {
    Worker worker;
    Answer<int> good, bad, late;
    start(worker, worker.asks(good));
    start(worker, worker.asks(bad));
    auto stopped = start(worker, worker.asks(late));
    good.give(21);
    bad.fail(std::make_exception_ptr(std::runtime_error(" failed")));
    stopped->stop();
    // This answer comes after the stop, so the log must hold nothing from it: 2 * 21 and the
    // failure's text are all.
    late.give(1);
    EXPECT_EQ(worker.log, "42 failed");
}

}  // namespace
