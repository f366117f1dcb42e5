/*
 * Reads the file in pieces of 64 KiB and carries the checksum from one to the next; an empty file
 * gives "0".
 */
#include "core/crc32tool.h"

#include <zlib.h>

#include <QFile>
#include <array>

QString CRC32Tool::GetFileCRC32(const QString& filePath) {
    QFile file(filePath);
    if (!file.open(QIODevice::ReadOnly)) return QStringLiteral("-");
    uLong crc = 0;
    std::array<char, 65536> piece;
    for (qint64 size; (size = file.read(piece.data(), piece.size())) > 0;)
        crc = crc32_z(crc, reinterpret_cast<const Bytef*>(piece.data()), size);
    return QString::number(crc, 16).toUpper();
}
