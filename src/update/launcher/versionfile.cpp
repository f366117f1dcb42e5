/*
 * Fetches the list of content files and turns it into bundle files or into an error. One bad entry
 * refuses the whole list, so a caller doesn't get a part of it.
 */
#include "update/launcher/versionfile.h"

#include <QSet>
#include <nlohmann/json.hpp>

#include "core/records/json.h"
#include "platform/http.h"
#include "platform/text.h"

namespace {

RECORD(ListedFile, Record, (QString, path), (SInt64, size), (QString, sha256));
RECORD(ListedFiles, Record, (QList<ListedFile>, files));

}  // namespace

ContentVersions ContentVersions::read(const QByteArray& text) {
    const auto json = parseJson(text);
    ListedFiles listed;
    // Taken for an empty list, any other JSON would delete all content.
    if (!json.contains("files") || !json["files"].is_array() || !fromJson(listed, json))
        return {.error = u"版本文件格式错误"_s};

    // {"files": []} gets this far and gives a valid, empty list, while {} has been refused above.
    ContentVersions versions;
    QSet<QString> paths;
    for (const ListedFile& entry : listed.files) {
        const BundleFile& file = versions.files.emplaceBack(BundleFile{entry.path, entry.size, entry.sha256});
        // A second entry for a path is refused whatever its size and checksum.
        QString refusal = paths.contains(file.path) ? u"重复列出"_s : Bundles::refusal(file);
        if (!refusal.isEmpty()) return {.error = file.path.left(200) + u"："_s + refusal};
        paths += file.path;
    }
    return versions;
}

Task<ContentVersions> ContentVersions::fetch(QUrl address) {
    HttpReply reply = co_await httpGet(address, {.timeout = 15});
    if (reply.ok()) co_return read(reply.body);
    ContentVersions failed{.error = reply.error};
    co_return failed;
}
