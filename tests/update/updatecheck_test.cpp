#include "update/updatecheck.h"

#include <gmock/gmock.h>

#include "clinic-server/fileserver.h"
#include "core/deployment.h"
#include "core/tippanel.h"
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
    UpdateCheckTest() {
        static constexpr const Screen* screens[] = {&TipPanelScreen, &UpdateScreen};
        openScreens(screens);
        PanelEventsCenter::sNotifier.Regist(PanelEvents::CHECK_UPDATE_COMPLETE,
                                            {this, &UpdateCheckTest::OnComplete});
        setInternetCheck([] { return isOnline; });
        UTool::replace(&installer);
        EXPECT_TRUE(server.listen(0));
        reset();
    }
    ~UpdateCheckTest() override { UTool::replace(nullptr); }

    void reset() {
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
        if (completed) return u"complete"_s;
        auto title = dialog().find<Text>(u"Title"_s);
        return (title ? title : dialog().find<Text>(u"DownText"_s)).text();
    }

    enum Answer { Sure, Cancel, Close, Command, Replace };
    static void answer(Answer answer) {
        static const QString buttons[] = {sure, u"group/CancelButton"_s, u"CloseButton"_s};
        if (answer <= Close) {
            SceneObject button = dialog().find(buttons[answer]);
            ASSERT_TRUE(button.activeInHierarchy());
            return raise(button, "clicked");
        }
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

    const Way ways[] = {
        {"nothing to do", [] {}, {}},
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
    next();
    writeWhole(folder + u"/firmwareC"_s, "abc");
    answer(Sure);
    EXPECT_EQ(next(), u"complete"_s);
    EXPECT_EQ(contentOf(own("firmwareC")), "abc");
    EXPECT_EQ(VersionCtr::IsNeedUpdate(u"1.0.3"_s, 6, true).kind, 2);
}

TEST_F(UpdateCheckTest, GoesOnWhenTheInternetComesBack) {
    release->config.Config.ApkB.AppVersionCode = u"1.1"_s;
    release->publish();
    struct Watch : Owner {
        void OnSlider(const EventArguments&) { isOnline = false; }
    } watch;
    PanelEventsCenter::sNotifier.Regist(PanelEvents::PANEL_UPDATE_SLIDER, {&watch, &Watch::OnSlider});
    UpdateCheck::Instance().Init();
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

}  // namespace
