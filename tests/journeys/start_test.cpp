#include "journeys/journey.h"

namespace {

TEST(Start, TheApplicationNeedsNoServerToComeUp) {
    Clinic clinic;
    Operator wang(clinic);
    EXPECT_EQ(wang.does(u"wait Canvas\nsay Good morning"_s), QStringList{u"Good morning"_s});
    wang.leaves();
    clinic.stop();
    wang.does(u"wait Canvas\nshot alone.png"_s);
}

}  // namespace
