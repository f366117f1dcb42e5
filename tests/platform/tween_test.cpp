/*
 * Runs tweens inside routines and steps time by hand, so that each value can be foretold. Halfway
 * through the 0.5 seconds the point stands in the middle, and an overlong last step must still end
 * exactly on the target.
 */
#include "platform/tween.h"

#include <gmock/gmock.h>

#include <QPointF>

#include "support/support.h"

namespace {

struct Item : Owner {
    Routine move() {
        co_await tween(QPointF(10, 0), QPointF(20, 4), 0.5, [this](QPointF value) { place = value; });
        arrived = true;
    }
    QPointF place;
    bool arrived = false;
};

TEST(Tween, MovesEvenlyAndArrivesJustThere) {
    Item item;
    start(item, item.move());
    tick(1, 0.25);
    EXPECT_EQ(item.place, QPointF(15, 2));
    EXPECT_FALSE(item.arrived);
    // 0.25 + 0.3 is 0.55, past the end at 0.5; the value must not overshoot.
    tick(1, 0.3);
    EXPECT_EQ(item.place, QPointF(20, 4));
    EXPECT_TRUE(item.arrived);
}

TEST(Tween, StopsWithoutArriving) {
    Item item;
    auto run = start(item, item.move());
    tick(1, 0.25);
    run->stop();
    tick(1, 1);
    EXPECT_EQ(item.place, QPointF(15, 2));
    EXPECT_FALSE(item.arrived);
}

TEST(Tween, GoesThereAndBackWithoutEnd) {
    Owner owner;
    std::vector<double> values;
    start(owner, pingPong(0.0, 1.0, 0.5, [&](double value) { values.push_back(value); }));
    tick(6, 0.25);
    // Each way takes two steps of 0.25, so 0.5 and 1 lead up and 0.5 and 0 lead back.
    EXPECT_THAT(values, testing::ElementsAre(0.5, 1, 0.5, 0, 0.5, 1));
}

}  // namespace
