/*
 * Brings the content up to date before the main scene starts, or starts that scene at once when no
 * content server is configured. launch() declares the scenes and loads the launcher, whose screen
 * runs one update routine: it fetches the list of versions, compares it with the local bundles,
 * asks, downloads and then loads the main scene. Errors travel as texts, an empty one meaning
 * success, and lead to a question whether to try again. The release notes load beside this and are
 * shown as far as they have arrived.
 */
#include "update/launcher/launcher.h"

#include "core/deployment.h"
#include "core/ui/methodtool.h"
#include "core/ui/panelmanager.h"
#include "platform/http.h"
#include "platform/network.h"
#include "update/launcher/messagebox.h"
#include "update/launcher/res.h"
#include "update/launcher/versionfile.h"
#include "update/updatecheck.h"

namespace {

using ResManager::Res;

const QString launcherScene = u"Launcher"_s, mainScene = u"Main"_s;

QUrl contentUrl() { return QUrl(Deployment::text("contentUrl")); }

// The release notes. Nothing waits for them.
struct UpdateTxtData {
    // Shared between the loading routine and the screen. It is empty until the notes arrive, and
    // again after a failed request, so the screen can show it at any time.
    static inline QString _updateTxtDataStr;

    static Routine LoadUpdateTxtData() {
        const QUrl UrlPath(Deployment::text("releaseNotesUrl"));
        if (UrlPath.isEmpty()) co_return;
        // The notes go into a message box, so their length is limited: 64 << 10 is 65536.
        HttpReply reply = co_await httpGet(UrlPath, {.timeout = 15, .longest = 64 << 10});
        _updateTxtDataStr = reply.ok() ? QString::fromUtf8(reply.body).trimmed() : QString();
        Logger::Log(u"***************************StringMessage："_s + _updateTxtDataStr);
    }
};

class UpdateScreen : public BasePanel {
public:
    using BasePanel::BasePanel;

    void OnShow() override {
        // These two run beside the update and are started first. If the question about the
        // download comes before the notes, it appears without them.
        start(whileShown, UpdateTxtData::LoadUpdateTxtData());
        start(whileShown, Bundles::watchReachability([this](bool is) { OnReachablityChanged(is); }));
        StartUpdate();
    }

    void StartUpdate() {
        m_touch.setActive(false);
        // Also the handler of the touch after a clearing. The run is kept so that askAndClear()
        // can stop it.
        m_update = start(whileShown, update());
    }

    void About() {
        SceneObject about = Res::Instantiate(*Res::Load<TemplateAsset>(u"AboutScreen"_s), Root);
        // The handler keeps its own copy of the object, since the local one is gone when the
        // button is pressed.
        about.find<Button>(u"CloseBt"_s).onClick([about] { about.destroy(); });
    }

    void Clear() { start(whileShown, askAndClear()); }

private:
    Routine update() {
        // Success leaves the routine from inside the loop. The loop itself ends only when the user
        // declines another try, and then the application quits.
        for (bool tries = true; tries;) {
            showNotes(false);
            OnMessage(u"正在获取版本信息..."_s);
            if (!isNetworkReachable()) {
                tries = co_await ask(u"请检查网络连接状态"_s, u"重试"_s, u"退出"_s);
                continue;
            }
            QString error = co_await fetchContent();
            if (error.isEmpty()) co_return OnComplete();
            tries = co_await ask(format(u"获取服务器版本失败：{0}", error), u"确定"_s, u"取消"_s);
        }
        Quit();
    }

    // Gives what went wrong.
    Task<QString> fetchContent() {
        ContentVersions versions = co_await ContentVersions::fetch(contentUrl());
        if (!versions.error.isEmpty()) co_return versions.error;
        QList<BundleFile> missing = co_await Bundles::compare(versions.files);
        // With nothing missing, the empty text goes back without a question, and update()
        // completes.
        if (missing.isEmpty()) co_return QString();

        qint64 size = 0;
        for (const BundleFile& file : missing) size += file.size;
        bool isWanted =
            co_await ask(format(u"发现内容更新，总计需要下载 {0} 内容\n{1}",
                                UpdateCheck::GetDisplaySize(size), UpdateTxtData::_updateTxtDataStr),
                         u"下载"_s, u"退出"_s);
        if (!isWanted) {
            Quit();
            // Ends the routine without a result. An empty text would count as success and load the
            // main scene, and any other would ask for another try while the application is
            // quitting.
            throw EndRoutine();
        }
        showNotes(true);
        Bundles::Progress progress = std::bind_front(&UpdateScreen::showDownload, this);
        co_return co_await Bundles::download(contentUrl(), missing, progress);
    }

