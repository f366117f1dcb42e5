/*
 * Compares file checksums with known values in upper-case hex, and expects a dash when the file
 * can't be read.
 */
#include "core/crc32tool.h"

#include <gtest/gtest.h>

#include <QFile>

#include "platform/text.h"
#include "support/support.h"

TEST(CRC32Tool, ChecksumsOfFiles) {
    struct {
        QByteArray content;
        // Leading zeros are dropped: the last checksum would be 00CC0043 at full width, and an
        // empty file gives a single 0.
        QString crc;
    } cases[] = {{"", u"0"_s}, {"123456789", u"CBF43926"_s}, {"package 27", u"CC0043"_s}};
    QString path = testFolder() + u"/package"_s;
    EXPECT_EQ(CRC32Tool::GetFileCRC32(path), u"-"_s);
    EXPECT_EQ(CRC32Tool::GetFileCRC32({}), u"-"_s);
    for (auto& [content, crc] : cases) {
        QFile file(path);
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(content);
        file.close();
        EXPECT_EQ(CRC32Tool::GetFileCRC32(path), crc);
    }
}
