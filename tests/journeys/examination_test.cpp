/*
 * Runs whole examinations with tablet, server and device, and compares the progress stored by the
 * tablet with that stored by the server. A check is normally finished only after the device has
 * printed that it begins; at the end the question about the report is answered and both databases
 * are read. Several tests break something on the way, such as the link, the device, the server or
 * the application, and then expect the same stored result as an undisturbed run.
 */
#include "journeys/journey.h"

namespace {

const QString firstRow = u"Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row/"_s;

struct Examination : testing::Test {
    Clinic clinic;
    Operator wang{clinic};
    Device device{clinic};

    // The checks that the patient has passed, those with a result, and whether he is still being examined.
    static QString progressOf(int patient) {
        // One query serves the tablet's and the server's database, so both answers can be compared
        // with one text such as 1,2,10 1,2,10 0.
        return format(
            u"SELECT temparg, realsortarg, checkstatuspro FROM kdvex_peoplecheckhis "
            "JOIN kd_people USING (peopleid) WHERE peopleid = {0}",
            patient);
    }
    void finishes(int check) {
        // The device prints a check as 2000 plus its number, so check 5 is awaited as begins 2005.
        // Without the wait, the finish could meet the check before it.
        wang.waitsFor(device, format(u"begins {0}", 2000 + check));
        device.finishes();
    }
    void isOfferedTheReport() {
        // Declines the report, so no further panel opens and the test goes on from the screen it
        // was on.
        wang.does(
            format(u"wait {0}ContentText\nexpect {0}ContentText 检查已结束，是否查看检查报告\nshot end.png\n"
                   "press {0}group/CancelButton",
                   dialog));
    }
    void bothHave(int patient, const QString& progress) {
        // Requests wait in this table until the server has taken them. Comparing before it is
        // empty could read an older state at the server.
        wang.waitsUntil(u"the upload"_s, [&] {
            return wang.ask(u"SELECT count(*) FROM cached_delayUSend_request"_s) == u"0";
        });
        EXPECT_EQ(wang.ask(progressOf(patient)), progress);
        EXPECT_EQ(clinic.ask(progressOf(patient)), progress);
    }
    void looksAtTheBoardAgain() {
        // After a kill this also starts the application again, on the same folder, since does
        // starts it whenever it is not running.
        wang.logsIn();
        wang.does(format(u"press {0}ControlUIBt", tabs));
        wang.findsCard(device);
    }
};

TEST_F(Examination, RunsCheckAfterCheckAndOffersItsReport) {
    wang.logsIn();
    QString card = wang.startsExamination(1, device, {1, 2, 5, 10});
    wang.opensLiveView(card);
    device.finishes();
    finishes(2);
    wang.waitsFor(device, u"begins 2000"_s);  // the patient is shown what the next check is about
    // Ends the introduction only; check 5 begins after it and is finished on its own.
    device.finishes();
    finishes(5);
    wang.waitsFor(device, u"begins 2010"_s);
    wang.does(format(u"wait Canvas/TrainingPanel\nframes 20\nshot last.png"));
    device.finishes();
    isOfferedTheReport();
    wang.does(format(u"gone Canvas/TrainingPanel\nwait {0}StateOffGo", card));
    wang.waitsFor(device, u"< REQ_cmd_req_bt_check_end_to_b"_s);

    bothHave(1, u"1,2,5,10 1,2,5,10 0"_s);
    QString acuity = u"SELECT `left`, `right`, `both` FROM kdvex_peoplecheckvision WHERE peopleid = 1"_s;
    EXPECT_EQ(clinic.ask(acuity), u"0.8 1.0 1.0"_s);
    EXPECT_EQ(wang.ask(acuity), clinic.ask(acuity));
}

// The patient does everything without the operator.
TEST_F(Examination, OfAllChecksGivesThePlanThatIsTrainedNext) {
    // A second device, since the fixture's own is already there; this one goes through its checks
    // without being told to finish them.
    Device quick(clinic, u"--speed 400 --check-seconds 40 --choice-seconds 3"_s, 2);
    wang.logsIn();
    wang.startsExamination(1, quick, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13});
    isOfferedTheReport();
    bothHave(1, u"1,2,3,4,5,6,7,8,9,10,11,12,13 1,2,3,4,5,6,7,8,9,10,11,12,13 0"_s);

    // Turns a training type into the number that the device prints: 11 / 10 + 1000 is 1001 and 211
    // / 10 + 1000 is 1021, as the integer division drops the last digit.
    QString plan =
        clinic.ask(u"SELECT traintype / 10 + 1000 FROM kdvex_peopletrain WHERE peopleid = 1 ORDER BY sort"_s);
    EXPECT_TRUE(plan.contains(u"1001"_s));  // the old plan had lens reading alone
    wang.waitsFor(quick, u"< REQ_cmd_req_bt_check_end_to_b"_s);
    wang.startsTraining(1, quick);
    wang.does(format(u"wait {0}ContentText 40\nexpect {0}ContentText 训练已结束，是否查看训练报告", dialog));
    QStringList trained;
    // Numbers from 2000 on are checks, so the prefix keeps trainings only. The second word is the
    // number, and the joined list has to match the plan in order too.
    for (const QString& line : quick.all(u"begins 1"_s)) trained += line.section(u' ', 1, 1);
    EXPECT_EQ(trained.join(u' '), plan);
}

