#include "platform/frames.h"

#include <gtest/gtest.h>

#include <QElapsedTimer>

#include "support/support.h"

namespace {

TEST(Frames, ComeNoFasterThanAsked) {
    QElapsedTimer clock;
    clock.start();
    Frames::instance().run(60);
    ASSERT_TRUE(pumpUntil([] { return Frames::instance().number() >= 13; }));
    EXPECT_GE(clock.elapsed(), 12 * 1000 / 60);
}

}  // namespace
