/*
 * Checks, on a table of lists, which planned number is due once some have been passed.
 */
#include "examrules/progress.h"

#include <gtest/gtest.h>

TEST(Progress, TheNextEntryFollowsTheOnePassedLast) {
    // With "1,1,3" planned and 1 passed, a current 1 leads on to 3, but an empty current leads to
    // the second 1. "0" means that nothing follows.
    const struct {
        const char *planned, *passed, *current, *next;
    } cases[] = {
        {"1,2,3", "", "", "1"},         {"1,2,3", "1", "1", "2"},
        {"1,2,3", "1,2", "", "3"},      {"1,2,3", "1,2,3", "3", "0"},
        {"1,2,3", "1,7", "7", "0"},     {"1,2,3", "1,2,1", "1", "2"},
        {"5,6", "", "0", "5"},          {"1,1,3", "1", "1", "3"},
        {"1,1,3", "1", "", "1"},        {"1,1", "1", "1", "0"},
        {"1,2,1,3", "1,2,1", "1", "2"}, {",1,,10,", "1,", "", "10"},
        {"10,1", "1", "", "0"},         {"", "", "", "0"},
    };
    for (auto [planned, passed, current, next] : cases)
        EXPECT_EQ(FindNextNumber(planned, passed, current).toStdString(), next) << planned << " / " << passed;
}
