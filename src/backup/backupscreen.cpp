/*
 * Lets the operator back up or restore the database, to or from a USB drive or the server. Two
 * toggles choose the direction and two the place; OnSure reads them and picks one of four jobs.
 * Each job asks for confirmation, waits on the shared timer and then calls SQLiteBackupHelper,
 * which reports to endBackup or endRestore. Those are static and look the panel up afresh, because
 * the view may be gone by then.
 */
#include "backup/backupscreen.h"

#include "backup/places.h"
#include "backup/sqlitebackuphelper.h"
#include "core/androidproxy.h"
#include "core/deployment.h"
#include "core/gametool.h"
#include "core/logger.h"
#include "core/overlays/dialogs.h"
#include "core/playerprefs.h"
#include "core/timer.h"
#include "core/ui/panelmanager.h"
#include "device/bindings.h"
#include "localdb/sql/sqliteasynchelper.h"
#include "net/link/statuscodes.h"
#include "patients/usermanager.h"
#include "platform/clock.h"

namespace {

void toast(const QString& text) { AndroidCommonProxy::Instance().Toast(text); }

// The result stands for the stored setting and is no mere copy of its number: endBackup writes
// through it. Each mode has its own entry, and offline the default is -1, which RefreshWarmTipText
// shows as never backed up.
StoredInt lastBackupTime() {
    return Deployment::flag("offline") ? StoredInt{"Offline/BACKUP_CACHE_DATETIME", -1}
                                       : PlayerPrefsTool::Cache_BackupDatetime;
}

// Captures the text by value, as the helper calls back after the argument is gone.
SQLiteBackupHelper::OnBegin toasting(const QString& text) {
    return [text](const QString&, const QString&) { toast(text); };
}

// The job goes on without the screen, so nothing of it may hold the view.
void afterConfirmation(const QString& question, void (*job)(SQLiteBackupHelper&)) {
    // Since job is a plain function pointer, a lambda that captures the view does not compile
    // here.
    CommonTools::ask(question, [job] {
        GlobalFunction::GTimer.SetTimeout([job](TimeoutInfo*) { job(SQLiteBackupHelper::Instance()); }, 2);
    });
}

// Without a clinic server the operators and patients are now those of the backup, and the number of a patient
// whom the backup lacks goes to the next new patient. No device is at work, or the restore would have been
// refused.
void beginAnewWithTheBackup() {
    // The bindings go first, because a patient number may now belong to someone else.
    CacheUtil::forgetAllBindings();
    if (!UserManager::hasLeft) LogInAgain();
    // These plans were loaded before the restore and no longer match the database.
    for (const auto& [pid, patient] : UserManager::PlayerDic)
        patient->TrainPlan = {};  // of the patients who stay
}

class BackupView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void Init() override {
        mLastClickDateTime = {};
        SQLiteBackupHelper::Init();
    }

    void InitEvent() override {
        mBackupToggle.onChange([this](bool isOn) { OnBackupChanged(isOn); });
        mRecoverToggle.onChange([this](bool isOn) { OnRecoverChanged(isOn); });
    }

    // The closing refresh does not rely on the toggles reporting a change, as they may already
    // stand the way they are set here.
    void OnShow() override {
        mProgressSlider.setValue(0);
        mBackupToggle.setOn(true);
        mRecoverToggle.setOn(false);
        mUToggle.setOn(false);
        mNetToggle.setOn(true);
        mProgressSlider.setActive(false);
        RefreshWarmTipText();
    }

    // The view is destroyed by this call, so nothing may use its members afterwards.
    void OnBackBt() { UIPanelManager::DestroyPanel(this); }

    void OnSure() {
        // Only an accepted press moves the stored time, so refused ones do not prolong the wait:
        // after a press at 0, one at 3 is refused, and one at 6 is measured from 0, not from 3.
        if (!Tool::IsOverTm(mLastClickDateTime, 5)) return toast(u"请勿频繁操作"_s);
        mLastClickDateTime = Clock::now();
        mProgressSlider.setValue(0);
        // mNetToggle is not consulted: whenever mUToggle is off, the server is the place.
        // Likewise, mBackupToggle being off means a restore.
        bool isBackup = mBackupToggle.isOn(), isOnDrive = mUToggle.isOn();
        if (isBackup && isOnDrive) return BackupWithU();
        if (isBackup) return BackupWithNet();
        if (isOnDrive) return RecoverWithU();
        RecoverWithNet();
    }

private:
    // Reacts only to switching on. When showMode turns the other toggle off, that toggle's handler
    // does nothing, so the two cannot call each other in a loop.
    void OnBackupChanged(bool isOn) {
        if (isOn) showMode(u"U盘备份"_s, u"网络备份"_s, mRecoverToggle);
    }
    void OnRecoverChanged(bool isOn) {
        if (isOn) showMode(u"U盘恢复"_s, u"网络恢复"_s, mBackupToggle);
    }
    // The other toggle must be off before the refresh, which reads mBackupToggle: were it still
    // on, choosing a restore would show the advice for backups.
    void showMode(const QString& onDrive, const QString& onServer, const Toggle& other) {
        other.setOn(false);  // the group of the two toggles may do so only later
        mUToggleText.setText(onDrive);
        mNetToggleText.setText(onServer);
        RefreshWarmTipText();
    }

