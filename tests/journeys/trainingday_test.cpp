/*
 * Plays a patient's training day through the tablet's screens, with a server and a device beside
 * it, and checks that the day survives pauses, lost devices and killed tablets. The fixture
 * prescribes three items and starts the first, and a test then lets the device finish them one by
 * one, interrupting where it needs to. Days that are over go through isOverWith, which waits for
 * the upload and compares the tablet's database with the server's. The helpers share the path of
 * the card, so a test that moves to another device has to change it too.
 */
#include <QRegularExpression>

#include "journeys/journey.h"

namespace {

const QString dayRow = u"Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row/"_s,
              daySure = dialog + u"group/SureButton"_s;

// The first patient has done 12 trainings and has 18 left.
struct TrainingDay : testing::Test {
    Clinic clinic;
    Operator wang{clinic};
    Device device{clinic, u"--hold --speed 3"_s};
    QString card;

    void SetUp() override {
        // The device reports these items as 1004, 1001 and 1003. Their 600, 300 and 420 seconds
        // make 22 minutes, and the tests below count on these numbers.
        clinic.prescribe(
            1, {u"traintype=41 sumtime=600 stere=200"_s,
                u"traintype=12 sumtime=300 eyeNMT=1 picsize=3 righteyepositive=2 righteyenegative=4"_s,
                u"traintype=35 sumtime=420 eyeNMT=1 fusiontype=1 fusionconverge=25 speed=8"_s});
        wang.logsIn();
        card = wang.startsTraining(1, device);
    }

