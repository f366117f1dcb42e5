/*
 * Makes the bytes of plain pictures and writes a folder of files together with a "versions.json"
 * that lists the path, size and SHA-256 of each.
 */
#pragma once

#include <QBuffer>
#include <QCryptographicHash>
#include <QDir>
#include <QImage>
#include <QMap>

#include "platform/folders.h"
#include "platform/text.h"

// What a content server has for the launcher.

inline QByteArray plainPicture(QColor colour, const char* kind = "png") {
    QImage picture(64, 64, QImage::Format_RGB32);
    picture.fill(colour);
    QBuffer buffer;
    picture.save(&buffer, kind);
    return buffer.data();
}

using ContentFiles = QMap<QString, QByteArray>;  // by their paths

inline QByteArray versionFileOf(const ContentFiles& files) {
    QStringList entries;
    // The size is that of the content in bytes, and the hash is written in lower-case hex.
    for (const auto& [path, content] : files.asKeyValueRange())
        entries += format(
            uR"({"path":"{0}","size":{1},"sha256":"{2}"})", path, content.size(),
            QString::fromLatin1(QCryptographicHash::hash(content, QCryptographicHash::Sha256).toHex()));
    return format(uR"({"files":[{0}]})", entries.join(u',')).toUtf8();
}

// The files, and "versions.json" beside them.
inline void offerContent(const QString& folder, ContentFiles files) {
    // The right side is evaluated first, so the list doesn't contain an entry for itself.
    files[u"versions.json"_s] = versionFileOf(files);
    for (const auto& [path, content] : files.asKeyValueRange()) {
        // Paths may have folders in them, which must exist before the file is written.
        QDir().mkpath(QFileInfo(folder + u'/' + path).path());
        writeWhole(folder + u'/' + path, content);
    }
}
