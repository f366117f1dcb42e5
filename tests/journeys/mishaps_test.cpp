// Work that is disturbed. Afterwards the patient is free, each result is there once, and a day has cost one
// session or, if it never began, none.

#include <QDir>
#include <QTcpSocket>

#include "journeys/journey.h"
#include "net/dataholder.h"
#include "net/messages/account.h"
#include "platform/folders.h"
#include "support/support.h"

namespace {

// The first patient has done 12 trainings and has 18 left. Li is Wang's colleague, Zhao works at another
// clinic.
struct Mishap : testing::Test {
    static inline const QString row = u"Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row/"_s,
                                sure = u"press "_s + dialog + u"group/SureButton"_s;
    Clinic clinic;
    Operator tablet{clinic};
    Device device{clinic};

    // The three items begin on the device as 1004, 1013 and 1012. Li belongs to clinic 1 and Zhao
    // to clinic 2, which decides below who can settle what Wang leaves.
    void SetUp() override {
        clinic.prescribe(1, {u"traintype=41 sumtime=600 stere=200"_s, u"traintype=131 sumtime=300"_s,
                             u"traintype=121 sumtime=300"_s});
        clinic.change(R"(INSERT INTO kd_users (userid, account, password)
                         VALUES (12, 'li', 'shiguang'), (13, 'zhao', 'shiguang');
                         INSERT INTO kd_users_msg (userid, realname, telphone, ho_id, userstat, usertype)
                         VALUES (12, '李医生', '13600130002', 1, 0, 0), (13, '赵医生', '13600130003', 2, 0, 0))");
    }

