#include "core/crc32tool.h"

#include <QFile>
#include <array>

static constexpr auto Crc32Table = [] {
    std::array<quint32, 256> table{};
    for (quint32 byte = 0; byte < 256; ++byte) {
        quint32 value = byte;
        for (int bit = 0; bit < 8; ++bit) value = value >> 1 ^ (value & 1 ? 0xEDB88320 : 0);
        table[byte] = value;
    }
    return table;
}();

QString CRC32Tool::GetFileCRC32(const QString& filePath) {
    QFile file(filePath);
    if (!file.open(QIODevice::ReadOnly)) return QStringLiteral("-");
    quint32 crc = 0xFFFFFFFF;
    std::array<char, 65536> piece;
    for (qint64 size; (size = file.read(piece.data(), piece.size())) > 0;)
        for (qint64 i = 0; i < size; ++i)
            crc = Crc32Table[(crc ^ static_cast<quint8>(piece[i])) & 0xFF] ^ crc >> 8;
    return QString::number(crc ^ 0xFFFFFFFF, 16).toUpper();
}
