// A tablet that has no clinic server.

#include <QDir>
#include <QTcpServer>

#include "journeys/journey.h"
#include "platform/folders.h"
#include "support/support.h"

namespace {

// Plays whole working days on a tablet whose clinic server is stopped, with a bare listener on the
// server's port that must have seen no connection by the end. The fixture logs in offline and
// leaves one patient with ten bought trainings in the list's first row. From there each test
// drives the screen with text commands, lets the simulated device end its items, and reads the
// app's own database to see what was kept. Kills, logouts, a ruined database and a restore come
// between these steps.
struct AloneInTheClinic : testing::Test {
    static inline const QString list = u"Canvas/UserMainPanel/WhiteBgImg/"_s,
                                row = list + u"ToolContent/Row/"_s, form = u"Canvas/AddUserPanel/"_s,
                                name = form + u"ScrollView/Content/NameGo/Input"_s;
    // Plays the USB drive: SetUp hands its path to the app as usbFolder, and the restore test
    // lists it to find the backup.
    const QDir drive{testFolder()};
    Clinic clinic;  // for its ports and packages
    QTcpServer inItsPlace;
    Operator wang{clinic};
    Device device{clinic};

    void SetUp() override {
        // The clinic has to go first, because the listener takes over its port and could not
        // listen while the port is in use.
        clinic.stop();
        ASSERT_TRUE(inItsPlace.listen(QHostAddress::LocalHost, static_cast<quint16>(clinic.port)));
        wang.settings[u"offline"_s] = true;
        wang.settings[u"Url"_s] = QString();
        wang.settings[u"usbFolder"_s] = drive.path();
        wang.logsIn();
        wang.does(format(u"wait {0}NoFind\nshot empty.png", list));
        adds(u"林小满", "13900001234");
        wang.does(format(u"press {0}RechargeRMBBt\ntype {1}AddNumInput 10\npress {1}ConfrimBt", row,
                         "TopCanvas/RechargeNumPanel/Bg/"));
        confirms(u"添加训练次数成功！");
        // The first number counts the days done and the second those left, so a finished day turns
        // 0/10 into the 1/9 of showsTheDayAsDone.
        wang.does(format(u"expect {0}TrainCount 0/10", row));
    }
    // A timeout of 0 asks for a connection that is already there and does not wait for one.
    void TearDown() override { EXPECT_FALSE(inItsPlace.waitForNewConnection(0)); }

    // Waits for the text to appear before comparing it, as the dialog can come some time after its
    // cause. After an examination or a training, SureButton opens the report and CancelButton
    // declines it.
    void confirms(QStringView text, const char* button = "SureButton") {
        wang.does(format(u"wait {0}ContentText 20\nexpect {0}ContentText {1}\npress {0}group/{2}", dialog,
                         text, button));
    }
    // Leaves the new patient in the first row, so a test can go on with row right after it.
    void adds(QStringView name, const char* phone) {
        wang.does(
            format(u"press {0}UserAddBt\ntype {1}NameGo/Input {3}\ntype {1}PhoneGo/Input {4}\n"
                   "press {2}ConfirmBt",
                   list, form + u"ScrollView/Content/"_s, form, name, phone));
        confirms(u"添加用户成功");
    }
    // With the drive. The job goes on without its screen.
    void runs(const char* job, QStringView success) {
        // The first SureButton belongs to the backup panel, the one under group/ answers the
        // question it raises. The job is BackupToggle or RecoverToggle.
        wang.does(
            format(u"press {0}PersonManagerBt\npress Canvas/PersonMianPanel/WhiteBgImg/CenterBts/BackupBt\n"
                   "press {1}{2}\npress {1}ChoiseItems/UToggle\npress {1}SureButton\n"
                   "press {3}group/SureButton\npress {1}BackBt\npress {0}UserManagerBt\npass 2",
                   tabs, "Canvas/BackupPanel/", job, dialog));
        confirms(success);
    }
    // Waits until the device has begun this very item; otherwise the end could hit the item before
    // it. The findings are JSON for the device to report, as {"Stere":400}, which the report then
    // shows as 400.
    void finishes(const QString& type, const QString& findings = {}) {
        wang.waitsFor(device, u"begins "_s + type);
        device.finishes(findings);
    }
    void showsTheDayAsDone() {
        wang.does(format(u"press {0}UserManagerBt\nexpect {1}TrainCount 1/9", tabs, row));
        EXPECT_EQ(wang.ask(u"SELECT trainstatuspro, checkstatuspro FROM kd_people"_s), u"0 0"_s);
        // One query covers three tables: a row left in any of them makes the answer non-empty. For
        // owed_ends a bare 1 is enough, as only the presence of a row matters.
        EXPECT_EQ(
            wang.ask(u"SELECT id FROM cached_delayUSend_request UNION SELECT id FROM cached_noback_request "
                     "UNION SELECT 1 FROM owed_ends"_s),
            QString());
    }
    // Turns the plan's types into the device's numbers by integer division: 131 / 10 + 1000 is
    // 1013 and 121 gives 1012. Skipping empty parts makes an empty plan an empty list and not a
    // list of one empty string.
    QStringList planned() const {
        return wang.ask(u"SELECT traintype / 10 + 1000 FROM kdvex_peopletrain ORDER BY sort"_s)
            .split(u' ', Qt::SkipEmptyParts);
    }
    // Results are stored under the device's numbers already, so they compare directly with
    // planned(). The rowid gives the order in which they were written.
    QStringList trained() const {
        return wang.ask(u"SELECT traintype FROM kdvex_peopletrainlist ORDER BY rowid"_s).split(u' ');
    }
    // Goes straight into the app's database, for the patient whom SetUp added. By sort, the device
    // gets 1013 first and 1012 second.
    void prescribesTwoItems() const {
        wang.ask(
            u"INSERT INTO kdvex_peopletrain (peopleid, sort, traintype, sumtime) "
            "VALUES (1, 1, 131, 300), (1, 2, 121, 300)"_s);
    }
};

TEST_F(AloneInTheClinic, APatientIsExaminedAndTrainsThePlanThatFollows) {
    prescribesTwoItems();  // the examination replaces them
    wang.startsExamination(1, device, {1, 7, 11});
    device.finishes();
    finishes(u"2007"_s);
    // The report opens over the next patient's form, and leads back to it.
    wang.does(format(u"press {0}UserManagerBt\npress {1}UserAddBt\ntype {2} 何夕", tabs, list, name));
    finishes(u"2011"_s, uR"({"Stere":400})"_s);
    confirms(u"检查已结束，是否查看检查报告");
    wang.does(
        format(uR"(expect {0}topTitle/tx_name 姓名：林小满
                         expect {0}Scroll%20View/Viewport/Content/Stereoscopic/tx_stereoscopic 400"↓
                         shot examination.png
                         press {0}TitleImg/BackBt
                         expect {1} 何夕
                         press {2}TitleImg/BackBt)",
               "Canvas/CheckRecordInfoPanel/", name, form));

