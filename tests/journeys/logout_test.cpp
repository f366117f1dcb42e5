// An operator hands the tablet to the next.

#include <QRegularExpression>

#include "journeys/journey.h"

namespace {

// Zhao works at another clinic, whose only patient is 潘志强.
struct Logout : testing::Test {
    // Shared by the commands below. The question is the plain one, asked when no work is left;
    // with work left, more text stands in the dialog.
    static inline const QString list = u"Canvas/UserMainPanel/WhiteBgImg/"_s,
                                centre = u"Canvas/PersonMianPanel/WhiteBgImg/"_s,
                                question = u"是否确认退出？"_s;
    Clinic clinic;
    Operator tablet{clinic};

    void SetUp() override {
        // Patient 37 moves to clinic 2, so that Zhao's list has exactly one row and differs from
        // Wang's in its first name.
        clinic.change(R"(INSERT INTO kd_users (userid, account, password) VALUES (3, 'zhao', 'shiguang');
                         INSERT INTO kd_users_msg (userid, realname, telphone, ho_id, userstat, usertype)
                         VALUES (3, '赵医生', '13600130003', 2, 0, 0);
                         UPDATE kd_peoplerelation SET ho_id = 2 WHERE peopleid = 37)");
    }

    // The first patient's name proves whose list is shown, not merely that there is one.
    void entersAs(const QString& account, const QString& firstPatient) {
        tablet.logsIn(u"shiguang"_s, account);
        tablet.does(
            format(u"wait {0}ToolContent/Row 20\nexpect {0}ToolContent/Row/nameTx {1}", list, firstPatient));
    }
    // Gives the question that the operator was asked.
    QString logsOut(const QString& picture) {
        // The text command is the one that prints the dialog's words. It has to come before the
        // press that closes the dialog.
        return tablet
            .does(format(
                u"press {0}PersonManagerBt\npress {1}BackBt\nwait {2}ContentText\ntext {2}ContentText\n"
                "shot {3}.png\npress {2}group/SureButton\nwait Canvas/AccountPanel",
                tabs, centre, dialog, picture))
            .join(u' ');
    }
    void seesOnlyTheLogin() {
        // Gives late answers and timers the time to open something that shouldn't be there.
        tablet.does(u"frames 40"_s);
        // The probe of the network may warn, as it does before any login; the link must not.
        static const QRegularExpression allowed(u"^\\w+(/Bg|/AccountPanel|/NetWarnPanel| )"_s);
        // A line passes if it is a root itself, with a blank behind its name, or lies below one of
        // the three allowed children. Canvas/UserMainPanel, for example, fails.
        for (const QString& line : tablet.does(u"tree Canvas\ntree TopCanvas"_s))
            EXPECT_TRUE(line.contains(allowed) && !line.contains(u"尝试"_s)) << line.toStdString();
    }
    // Tells whether requests still wait in the tablet's own database for the server.
    bool hasUploads() { return !tablet.ask(u"SELECT id FROM cached_delayUSend_request"_s).isEmpty(); }
};

TEST_F(Logout, AnExaminationAndADayGoOnAndArriveOnce) {
    // These items begin on the device as 1004, 1013 and 1012, in this order.
    clinic.prescribe(1, {u"traintype=41 sumtime=600 stere=200"_s, u"traintype=131 sumtime=300"_s,
                         u"traintype=121 sumtime=300"_s});
    Device trains(clinic), examines(clinic, u"--hold"_s, 2);
    // Ends the held step and waits for the next one, so the type is that of the step that follows,
    // not of the one that ends.
    auto goesOnTo = [&](Device& device, int type) {
        device.finishes();
        tablet.waitsFor(device, format(u"begins {0}", type));
    };
    entersAs(u"wang.yi"_s, u"李明轩"_s);
    tablet.startsTraining(1, trains);
    tablet.startsExamination(2, examines, {1, 2, 10});
    goesOnTo(examines, 2002);
    // Quitting is asked about and declined here, so the application and both devices go on.
    tablet.does(
        format(u"press Canvas/M_CommonPanel/ExitBtn\nshot quit.png\n"
               "expect {0}ContentText 仍有用户在检查或训练，再次登录后才会进行下一项。 是否确定退出应用？\n"
               "press {0}group/CancelButton",
               dialog));
    QString asked = logsOut(u"work-is-left"_s);
    EXPECT_TRUE(asked.contains(u"继续进行"_s) && asked.contains(u"未上传"_s)) << asked.toStdString();

    // The examination ends while nobody is logged in, and the link still takes its results.
    goesOnTo(trains, 1013);
    goesOnTo(examines, 2010);
    examines.finishes();
    // Asks the clinic's database and not the tablet's, so the result must have crossed the link
    // without an operator.
    tablet.waitsUntil(u"the examination's end"_s, [&] {
        return clinic.ask(u"SELECT checkstatuspro FROM kd_people WHERE peopleid = 2"_s) == u"0";
    });
    seesOnlyTheLogin();

    entersAs(u"zhao"_s, u"潘志强"_s);
    // Rows count from 0, so Row[1] would be a second patient, and Zhao has just one.
    tablet.does(format(u"gone {0}ToolContent/Row[1] 0\npress {1}ControlUIBt", list, tabs));
    goesOnTo(trains, 1012);
    QString board = tablet.does(u"shot next-operator.png\ntree Canvas/UserControlPanel"_s).join(u' ');
    // The running training shows on the board even for an operator of another clinic, while the
    // finished examination has left it.
    EXPECT_TRUE(board.contains(u"李明轩"_s) && !board.contains(u"周雨桐"_s)) << board.toStdString();
    logsOut(u"another-ones-work"_s);

    // The day ends without a link, and the server's return logs nobody in again.
    clinic.stop();
    // The server is away, so the end of the day can only go into the tablet's database. The wait
    // below makes sure that it is there before time passes.
    trains.finishes();
    tablet.waitsUntil(u"the day's end"_s, [&] {
        return !tablet.ask(u"SELECT id FROM cached_delayUSend_request WHERE protocol = 10241"_s).isEmpty();
    });
    for (int i = 0; i < 4; ++i) tablet.does(u"pass 6\nframes 5"_s);
    seesOnlyTheLogin();
    clinic.start();
    tablet.does(u"pass 6\nframes 30"_s);
    // One login of Wang and one of Zhao. A tablet that logged in by itself when the server came
    // back would add a third number.
    EXPECT_EQ(clinic.ask(u"SELECT userid FROM kd_loginlog"_s), u"1 3"_s);

    entersAs(u"wang.yi"_s, u"李明轩"_s);
    tablet.waitsUntil(u"the upload"_s, [&] { return !hasUploads(); });
    // Each training is there once and in the order of the plan, though operators changed and the
    // link broke between them.
    EXPECT_EQ(clinic.ask(u"SELECT traintype FROM kdvex_peopletrainlist WHERE peopleid = 1 ORDER BY rowid"_s),
              u"1004 1013 1012"_s);
    // The patient began with 12 trainings done and 18 left. One day makes that 13 and 17, and the
    // last 0 says that he is free again.
    EXPECT_EQ(
        clinic.ask(
            u"SELECT comtimees, trainnum, trainstatuspro FROM kd_peoplerelation "
            "JOIN (SELECT peopleid, trainstatuspro FROM kd_people) USING (peopleid) WHERE peopleid = 1"_s),
        u"13 17 0"_s);
    EXPECT_EQ(clinic.ask(u"SELECT temparg FROM kdvex_peoplecheckhis WHERE peopleid = 2"_s), u"1,2,10"_s);
    // With everything uploaded, the dialog is back to its plain question.
    EXPECT_EQ(logsOut(u"nothing-is-left"_s), question);
}

TEST_F(Logout, TheNextOperatorFindsNothingOfTheLast) {
    const QString phone = u"Canvas/PChangePhonePanel/"_s,
                  opensPhone = format(u"press {0}PersonManagerBt\npress {1}GrayBGimg/ChangeTelePhoneBt\n",
                                      tabs, centre);
    Device device(clinic);
    entersAs(u"wang.yi"_s, u"李明轩"_s);
    // Binds the patient to the device without pressing play, so the card is taken though no
    // training runs.
    tablet.does(format(u"press {0}ToolContent/Row/StartTrainBt", list));
    QString card = tablet.findsCard(device);
    tablet.does(
        format(u"expect {0}WorkStateingTx 参数设置中\npress {0}StateOffGo/AddUserBt\n"
               "expect {0}StateingGo/UserName 李明轩",
               card));
    // Leaves a search text in the list, which the next operator must not find.
    tablet.does(
        format(u"press {0}UserManagerBt\ntype {1}FindGo/Input 周雨\npress {1}FindGo/Input/FindBt\n"
               "expect {1}ToolContent/Row/nameTx 周雨桐",
               tabs, list));
    // Leaves a requested code behind on the panel for the phone number. Its button has to offer a
    // new code to the next operator.
    tablet.does(
        opensPhone +
        format(u"type {0}PChangePhoneGo/TelephoneInput 13600130001\npress {0}PChangePhoneGo/FindCodeBt\n"
               "press {0}TitleImg/BackBt",
               phone));
    // A patient who is merely bound isn't work, so the question mentions none.
    EXPECT_EQ(logsOut(u"question"_s), question);
    // Asks for the patients' list while nobody is logged in. It must not open.
    tablet.does(u"open PANEL_USERMAIN_OPEN"_s);
    seesOnlyTheLogin();

    entersAs(u"zhao"_s, u"潘志强"_s);
    EXPECT_EQ(tablet.does(format(u"text {0}FindGo/Input", list)).join(u' '), QString());
    // The card that Wang had bound has to be free again.
    tablet.does(format(u"press {0}ControlUIBt\nwait {1}StateOffGo\n", tabs, card) + opensPhone +
                format(u"expect {0}PChangePhoneGo/FindCodeBt/Text 获取验证码", phone));
}

TEST_F(Logout, WhoIsThrownOutLeavesNoScreenOpen) {
    // The operator's password is another one when the link comes back.
    auto isThrownOut = [&] {
        // The password changes while the link is down, so the tablet's own login on its return is
        // refused and the dialog sends the operator out.
        clinic.stop();
        clinic.change("UPDATE kd_users SET password = 'changed' WHERE userid = 1");
        clinic.start();
        tablet.does(format(u"wait {0}ContentText 20\npress {0}group/SureButton", dialog));
        seesOnlyTheLogin();
        // Without a condition this gives all users the same password again, which the login below
        // needs.
        clinic.change("UPDATE kd_users SET password = 'shiguang'");
        entersAs(u"wang.yi"_s, u"李明轩"_s);
    };
    const QString opensReport = format(
        u"press {0}ToolContent/Row[3]/TrainViewBt\npress Canvas/RecordPanel/toggleGroup/toggle1\n"
        "open PANEL_CHECKRECORDINFO_OPEN examination 4 1\nwait Canvas/CheckRecordInfoPanel\nframes 10",
        list);
    Device device(clinic);
    entersAs(u"wang.yi"_s, u"李明轩"_s);
    QString card = tablet.startsTraining(1, device);
    tablet.opensLiveView(card);
    // Thrown out once from an open live view and once from an open report, since each has to close
    // by itself.
    isThrownOut();
    tablet.does(opensReport);
    isThrownOut();
    tablet.does(format(u"gone Canvas/CheckRecordInfoPanel 0\npress {0}ControlUIBt", tabs));
    // The training went on through both, so its live view opens once more.
    tablet.opensLiveView(card);
}

}  // namespace
