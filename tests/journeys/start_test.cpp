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

TEST(Start, WithoutAnUpdateServerNothingWarns) {
    Clinic clinic;
    Operator wang(clinic);
    wang.settings.remove(u"Url"_s);
    wang.logsIn();
    // Time for three probes in a row
    wang.does(
        u"wait Canvas/M_CommonPanel\nframes 720\ngone TopCanvas/TipPanel 0\ngone TopCanvas/NetWarnPanel 0"_s);
}

}  // namespace
