#pragma once

#include "platform/bundles.h"

// The content server's list of its files, which stand beside it under their paths:
//
//     {"files": [{"path": "Texture/Titmus/cat_red.png", "size": 20417, "sha256": "9f86d0…"}]}
struct ContentVersions {
    QList<BundleFile> files = {};
    QString error = {};  // with one, none of the list counts

    static ContentVersions read(const QByteArray& text);
    static Task<ContentVersions> fetch(QUrl address);
};
