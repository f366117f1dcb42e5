/*
 * Moves the cursor, enlarges the buffer and converts texts. Reads are checked against m_length
 * rather than the buffer's size, because a growing buffer has unwritten space at its end.
 */
#include "net/datastream.h"

qsizetype DataStream::Seek(qsizetype offset, Origin origin) {
    qsizetype from = origin == Begin ? 0 : origin == Current ? m_position : m_length;
    // Compared without adding, so a huge offset can't overflow. With length 10 and the cursor at
    // 4, offsets from -4 to 6 pass for Current.
    if (offset < -from || offset > m_length - from) throw EndOfData();
    return m_position = from + offset;
}

QByteArray DataStream::ToByteArray() {
    m_buffer.truncate(m_length);
    return m_buffer;
}

void DataStream::grow(qsizetype count) {
    if (!m_grows) throw EndOfData();
    // Doubling keeps reallocations rare: 64, 128, 256. A single larger write gets just the size it
    // needs.
    m_buffer.resize(std::max<qsizetype>({64, 2 * m_buffer.size(), m_position + count}));
}

QString DataStream::readText(qsizetype length) {
    // A length past the end yields the text that is there instead of EndOfData.
    length = std::min(length, m_length - m_position);
    QString text = QString::fromUtf8(m_buffer.constData() + m_position, length);
    m_position += length;
    return text;
}

QByteArray DataStream::ReadBytes(qsizetype count) {
    if (count < 0 || count > m_length - m_position) throw EndOfData();
    m_position += count;
    return m_buffer.sliced(m_position - count, count);
}

QString DataStream::ReadString32() {
    qint32 length = ReadSInt32();
    if (length < 1 || length - 1 > m_length - m_position) throw EndOfData();
    QString text = readText(length - 1);
    // The closing 0 may be missing at the very end of the data.
    m_position = std::min(m_position + 1, m_length);
    return text;
}

void DataStream::WriteString8(const QString& text) {
    QByteArray bytes = text.toUtf8();
    WriteByte(static_cast<quint8>(bytes.size()));
    WriteBytes(bytes);
}

void DataStream::WriteString16(const QString& text) {
    QByteArray bytes = text.toUtf8();
    WriteInt16(static_cast<quint16>(bytes.size()));
    WriteBytes(bytes);
}

void DataStream::WriteString32(const QString& text) {
    // Also true for empty text, which goes out as length 1 and the 0 byte.
    bool blank = std::ranges::all_of(text, [](QChar c) { return c.isSpace(); });
    QByteArray bytes = blank ? QByteArray() : text.toUtf8();
    WriteSInt32(static_cast<qint32>(bytes.size() + 1));
    WriteBytes(bytes);
    WriteByte(0);
}