    // Read after the examination, since that has replaced the two prescribed items. A 1004 comes
    // from a stored type between 40 and 49.
    const QStringList plan = planned();
    ASSERT_TRUE(plan.contains(u"1004"_s));
    wang.binds(1, u"StartTrainBt"_s, device);
    for (const QString& type : plan) finishes(type);
    confirms(u"训练已结束，是否查看训练报告");
    // Rows count from 0, so waiting for Row[size - 1] means waiting for the last item of the plan.
    wang.does(
        format(u"expect {0}topTitle/tx_name 姓名：林小满\nwait {0}Scroll%20View/Viewport/Content/Row[{1}]\n"
               "shot day.png\npress {0}TitleImg/BackBt",
               "Canvas/TrainRecordInfoPanel/", plan.size() - 1));
    EXPECT_EQ(trained(), plan);
    showsTheDayAsDone();
}

TEST_F(AloneInTheClinic, WorkGoesOnAfterTheTabletWasKilled) {
    wang.startsExamination(1, device, {1, 2, 10});
    device.finishes();
    wang.waitsFor(device, u"begins 2002"_s);
    wang.isKilled();
    // The device ends its check while the app is dead. After the login the app has to take in that
    // result and go on to 2010, and temparg must list all three checks.
    device.finishes();
    wang.logsIn();
    finishes(u"2010"_s);
    confirms(u"检查已结束，是否查看检查报告", "CancelButton");
    EXPECT_EQ(wang.ask(u"SELECT temparg FROM kdvex_peoplecheckhis"_s), u"1,2,10"_s);

    wang.leaves();
    // The examination has left a plan of its own, which would otherwise mix with the two items
    // that the rest of the test counts on.
    wang.ask(u"DELETE FROM kdvex_peopletrain"_s);
    prescribesTwoItems();
    wang.logsIn();
    wang.binds(1, u"StartTrainBt"_s, device);
    finishes(u"1013"_s);
    wang.does(u"frames 3"_s);
    // Killed three frames after the end of 1013, before the test has seen 1012 begin. The next
    // login has to bring the device there.
    wang.isKilled();
    wang.logsIn();
    wang.waitsFor(device, u"begins 1012"_s);
    // A state line shows that 1012 is really running before the app is killed. It then ends
    // unseen, and the login finds the day over.
    wang.waitsFor(device, u"> RESP_cmd_resp_bt_e_orientation"_s);
    wang.isKilled();
    device.finishes();
    wang.logsIn();
    confirms(u"训练已结束，是否查看训练报告", "CancelButton");
    EXPECT_EQ(trained().join(u' '), u"1013 1012"_s);
    showsTheDayAsDone();
}