    void RefreshWarmTipText() {
        const QString advice = u"建议定期备份数据库，避免数据意外丢失。点击【立即备份】守护您的重要数据～"_s;
        const int lastBackup = lastBackupTime();
        // The backup cases add to this heading, while the restore case replaces the whole list. A
        // stored 0 counts as a time; only negative values mean that there was no backup.
        QStringList lines = {u"数据备份温馨提示\u200B"_s};
        if (!mBackupToggle.isOn())
            lines = {
                u"数据恢复谨慎提示\u200B"_s, u"恢复将覆盖为上次备份数据，未备份的最新数据会永久丢失！"_s,
                u"操作前请确认已备份最新内容，确认无误后点击【开始恢复】，完成后请核对数据完整性。请谨慎操作，守护数据安全～"_s};
        else if (lastBackup < 0)
            lines << u"您还未进行过数据备份，"_s + advice;
        else
            lines << format(u"上次备份时间：{0}。",
                            Tool::GetDateStr(lastBackup, u"yyyy年MM月dd日 HH:mm:ss"_s))
                  << advice;
        mWarmTipText.setText(lines.join(u"\r\n"_s));
    }

    static void BackupWithU() {
        afterConfirmation(u"请将备份硬件接入设备后点击确认开始备份"_s, [](SQLiteBackupHelper& helper) {
            // The name goes over as a pattern with its {0} still open, unlike the finished path in
            // BackupWithNet.
            helper.BackupDatabase(SQLiteAsyncHelper::OFFLINE_DB_PATH(), BACKUP_FOLDER(), backupNames,
                                  toasting(u"备份即将开始，请勿随意拔插设备"_s), {}, endBackup);
        });
    }
    static void BackupWithNet() {
        afterConfirmation(u"即将开始备份，请保证网络畅通"_s, [](SQLiteBackupHelper& helper) {
            // Account and time stamp are taken when the job runs, after the confirmation and the
            // delay, so the file name carries the time of the real beginning.
            helper.BackupDatabaseNet(SQLiteAsyncHelper::OFFLINE_DB_PATH(),
                                     backupFolderOf(UserManager::Account) + stampedNow(backupNames),
                                     toasting(u"备份即将开始，请保证网络畅通"_s), {}, endBackup);
        });
    }
    static void RecoverWithU() {
        afterConfirmation(u"请将备份硬件接入设备后点击确认开始恢复"_s, [](SQLiteBackupHelper& helper) {
            helper.RecoverDatabase(toasting(u"恢复即将开始，请勿随意拔插设备"_s), {}, endRestore);
        });
    }
    static void RecoverWithNet() {
        afterConfirmation(u"即将开始恢复，请保证网络畅通"_s, [](SQLiteBackupHelper& helper) {
            // Passes the account's folder, not a file, so the choice among the backups in it is
            // left to the helper.
            helper.RecoverDatabaseNetAsync(backupFolderOf(UserManager::Account),
                                           toasting(u"恢复即将开始，请保证网络畅通"_s), {}, endRestore);
        });
    }

    // A failure shows its message and leaves the stored time alone, so the screen keeps naming the
    // last backup that succeeded.
    static void endBackup(bool success, const QString& message) {
        toast(success ? u"备份成功"_s : message);
        if (!success) return;
        lastBackupTime() = static_cast<int>(GameTool::GetCurrentTimestamp());
        // The operator may have closed the panel during the backup. The cast holds because
        // BackupScreen creates a BackupView for this panel.
        if (UIPanelManager::IsOpen(BackupScreen.panel))
            static_cast<BackupView*>(UIPanelManager::panel(BackupScreen.panel))->RefreshWarmTipText();
    }
    static void endRestore(bool success, const QString& message) {
        Logger::Log(format(u"OnRecover issucc:{0},tips:{1}", success ? "True" : "False", message));
        // Only offline does a successful restore change who the operators and patients are;
        // otherwise the result is just logged and shown.
        if (success && Deployment::flag("offline")) beginAnewWithTheBackup();
        toast(success ? u"恢复成功"_s : message);
    }

    // The strings are paths of nodes below the panel, so renaming a node in the prefab means
    // changing its path here.
    Child<Toggle> mBackupToggle{this, "BackupToggle"};
    Child<Toggle> mRecoverToggle{this, "RecoverToggle"};
    Child<Text> mWarmTipText{this, "WarmTipText"};
    Child<Toggle> mUToggle{this, "ChoiseItems/UToggle"};
    Child<Text> mUToggleText{this, "ChoiseItems/UToggle/UToggleLabel"};
    Child<Toggle> mNetToggle{this, "ChoiseItems/NetToggle"};
    Child<Text> mNetToggleText{this, "ChoiseItems/NetToggle/NetToggleLabel"};
    Child<Slider> mProgressSlider{this, "ProgressSlider"};
    QDateTime mLastClickDateTime;
};

}  // namespace

// BackupView is private to this file, and this declaration is how the rest of the program reaches
// it. With closeDestroys set, no callback that outlasts the panel may keep a pointer to the view.
const Screen BackupScreen = {
    .logic = E_LogicName::BackupLogic,
    .panel = UI_PANEL_NAME::PANEL_BACKUP_VIEW,
    .prefab = "UI/UserManager/BackupPanel"_L1,
    .open = PanelEvents::PANEL_BACKUP_OPEN,
    .close = PanelEvents::PANEL_BACKUP_CLOSE,
    .closeDestroys = true,
    .buttons = {press("BackBt", &BackupView::OnBackBt), press("SureButton", &BackupView::OnSure)},
    .newView = newView<BackupView>,
};
