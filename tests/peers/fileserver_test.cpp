/*
 * Serves a folder made for the test on a port of this machine and asks for paths over HTTP. A file
 * inside comes back whole, and a path that names no file or leads out of the folder gets a 404.
 */
#include "clinic-server/fileserver.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>

#include "platform/folders.h"
#include "platform/http.h"
#include "platform/text.h"
#include "support/support.h"

namespace {

HttpReply request(HttpRequest::Method method, const FileServer& server, const QString& path) {
    return await(HttpRequest(method, QUrl(format(u"http://127.0.0.1:{0}{1}", server.port(), path)), {}));
}

TEST(FileServer, ServesItsFolderAndNothingElse) {
    QString folder = testFolder() + u"/served"_s;
    FileServer server(folder);
    ASSERT_TRUE(server.listen(0));
    QByteArray package(3'000'000, 'p');
    QDir(folder).mkdir(u"说明"_s);
    ASSERT_TRUE(writeWhole(folder + u"/说明/apk B"_s, package));
    ASSERT_TRUE(writeWhole(testFolder() + u"/secret"_s, "secret"));
    // Its path begins with the text of the served folder's path, so a check that only compared
    // prefixes would let it through.
    ASSERT_TRUE(writeWhole(testFolder() + u"/served-too"_s, "secret"));
    ASSERT_TRUE(QFile::link(testFolder() + u"/secret"_s, folder + u"/link"_s));

    // The %20 has to become a blank, and the query is no part of the file's name.
    EXPECT_EQ(request(HttpRequest::Get, server, u"/说明/apk%20B?v=2"_s).body, package);
    HttpReply head = request(HttpRequest::Head, server, u"/说明/apk%20B"_s);
    EXPECT_EQ(head.length, package.size());
    EXPECT_TRUE(head.ok());
    for (const char* path : {"/none", "/", "/link", "/%2e%2e/secret", "/..%2fserved-too", "/%2e%2e%2fsecret"})
        EXPECT_EQ(request(HttpRequest::Get, server, QString::fromLatin1(path)).status, 404) << path;
}

}  // namespace
