/*
 * Checks that format() doesn't look for places in text it has just put in, and leaves places
 * without an argument and lone braces as they stand.
 */
#include "platform/text.h"

#include <gtest/gtest.h>

TEST(Text, FillsNumberedPlacesOnce) {
    EXPECT_EQ(format(u"{1}-{0}-{1}", 1, u"{0}"_s), u"{0}-1-{0}"_s);
    EXPECT_EQ(format(u"{\"a\":{0}} {3} {", true), u"{\"a\":true} {3} {"_s);
    EXPECT_EQ(format(u"{0} {1}", 0.1, -1.0f), u"0.1 -1"_s);
}