TEST_F(Examination, EndsWhileTheListIsOpen) {
    wang.logsIn();
    wang.startsExamination(1, device, {1});
    wang.does(format(u"press {0}UserManagerBt\nexpect {1}StartTrainBt/Text 检查中", tabs, firstRow));
    device.finishes();
    // Here the report is accepted, and opens over the list of patients; going back must lead to
    // the list with the row already up to date.
    wang.does(format(
        u"press {0}group/SureButton\nexpect {1}topTitle/tx_name 姓名：李明轩\npress {1}TitleImg/BackBt",
        dialog, "Canvas/CheckRecordInfoPanel/"));
    bothHave(1, u"1 1 0"_s);
    wang.does(format(u"frames 40\nexpect {0}StartTrainBt/Text 开始训练", firstRow));
    EXPECT_EQ(device.all(u"begins"_s).size(), 1);
}

TEST_F(Examination, GoesOnWithoutTheServerAndOverACutLink) {
    wang.logsIn();
    wang.startsExamination(1, device, {1, 2, 10});
    clinic.stop();
    device.losesItsLink();
    // Server and link are both gone, so the result has to stay with the device until it has
    // connected again; that check 2 begins shows that it arrived.
    device.finishes();  // with nobody to tell
    wang.waitsFor(device, u"begins 2002"_s);
    device.losesItsLink();
    wang.waitsFor(device, u"< REQ_cmd_req_bt_is_need_update"_s);
    wang.does(u"frames 150"_s);
    clinic.start();
    wang.does(u"gone TopCanvas/NetWarnPanel 30"_s);
    device.finishes();
    finishes(10);
    isOfferedTheReport();
    bothHave(1, u"1,2,10 1,2,10 0"_s);
    // Three checks, three beginnings: neither cut made the tablet begin a check twice.
    EXPECT_EQ(device.all(u"begins"_s).size(), 3);
}

TEST_F(Examination, GoesOnWhenItsDeviceHasDiedAndReturns) {
    wang.logsIn();
    QString card = wang.startsExamination(1, device, {1, 2, 10});
    device.finishes();
    wang.waitsFor(device, u"begins 2002"_s);
    // The device dies in the middle of check 2, which has no result yet. So check 2 is finished
    // after the return, and check 10 follows.
    device.dies();
    wang.does(format(u"expect {0}WorkStateingTx 已断开", card));
    device.start();
    finishes(2);
    finishes(10);
    isOfferedTheReport();
    bothHave(1, u"1,2,10 1,2,10 0"_s);
}

TEST_F(Examination, GoesOnAfterTheTabletWasKilled) {
    wang.logsIn();
    wang.startsExamination(1, device, {1, 2, 10});
    wang.isKilled();
    device.finishes();  // it keeps the result
    looksAtTheBoardAgain();
    wang.waitsFor(device, u"begins 2002"_s);

    // Now both are gone during check 2, so the tablet has only its own database to go on from.
    wang.isKilled();
    device.dies();
    device.start();
    looksAtTheBoardAgain();
    finishes(2);
    wang.waitsFor(device, u"begins 2010"_s);

    // The last result comes while the application is away. Logging in has to be enough for the
    // report to be offered, without opening the board.
    wang.isKilled();
    device.finishes();
    wang.logsIn();
    isOfferedTheReport();
    bothHave(1, u"1,2,10 1,2,10 0"_s);
    wang.does(format(u"frames 40\nexpect {0}StartTrainBt/Text 开始训练", firstRow));
}

TEST_F(Examination, IsEndedByTheOperatorAfterARestart) {
    wang.logsIn();
    QString card = wang.startsExamination(1, device, {1, 2});
    device.finishes();
    wang.waitsFor(device, u"begins 2002"_s);
    wang.isKilled();
    looksAtTheBoardAgain();
    wang.does(
        format(u"wait {0}StateingGo/CheckText\nframes 150\npress {0}StateingGo/PauseBt\n"
               "expect {1}ContentText 确认要结束当前检查吗？\npress {1}group/SureButton\nwait {0}StateOffGo",
               card, dialog));
    wang.waitsFor(device, u"< REQ_cmd_req_bt_check_end_to_b"_s);
    // Check 2 was running when the operator ended the examination, so only check 1 counts as
    // passed.
    bothHave(1, u"1 1 0"_s);
    // These are checks 1 and 2; the restarted tablet took up check 2 without beginning it again.
    EXPECT_EQ(device.all(u"begins"_s).size(), 2);
}

TEST_F(Examination, OfTwoPatientsAtOnceStaysApart) {
    Device other(clinic, u"--hold --protocol 1"_s, 2);
    wang.logsIn();
    wang.startsExamination(1, device, {1, 2});
    QString card = wang.startsExamination(2, other, {1, 7, 10});
    // The live view is that of patient 2, so the end of patient 1's examination must not close it.
    wang.opensLiveView(card);
    device.finishes();
    other.finishes();
    wang.waitsFor(other, u"begins 2007"_s);
    finishes(2);
    isOfferedTheReport();
    wang.does(u"wait Canvas/TrainingPanel"_s);  // the other patient's live view is still open
    other.finishes();
    wang.waitsFor(other, u"begins 2010"_s);
    other.finishes();
    isOfferedTheReport();

    bothHave(1, u"1,2 1,2 0"_s);
    bothHave(2, u"1,7,10 1,7,10 0"_s);
    // The whole list is compared, with the patient's number after for: no check of one patient may
    // reach the other's device.
    EXPECT_EQ(device.all(u"begins"_s).join(u','), u"begins 2001 0 for 1,begins 2002 0 for 1"_s);
    EXPECT_EQ(other.all(u"begins"_s).join(u','),
              u"begins 2001 0 for 2,begins 2007 0 for 2,begins 2010 0 for 2"_s);
}

}  // namespace