    void finishes(int type) {
        // Waiting for the begin keeps the finish from hitting the item before.
        wang.waitsFor(device, format(u"begins {0}", type));
        device.finishes();
    }
    void answersTheReportQuestion() {
        wang.does(
            format(u"wait {0}ContentText 20\nexpect {0}ContentText 训练已结束，是否查看训练报告\n"
                   "press {0}group/CancelButton",
                   dialog));
    }
    void endsIt() {
        wang.does(
            format(u"press {0}StateingGo/PauseBt\nexpect {1}ContentText 确认要结束训练吗？\npress {2}\n"
                   "wait {0}StateOffGo",
                   card, dialog, daySure));
    }
    // The day has cost one session, and has these results.
    void isOverWith(const QString& games) {
        QString sessions =
            u"SELECT trainstatuspro, r.comtimees, r.trainnum FROM kd_people "
            "JOIN kd_peoplerelation r USING (peopleid) WHERE peopleid = 1"_s;
        QString results = u"SELECT traintype FROM kdvex_peopletrainlist WHERE peopleid = 1 ORDER BY rowid"_s;
        // The server has the day's end when the status is 0, but the tablet may still hold
        // requests to send. Both have to be settled before the databases can be compared.
        wang.waitsUntil(u"the upload"_s, [&] {
            return clinic.ask(sessions).startsWith(u'0') &&
                   wang.ask(u"SELECT count(*) FROM cached_delayUSend_request"_s) == u"0";
        });
        wang.does(u"frames 30"_s);
        for (const QString& query : {sessions, results}) EXPECT_EQ(wang.ask(query), clinic.ask(query));
        // Status 0, then 12 + 1 sessions done and 18 - 1 left.
        EXPECT_EQ(clinic.ask(sessions), u"0 13 17"_s);
        EXPECT_EQ(clinic.ask(results), games);
    }
    void looksAtTheBoardAgain() {
        wang.logsIn();
        wang.does(format(u"press {0}ControlUIBt\nwait {1}StateingGo/TrainGo", tabs, card));
    }
    int secondsLeft() {
        QString text =
            wang.does(format(u"text {0}StateingGo/TrainGo/AlikeEyeTx/SliderValueTx", card)).value(0);
        // Counted from 0, characters 1 and 2 are the minutes and 4 and 5 the seconds, so the text
        // shown here gives 9 * 60 + 58 = 598.
        return text.mid(1, 2).toInt() * 60 + text.mid(4, 2).toInt();  // "≈09分58秒"
    }
};

TEST(PausedDay, GoesOnWithWhatIsLeftOfIt) {
    Clinic clinic;
    Operator wang(clinic);
    Device device(clinic);
    clinic.prescribe(1, {u"traintype=41 sumtime=600 stere=200"_s, u"traintype=131 sumtime=300"_s});
    // The status 2 marks a paused day. Item 41 has 0 seconds left and 131 has 300, so the first
    // begin has to be 1013, and the day is over after it.
    clinic.change(R"(UPDATE kd_people SET trainstatuspro = 2 WHERE peopleid = 1;
                     INSERT INTO kdvex_peopletrainold (peopleid, traintype, sort, sumtime)
                     VALUES (1, 41, 1, 0), (1, 131, 2, 300))");
    wang.logsIn();
    wang.startsTraining(1, device);
    EXPECT_TRUE(device.all(u"begins"_s).value(0).startsWith(u"begins 1013"_s));
    device.finishes();
    wang.does(format(u"wait {0}ContentText 20\nexpect {0}ContentText 训练已结束，是否查看训练报告", dialog));
}

TEST_F(TrainingDay, RunsItsItemsInTheirOrderWithAPause) {
    QString plan =
        u"SELECT traintype, righteyepositive, righteyenegative, picsize, fusionconverge, stere "
        "FROM kdvex_peopletrain WHERE peopleid = 1 ORDER BY sort"_s;
    QString prescribed = clinic.ask(plan);
    wang.does(
        format(u"expect {0}StateingGo/TrainGo/AlikeEyeTx 立体视训练\npress {0}StateingGo/PlayChangeBt\n"
               "press {1}\nexpect {0}WorkStateingTx 暂停中\nshot paused.png",
               card, daySure));
    // A clock that ran on in the pause would show another time after the 90 frames.
    int left = secondsLeft();
    wang.does(u"frames 90"_s);
    EXPECT_EQ(secondsLeft(), left);
    wang.does(format(u"press {0}StateingGo/PlayChangeBt\nexpect {0}WorkStateingTx 工作中", card));
    device.finishes();

    wang.waitsFor(device, u"begins 1001"_s);
    wang.does(format(u"expect {0}StateingGo/TrainGo/AlikeEyeTx 调节训练(右眼)", card));
    device.finishes();
    wang.waitsFor(device, u"begins 1003"_s);
    // Each result has been counted for the item that it belongs to.
    QString day =
        u"SELECT sumtime, playtime FROM kdvex_peopletrainold WHERE peopleid = 1 AND sumtime = 0 ORDER BY sort"_s;
    // Two finished items, each as seconds left and seconds played.
    EXPECT_EQ(wang.ask(day), u"0 600 0 300"_s);

    wang.does(format(u"press {0}UserManagerBt\nexpect {1}StartTrainBt/Text 训练中", tabs, dayRow));
    device.finishes();
    answersTheReportQuestion();
    isOverWith(u"1004 1001 1003"_s);
    EXPECT_EQ(clinic.ask(day), u"0 600 0 300 0 420"_s);
    // Every zero digit is dropped on both sides, so a 0 and an empty value count as equal, and 200
    // is compared as 2.
    EXPECT_EQ(clinic.ask(plan).remove(u'0').simplified(), prescribed.remove(u'0').simplified());
    wang.does(
        format(u"expect {0}TrainCount 13/17\nexpect {0}StartTrainBt/Text 休息中\nshot list.png\n"
               "press {1}ControlUIBt\nwait {2}StateOffGo",
               dayRow, tabs, card));
}

TEST_F(TrainingDay, ShowsItsTimesWhileThePatientChoosesAGame) {
    Device other(clinic, u"--hold --choice-seconds 1000"_s, 2);
    device.finishes();
    wang.waitsFor(device, u"begins 1001"_s);

    // The patient moves to another device, where the day goes on.
    device.dies();
    QString next = wang.findsCard(other);
    // The 22 minutes are the whole plan, 10 are the finished first item, and 12 are the 300 + 420
    // seconds of the other two. The second item had begun on the lost device but counts as
    // untrained.
    wang.does(format(
        u"expect {0}WorkStateingTx 已断开\nexpect {1}WorkStateingTx 参数设置中\n"
        "press {1}StateOffGo/AddUserBt\ntype {2}Bindnput 李明轩\npress {2}Bindnput/FindBt\n"
        "press {2}UserContent/Row\npress {2}BindBt\nwait {0}StateOffGo\n"
        "press {1}StateingGo/PlayChangeBt\nexpect {1}WorkStateingTx 训练选择中\npress {1}ChangeSizeBt\n"
        "expect {3}minute 22\nexpect {3}TrainTm/minute 10\nexpect {3}TrainTmLeft/minute 12\nshot times.png",
        card, next, "Canvas/BindPanel/BindImg/", "Canvas/TrainingTimePanel/content/time/"));
    // The first finish comes while the card still shows the choosing, and the item is confirmed
    // after it. The second one ends the item.
    other.finishes();
    wang.waitsFor(other, u"< REQ_cmd_req_bt_begin_training_confirmed"_s);
    wang.waitsFor(other, u"> RESP_cmd_resp_bt_e_orientation"_s);
    other.finishes();
    wang.waitsFor(other, u"begins 1003"_s);
    // endsIt presses on this card, and the old one belongs to the lost device.
    card = next;
    endsIt();
    isOverWith(u"1004 1001"_s);
    // 600 + 300 seconds are 15 minutes. The division drops the rest, so up to 59 seconds of the
    // third item would make no difference.
    EXPECT_EQ(clinic.ask(u"SELECT sum(playtime) / 60 FROM kdvex_peopletrainold WHERE peopleid = 1"_s),
              u"15"_s);
}

TEST_F(TrainingDay, IsEndedByTheOperatorWithWhatWasTrained) {
    endsIt();
    answersTheReportQuestion();
    isOverWith(u"1004"_s);
    wang.does(u"frames 600"_s);  // nobody waits for the result any more
    isOverWith(u"1004"_s);

    // Nothing of the day shows when the patient comes back to be examined.
    wang.does(
        format(u"press {0}UserManagerBt\npress {1}CheckBtn\npress {2}StateOffGo/AddUserBt\n"
               "expect {2}StateingGo/CheckText 未开始",
               tabs, dayRow, card));
}

TEST_F(TrainingDay, IsEndedThoughItsDeviceHasGone) {
    device.dies();
    wang.does(format(u"expect {0}WorkStateingTx 已断开", card));
    endsIt();
    // There is no result, yet the session is counted, as isOverWith expects 13 and 17 here too.
    isOverWith({});
    wang.does(format(u"press {0}UserManagerBt\nexpect {1}StartTrainBt/Text 开始训练", tabs, dayRow));
}

TEST_F(TrainingDay, BeginsAnItemAnewWhenItsDeviceRestarts) {
    device.finishes();
    wang.waitsFor(device, u"begins 1001"_s);
    // At least 13 of the 300 seconds are gone, so a clock above 290 further down cannot be the old
    // one.
    wang.waitsUntil(u"some training"_s, [&] { return secondsLeft() < 288; });
    device.dies();
    device.start();
    EXPECT_TRUE(wang.waitsFor(device, u"< REQ_cmd_req_bt_training_params"_s).contains(uR"(Second\":300)"));
    wang.waitsUntil(u"a new clock"_s, [&] { return secondsLeft() > 290 && secondsLeft() <= 300; });
    device.finishes();
    finishes(1003);
    answersTheReportQuestion();
    isOverWith(u"1004 1001 1003"_s);
}

TEST_F(TrainingDay, GoesOnAfterTheTabletWasKilled) {
    device.finishes();
    wang.waitsFor(device, u"begins 1001"_s);
    // Waits for the device's answer, so that the tablet is killed with the item under way.
    wang.waitsFor(device, u"> RESP_cmd_resp_bt_e_orientation"_s);
    wang.isKilled();  // the device goes on
    looksAtTheBoardAgain();
    wang.does(format(u"expect {0}StateingGo/TrainGo/AlikeEyeTx 调节训练(右眼)\nframes 150", card));
    // These are 1004 and 1001. A third begin would mean that the running item was sent again.
    EXPECT_EQ(device.all(u"begins"_s).size(), 2);
    // The device reports the seconds trained and the tablet shows those left. With a CostTime of
    // 12 the tablet has to show 285 to 291. Reports of 5 or less are passed over, so the clocks
    // are compared after some running.
    wang.waitsUntil(u"the device's clock"_s, [&] {
        QString state = device.all(u"> RESP_cmd_resp_bt_e_orientation"_s).last();
        int trained = QRegularExpression(uR"(CostTime\D+(\d+))"_s).match(state).captured(1).toInt();
        return trained > 5 && std::abs(300 - trained - secondsLeft()) <= 3;
    });

    wang.isKilled();
    device.finishes();  // and keeps its result
    looksAtTheBoardAgain();
    wang.waitsFor(device, u"begins 1003"_s);

    wang.isKilled();
    device.dies();
    device.start();
    looksAtTheBoardAgain();
    wang.waitsFor(device, u"begins 1003"_s);
    // The restarted device has lost its progress in the item, which therefore starts again from
    // 420 seconds.
    wang.waitsUntil(u"a new clock"_s, [&] { return secondsLeft() > 410 && secondsLeft() <= 420; });
    device.finishes();
    answersTheReportQuestion();
    isOverWith(u"1004 1001 1003"_s);
    // These are 1004, 1001 and 1003, and 1003 once more after the device's restart.
    EXPECT_EQ(device.all(u"begins"_s).size(), 4);
}

TEST_F(TrainingDay, StaysPausedWhenItsDeviceIsBackBeforeTheOperator) {
    // With five seconds gone, an item that began anew could be told by a clock above 596 further
    // down.
    wang.waitsUntil(u"five seconds are trained"_s, [&] { return secondsLeft() <= 595; });
    wang.does(format(u"press {0}StateingGo/PlayChangeBt\npress {1}\nexpect {0}WorkStateingTx 暂停中", card,
                     daySure));
    // The device has to have the pause before the tablet is killed, or it would go on training.
    wang.waitsFor(device, u"< REQ_cmd_req_bt_running_state"_s);
    wang.isKilled();
    // The wrong password leaves the tablet running without an operator, so the device connects
    // before anybody is logged in. The press below closes the message about it.
    wang.logsIn(u"mistyped"_s);
    wang.waitsFor(device, u"< REQ_cmd_req_bt_is_need_update"_s);
    wang.does(format(u"frames 30\npress {0}", daySure));
    looksAtTheBoardAgain();
    wang.does(format(u"frames 200\nexpect {0}WorkStateingTx 暂停中\nshot paused.png", card));
    EXPECT_LE(secondsLeft(), 596);
    wang.does(format(u"press {0}StateingGo/PlayChangeBt\nexpect {0}WorkStateingTx 工作中", card));
    EXPECT_EQ(device.all(u"begins"_s).size(), 1);
}

TEST_F(TrainingDay, WaitsForAPressWhenItsDeviceWasSwitchedOffInAPause) {
    wang.does(format(u"press {0}StateingGo/PlayChangeBt\npress {1}\nexpect {0}WorkStateingTx 暂停中", card,
                     daySure));
    // A kill before the pause is stored would leave the next start without it.
    wang.waitsUntil(u"the note"_s,
                    [&] { return wang.ask(u"SELECT is_paused FROM work_operators"_s) == u"1"; });
    device.dies();
    wang.isKilled();
    device.start();
    looksAtTheBoardAgain();
    wang.waitsFor(device, u"< REQ_cmd_req_bt_is_need_update"_s);
    wang.does(u"frames 200\nshot waiting.png"_s);
    // This is the begin from before the pause. The device is back, but the item waits for the
    // press, with its full 600 seconds.
    EXPECT_EQ(device.all(u"begins"_s).size(), 1);
    EXPECT_EQ(secondsLeft(), 600);

    wang.does(format(u"press {0}StateingGo/PlayChangeBt", card));
    finishes(1004);
    wang.waitsFor(device, u"begins 1001"_s);
}

TEST_F(TrainingDay, EndsWithAResultThatWaitedForTheTablet) {
    device.finishes();
    finishes(1001);
    wang.waitsFor(device, u"begins 1003"_s);
    // The last result comes while the tablet is not running, so the device has to keep it until
    // the login. The question then appears without a visit to the board.
    wang.isKilled();
    device.finishes();
    wang.logsIn();
    answersTheReportQuestion();
    isOverWith(u"1004 1001 1003"_s);
    EXPECT_EQ(device.all(u"begins"_s).size(), 3);
}

}  // namespace
