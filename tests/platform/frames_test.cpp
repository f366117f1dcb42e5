#include "platform/frames.h"

#include <gtest/gtest.h>

#include <QElapsedTimer>
#include <QThread>

#include "support/support.h"

namespace {

TEST(Frames, ComeNoFasterThanAsked) {
    QElapsedTimer clock;
    clock.start();
    Frames::instance().run(60);
    ASSERT_TRUE(pumpUntil([] { return Frames::instance().number() >= 13; }));
    EXPECT_GE(clock.elapsed(), 12 * 1000 / 60);
}

TEST(Frames, CountASleepAsASecond) {
    auto& frames = Frames::instance();
    frames.run(60);
    ASSERT_TRUE(pumpUntil([&] { return frames.number() >= 2; }));
    const double before = frames.time();
    const quint64 number = frames.number();
    QThread::msleep(1500);
    ASSERT_TRUE(pumpUntil([&] { return frames.number() > number; }));
    EXPECT_LT(frames.time() - before, 1.3);
}

}  // namespace
