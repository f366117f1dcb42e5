#pragma once

#include <QString>

// The checksum of packages: CRC-32 of a whole file, in upper-case hexadecimal digits without leading zeros.
struct CRC32Tool {
    static QString GetFileCRC32(const QString& filePath);  // "-": there is no such file
};
