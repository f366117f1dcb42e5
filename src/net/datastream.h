#pragma once

#include <QByteArray>
#include <QString>
#include <QtEndian>
#include <algorithm>
#include <stdexcept>

// Reads and writes the numbers and texts of a message's body.

struct EndOfData : std::runtime_error {
    EndOfData() : std::runtime_error("the data ends inside a field") {}
};

// One buffer with one cursor. A stream made without bytes grows as it is written; one made over bytes keeps
// their length. What goes past the end throws EndOfData. Numbers are big-endian unless SetBigEndian says
// otherwise.
class DataStream {
public:
    enum Origin { Begin, Current, End };

    DataStream() = default;
    explicit DataStream(const QByteArray& bytes) : m_buffer(bytes), m_length(bytes.size()), m_grows(false) {}
    DataStream(const QByteArray& bytes, qsizetype index, qsizetype count)
        : DataStream(bytes.mid(index, count)) {}

    void SetBigEndian(bool flag) { m_bigEndian = flag; }
    bool IsBigEndian() const { return m_bigEndian; }
    qsizetype Position() const { return m_position; }
    qsizetype Length() const { return m_length; }
    qsizetype Seek(qsizetype offset, Origin origin);
    QByteArray ToByteArray();

    // Nothing is left to read, or only the CR LF that ends a frame.
    bool IsEnd() const {
        const char* next = m_buffer.constData() + m_position;
        return m_position >= m_length || (m_length - m_position == 2 && next[0] == '\r' && next[1] == '\n');
    }

#define DATASTREAM_NUMBER(Name, Type)          \
    Type Read##Name() { return read<Type>(); } \
    void Write##Name(Type value) { write(value); }

    DATASTREAM_NUMBER(Byte, quint8)
    DATASTREAM_NUMBER(UByte, quint8)
    DATASTREAM_NUMBER(SByte, qint8)
    DATASTREAM_NUMBER(Int16, quint16)
    DATASTREAM_NUMBER(UInt16, quint16)
    DATASTREAM_NUMBER(SInt16, qint16)
    DATASTREAM_NUMBER(Int32, quint32)
    DATASTREAM_NUMBER(UInt32, quint32)
    DATASTREAM_NUMBER(SInt32, qint32)
    DATASTREAM_NUMBER(Int64, quint64)
    DATASTREAM_NUMBER(UInt64, quint64)
    DATASTREAM_NUMBER(SInt64, qint64)
    DATASTREAM_NUMBER(Float, float)
#undef DATASTREAM_NUMBER

    // UTF-8 behind its length. The 32-bit length counts a closing 0 byte, and blank text becomes empty text.
    QString ReadString8() { return readText(ReadByte()); }
    QString ReadString16() { return readText(ReadInt16()); }
    QString ReadString32();
    void WriteString8(const QString& text);
    void WriteString16(const QString& text);
    void WriteString32(const QString& text);

    // Any of the numbers above, by its type.
    template <class T>
    T read() {
        if (m_length - m_position < static_cast<qsizetype>(sizeof(T))) throw EndOfData();
        const char* from = m_buffer.constData() + m_position;
        m_position += sizeof(T);
        return m_bigEndian ? qFromBigEndian<T>(from) : qFromLittleEndian<T>(from);
    }
    template <class T>
    void write(T value) {
        char* to = room(sizeof(T));
        if (m_bigEndian)
            qToBigEndian(value, to);
        else
            qToLittleEndian(value, to);
    }

    QByteArray ReadBytes(qsizetype count);
    void WriteBytes(QByteArrayView bytes) { std::copy(bytes.begin(), bytes.end(), room(bytes.size())); }

private:
    char* room(qsizetype count) {
        if (m_buffer.size() - m_position < count) grow(count);
        char* place = m_buffer.data() + m_position;
        m_position += count;
        m_length = std::max(m_length, m_position);
        return place;
    }
    void grow(qsizetype count);
    QString readText(qsizetype length);

    QByteArray m_buffer;  // while it grows, longer than what is written
    qsizetype m_length = 0;
    qsizetype m_position = 0;
    bool m_grows = true;
    bool m_bigEndian = true;
};
