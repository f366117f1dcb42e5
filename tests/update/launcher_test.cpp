/*
 * Runs the launcher in a test scene against HTTP servers on the local machine and watches what a
 * user would see. With the content address set in Deployment, a download test calls launches() and
 * pumps tiny ticks until a message box, a progress value or the start callback shows up. Downloads
 * end up in the persistent folder, so its listing tells what a failed, stalled or cleared download
 * leaves behind. The ContentVersions tests go without a scene and give version files straight to
 * the parser. The closing test turns to Res and how long its assets and clones live.
 */
#include "update/launcher/launcher.h"

#include <gmock/gmock.h>

#include <QDirIterator>
#include <QProcess>

#include "clinic-server/fileserver.h"
#include "core/deployment.h"
#include "core/logger.h"
#include "platform/network.h"
#include "support/content.h"
#include "support/httpserver.h"
#include "support/screens.h"
#include "update/launcher/res.h"
#include "update/launcher/versionfile.h"

namespace {

using ResManager::Res;
using testing::HasSubstr;

struct Launcher : testing::Test {
    const QString served = testFolder() + u"/www"_s;
    FileServer server{served};
    const QByteArray green = plainPicture(Qt::green);
    bool hasStarted = false;

    Launcher() {
        Scene::open(u"test"_s);
        EXPECT_TRUE(server.listen(0));
        Deployment::set("contentUrl", format(u"http://127.0.0.1:{0}/versions.json", server.port()));
    }
    ~Launcher() override { LoggerTool::Close(); }

    void launches() {
        // Cleared first, so that a second launch in the same test isn't taken for started because
        // of the first.
        hasStarted = false;
        launch([this] { hasStarted = true; });
    }
    // Hardly any time passes meanwhile.
    static bool comes(const std::function<bool()>& condition) {
        // The comma runs one tick and then gives the condition as the result. The launcher's time
        // limits don't run out in here; a test that wants one to expire moves time itself, as with
        // tick(2, 15).
        return pumpUntil([&] { return tick(1, 1e-6), condition(); });
    }
    bool starts() {
        return comes([this] { return hasStarted; });
    }

    static SceneObject at(const char* path) {
        return Scene::find(u"Canvas/UpdateScreen/"_s + QLatin1StringView(path));
    }
    static std::string status() { return at("progressText").as<Text>().text().toStdString(); }
    static SceneObject box() { return Scene::find(u"TopCanvas/MessageBox/Frame"_s); }
    static std::string asked() {
        EXPECT_TRUE(comes([] { return box().inScene(); }));
        return box().find<Text>(u"ContentText"_s).text().toStdString();
    }
    static std::string confirmed() {
        // Read before the click, because the box may be gone after it.
        std::string text = asked();
        raise(box().find(u"SureButton"_s), "clicked");
        tick(1, 0);
        return text;
    }

    // All that the launcher has left on the tablet
    static std::string kept() {
        QStringList files;
        for (QDirIterator all(Folders::persistent(), QDir::Files, QDirIterator::Subdirectories);
             all.hasNext();)
            if (QString file = QDir(Folders::persistent()).relativeFilePath(all.next());
                !file.startsWith(u"Logs/"))
                files += file;
        files.sort();
        return files.join(u' ').toStdString();
    }

