// Backups and restores as the operator makes them, with the real SFTP server and a folder for a drive.

#include <gmock/gmock.h>
#include <poll.h>
#include <sched.h>
#include <sys/inotify.h>
#include <sys/mount.h>
#include <unistd.h>

#include <QElapsedTimer>
#include <thread>

#include "journeys/journey.h"
#include "support/sftpserver.h"
#include "support/support.h"

namespace {

// The row 900 is the marker for these tests: a backup taken now holds 'old', changesThePatient()
// writes 'new', and a restore has worked when 'old' is back. The settings for server and drive are
// entered before the login, which starts the tablet with them.
struct Backups : testing::Test {
    Backups() {
        server.enterIn(wang.settings);
        wang.settings[u"usbFolder"_s] = drive;
        QDir().mkpath(drive);
        logsIn();
        wang.ask(u"INSERT INTO kd_people (peopleid, realname) VALUES (900, 'old')"_s);
    }
    void logsIn() {
        wang.logsIn();
        wang.does(u"wait Canvas/UserMainPanel"_s);
    }
    QString patient() const { return wang.ask(u"SELECT realname FROM kd_people WHERE peopleid = 900"_s); }
    void changesThePatient() const {
        wang.ask(u"UPDATE kd_people SET realname = 'new' WHERE peopleid = 900"_s);
    }

    // Opens the screen anew, confirms the job, and stops just before it starts.
    void confirms(const QString& mode, const QString& place) {
        // The first open makes sure that there is a back button to press, whatever was on the
        // screen before. With BackupToggle and NetToggle the presses go to
        // Canvas/BackupPanel/BackupToggle and then to Canvas/BackupPanel/ChoiseItems/NetToggle.
        wang.does(
            format(u"open PANEL_BACKUP_OPEN\npress {0}BackBt\nopen PANEL_BACKUP_OPEN\npress {0}{1}\npress "
                   u"{0}ChoiseItems/{2}\n"
                   "press {0}SureButton\npress {3}group/SureButton\npass 1.5\ngone {3}ContentText 0",
                   screen, mode, place, dialog));
    }
    QString told() { return wang.does(format(u"wait {0}ContentText\ntext {0}ContentText", dialog)).first(); }
    QString outcome() {
        QString text;
        // Adds to the 1.5 that confirms() let pass, and so goes beyond the start of the job.
        wang.does(u"pass 0.5"_s);
        // The dialog first announces that the job is about to begin. The first text without that
        // announcement is the result, and the lambda keeps it for the return after the dialog is
        // closed.
        wang.waitsUntil(u"the job's end"_s, [&] { return !(text = told()).contains(u"即将开始"_s); });
        wang.does(format(u"press {0}group/SureButton", dialog));
        return text;
    }
    // The comma runs confirms() first and returns what outcome() gives.
    QString backsUp(const QString& place) { return confirms(u"BackupToggle"_s, place), outcome(); }
    QString restores(const QString& place) { return confirms(u"RecoverToggle"_s, place), outcome(); }

