/*
 * Runs a function with its argument in the background and checks by thread ids that it ran on
 * another thread than the test's.
 */
#include "platform/worker.h"

#include <thread>

#include "support/support.h"

TEST(Worker, WorksElsewhereAndAnswersHere) {
    auto answer = inBackground([](int n) { return std::pair(n + 1, std::this_thread::get_id()); }, 4);
    auto [number, thread] = await(answer);
    EXPECT_EQ(number, 5);
    EXPECT_NE(thread, std::this_thread::get_id());
}