TEST_F(AloneInTheClinic, TheOperatorEndsADayWithWhatWasTrained) {
    prescribesTwoItems();
    // startsTraining runs first, as an argument, and returns the path of the device's card, on
    // which the pause button is pressed.
    wang.does(format(u"press {0}StateingGo/PauseBt", wang.startsTraining(1, device)));
    confirms(u"确认要结束训练吗？");
    confirms(u"训练已结束，是否查看训练报告", "CancelButton");
    // The item that was cut short is recorded and 1012, which was never begun, is not; the day
    // still counts as done.
    EXPECT_EQ(trained().join(u' '), u"1013"_s);
    showsTheDayAsDone();
}

TEST_F(AloneInTheClinic, TheWorkOfADamagedDatabaseIsStopped) {
    prescribesTwoItems();
    const QString card = wang.startsTraining(1, device);
    wang.leaves();
    // Replaced after the operator has left. A file of x bytes lacks the header that SQLite looks
    // for, so it cannot be read as a database.
    ASSERT_TRUE(
        writeWhole(wang.folder + u"/files/VQ_Database/Offline/Tolvane_Online.db"_s, QByteArray(8192, 'x')));
    wang.does(format(u"wait {0}ContentText 20\nshot damaged.png\npress {0}group/SureButton", dialog));
    wang.logsIn();
    wang.does(format(u"wait {0}NoFind\npress {1}ControlUIBt", list, tabs));
    wang.waitsFor(device, u"< REQ_cmd_req_bt_running_state"_s);
    // The card must become free with no dialog open: the device's work belongs to a patient whom
    // the new, empty list does not know.
    wang.does(format(u"wait {0}StateOffGo\ngone {1}ContentText 0", card, dialog));
}

TEST_F(AloneInTheClinic, ADayGoesOnAfterALogout) {
    prescribesTwoItems();
    wang.startsTraining(1, device);
    wang.does(
        format(u"press {0}PersonManagerBt\npress Canvas/PersonMianPanel/WhiteBgImg/BackBt\n"
               "press {1}group/SureButton\nwait Canvas/AccountPanel",
               tabs, dialog));
    device.finishes();
    // The next item has to begin while the account panel is up, before anyone has logged in again.
    wang.waitsFor(device, u"begins 1012"_s);
    wang.logsIn();
    wang.does(format(u"expect {0}StartTrainBt/Text 训练中", row));
    device.finishes();
    confirms(u"训练已结束，是否查看训练报告", "CancelButton");
    EXPECT_EQ(trained().join(u' '), u"1013 1012"_s);
    showsTheDayAsDone();
}

TEST_F(AloneInTheClinic, ARestoredPlanIsTheOneThatIsTrained) {
    prescribesTwoItems();
    runs("BackupToggle", u"备份成功");
    EXPECT_EQ(drive.entryList({u"VQ_*"_s}), QStringList(u"VQ_DB_Backup_Offline"_s));
    // Makes the plan differ from its backup: training would begin with 1014 if the change survived
    // the restore, and with 1013 if the backup is back.
    wang.ask(u"UPDATE kdvex_peopletrain SET traintype = 141 WHERE sort = 1"_s);
    wang.does(
        format(u"press {0}StartTrainBt\nwait Canvas/UserControlPanel\npress {1}UserManagerBt", row, tabs));

    runs("RecoverToggle", u"恢复成功");
    wang.logsIn();
    wang.binds(1, u"StartTrainBt"_s, device);
    EXPECT_TRUE(wang.waitsFor(device, u"begins"_s).startsWith(u"begins 1013"_s));
}

// The next new patient gets the number of the one whom the restore has removed.
TEST_F(AloneInTheClinic, APatientWhomTheBackupLacksLeavesTheListAndHerDevice) {
    // The backup is made before 周舟 is added, so restoring it removes her while a device is bound
    // to her.
    runs("BackupToggle", u"备份成功");
    adds(u"周舟", "13900005678");
    wang.does(format(u"expect {0}nameTx 周舟\npress {0}CheckBtn", row));
    const QString card = wang.findsCard(device);
    wang.does(
        format(u"expect {0}WorkStateingTx 参数设置中\npress {0}StateOffGo/AddUserBt\n"
               "press {1}UserManagerBt\nexpect {2}StartTrainBt/Text 已绑定设备",
               card, tabs, row));

    runs("RecoverToggle", u"恢复成功");
    wang.logsIn();
    wang.does(format(u"expect {0}nameTx 林小满", row));
    adds(u"何夕", "13900009012");
    // A binding left under the reused number would show here as 已绑定设备 on a patient who has never
    // had a device.
    wang.does(format(u"expect {0}nameTx 何夕\nexpect {0}StartTrainBt/Text 开始训练", row));
}

}  // namespace