    void entersAs(const QString& account) {
        tablet.logsIn(u"shiguang"_s, account);
        tablet.does(u"wait Canvas/UserMainPanel 20"_s);
    }
    // A login elsewhere logs the operator out at this tablet, and the next one logs in here.
    void passesFromTo(const QString& account, const QString& next) {
        // Speaks the clinic's protocol directly, as a second tablet would: the same account logs
        // in over a bare socket.
        DataStream login;
        NewRequest<REQ_cmd_login_req>(account, u"shiguang"_s, u"{}"_s)->Serialize(login);
        QTcpSocket socket;
        socket.connectToHost(QHostAddress::LocalHost, static_cast<quint16>(clinic.port));
        socket.write(frameOf(login.ToByteArray()));
        // The answer shows that the server has dealt with this login. The socket stays open until
        // the function ends, so the dialog below comes while the other login still stands.
        ASSERT_TRUE(socket.waitForReadyRead());
        tablet.does(format(u"expect {0}ContentText 账号在另一台设备上登录已被挤下线\n{1}", dialog, sure));
        entersAs(next);
    }
    // Waits for this step to begin before it ends it. An end that is sent too early would meet the
    // step before.
    void finishes(int type) {
        tablet.waitsFor(device, format(u"begins {0}", type));
        device.finishes();
    }
    // Waits for a dialog and gives its text, or an empty one if nothing was printed, so that a
    // comparison fails and not the access.
    QString told() {
        return tablet.does(format(u"wait {0}ContentText 20\ntext {0}ContentText", dialog)).value(0);
    }
    void declinesTheReport() {
        EXPECT_TRUE(told().contains(u"是否查看"_s));
        tablet.does(format(u"press {0}group/CancelButton", dialog));
    }
    // Another operator's work ends, and the present one isn't asked about a report.
    void isOfferedNoReport() {
        // The comparison with a single 1 also demands that there is exactly one such row.
        tablet.waitsUntil(u"the end"_s,
                          [&] { return tablet.ask(u"SELECT is_over FROM work_operators"_s) == u"1"; });
        // Lets frames and time pass before it looks, since a report would be offered only after
        // the end.
        tablet.does(format(u"frames 5\npass 1\nframes 20\ngone {0}ContentText 0", dialog));
    }
    // Ends the work on this card, confirms, and waits until the card is free. The clinic may not
    // know of the end yet; isFreeAfter looks at that.
    void pressesEnd(const QString& card) {
        tablet.does(format(u"press {0}StateingGo/PauseBt\n{1}\nwait {0}StateOffGo", card, sure));
    }
    // On the board, with the patient bound and nothing started.
    QString binds() {
        // Stops short of pressing play, so that a test can disturb the link or the disk before the
        // start.
        tablet.does(format(u"press {0}StartTrainBt", row));
        QString card = tablet.findsCard(device);
        tablet.does(format(u"expect {0}WorkStateingTx 参数设置中\npress {0}StateOffGo/AddUserBt", card));
        return card;
    }
    // From here on the server answers 1.5 seconds late. The second entry in the login log shows
    // that the tablet is back, so the caller must have logged in exactly once before.
    void slowsDown() {
        clinic.stop();
        clinic.start({u"--delay"_s, u"1500"_s});
        tablet.waitsUntil(u"the link"_s,
                          [&] { return clinic.ask(u"SELECT count(*) FROM kd_loginlog"_s) == u"2"; });
    }
    // Gives the training and the examination state as the clinic has them; "0 0" is a free
    // patient.
    QString busy() const {
        return clinic.ask(u"SELECT trainstatuspro, checkstatuspro FROM kd_people WHERE peopleid = 1"_s);
    }
    // Looks again after every frame instead of three, because the tests act in the short time
    // between the server's entry and its late answer.
    void becomesBusy() {
        tablet.waitsUntil(
            u"the start"_s, [&] { return busy() != u"0 0"; }, 1);
    }
    // Checks the settled state. The patient must be free, and the tablet must owe neither uploads
    // nor ends. One session turns 12 done and 18 left into "13 17", none leaves "12 18". The games
    // are the whole list in their order, so one that arrived twice shows.
    void isFreeAfter(int sessions, const QString& games = {}) {
        tablet.waitsUntil(u"the end"_s, [&] {
            return busy() == u"0 0" &&
                   tablet.ask(u"SELECT id FROM cached_delayUSend_request UNION SELECT 1 FROM owed_ends"_s)
                       .isEmpty();
        });
        // Once all looks settled, more frames give a second upload or a second end the chance to
        // arrive and spoil the numbers below.
        tablet.does(u"frames 30"_s);
        EXPECT_EQ(busy(), u"0 0"_s);
        EXPECT_EQ(clinic.ask(u"SELECT comtimees, trainnum FROM kd_peoplerelation WHERE peopleid = 1"_s),
                  format(u"{0} {1}", 12 + sessions, 18 - sessions));
        EXPECT_EQ(
            clinic.ask(u"SELECT traintype FROM kdvex_peopletrainlist WHERE peopleid = 1 ORDER BY rowid"_s),
            games);
    }
    QString checksDone() const {
        return clinic.ask(u"SELECT temparg FROM kdvex_peoplecheckhis WHERE peopleid = 1"_s);
    }
    QDir databases() const { return tablet.folder + u"/files/VQ_Database/Online"_s; }
};

// Another operator

TEST_F(Mishap, AnExaminationGoesOnUnderOtherOperators) {
    entersAs(u"wang.yi"_s);
    // The checks 1, 2 and 10 begin on the device as 2001, 2002 and 2010.
    tablet.startsExamination(1, device, {1, 2, 10});
    passesFromTo(u"wang.yi"_s, u"li"_s);
    device.finishes();
    tablet.waitsFor(device, u"begins 2002"_s);

    // The second check ends while no tablet is there. Its result has to reach the tablet that
    // starts again, or the third would not begin.
    tablet.isKilled();
    device.finishes();
    entersAs(u"zhao"_s);
    finishes(2010);
    isOfferedNoReport();
    passesFromTo(u"zhao"_s, u"li"_s);
    isFreeAfter(0);
    EXPECT_EQ(checksDone(), u"1,2,10"_s);
    // The result belongs to Wang, who began the examination, though Zhao was logged in at its end
    // and Li after him.
    EXPECT_EQ(clinic.ask(u"SELECT userid FROM kdvex_peoplecheckvision WHERE peopleid = 1"_s), u"1"_s);
}

TEST_F(Mishap, ADayCostsItsSessionWhoeverIsThereAtItsEnd) {
    entersAs(u"wang.yi"_s);
    QString card = tablet.startsTraining(1, device);
    passesFromTo(u"wang.yi"_s, u"zhao"_s);
    device.finishes();
    tablet.waitsFor(device, u"begins 1013"_s);
    // A device that loses the tablet before the item plays drops the item.
    tablet.waitsFor(device, u"> RESP_cmd_resp_bt_running_state"_s);

    // The tablet is killed in the second training, and an operator of another clinic starts it
    // again. The card must still show the patient from the stored work.
    tablet.isKilled();
    entersAs(u"zhao"_s);
    tablet.does(
        format(u"press {0}ControlUIBt\nexpect {1}StateingGo/UserName 李明轩\nshot card.png", tabs, card));
    device.finishes();
    finishes(1012);
    isOfferedNoReport();
    passesFromTo(u"zhao"_s, u"wang.yi"_s);
    // The day has cost one session, 13 done and 17 left, under three changes of operator and one
    // restart.
    isFreeAfter(1, u"1004 1013 1012"_s);
    tablet.does(format(u"press {0}ControlUIBt\nwait {1}StateOffGo", tabs, card));
}

// The tablet's storage

TEST_F(Mishap, AResultWaitsForRoomOnTheDiskAndNothingStartsMeanwhile) {
    entersAs(u"wang.yi"_s);
    QString card = binds();
    // With the disk full, pressing play must be refused before the clinic hears of a start, so the
    // patient stays free.
    tablet.hasAFullDisk(true);
    tablet.does(format(u"press {0}StateingGo/PlayChangeBt", card));
    EXPECT_TRUE(told().startsWith(u"平板无法保存数据"_s));
    EXPECT_EQ(busy(), u"0 0"_s);

    tablet.hasAFullDisk(false);
    tablet.does(u"shot no-start.png\n"_s + sure);
    tablet.does(format(u"press {0}StateingGo/PlayChangeBt", card));
    tablet.waitsFor(device, u"begins 1004"_s);
    tablet.hasAFullDisk(true);
    device.finishes();
    // The training is over, but its result can't be stored. The operator is told once: time passes
    // below, and no second dialog may come.
    EXPECT_TRUE(told().startsWith(u"结果暂时无法保存"_s));
    tablet.does(format(u"{0}\npass 30\nframes 10\ngone {1}ContentText 0", sure, dialog));
    // The next training waits until the result is stored, so the first is still the only one that
    // began.
    EXPECT_EQ(device.all(u"begins"_s).size(), 1);

    tablet.hasAFullDisk(false);
    // Nobody presses anything between the room on the disk and this training; the tablet has to
    // try again by itself.
    finishes(1013);
    finishes(1012);
    declinesTheReport();
    isFreeAfter(1, u"1004 1013 1012"_s);
    // A single login shows that the trouble with the disk didn't cost the link.
    EXPECT_EQ(clinic.ask(u"SELECT count(*) FROM kd_loginlog"_s), u"1"_s);
}

TEST_F(Mishap, AFolderThatTakesNothingIsToldAtTheStartAndUsedOnceItDoes) {
    const QString inItsWay = tablet.folder + u"/files/VQ_Database"_s;
    // A file under the folder's name keeps the folder from being made. It has to be there before
    // the first command starts the application.
    ASSERT_TRUE(writeWhole(inItsWay, "no folder"));
    EXPECT_TRUE(told().startsWith(u"平板无法保存数据"_s));
    tablet.does(sure);
    entersAs(u"wang.yi"_s);
    const QString play = format(u"press {0}StateingGo/PlayChangeBt", binds());
    tablet.does(play);
    EXPECT_TRUE(told().startsWith(u"平板无法保存数据"_s));
    EXPECT_EQ(busy(), u"0 0"_s);

    QFile::remove(inItsWay);
    // The dialog is closed and the same press is repeated in the same run, so the folder must be
    // tried again without a restart.
    tablet.does(sure + u'\n' + play);
    tablet.waitsFor(device, u"begins 1004"_s);
}

TEST_F(Mishap, ADamagedDatabaseIsSetAsideAndTheExaminationsResultStillArrives) {
    entersAs(u"wang.yi"_s);
    QString card = tablet.startsExamination(1, device, {1, 2});
    // The application has to end before its database is overwritten. The device ends its check
    // meanwhile, so the result is still to come when the tablet starts with the rubbish.
    tablet.leaves();
    const QByteArray rubbish(8192, 'x');
    ASSERT_TRUE(writeWhole(databases().filePath(u"Tolvane_Online.db"_s), rubbish));
    device.finishes();

    QString text = told();
    tablet.does(u"shot damaged.png\n"_s + sure);
    // The damaged file is kept under another name, which the dialog has to tell and whose contents
    // must be unchanged.
    const QStringList aside = databases().entryList({u"*.damaged-*[0-9]"_s});
    ASSERT_EQ(aside.size(), 1);
    EXPECT_TRUE(text.contains(aside[0]));
    EXPECT_EQ(contentOf(databases().filePath(aside[0])), rubbish);

    entersAs(u"wang.yi"_s);
    // The first check arrives although the database that knew of it is gone. The second hasn't
    // been done, so "1" is the whole list.
    tablet.waitsUntil(u"the result"_s, [&] { return checksDone() == u"1"; });
    tablet.does(format(u"press {0}ControlUIBt\nwait {1}StateingGo/CheckText", tabs, card));
    // The patient is still held by the examination and is let go by hand. The training after that
    // proves that he can be bound again.
    pressesEnd(card);
    isFreeAfter(0);
    tablet.startsTraining(1, device);
}

// A start that isn't answered yet

TEST_F(Mishap, AStartThatNeverLeftIsDropped) {
    entersAs(u"wang.yi"_s);
    QString card = binds();
    // The link is gone before play is pressed, so the start waits in the tablet. Ending it there
    // must remove it, or the returning server would receive it.
    clinic.stop();
    tablet.does(format(u"wait TopCanvas/NetWarnPanel\npress {0}StateingGo/PlayChangeBt", card));
    pressesEnd(card);
    clinic.start();
    tablet.does(u"gone TopCanvas/NetWarnPanel 30"_s);
    isFreeAfter(0);
    // No old plan is recorded, which shows that the server never saw the start.
    EXPECT_EQ(clinic.ask(u"SELECT count(*) FROM kdvex_peopletrainold WHERE peopleid = 1"_s), u"0"_s);
}

TEST_F(Mishap, AStartThatTheServerHasIsTakenBack) {
    const QString profile =
        u"SELECT realname, telphone, sex, birthday, jlefteye, rds, pupillarydispro, "
        "intervalbreaktime, hospitalcode FROM kd_people WHERE peopleid = 1"_s;
    // Kept for the comparison at the end: taking the start back may change the patient's state but
    // nothing of his profile.
    const QString before = clinic.ask(profile);
    entersAs(u"wang.yi"_s);
    QString card = binds();
    slowsDown();
    tablet.does(format(u"press {0}StateingGo/PlayChangeBt", card));
    becomesBusy();
    // The clinic has entered the start, but the tablet doesn't know it. The end pressed now has to
    // undo it at the clinic and not just forget it here.
    clinic.stop();  // before it has answered
    pressesEnd(card);
    clinic.start();
    isFreeAfter(0);
    EXPECT_EQ(clinic.ask(profile), before);
    EXPECT_TRUE(device.all(u"begins"_s).isEmpty());
    // A new start goes through, so nothing of the old one is left in its way.
    tablet.startsTraining(1, device);
}

TEST_F(Mishap, AStartStaysOwedUntilSomebodyOfItsClinicIsBack) {
    entersAs(u"wang.yi"_s);
    tablet.choosesChecks(1, device, {1});
    slowsDown();
    tablet.does(u"press Canvas/CheckChoisePanel/ConfirmBt"_s);
    becomesBusy();
    // Killed between the server's entry and its answer, so what the tablet stored is all it knows
    // about the start after a restart.
    tablet.isKilled();
    clinic.stop();
    clinic.start();
    // Zhao's clinic isn't the patient's, so the start stays owed under him. Li is of Wang's
    // clinic, and under her it is taken back.
    entersAs(u"zhao"_s);
    tablet.does(u"frames 30"_s);
    passesFromTo(u"zhao"_s, u"li"_s);
    isFreeAfter(0);
    EXPECT_TRUE(device.all(u"begins"_s).isEmpty());
}

// The end of a day

TEST_F(Mishap, AnEndThatWaitedForItsResultIsMadeAfterARestart) {
    entersAs(u"wang.yi"_s);
    QString card = tablet.startsTraining(1, device);
    // A frozen device keeps its link open but sends no result, so the end has to wait and is noted
    // in the tablet's database.
    device.freezes(true);
    pressesEnd(card);
    tablet.waitsUntil(u"the note"_s, [&] { return tablet.ask(u"SELECT peopleid FROM owed_ends"_s) == u"1"; });
    // The kill leaves just the note on the disk. The device is released afterwards and gives its
    // result to the tablet's next run.
    tablet.isKilled();
    device.freezes(false);
    entersAs(u"li"_s);
    tablet.waitsUntil(u"the result"_s,
                      [&] { return !tablet.ask(u"SELECT 1 FROM kdvex_peopletrainlist"_s).isEmpty(); });
    isFreeAfter(1, u"1004"_s);
    // A second restart must not make the same end again: it would turn "13 17" into "14 16".
    tablet.isKilled();
    entersAs(u"wang.yi"_s);
    isFreeAfter(1, u"1004"_s);
}

// Goes on with the first patient's day on this device, as an operator would by hand. The board is
// opened in a call of its own, because findsCard needs it while the text of the next command is
// put together.
static void goesOnAt(Operator& who, const Device& device) {
    who.does(format(u"press {0}ControlUIBt", tabs));
    who.does(
        format(u"expect {0}WorkStateingTx 参数设置中\npress {0}StateOffGo/AddUserBt\n"
               "type {1}Bindnput 李明轩\npress {1}Bindnput/FindBt\npress {1}UserContent/Row\n"
               "press {1}BindBt\npress {0}StateingGo/PlayChangeBt",
               who.findsCard(device), "Canvas/BindPanel/BindImg/"));
}

// The list also loads the plan of a patient in training. Without the plan, one press wouldn't bind.
static void takesOver(Operator& who, const Device& device) {
    // Waits until the list shows the patient as in training, which also means that his plan is
    // loaded. The last press confirms that the day moves to this device.
    who.does(format(u"expect {0}StartTrainBt/Text 训练中", Mishap::row));
    goesOnAt(who, device);
    who.does(Mishap::sure);
}

// The device has hung, so its patient is given another one.
TEST_F(Mishap, ADayThatGoesOnRightAfterItsEndWasPressedRunsToItsEnd) {
    Device other(clinic, u"--hold"_s, 2);
    entersAs(u"wang.yi"_s);
    QString card = tablet.startsTraining(1, device);
    device.freezes(true);
    pressesEnd(card);
    goesOnAt(tablet, other);
    // Waits for this answer before the kill, so that the training is really under way on the other
    // device when the tablet goes.
    tablet.waitsFor(other, u"> RESP_cmd_resp_bt_e_orientation"_s);
    tablet.isKilled();
    entersAs(u"wang.yi"_s);
    other.finishes();
    for (int next : {1013, 1012}) {
        tablet.waitsFor(other, format(u"begins {0}", next));
        other.finishes();
    }
    // The end that was pressed must not cut the day short or count beside it: three trainings and
    // one session.
    isFreeAfter(1, u"1004 1013 1012"_s);
}

TEST_F(Mishap, ADayThatWasTakenOverGoesOnUnderAColleagueAfterARestart) {
    Operator li(clinic, 2);
    // The second tablet listens on a port of its own, so this device has to be told where to find
    // it.
    Device first(clinic, format(u"--hold --tablet 127.0.0.1:{0}", li.settings[u"devicePort"_s].toInt()), 2);
    li.logsIn(u"shiguang"_s, u"li"_s);
    li.startsTraining(1, first);
    // Li's device and then her tablet go away in the middle of the day, and the clinic still holds
    // the patient as in training.
    first.dies();
    li.leaves();

    entersAs(u"wang.yi"_s);
    takesOver(tablet, device);
    tablet.waitsFor(device, u"> RESP_cmd_resp_bt_e_orientation"_s);
    tablet.isKilled();
    // Li began the day and now returns on Wang's tablet after a restart. The work must go on there
    // and still count once.
    entersAs(u"li"_s);
    device.finishes();
    finishes(1013);
    finishes(1012);
    isFreeAfter(1, u"1004 1013 1012"_s);
}

// The first tablet still believes in a day that was finished elsewhere. What it does next must not
// charge the patient again.
struct TwoTablets : Mishap {
    QString card;

