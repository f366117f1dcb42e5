/*
 * Plays the update check before the login against a local file server that offers a release, with
 * a tablet folder that already holds packages. reset() prepares both; a test then typically
 * changes the release's configuration, publishes it, calls Init() and alternates next(), which
 * waits for a dialog or the completion, with answer(). The fixture counts the completions sent
 * over PanelEventsCenter, so a login that goes on twice shows up too. The internet check answers
 * from isOnline, and the installer notes paths without installing anything. One test stands apart
 * and checks how sizes are written.
 */
#include "update/updatecheck.h"

#include <gmock/gmock.h>

#include "clinic-server/fileserver.h"
#include "core/deployment.h"
#include "core/overlays/tippanel.h"
#include "platform/native.h"
#include "platform/network.h"
#include "support/release.h"
#include "support/screens.h"
#include "support/support.h"
#include "update/updatepanel.h"

namespace {

QString own(const char* file) { return VersionCtr::baseDataPath() + QString::fromLatin1(file); }

bool isOnline;

struct Installer : UTool {
    void installApk(const QString& path) override { installed += path; }
    QStringList installed;
};

// A tablet that has everything, and a server with a release for it.
class UpdateCheckTest : public testing::Test, public Owner {
protected:
    // The order matters: the screens are opened before reset() sends a command to them, and the
    // server must listen before reset() builds addresses from its port.
    UpdateCheckTest() {
        static constexpr const Screen* screens[] = {&TipPanelScreen, &UpdatePanelScreen};
        openScreens(screens);
        PanelEventsCenter::sNotifier.Regist(PanelEvents::CHECK_UPDATE_COMPLETE,
                                            {this, &UpdateCheckTest::OnComplete});
        setInternetCheck([] { return isOnline; });
        UTool::replace(&installer);
        EXPECT_TRUE(server.listen(0));
        reset();
    }
    // installer is a member and about to go, so UTool must not keep pointing at it.
    ~UpdateCheckTest() override { UTool::replace(nullptr); }

    // Brings back the starting state between the cases of one test: no panel, online, a new
    // release and a tablet that holds apkB and firmwareC. The tablet's folder is emptied first, so
    // that no cached configuration or downloaded package reaches the next case.
    void reset() {
        sendCommand(PanelEvents::PANEL_UPDATE_CLOSE);
        isOnline = true;
        completed = 0;
        installer.installed.clear();
        Deployment::set("Url", address() + u"/Configuration.scf"_s);
        Deployment::set("UrlBak", QString());
        QDir(VersionCtr::baseDataPath()).removeRecursively();
        release.emplace(folder, address());
        QDir().mkpath(VersionCtr::baseDataPath());
        for (const char* file : {"apkB", "firmwareC"})
            QFile::copy(folder + u'/' + QString::fromLatin1(file), own(file));
    }
    QString address() const { return format(u"http://127.0.0.1:{0}", server.port()); }

    void OnComplete(const EventArguments& arguments) {
        EXPECT_EQ(*arguments.param.as<IntValue>(), IntValue{0});
        ++completed;
    }

    // The frame of the dialog that waits for an answer; none when no dialog does.
    static SceneObject dialog() {
        // The sure button decides, not the frame: UpdatePanel can be open with its slider and ask
        // nothing.
        for (const QString& path : {u"TopCanvas/TipPanel/BgUpFrame"_s, u"Canvas/UpdatePanel"_s}) {
            SceneObject frame = Scene::find(path);
            if (frame.find(sure).activeInHierarchy()) return frame;
        }
        return {};
    }

    // The title of the next dialog, or "complete" when the login goes on instead.
    QString next() {
        EXPECT_TRUE(pumpUntil([this] {
            tick(1, 0);  // without time passing, no request runs out of it on a busy machine
            return completed || dialog();
        }));
        // Comes before the dialog, because both can be there at once: when the application is due
        // to be installed again, the login goes on while a dialog still asks.
        if (completed) return u"complete"_s;
        auto title = dialog().find<Text>(u"Title"_s);
        return (title ? title : dialog().find<Text>(u"DownText"_s)).text();
    }