    Routine askAndClear() {
        bool isWanted = co_await ask(u"清除数据后所有数据需要重新下载，请确认！,"_s, u"清除"_s, u"取消"_s);
        if (!isWanted) co_return;
        // The update is stopped before its files are cleared, so it can't go on downloading or
        // overwrite the message below. m_update is set by then, because OnShow() starts an update.
        m_update->stop();
        Bundles::clear();
        showNotes(false);
        OnMessage(u"数据清除完毕, TOUCH TO START"_s);
        OnProgress(0);
        // Nothing is fetched again by itself: the next update waits for this touch.
        m_touch.setActive(true);
    }

    static Task<bool> ask(const QString& text, const QString& confirm, const QString& cancel) {
        return askInMessageBox(u"提示"_s, text, confirm, cancel);
    }

    void showNotes(bool show) {
        UpdateImage.setActive(show);
        UpdateText.setText(show ? UpdateTxtData::_updateTxtDataStr : QString());
    }

    void showDownload(qint64 done, qint64 total, double speed) {
        auto shown = UpdateCheck::GetDisplaySize;
        OnMessage(
            format(u"下载中...{0}/{1}, 速度：{2}/s", shown(done), shown(total), shown(qRound64(speed))));
        // Both numbers are converted before the division, because whole numbers would give 0 until
        // the very end. 30 of 120 gives 0.25.
        OnProgress(static_cast<double>(done) / static_cast<double>(total));
    }

    void OnComplete() {
        OnProgress(1);
        OnMessage(u"更新完成"_s);
        LoadDataObj.setActive(true);
        Res::LoadSceneAsyn(mainScene);
    }

    void OnReachablityChanged(bool isReachable) {
        // A return of the network isn't announced. The message stays until the next step of the
        // update replaces it.
        if (!isReachable) OnMessage(u"网络错误"_s);
    }
    void OnMessage(const QString& text) { progressText.setText(text); }
    void OnProgress(double value) { progressBar.setValue(value); }
    static void Quit() { Res::Exit(); }

    std::shared_ptr<Run> m_update;
    Child<Slider> progressBar{this, "progressBar"};
    Child<Text> progressText{this, "progressText"}, UpdateText{this, "UpdateImage/UpdateText"};
    Child<> UpdateImage{this, "UpdateImage"}, LoadDataObj{this, "LoadDataObj"}, m_touch{this, "TouchToStart"};
};

// The change of scenes looks like the scenes before and after it.
const Screen ScenesCutScreen = {.prefab = "UI/Launcher/ScenesCut"_L1, .type = EPanelType::Component};

// The pointer to void still destroys a View, because shared_ptr remembers how its object was made.
// Whoever holds it keeps the view of the scene alive.
template <class View>
std::shared_ptr<void> sceneOf(const Screen& screen) {
    auto view = std::make_shared<View>(screen);
    view->ShowPanel(UICanvasManager::Canvas());
    return view;
}

}  // namespace

const Screen LauncherScreen = {
    .prefab = "UI/Launcher/UpdateScreen"_L1,
    .type = EPanelType::Component,
    .buttons = {press("buttonAbout", &UpdateScreen::About), press("buttonClear", &UpdateScreen::Clear),
                press("TouchToStart", &UpdateScreen::StartUpdate)},
    .newView = newView<UpdateScreen>,
};

void launch(std::function<void()> startMainScene) {
    // Without an address for the content no scene is declared and no log opened here.
    if (contentUrl().isEmpty()) return startMainScene();
    LoggerTool::Open();  // a start that gets no further is what a clinic will ask about
    Scenes::declare(launcherScene, [] { return sceneOf<UpdateScreen>(LauncherScreen); });
    Scenes::declare(Res::transitionScene, [] { return sceneOf<BasePanel>(ScenesCutScreen); });
    // The function is copied into the scene, because launch() has long returned when the update
    // loads it. There is no view to hand over, so the result is null.
    Scenes::declare(mainScene, [startMainScene] {
        startMainScene();
        return nullptr;
    });
    // Comes last, since the launcher can lead on to the other scenes, which must be declared by
    // then.
    Scenes::loadNow(launcherScene);
}
