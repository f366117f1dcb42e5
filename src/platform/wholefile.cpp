/*
 * Writes a file under a temporary name and renames it when its bytes are on the disk, and reads
 * files in pieces. The calls go open, write as often as needed, commit; failures come as a
 * TransferError.
 */
#include "platform/wholefile.h"

#include <fcntl.h>
#include <unistd.h>

#include <QFileInfo>
#include <cstdio>

#include "platform/text.h"

static TransferError notWritten() {
    return TransferError(errno == ENOSPC ? u"存储空间不足"_s : u"文件写入失败："_s + qt_error_string(errno));
}

static TransferError notRead(const QString& cause) { return TransferError(u"文件读取失败："_s + cause); }

WholeFile::WholeFile(const QString& path) : m_path(path), m_unfinished(path + unfinishedEnding) {
    if (!m_unfinished.open(QIODevice::WriteOnly | QIODevice::Unbuffered)) throw notWritten();
}

// After a commit the temporary name is gone, so this finds nothing to remove.
WholeFile::~WholeFile() { m_unfinished.remove(); }

void WholeFile::write(QByteArrayView bytes) {
    // A disk that fills up takes a part, and says why only at the next try.
    while (!bytes.isEmpty()) {
        qint64 written = ::write(m_unfinished.handle(), bytes.data(), bytes.size());
        if (written < 0) throw notWritten();
        bytes = bytes.sliced(written);
    }
}

void WholeFile::commit() {
    // The content must reach the disk before the rename, or a power cut could leave the final name
    // on an incomplete file.
    if (fsync(m_unfinished.handle()) != 0) throw notWritten();
    m_unfinished.close();
    putInPlace(m_unfinished.fileName(), m_path);
}

SourceFile::SourceFile(const QString& path) : m_file(path) {
    if (!m_file.open(QIODevice::ReadOnly | QIODevice::Unbuffered)) throw notRead(m_file.errorString());
    m_size = m_file.size();
}

QByteArrayView SourceFile::read(qint64 most) {
    // With 30 bytes left, a call for 100 gives 30. A file that has shrunk since then reads short,
    // and throws.
    m_piece.resize(std::min(most, m_size - position()));
    if (m_file.read(m_piece.data(), m_piece.size()) != m_piece.size()) throw notRead(m_file.errorString());
    return m_piece;
}

bool renameOver(const QString& file, const QString& path) {
    return std::rename(QFile::encodeName(file), QFile::encodeName(path)) == 0;
}

void putInPlace(const QString& file, const QString& path) {
    if (!renameOver(file, path)) throw notWritten();
    int folder = open(QFile::encodeName(QFileInfo(path).path()), O_RDONLY | O_CLOEXEC);
    fsync(folder);  // not every file system can
    close(folder);
}