    // The first file comes whole, and of the second these bytes.
    void serveTwo(HttpServer& broken, const QByteArray& second) const {
        auto whole = [](const QByteArray& content) {
            return httpAnswer("200 OK\r\nConnection: close", content.size(), content);
        };
        // The order is that of the requests: the version file, a.png, b.png. Both entries describe
        // the same picture, so whatever differs from it in second is a fault of b.png alone.
        broken.answersFirst = {whole(versionFileOf({{u"a.png"_s, green}, {u"b.png"_s, green}})), whole(green),
                               second};
        Deployment::set("contentUrl", broken.url().toString());
    }
};

TEST_F(Launcher, WithoutAnAddressChecksNothing) {
    Deployment::set("contentUrl", QString());
    setNetworkInterfaces([] { return QList<NetworkInterface>(); });
    launches();
    // Nothing is pumped in between: without an address the callback has to run before launch()
    // returns, even with no network interface.
    EXPECT_TRUE(hasStarted);
    EXPECT_FALSE(at(""));
}

TEST_F(Launcher, FetchesWhatDiffersAndDropsWhatIsNoLongerListed) {
    const QString packaged = u"Texture/Blend/red"_s;
    const QImage before = pictureOf(packaged);
    // A packaged picture is overridden, and the last name has characters that a URL must escape: a
    // bare # would cut the path off there.
    offerContent(served, {{packaged + u".png"_s, green},
                          {u"Video/button.wav"_s, "RIFF"},
                          {u"图 #1/100%.jpg"_s, plainPicture(Qt::white, "jpg")}});
    launches();
    EXPECT_THAT(confirmed(), HasSubstr("发现内容更新"));
    ASSERT_TRUE(starts());
    EXPECT_EQ(pictureOf(packaged).pixelColor(9, 9), Qt::green);
    EXPECT_EQ(pictureOf(u"图 #1/100%"_s).pixelColor(9, 9), Qt::white);
    EXPECT_EQ(contentOf(Bundles::soundFile(u"Video/button"_s).toLocalFile()), "RIFF");

    // WAVE is as long as RIFF, so the change shows in the content and not in the size. The picture
    // is unchanged and the texture no longer listed, which leaves 4 bytes to download.
    offerContent(served,
                 {{u"Video/button.wav"_s, "WAVE"}, {u"图 #1/100%.jpg"_s, plainPicture(Qt::white, "jpg")}});
    launches();
    EXPECT_THAT(confirmed(), HasSubstr("下载 4"));
    ASSERT_TRUE(starts());
    EXPECT_EQ(pictureOf(packaged), before);
    EXPECT_EQ(contentOf(Bundles::folder() + u"/Video/button.wav"_s), "WAVE");
}

TEST_F(Launcher, KeepsOnlyWholeFilesOfADownloadThatFails) {
    const int size = static_cast<int>(green.size());
    // In turn: 40 bytes of the announced size, the right size with wrong content, four bytes too
    // many with no size announced, and no file at all.
    const std::pair<QByteArray, const char*> cases[] = {
        {httpAnswer("200 OK", size, green.first(40)), "b.png："},
        {httpAnswer("200 OK", size, QByteArray(size, 'x')), "b.png：文件校验失败"},
        {"HTTP/1.1 200 OK\r\n\r\n" + green + "more", "longer"},
        {httpAnswer("404 Not Found", 0, ""), "Not Found"},
    };
    for (const auto& [second, cause] : cases) {
        // Otherwise a.png would be there from the case before and needn't be fetched, and the
        // answers prepared in order would no longer match the requests.
        Bundles::clear();
        HttpServer broken({});
        serveTwo(broken, second);
        launches();
        confirmed();
        EXPECT_THAT(asked(), AllOf(HasSubstr("获取服务器版本失败："), HasSubstr(cause)));
        EXPECT_EQ(kept(), "Content/a.png");
        EXPECT_FALSE(hasStarted);
    }
}

TEST_F(Launcher, ShowsProgressAndGivesUpADownloadThatStalls) {
    HttpServer stalling({}, true);
    serveTwo(stalling, httpAnswer("200 OK", static_cast<int>(green.size()), green.first(green.size() / 2)));
    launches();
    confirmed();
    // All of a.png and half of b.png, both equally long, make 1.5 of 2 files or 0.75, so 0.7 is
    // out of reach until b.png is on its way.
    ASSERT_TRUE(comes([] { return at("progressBar").as<Slider>().value() > 0.7; }));
    EXPECT_THAT(status(), HasSubstr("下载中..."));
    saveWindow(u"launcher/download"_s);
    setNetworkInterfaces([] { return QList<NetworkInterface>(); });
    tick(2, 1);
    EXPECT_EQ(status(), "网络错误");
    tick(2, Bundles::patience);
    EXPECT_THAT(confirmed(), HasSubstr("b.png：服务器没有响应"));
    EXPECT_EQ(kept(), "Content/a.png");

    // Asked but not confirmed yet: the network and a working answer have to be in place before
    // confirmed() below closes the box. The new answer is a version file of 12 bytes that lists
    // nothing to fetch.
    EXPECT_EQ(asked(), "请检查网络连接状态");
    setNetworkInterfaces([] { return QList<NetworkInterface>{{u"lo"_s, NetworkInterface::Loopback, true}}; });
    stalling.answer = httpAnswer("200 OK", 12, R"({"files":[]})");
    confirmed();
    EXPECT_TRUE(starts());
}

TEST_F(Launcher, ClearingStopsADownloadAndATouchBeginsAnew) {
    HttpServer stalling({}, true);
    serveTwo(stalling, httpAnswer("200 OK", static_cast<int>(green.size()), "half"));
    launches();
    confirmed();
    // a.png alone makes exactly half of the total; anything above means that the first bytes of
    // b.png have arrived.
    ASSERT_TRUE(comes([] { return at("progressBar").as<Slider>().value() > 0.5; }));
    raise(at("buttonAbout"), "clicked");
    saveWindow(u"launcher/about"_s);
    raise(at("AboutScreen/CloseBt"), "clicked");
    EXPECT_FALSE(at("AboutScreen"));

    raise(at("buttonClear"), "clicked");
    EXPECT_EQ(confirmed(), "清除数据后所有数据需要重新下载，请确认！,");
    EXPECT_TRUE(comes([&] { return stalling.isLeft(); }));
    EXPECT_EQ(status(), "数据清除完毕, TOUCH TO START");
    EXPECT_EQ(kept(), "");
    EXPECT_FALSE(hasPicture(u"a"_s));
    saveWindow(u"launcher/cleared"_s);

    stalling.answer = httpAnswer("200 OK", 12, R"({"files":[]})");
    QTest::mouseClick(Scene::window(), Qt::LeftButton, {}, {300, 900});
    EXPECT_TRUE(starts());
}

TEST_F(Launcher, WaitsNeitherForNotesNorForEverForTheVersions) {
    HttpServer silent({}, true);
    offerContent(served, {});
    Deployment::set("releaseNotesUrl", silent.url().toString());
    launches();
    // The notes server gives no answer and comes() lets hardly any time pass, so a launcher that
    // waited for the notes would fail here.
    EXPECT_TRUE(starts());

    Deployment::set("contentUrl", silent.url().toString());
    launches();
    tick(2, 15);
    EXPECT_THAT(asked(), HasSubstr("timed out"));

    // 5 << 20 is 5,242,880 blanks with no length announced, so the refusal has to rest on the
    // bytes received and not on a header.
    HttpServer endless("HTTP/1.1 200 OK\r\n\r\n" + QByteArray(5 << 20, ' '), true);
    Deployment::set("contentUrl", endless.url().toString());
    launches();
    EXPECT_THAT(asked(), HasSubstr("longer"));
}

TEST(ContentVersions, AreRefusedWholeForOneBadEntry) {
    // They climb out of the folder or start outside it, contain empty or dot parts, backslashes or
    // a colon, end in a type that isn't content, or lack a name or an extension. good.png beside
    // them must be refused too.
    for (const char* path :
         {"../a.png", "a/../../b.png", "/etc/a.png", "a//b.png", "./a.png", R"(a\\b.png)", "c:a.png",
          R"(a.qml\u0000.png)", "Templates/AboutScreen.qml", "a.js", "png", ".png", ""}) {
        auto versions =
            ContentVersions::read(versionFileOf({{u"good.png"_s, "1"}, {QString::fromUtf8(path), "2"}}));
        EXPECT_TRUE(!versions.error.isEmpty() && versions.files.isEmpty()) << path;
    }
    const QByteArray good = versionFileOf({{u"a.png"_s, "1"}, {u"b.png"_s, "2"}});
    EXPECT_EQ(ContentVersions::read(good).files.size(), 2);
    // Among them are 200,000 nested brackets, one path listed twice, a negative size and an entry
    // without its sha256. Each replace works on a copy, as QByteArray::replace changes the array
    // it is called on.
    for (const QByteArray& text :
         {QByteArray("{}"), QByteArray(R"({"files":null})"), QByteArray("<html>"), QByteArray(200'000, '['),
          QByteArray(good).replace("b.png", "a.png"), QByteArray(good).replace(":1,", ":-1,"),
          QByteArray(good).replace("sha256", "md5")})
        EXPECT_FALSE(ContentVersions::read(text).error.isEmpty()) << text.left(80).toStdString();
}

TEST(ContentVersions, AsTheToolListsThemAreNeverRefused) {
    const QString folder = testFolder() + u"/content"_s;
    ContentFiles files = {{u"empty.png"_s, ""}};
    for (const char* path : {"图/\"a\" b.png", "a..png", "a:b.wav", "a\\b.svg", "a\n.jpg", ".a.png", "a.txt"})
        files[QString::fromUtf8(path)] = "1";
    offerContent(folder, files);
    // The tool is expected beside the test program. Of the eight files it may list just the one
    // that the reader accepts, since one refused path would cost the whole list.
    ASSERT_EQ(QProcess::execute(QCoreApplication::applicationDirPath() + u"/list-content"_s, {folder}), 0);
    const auto versions = ContentVersions::read(contentOf(folder + u"/versions.json"_s));
    ASSERT_EQ(versions.files.size(), 1) << versions.error.toStdString();
    EXPECT_EQ(versions.files[0].path, u"图/\"a\" b.png"_s);
}

TEST_F(Launcher, ResKeepsAssetsAndClonesUntilTheSceneChanges) {
    const QString icon = u"Icon/up"_s;
    EXPECT_FALSE(Res::Load<TemplateAsset>(icon));
    // Held weakly, so that it tells whether Res itself still keeps the picture.
    std::weak_ptr<const QImage> picture = Res::Load<QImage>(icon);
    QList<AssetRequest> loaded;
    for (int i = 0; i < 2; ++i)
        Res::LoadAsyn(u"Icon/down"_s, [&](AssetRequest request) { loaded += request; });
    ASSERT_TRUE(comes([&] { return loaded.size() == 2; }));
    EXPECT_EQ(loaded[0], loaded[1]);

    auto about = Res::Load<TemplateAsset>(u"AboutScreen"_s);
    SceneObject first = Res::Instantiate(*about), second = Res::Instantiate(*about);
    EXPECT_NE(first, second);
    Res::Destroy(second);
    // A destroyed clone is handed out again instead of a new one.
    EXPECT_EQ(Res::Instantiate(*about), second);

    // Icon/up, Icon/down and AboutScreen are three names, and 3 to 28 add 26, which makes 29. With
    // those the picture outlives the scene change; with one more, UnloadAssets() lets go of it.
    for (int count = 3; count < 29; ++count) Res::Load<QImage>(QString::number(count));
    for (const QString& scene : {Res::transitionScene, u"Scenes/Next.scene"_s})
        Scenes::declare(scene, [] { return nullptr; });
    QString arrived;
    Res::LoadSceneAsyn(u"Scenes/Next.scene"_s, [&](QString name) { arrived = name; });
    EXPECT_TRUE(comes([&] { return arrived == u"Next"; }));
    EXPECT_FALSE(first.inScene());
    EXPECT_FALSE(picture.expired());
    Res::Load<QImage>(u"the thirtieth"_s);
    Res::UnloadAssets();
    EXPECT_TRUE(picture.expired());
}

}  // namespace