    const QString screen = u"Canvas/BackupPanel/"_s, usb = u"UToggle"_s, net = u"NetToggle"_s;
    const QString drive = testFolder() + u"/usb"_s;
    // The operator is built with the clinic and so stands after it, and is also destroyed before
    // clinic and server.
    Clinic clinic;
    SftpServer server{testFolder() + u"/sftp"_s};
    Operator wang{clinic};
};

TEST_F(Backups, BringTheOldValueBackOnBothRoads) {
    const QString advice = u"text "_s + screen + u"WarmTipText"_s;
    EXPECT_TRUE(wang.does(u"open PANEL_BACKUP_OPEN\nshot first.png\n"_s + advice)
                    .first()
                    .contains(u"您还未进行过数据备份"_s));
    // The restore over the net leaves 'old' behind, so the second round starts from the same value
    // as the first.
    for (const QString& place : {net, usb}) {
        EXPECT_EQ(backsUp(place), u"备份成功"_s);
        EXPECT_TRUE(wang.does(u"shot backup.png\n"_s + advice).first().contains(u"上次备份时间：20"_s));
        changesThePatient();
        EXPECT_EQ(restores(place), u"恢复成功"_s);
        EXPECT_EQ(patient(), u"old"_s);
    }
    EXPECT_TRUE(wang.does(u"shot restore.png\n"_s + advice).first().startsWith(u"数据恢复谨慎提示"_s));
    // The labels of the places follow the mode: restore is still chosen from the last round, and
    // the switch to backup changes them.
    wang.does(
        format(u"expect {0}ChoiseItems/UToggle/UToggleLabel U盘恢复\npress {0}BackupToggle\n"
               "expect {0}ChoiseItems/NetToggle/NetToggleLabel 网络备份\npress {0}BackBt",
               screen));
    // The expression has to match the whole joined list, so there is exactly one file on the
    // server, in the operator's own folder, and one on the drive.
    EXPECT_THAT(
        (server.files() + QDir(drive + u"/VQ_DB_Backup"_s).entryList(QDir::Files)).join(u' ').toStdString(),
        testing::MatchesRegex("/data/download/DB_Software/Tolvane2/wang.yi/Tolvane_[0-9]{8}_[0-9]{6}.db "
                              "Tolvane_[0-9]{8}_[0-9]{6}.db"));

    // An examination runs on the restored database, and no restore is allowed meanwhile.
    Device device(clinic);
    wang.startsExamination(1, device, {1});
    EXPECT_EQ(restores(usb), u"有检查或训练正在进行，请结束后再恢复"_s);
    // The device and the tablet both go down here. The refusal after the new login shows that the
    // running examination is remembered beyond the tablet's process.
    device.dies();
    wang.isKilled();
    logsIn();
    EXPECT_EQ(restores(net), u"有检查或训练正在进行，请结束后再恢复"_s);
    wang.does(format(u"press {0}BackBt", screen));
    device.start();
    // The device is told to finish on every poll, so the test needn't know when it is back at its
    // examination.
    wang.waitsUntil(u"the result"_s, [&] {
        device.finishes();
        return clinic.ask(u"SELECT count(*) FROM kdvex_peoplecheckvision WHERE peopleid = 1"_s) == u"1";
    });
    wang.leaves();
    EXPECT_FALSE(
        contentOf(wang.folder + u"/files/Logs/Tolvane_log.log"_s).contains(server.password.toUtf8()));
}

TEST_F(Backups, GoOnWithoutTheirScreenWhichTellsOfDrivesAndHaste) {
    // Cancelling and pressing again at once brings the request not to hurry.
    wang.does(format(
        u"open PANEL_BACKUP_OPEN\npress {0}SureButton\npress {1}group/CancelButton\npress {0}SureButton\n"
        "expect {1}ContentText 请勿频繁操作\npress {1}group/SureButton",
        screen, dialog));
    // Removing the folder stands for pulling out the drive, and the notice comes without a press.
    QDir().rmdir(drive);
    wang.does(format(u"expect {0}ContentText 设备已经拔出\npress {0}group/SureButton", dialog));
    // Without a drive the confirmation in confirms() answers the request to plug one in, so the
    // job starts and fails.
    EXPECT_EQ(backsUp(usb), u"失败，未检测到硬件设备"_s);
    QDir().mkdir(drive);
    wang.does(
        format(u"expect {0}ContentText 设备已经接入，请勿随意拔插设备\npress {0}group/SureButton", dialog));

    // The screen is left between confirmation and start; the result must still be told and the
    // time of the backup noted.
    confirms(u"BackupToggle"_s, usb);
    wang.does(format(u"press {0}BackBt", screen));
    EXPECT_EQ(outcome(), u"备份成功"_s);
    EXPECT_TRUE(wang.does(format(u"open PANEL_BACKUP_OPEN\ntext {0}WarmTipText", screen))
                    .first()
                    .contains(u"上次备份时间"_s));
}

TEST_F(Backups, AskForADriveUntilItIsThere) {
    wang.does(u"open PANEL_BACKUP_OPEN"_s);
    QDir().rmdir(drive);
    const QString question =
                      format(u"expect {0}ContentText 请将备份硬件接入设备后点击确认开始备份\n", dialog),
                  sure = format(u"press {0}group/SureButton\n", dialog);
    wang.does(
        format(u"expect {1}ContentText 设备已经拔出\n{2}press {0}BackupToggle\n"
               "press {0}ChoiseItems/UToggle\npress {0}SureButton\n{3}",
               screen, dialog, sure, question));
    // The question must stay through each change. The last value is true, as the confirmation that
    // follows needs the drive.
    for (bool isThere : {true, false, true}) {  // a loose contact
        isThere ? QDir().mkdir(drive) : QDir().rmdir(drive);
        wang.does(u"pass 0.5\nframes 30\n"_s + question);
    }
    // The notice about the drive waits behind the question and shows once that is answered.
    wang.does(sure + format(u"\nexpect {0}ContentText 设备已经接入，请勿随意拔插设备\n{1}", dialog, sure));
    EXPECT_EQ(outcome(), u"备份成功"_s);
}

TEST_F(Backups, NeverHoldUpTheEndOfTheApplication) {
    server.freezes();
    confirms(u"BackupToggle"_s, net);
    // Only when connecting has begun is there something that could hold up the end.
    wang.waitsUntil(u"the link"_s, [&] {
        return contentOf(wang.folder + u"/files/Logs/Tolvane_log.log"_s).contains("ConnectAsync");
    });
    QElapsedTimer time;
    time.start();
    wang.leaves();
    EXPECT_LT(time.elapsed(), 10'000);  // the link would wait for 15 s
}

TEST(BackupsOnAFullDrive, LeaveTheOlderOneTheNewest) {
    // In a view of the file system that only this test has.
    const QByteArray drive = QFile::encodeName(testFolder() + u"/usb"_s);
    QDir().mkpath(QFile::decodeName(drive));
    // The order matters: first a mount namespace of its own, then private propagation so that no
    // mount reaches the rest of the system, and last a drive of 2 MiB.
    if (unshare(CLONE_NEWNS) != 0 || mount("none", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) != 0 ||
        mount("none", drive, "tmpfs", 0, "size=2m") != 0)
        GTEST_SKIP() << "Mounting needs the rights of root";
    // Made by hand instead of through TEST_F, whose fixture would exist before the mount.
    // Processes started from here on inherit the new view and see the small drive.
    struct : Backups {
        void TestBody() override {}
    } at;
    EXPECT_EQ(at.backsUp(at.usb), u"备份成功"_s);
    at.changesThePatient();
    // Three million bytes exceed the 2,097,152 of the drive, and being random they can't be
    // compressed to fit.
    at.wang.ask(u"CREATE TABLE ballast AS SELECT randomblob(3000000)"_s);
    EXPECT_EQ(at.backsUp(at.usb), u"存储空间不足"_s);
    // The failed backup must leave no partial file, or the restore would take that as the newest.
    EXPECT_EQ(QDir(at.drive + u"/VQ_DB_Backup"_s).entryList(QDir::Files).size(), 1);
    EXPECT_EQ(at.restores(at.usb), u"恢复成功"_s);
    EXPECT_EQ(at.patient(), u"old"_s);
    // Detaches even if the drive is still in use, since the tablet lives until the end of this
    // scope.
    umount2(drive, MNT_DETACH);
}

// Counts the files that the tablet makes, closes, renames and removes beside its database, from the first one
// that it makes, and kills it at one of these steps.
class FileSteps {
public:
    // The default of -1 is never reached by the count, so such an object only counts.
    explicit FileSteps(const Operator& wang, int lastStep = -1) {
        inotify_add_watch(m_changes, QFile::encodeName(wang.folder + u"/files/VQ_Database/Online"_s),
                          IN_CREATE | IN_CLOSE_WRITE | IN_MOVED_TO | IN_DELETE);
        m_thread =
            std::jthread([=, this, tablet = static_cast<pid_t>(wang.processId())](std::stop_token stop) {
                for (pollfd change{m_changes, POLLIN, 0}; !stop.stop_requested();) {
                    // The events are read in place, so the buffer needs their alignment. The poll
                    // of 10 ms lets the loop notice a stop soon when nothing changes.
                    alignas(inotify_event) char events[4096];
                    const auto size = poll(&change, 1, 10) > 0 ? read(m_changes, events, sizeof events) : 0;
                    for (ssize_t at = 0; at < size;) {
                        const auto* event = reinterpret_cast<inotify_event*>(events + at);
                        // Nothing counts before the first creation, which is step 1. Equality
                        // makes the kill happen once, however many events follow.
                        if ((count > 0 || event->mask & IN_CREATE) && ++count == lastStep)
                            kill(tablet, SIGKILL);
                        // Events differ in length, as the name of the file follows each one.
                        at += static_cast<ssize_t>(sizeof *event + event->len);
                    }
                }
                close(m_changes);
            });
    }
    std::atomic<int> count = 0;

private:
    const int m_changes = inotify_init1(IN_CLOEXEC);
    // Declared last and so destroyed first: its destructor stops and joins the thread while the
    // count and the descriptor still exist.
    std::jthread m_thread;
};

// Four rounds of five kills, spread over all that a restore does with files.
struct RestoresUnderKills : Backups, testing::WithParamInterface<int> {
    // Rounds 0 and 2 restore over the net, 1 and 3 from the drive.
    const QString place = GetParam() % 2 ? usb : net;

    int stepsOfAWholeRestore() {
        changesThePatient();
        FileSteps steps(wang);
        EXPECT_EQ(restores(place), u"恢复成功"_s);
        const int count = steps.count;
        EXPECT_EQ(patient(), u"old"_s);
        return count;
    }
};
INSTANTIATE_TEST_SUITE_P(Round, RestoresUnderKills, testing::Range(0, 4));

TEST_P(RestoresUnderKills, LeaveTheOldDatabaseOrTheNew) {
    ASSERT_EQ(backsUp(place), u"备份成功"_s);
    // Written after the backup, which therefore lacks it. A finished restore has to carry it over
    // into the restored database.
    wang.ask(u"INSERT INTO cached_delayUSend_request (protocol, request_data) VALUES (1, 'owed')"_s);
    const int steps = stepsOfAWholeRestore();
    // Round 0 takes the moments 0, 4, 8, 12 and 16, round 3 takes 3, 7, 11, 15 and 19, so each of
    // the twenty comes once.
    for (int moment = GetParam(); moment < 20; moment += 4) {
        changesThePatient();
        confirms(u"RecoverToggle"_s, place);
        try {
            // Maps the moments onto the steps from first to last. With 39 steps, moment 0 kills at
            // 1, moment 10 at 21 and moment 19 at 39.
            FileSteps killer(wang, 1 + moment * (steps - 1) / 19);
            outcome();
        } catch (const std::runtime_error&) {  // the kill came in time, as it may not on a busy machine
        }
        // Ends the tablet also when the restore was faster than the kill, so that each login
        // starts it anew.
        wang.isKilled();
        logsIn();
        EXPECT_EQ(wang.ask(u"PRAGMA integrity_check"_s), u"ok"_s) << moment;
        EXPECT_THAT(patient().toStdString(), testing::AnyOf("old", "new")) << moment;
        EXPECT_EQ(wang.ask(u"SELECT request_data FROM cached_delayUSend_request"_s), u"owed"_s) << moment;
    }
    stepsOfAWholeRestore();  // whatever the kills have left behind
}

}  // namespace