    // The first three are indices into buttons in answer(), so their order is tied to that array.
    // The last two stand for a dialog that goes away without a button.
    enum Answer { Sure, Cancel, Close, Command, Replace };
    static void answer(Answer answer) {
        static const QString buttons[] = {sure, u"group/CancelButton"_s, u"CloseButton"_s};
        if (answer <= Close) {
            SceneObject button = dialog().find(buttons[answer]);
            ASSERT_TRUE(button.activeInHierarchy());
            return raise(button, "clicked");
        }
        // Opens another tip in place of the waiting one and goes on to close that too, so the end
        // of the first must be noticed without any of its buttons.
        if (answer == Replace) {
            auto other = TipPanelParam::Get();
            other->Init(u"提示"_s, u"日志提交成功"_s, u"确认"_s, [] {});
            sendCommand(PanelEvents::PANEL_TIP_OPEN, other);
        }
        sendCommand(PanelEvents::PANEL_TIP_CLOSE);
    }

    static inline const QString sure = u"group/SureButton"_s;
    const QString folder = testFolder() + u"/www"_s;
    FileServer server{folder};
    std::optional<Release> release;
    Installer installer;
    int completed = 0;
};

// What stands in the way of the login, and how the operator gets past it.
TEST_F(UpdateCheckTest, EveryWayThroughItLeadsToTheLogin) {
    struct Way {
        const char* name;
        std::function<void()> situation;
        std::vector<std::pair<const char*, Answer>> dialogs;
    };
    // Taken once for all ways: emplace() in reset() builds the new Release in the same storage, so
    // this reference and the lambdas that use it reach the current one.
    VersionConfig::Configuration& config = release->config.Config;
    auto offline = [] { isOnline = false; };
    auto misconfigured = [] { Deployment::set("Url", u"http://:9001/"_s); };
    auto update = [&] { config.ApkB.AppVersionCode = u"1.1"_s; };
    auto damaged = [&] { config.ApkB.Crc = u"0"_s; };
    auto missing = [&] {
        config.ApkB.AppVersionCode = u"1.1"_s;
        config.ApkB.ApkDownloadUrl = address() + u"/none"_s;
    };
    auto forced = [&](auto situation) {
        return [&, situation] {
            situation();
            config.ApkB.ForceUpdate = 1;
        };
    };

    // The same answer means different things: at 网络异常 Sure goes on and Cancel tries again, while
    // at 更新异常 Sure tries again and Cancel goes on. So "offline, tried again" sees its dialog
    // twice, and "missing, tried again" gets its second 更新异常 from the Sure given to the first.
    const Way ways[] = {
        {"nothing to do", [] {}, {}},
        {"no update server", [] { Deployment::set("Url", QString()); }, {}},
        {"offline, accepted", offline, {{"网络异常", Sure}}},
        {"offline, closed", offline, {{"网络异常", Close}}},
        {"offline, closed by command", offline, {{"网络异常", Command}}},
        {"offline, replaced", offline, {{"网络异常", Replace}}},
        {"offline, tried again", offline, {{"网络异常", Cancel}, {"网络异常", Sure}}},
        {"misconfigured, accepted", misconfigured, {{"配置异常", Sure}}},
        {"misconfigured, closed by command", misconfigured, {{"配置异常", Command}}},
        {"misconfigured, replaced", misconfigured, {{"配置异常", Replace}}},
        {"an update, declined", update, {{"发现内容更新", Cancel}}},
        {"an update, wanted", update, {{"发现内容更新", Sure}}},
        {"a forced update", forced(update), {{"发现内容更新", Sure}}},
        {"damaged, given up", damaged, {{"发现内容更新", Sure}, {"更新异常", Cancel}}},
        {"damaged, closed", damaged, {{"发现内容更新", Sure}, {"更新异常", Close}}},
        {"missing, tried again",
         missing,
         {{"发现内容更新", Sure}, {"更新异常", Sure}, {"更新异常", Replace}}},
    };
    for (const Way& way : ways) {
        SCOPED_TRACE(way.name);
        reset();
        // Has to come before publish(), so that the release goes out with the changed
        // configuration.
        way.situation();
        release->publish();
        UpdateCheck::Instance().Init();
        for (auto [title, answered] : way.dialogs) {
            EXPECT_THAT(next().toStdString(), testing::HasSubstr(title));
            answer(answered);
        }
        EXPECT_EQ(next(), u"complete"_s);
        tick(5);
        EXPECT_EQ(completed, 1);
        EXPECT_FALSE(dialog());
    }
}

// The checksum asks for "abc" while the server still has other content, so the download fails and
// starts again however the dialog is left. The tablet's copy must stay untouched until the
// server's file is replaced and a download passes the checksum.
TEST_F(UpdateCheckTest, AForcedPackageIsTriedUntilItArrives) {
    auto& package = release->config.Config.ApkC;
    package.Crc = u"352441C2"_s;  // of "abc"
    package.ForceUpdate = 1;
    release->publish();
    writeWhole(own("firmwareC"), "old");
    UpdateCheck::Instance().Init();
    next();
    EXPECT_FALSE(dialog().find(u"group/CancelButton"_s).activeInHierarchy());
    answer(Sure);
    for (Answer leave : {Sure, Command, Replace}) {
        EXPECT_EQ(next(), u"更新异常"_s);
        EXPECT_FALSE(dialog().find(u"group/CancelButton"_s).activeInHierarchy());
        EXPECT_EQ(contentOf(own("firmwareC")), "old") << "until a new one is verified";
        answer(leave);
        EXPECT_TRUE(Scene::find(u"Canvas/UpdatePanel/Slider"_s).activeInHierarchy());
    }
    // Waits for the last retry to fail; replaced earlier, the server's file could still be caught
    // by that download.
    next();
    writeWhole(folder + u"/firmwareC"_s, "abc");
    answer(Sure);
    EXPECT_EQ(next(), u"complete"_s);
    EXPECT_EQ(contentOf(own("firmwareC")), "abc");
    EXPECT_EQ(VersionCtr::IsNeedUpdate(u"1.0.3"_s, 6, true).kind, 2);
}

TEST_F(UpdateCheckTest, ForcedPackagesThatArrivedDontWaitForOthers) {
    VersionConfig::Configuration& config = release->config.Config;
    for (VersionConfig::Apk* package : {&config.ApkA, &config.ApkB}) {
        package->AppVersionCode = u"1.1"_s;
        package->ForceUpdate = 1;
    }
    // Not forced and impossible to satisfy, so the dialog keeps coming although the two forced
    // packages have arrived. Fetching apkB again would fail once it is removed below, and as a
    // forced package it would then keep Cancel from reaching the login.
    config.ApkC.Crc = u"0"_s;
    release->publish();
    UpdateCheck::Instance().Init();
    next();
    answer(Sure);
    for (Answer leave : {Sure, Cancel}) {
        EXPECT_EQ(next(), u"更新异常"_s);
        QFile::remove(folder + u"/apkB"_s);  // it isn't fetched again
        answer(leave);
    }
    EXPECT_EQ(next(), u"complete"_s);

    // An operator who cancels gets no installer now, but the offer at the next start.
    completed = 0;
    config.ApkC.Crc = CRC32Tool::GetFileCRC32(own("firmwareC"));
    writeWhole(folder + u"/apkB"_s, "apkB");
    release->publish();
    UpdateCheck::Instance().Init();
    EXPECT_TRUE(next().contains(u"发现内容更新"_s));
    EXPECT_TRUE(installer.installed.isEmpty());
    answer(Sure);
    EXPECT_TRUE(tickUntil([this] { return !installer.installed.isEmpty(); }));
}

TEST_F(UpdateCheckTest, GoesOnWhenTheInternetComesBack) {
    release->config.Config.ApkB.AppVersionCode = u"1.1"_s;
    release->publish();
    // Cuts the connection as soon as a download reports progress, so each round of the loop is
    // interrupted on the way.
    struct Watch : Owner {
        void OnSlider(const EventArguments&) { isOnline = false; }
    } watch;
    PanelEventsCenter::sNotifier.Regist(PanelEvents::PANEL_UPDATE_SLIDER, {&watch, &Watch::OnSlider});
    UpdateCheck::Instance().Init();
    // Whichever way the dialog is left, the check comes back to the offer, since isOnline is true
    // again before the answer.
    for (Answer leave : {Sure, Cancel, Close, Command, Replace}) {
        EXPECT_TRUE(next().contains(u"发现内容更新"_s));
        answer(Sure);
        EXPECT_EQ(next(), u"网络异常"_s);
        EXPECT_FALSE(Scene::find(u"Canvas/UpdatePanel"_s).activeInHierarchy());
        isOnline = true;
        answer(leave);
    }
    EXPECT_TRUE(next().contains(u"发现内容更新"_s));
    answer(Cancel);
    EXPECT_EQ(next(), u"complete"_s);
}

TEST_F(UpdateCheckTest, AFailureOnTheWayEndsIt) {
    release->publish();
    struct Screen : Owner {
        void OnVersion(const EventArguments&) { throw std::runtime_error("no view"); }
    } screen;
    PanelEventsCenter::sNotifier.Regist(PanelEvents::UPDATE_LOCAL_VERSION, {&screen, &Screen::OnVersion});
    UpdateCheck::Instance().Init();
    EXPECT_EQ(next(), u"complete"_s);
}

TEST_F(UpdateCheckTest, TheNewestConfigurationIsInForce) {
    // As unsigned numbers these are 4,294,967,295 and 4,294,967,294, far from the versions used.
    // broken is also written to the cached file as its version, so that file would win by number
    // if its unreadable AppVersionCode didn't rule it out.
    constexpr quint32 none = -1, broken = -2;
    // The packaged configuration has version 1 and the host 127.0.0.1. With nothing cached, a
    // fetched 2 is used and saved, 1 is used but not saved, and 0 is ignored. A cached one becomes
    // the local one from version 1 on, but without internet not even a cached 5 is used.
    struct {
        const char* name;
        quint32 cached, fetched;
        bool online;
        const char* local;
        const char* inForce;
        bool isSaved;
    } cases[] = {
        {"a newer one", none, 2, true, "127.0.0.1", "fetched", true},
        {"as new as the packaged one", none, 1, true, "127.0.0.1", "fetched", false},
        {"an older one", none, 0, true, "127.0.0.1", "127.0.0.1", false},
        {"cached, as new", 1, 0, true, "cached", "cached", false},
        {"cached, older", 0, 0, true, "127.0.0.1", "127.0.0.1", false},
        {"cached, damaged", broken, 1, true, "127.0.0.1", "fetched", false},
        {"cached, without internet", 5, 5, false, "127.0.0.1", "127.0.0.1", false},
    };
    for (const auto& [name, cached, fetched, online, local, inForce, isSaved] : cases) {
        SCOPED_TRACE(name);
        reset();
        isOnline = online;
        VersionConfig& config = release->config;
        config.Config.Host = u"cached"_s;
        config.Version = cached;
        if (cached == broken) config.Config.ApkB.AppVersionCode = u"new"_s;
        QByteArray before = cached == none ? QByteArray() : toJsonText(config);
        if (cached != none) writeWhole(own("Configuration.scf"), before);
        config.Config.Host = u"fetched"_s;
        config.Config.ApkB.AppVersionCode = u"1.0.3"_s;
        config.Version = fetched;
        release->publish();

        UpdateCheck::Instance().Init();
        if (!online) {
            next();
            answer(Sure);
        }
        EXPECT_EQ(next(), u"complete"_s);
        EXPECT_EQ(VersionCtr::mLocalVersionConfig.Config.Host, QString::fromLatin1(local));
        EXPECT_EQ(VersionCtr::OutVersionConfig.Config.Host, QString::fromLatin1(inForce));
        EXPECT_EQ(contentOf(own("Configuration.scf")), isSaved ? toJsonText(config) : before);
    }
}

TEST_F(UpdateCheckTest, TheBackupAddressCountsWhenTheFirstHasNothingToRead) {
    release->config.Config.Host = u"backup"_s;
    release->publish();
    writeWhole(folder + u"/damaged"_s, "no configuration");
    // A blank address, one without a host, and one that answers with something other than a
    // configuration. The backup is written with a backslash, which has to become a slash on the
    // way.
    for (const QString& url : {u" "_s, u"http://:1"_s, address() + u"/damaged"_s}) {
        // Not reset(), which would build a new release and lose the host set above.
        completed = 0;
        Deployment::set("Url", url);
        Deployment::set("UrlBak", address() + u"\\Configuration.scf"_s);
        UpdateCheck::Instance().Init();
        EXPECT_EQ(next(), u"complete"_s) << url.toStdString();
        EXPECT_EQ(VersionCtr::OutVersionConfig.Config.Host, u"backup"_s);
    }
}

TEST_F(UpdateCheckTest, OffersWhatIsOldMissingOrDamaged) {
    VersionConfig::Configuration& config = release->config.Config;
    const std::tuple<const char*, std::function<void()>, const char*> cases[] = {
        {"a newer application", [&] { config.ApkA.AppVersionCode = u"1.0.10"_s; }, "A"},
        {"an older application", [&] { config.ApkA.AppVersionCode = u"1.0.2"_s; }, ""},
        {"a newer one for devices", [&] { config.ApkB.AppVersionCode = u"1.0.3.0"_s; }, "B"},
        {"an older one", [&] { config.ApkB.AppVersionCode = u"1.0"_s; }, ""},
        {"none for devices", [] { QFile::remove(own("apkB")); }, "B"},
        {"newer firmware", [&] { config.ApkC.AppVersionCode = u"10"_s; }, "C"},
        {"damaged firmware", [] { writeWhole(own("firmwareC"), "damaged"); }, "C"},
    };
    for (const auto& [name, situation, needed] : cases) {
        SCOPED_TRACE(name);
        reset();
        situation();
        // Set in each case, but it takes the cancel button away only where the firmware itself is
        // needed, as the check of that button below shows.
        config.ApkC.ForceUpdate = 1;
        release->publish();
        takeLog();
        UpdateCheck::Instance().Init();
        EXPECT_EQ(next() == u"complete"_s, !*needed);
        // For "B" the log must say that B alone is needed. An empty needed starts with a null
        // character, which equals none of the letters. chopped(1) drops the comma after the last
        // entry.
        QString needs = u"[Log]"_s;
        for (char letter : {'A', 'B', 'C'})
            needs += format(u"mNeedUpdateAPK{0}:{1},", QChar::fromLatin1(letter), *needed == letter);
        EXPECT_TRUE(takeLog().contains(needs.chopped(1)));
        if (!*needed) continue;
        EXPECT_EQ(dialog().find(u"group/CancelButton"_s).activeInHierarchy(), *needed != 'C');
        EXPECT_EQ(dialog().find<Text>(u"Scroll View/Viewport/Content/ContentText"_s).text(),
                  u"New in apkA"_s);
    }
}

TEST_F(UpdateCheckTest, HasItsOwnApplicationInstalledUntilItIs) {
    release->config.Config.ApkA.AppVersionCode = u"1.1"_s;
    release->publish();
    auto installs = [this] {
        answer(Sure);
        EXPECT_TRUE(pumpUntil([this] {
            tick();
            return !installer.installed.isEmpty();
        }));
        EXPECT_EQ(std::exchange(installer.installed, {}), QStringList{own("apkA")});
        EXPECT_EQ(contentOf(own("apkA")), "apkA");
        // In the loop below next() has already seen this completion, and accepting the
        // installation must not add another.
        EXPECT_EQ(std::exchange(completed, 0), 1);
        EXPECT_FALSE(Scene::find(u"Canvas/UpdatePanel"_s));
    };
    UpdateCheck::Instance().Init();
    EXPECT_TRUE(next().contains(u"发现内容更新"_s));
    installs();

    // The application is still the old one: with the file and without it.
    for (const QString& missing : {folder + u"/apkA"_s, own("apkA")}) {
        ASSERT_TRUE(QFile::rename(missing, testFolder() + u"/aside"_s));
        UpdateCheck::Instance().Init();
        EXPECT_EQ(next(), u"complete"_s);
        EXPECT_TRUE(dialog().find<Text>(u"DownText"_s).text().contains(u"即将重新安装"_s));
        EXPECT_FALSE(dialog().find(u"group/CancelButton"_s).activeInHierarchy());
        installs();
        QFile::rename(testFolder() + u"/aside"_s, missing);
    }
}

TEST(UpdateCheck, ShowsSizesInTheirUnit) {
    // Kilobytes are cut to whole ones, so 1536 bytes, or 1.5 KB, show as 1.00KB, while megabytes
    // keep their decimals: 40,000,000 / 1,048,576 is about 38.147, shown as 38.15MB.
    const std::pair<qint64, const char*> cases[] = {{0, "0.00B"},          {1023, "1023.00B"},
                                                    {1536, "1.00KB"},      {1'048'575, "1023.00KB"},
                                                    {1'048'576, "1.00MB"}, {40'000'000, "38.15MB"}};
    for (auto [bytes, shown] : cases) EXPECT_EQ(UpdateCheck::GetDisplaySize(bytes).toStdString(), shown);
}

}  // namespace
