/*
 * Checks that a MAC becomes one plain file name: the 10 characters of the second one, slashes,
 * dots, line break and é included, give ____a_b___.
 */
#include "device/devicelog.h"

#include "core/versionconfig.h"
#include "support/support.h"

TEST(DeviceLog, StaysInItsFolder) {
    QString folder = VersionCtr::baseDataPath();
    EXPECT_EQ(DeviceLog::path(u"A4:C1:38:0F"_s), folder + u"MacA4_C1_38_0FTolvaneB_log.log"_s);
    EXPECT_EQ(DeviceLog::path(u"/../a b\n.é"_s), folder + u"Mac____a_b___TolvaneB_log.log"_s);
}
