#pragma once

#include <QFile>
#include <stdexcept>

// Files that get their name only when they are whole and on the disk. On any thread. For content that is in
// memory, writeWhole (platform/folders.h) is enough.

// Its text is for the operator.
struct TransferError : std::runtime_error {
    explicit TransferError(const QString& text) : runtime_error(text.toStdString()) {}
};

inline QString textOf(const std::exception& error) { return QString::fromUtf8(error.what()); }

// Until commit the content stands under the name with this ending, and an older file of the name stays.
inline constexpr QLatin1StringView unfinishedEnding{".part"};

class WholeFile {
public:
    explicit WholeFile(const QString& path);
    ~WholeFile();  // without a commit nothing is left

    void write(QByteArrayView bytes);
    void commit();

private:
    const QString m_path;
    QFile m_unfinished;
};

// A file to be read piece by piece.
class SourceFile {
public:
    explicit SourceFile(const QString& path);

    qint64 size() const { return m_size; }  // when it was opened; no more than that is read
    qint64 position() const { return m_file.pos(); }
    bool atEnd() const { return position() >= m_size; }
    QByteArrayView read(qint64 most);  // valid until the next one

private:
    QFile m_file;
    qint64 m_size = 0;
    QByteArray m_piece;
};

// Renames in one step, over a file of that name: there is always the one or the other. False: it can't.
bool renameOver(const QString& file, const QString& path);

// The same, and no power cut takes it back. Throws a TransferError.
void putInPlace(const QString& file, const QString& path);