    // The day begins on the first tablet. Its device dies, and Li finishes the day on the second.
    void SetUp() override {
        Mishap::SetUp();
        entersAs(u"wang.yi"_s);
        card = tablet.startsTraining(1, device);
        device.dies();
        tablet.does(format(u"expect {0}WorkStateingTx 已断开", card));

        // Both live only in this function, so the second tablet and its device are gone when the
        // test itself begins.
        Operator li(clinic, 2);
        // Without --hold and at a high speed, this device plays the rest of the day by itself.
        Device other(clinic,
                     format(u"--speed 600 --tablet 127.0.0.1:{0}", li.settings[u"devicePort"_s].toInt()), 2);
        li.logsIn(u"shiguang"_s, u"li"_s);
        takesOver(li, other);
        li.waitsUntil(u"the day's end"_s, [&] { return busy() == u"0 0"; });
    }
};

TEST_F(TwoTablets, EndingTheDayOnTheFirstOnlyFreesTheDevice) {
    // A second end would make "14 16". The card is freed here, and the clinic's numbers stay as Li
    // left them.
    pressesEnd(card);
    tablet.does(u"frames 30"_s);
    isFreeAfter(1, u"1004 1013 1012"_s);
}

TEST_F(TwoTablets, ADeviceThatReturnsDoesNotTrainTheDayAgain) {
    device.start();
    tablet.does(format(u"wait {0}StateOffGo", card));
    isFreeAfter(1, u"1004 1013 1012"_s);
    // The one training that began is that from before the device died; after its return it must
    // begin none.
    EXPECT_EQ(device.all(u"begins"_s).size(), 1);
}

}  // namespace
