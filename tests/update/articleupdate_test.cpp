/*
 * Runs the article updater against a file server on this machine and checks what ends up in the
 * local folder. A test offers article files and calls startWith(), which writes the served list of
 * versions and addresses, runs the updater and waits for it. Then read() shows the articles on
 * disk and installed() the versions recorded beside them; the two have to agree after success and
 * failure alike.
 */
#include "update/articleupdate.h"

#include <QDir>

#include "clinic-server/fileserver.h"
#include "core/deployment.h"
#include "core/records/json.h"
#include "device/articles.h"
#include "platform/folders.h"
#include "support/httpserver.h"
#include "support/support.h"

namespace {

using Modules = QList<QStringList>;  // name, version, address

// The server's root is www, so files in served are reached under /MENDA2/read/.
struct ArticleUpdate : testing::Test {
    QString served = testFolder() + u"/www/MENDA2/read/"_s;
    QString folder = Folders::persistent() + u'/' + FileManager_Reading::folderName + u'/';
    FileServer server{testFolder() + u"/www"_s};

    ArticleUpdate() {
        QDir().mkpath(served);
        // Port 0 lets the system pick a free one, so the address can be set only after listening.
        EXPECT_TRUE(server.listen(0));
        Deployment::set("articleServer", format(u"127.0.0.1:{0}", server.port()));
    }
    // The article is pasted in unescaped and must not contain quotes or backslashes.
    void offer(const QString& file, const char* article) const {
        writeWhole(served + file, format(uR"({"articles":[{"content":"{0}"}]})", article).toUtf8());
    }
    void startWith(const Modules& modules) const {
        VersionConfig_Reading config;
        for (const QStringList& module : modules) {
            config.version_info.emplaceBack().set(module[0], module[1]);
            // A module with two entries gets a version but no address.
            if (module.size() > 2) config.download_urls.emplaceBack().set(module[0], module[2]);
        }
        writeWhole(served + u"TemplateConfiguration.json"_s, toJsonText(config));
        VersionManager_reading updater;
        updater.Init();
        // The updater is local, so it has to finish before this returns.
        ASSERT_TRUE(pumpUntil([&] { return !updater.isChecking(); }));
    }
    std::string installed() const {
        LocalVersionData data;
        fromJsonText(data, contentOf(folder + u"TemplateConfiguration.json"_s));
        QStringList words;
        for (const VersionItem& item : data.installed_versions) words += item.key + u'=' + item.value;
        return words.join(u' ').toStdString();
    }
    static std::string read(const QString& file) {
        return FileManager_Reading::ArticleParser::GetAllArticleContents(file)
            .value()
            .join(u' ')
            .toStdString();
    }
};

// Versions are compared as text: 1.10.0 sorts before 1.9.0 and is not fetched, while 2 sorts after
// it.
TEST_F(ArticleUpdate, FetchesWhatSortsAfterTheInstalledVersion) {
    // The appended placeholder is left for the updater, which puts the version there. The slash in
    // the query must not be taken for the start of the file name.
    QString address = format(u"http://127.0.0.1:{0}/MENDA2/read/", server.port()) + u"{0}/a.json?at=1/2"_s;
    for (auto [version, result] : {std::pair{"1.9.0", "1.9.0"}, {"1.10.0", "1.9.0"}, {"2", "2"}}) {
        QString name = QString::fromLatin1(version);
        QDir(served).mkdir(name);
        offer(name + u"/a.json"_s, version);
        startWith({{u"a"_s, name, address}});
        EXPECT_EQ(read(u"a.json"_s), result);
        EXPECT_EQ(installed(), std::string("a=") + result);
    }
    // An unreadable record counts as nothing installed, so even 1.10.0 is fetched over 2.
    writeWhole(folder + u"TemplateConfiguration.json"_s, "{");
    startWith({{u"a"_s, u"1.10.0"_s, address}});
    EXPECT_EQ(read(u"a.json"_s), "1.10.0");
}

TEST_F(ArticleUpdate, KeepsTheOldArticlesWhenTheNewOnesFail) {
    offer(u"a.json"_s, "old");
    startWith({{u"a"_s, u"1"_s, u"a.json"_s}});
    writeWhole(served + u"a.json"_s, "<html>");
    // Announces 1000 bytes and sends fewer. The part that arrives is valid JSON, so only the
    // length gives the break away.
    HttpServer cut(httpAnswer("200 OK", 1000, R"({"articles":[{"content":"cut"}]})"));
    offer(u"b.json"_s, "new");
    QDir(served).mkdir(u"blank"_s);
    offer(u"blank/a.json"_s, " ");
    for (const QString& address :
         {u"a.json"_s, u"blank/a.json"_s, u"none/a.json"_s, cut.url().toString() + u"/a.json"_s}) {
        // The failing a comes first and must not keep b from being installed; c has no address and
        // isn't recorded.
        startWith({{u"a"_s, u"2"_s, address}, {u"c"_s, u"2"_s}, {u"b"_s, u"2"_s, u"b.json"_s}});
        EXPECT_EQ(read(u"a.json"_s) + ' ' + read(u"b.json"_s), "old new");
        EXPECT_EQ(installed(), "a=1 b=2");
        // Two articles and the version record: no partial download is left, not even a hidden one.
        EXPECT_EQ(QDir(folder).entryList(QDir::Files | QDir::Hidden).size(), 3);
    }
}

TEST_F(ArticleUpdate, TakesPlainFileNamesOverHttpOnly) {
    offer(u"a.json"_s, "local");
    // None of these yields a usable name: nothing after the slash, a parent folder, a backslash,
    // the version record's own name in other case, and a scheme other than HTTP, although that
    // file exists.
    for (const QString& address : {u"http://127.0.0.1/"_s, u"x/.."_s, u"..\\a.json"_s,
                                   u"templateconfiguration.json"_s, u"file://"_s + served + u"a.json"_s}) {
        // Empties the log, so the error found below belongs to this address.
        takeLog();
        startWith({{u"a"_s, u"1"_s, address}});
        EXPECT_TRUE(takeLog().contains(u"[Error]❌ 无法从 URL 解析文件名: "_s + address));
        EXPECT_EQ(installed(), "a=00.00.00");
    }
}

}  // namespace
