// What one tablet has loaded, the other changes. A device gets the newer values, and nobody saves older ones
// over them.

#include <gmock/gmock.h>

#include "journeys/journey.h"

namespace {

using testing::HasSubstr;

// Wang and Li work with the first patient. Each has a tablet and a device.
struct Colleagues : testing::Test {
    // Most of these are the beginnings of paths, while sure is a whole script line. form has to be
    // initialized before fields, which is built from it.
    static inline const QString row = u"Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row/"_s,
                                form = u"Canvas/AddUserPanel/"_s, fields = form + u"ScrollView/Content/"_s,
                                items =
                                    u"Canvas/UserChangeProjectPanel/content/Scroll%20View/Content/grid/"_s,
                                sure = u"press "_s + dialog + u"group/SureButton"_s;
    Clinic clinic;
    Operator wang{clinic}, li{clinic, 2};
    // The port comes from li's settings, so lisDevice has to be declared after li. The option
    // sends it to Li's tablet.
    Device device{clinic},
        lisDevice{clinic, format(u"--hold --tablet 127.0.0.1:{0}", li.settings[u"devicePort"_s].toInt()), 2};

    void SetUp() override {
        // The device reports these items as 1004 and 1013. A first begin with 1013 tells the tests
        // that a day went on after its first item.
        clinic.prescribe(1, {u"traintype=41 sumtime=600 stere=200"_s, u"traintype=131 sumtime=300"_s});
        // liArrives logs in with this account and password.
        clinic.change(R"(INSERT INTO kd_users (userid, account, password) VALUES (12, 'li', 'shiguang');
                         INSERT INTO kd_users_msg (userid, realname, telphone, ho_id, userstat, usertype)
                         VALUES (12, '李医生', '13600130002', 1, 0, 0))");
        wang.logsIn();
    }

    QString stored(const char* columns) const {
        return clinic.ask(format(u"SELECT {0} FROM kd_people WHERE peopleid = 1", columns));
    }
    // Gives the card. Nothing is started.
    QString wangBinds() {
        // The row's button picks the patient, and the card's button then binds them to the device.
        // From here on the tablet holds values that the tests change on the server.
        wang.does(format(u"press {0}StartTrainBt", row));
        QString card = wang.findsCard(device);
        wang.does(format(u"expect {0}WorkStateingTx 参数设置中\npress {0}StateOffGo/AddUserBt", card));
        return card;
    }
    void wangPlays(const QString& card) { wang.does(format(u"press {0}StateingGo/PlayChangeBt", card)); }
    std::string order() {
        // The parameters are logged with escaped quotes. Without the backslashes a test can look
        // for "Stere":61 as it is written.
        return wang.waitsFor(device, u"< REQ_cmd_req_bt_training_params"_s).remove(u'\\').toStdString();
    }
    void wangIsTold(QStringView text) {
        wang.does(format(u"expect {0}ContentText {1}\n{2}", dialog, text, sure));
    }
    static void edits(Operator& who, QStringView change) {
        // The form stays open with what it has loaded, so a test can change the server's values
        // before it calls saves.
        who.does(format(u"press {0}MessageChangeBt\ntype {1}{2}", row, fields, change));
    }
    static void saves(Operator& who) {
        who.does(format(u"press {0}SureBt\nexpect {1}ContentText 用户信息修改成功\n{2}", form, dialog, sure));
    }
    void liArrives() { li.logsIn(u"shiguang"_s, u"li"_s); }
    QString wangIsAskedAboutLisDay() {
        QString card = wangBinds();
        // The first press is answered with a refusal and the second with the question. The
        // question is left open, so a test can change the day before it answers.
        liArrives();
        li.startsTraining(1, lisDevice);
        wangPlays(card);
        wangIsTold(u"正在训练中，请稍后。");
        wangPlays(card);
        wang.does(format(u"expect {0}ContentText 李明轩正在另一台平板上训练，是否改在这里继续？", dialog));
        return card;
    }
    void liEndsTheDay() {
        lisDevice.finishes();
        // The second item has to have begun, or the second finish would come too early. The
        // server's status is awaited at the end, because the tests go on with Wang's tablet, which
        // has to find the day over there.
        li.waitsFor(lisDevice, u"begins 1013"_s);
        lisDevice.finishes();
        li.waitsUntil(u"the day's end"_s, [&] { return stored("trainstatuspro") == u"0"; });
    }
};

TEST_F(Colleagues, ADayBeginsWithTheNewerDistanceAndPlan) {
    QString card = wangBinds();
    // The patient is already bound, with the old distance and a stere of 200. The order has to
    // carry the server's 71 and 61.
    clinic.change(R"(UPDATE kd_people SET pupillarydispro = 71 WHERE peopleid = 1;
                     UPDATE kdvex_peopletrain SET stere = 61 WHERE peopleid = 1)");
    wangPlays(card);
    EXPECT_THAT(order(), AllOf(HasSubstr(R"("Pupillarydis":71,)"), HasSubstr(R"("Stere":61,)")));
}

TEST_F(Colleagues, ADayThatWasPausedMeanwhileGoesOnWithWhatIsLeft) {
    QString card = wangBinds();
    // Item 41 has nothing left and 131 has 300 seconds, so the day has to go on with 1013, though
    // the tablet had loaded it before the pause.
    clinic.change(R"(UPDATE kd_people SET trainstatuspro = 2 WHERE peopleid = 1;
                     INSERT INTO kdvex_peopletrainold (peopleid, traintype, sort, sumtime)
                     VALUES (1, 41, 1, 0), (1, 131, 2, 300))");
    wangPlays(card);
    EXPECT_THAT(order(), HasSubstr(R"("GameType":1013,)"));
}

TEST_F(Colleagues, LensesAreResetToTheDistanceThatTheExaminationBeganWith) {
    QString card = wang.choosesChecks(1, device, {1});
    // The change falls between the choice and its confirmation, so the examination begins with 71,
    // and a restart has to send that number again.
    clinic.change("UPDATE kd_people SET pupillarydispro = 71 WHERE peopleid = 1");
    wang.does(u"press Canvas/CheckChoisePanel/ConfirmBt"_s);
    wang.waitsFor(device, u"> RESP_cmd_resp_bt_e_orientation"_s);
    wang.opensLiveView(card);
    wang.does(
        u"press Canvas/TrainingPanel/VisualExamination/spreadBt\npress TopCanvas/GameItem/GameItemGo/Content/restartBt"_s);
    EXPECT_THAT(wang.waitsFor(device, u"< REQ_cmd_req_restart_check_train"_s).toStdString(),
                HasSubstr(":71,"));
}

TEST_F(Colleagues, TheOthersDayIsNotTrainedTwice) {
    QString card = wangIsAskedAboutLisDay();
    wang.does(format(u"shot elsewhere.png\npress {0}group/CancelButton", dialog));
    // A device that connects again could be sent the day that its tablet has loaded. After the
    // refusal nothing may begin, and the 150 frames leave time for a mistake to show.
    device.losesItsLink();
    wang.waitsFor(device, u"< REQ_cmd_req_bt_is_need_update"_s);
    wang.does(u"frames 150"_s);
    // The list loads Li's day into Wang's tablet, where it stays when it is over.
    wang.does(
        format(u"press {0}UserManagerBt\nexpect {1}StartTrainBt/Text 训练中\npress {0}ControlUIBt\n"
               "expect {2}StateingGo/TrainGo/AlikeEyeTx 立体视训练\nwait "
               "{2}StateingGo/TrainGo/AlikeEyeTx/SliderValueTx",
               tabs, row, card));
    liEndsTheDay();
    // The day was loaded while it was running and has ended on Li's side since. The press has to
    // go by the server's state and not by the loaded one.
    wangPlays(card);
    wangIsTold(u"该用户的这次训练已经结束。");
    EXPECT_TRUE(device.all(u"begins"_s).isEmpty());
}

TEST_F(Colleagues, ADayThatEndsWhileItsTakeOverIsAskedAboutStaysOver) {
    wangIsAskedAboutLisDay();
    // The question was asked about a running day. The answer has to be judged by the state at the
    // time of the press, when the day is over.
    liEndsTheDay();
    wang.does(sure);
    wangIsTold(u"该用户的这次训练已经结束。");
    EXPECT_TRUE(device.all(u"begins"_s).isEmpty());
}

// An end in the form leaves the day's items as if there were something left to train.
TEST_F(Colleagues, ADayThatIsEndedInThePatientsFormMeanwhileStaysOver) {
    wangIsAskedAboutLisDay();
    // The status has to decide here, and not the seconds left in the items.
    li.does(
        format(u"press {0}UserManagerBt\npress {1}MessageChangeBt\n"
               "choose {2}TrainCheckState/TrainStateDown 退出训练",
               tabs, row, fields));
    saves(li);
    wang.does(sure);
    wangIsTold(u"该用户的这次训练已经结束。");
    EXPECT_TRUE(device.all(u"begins"_s).isEmpty());
}

// Li's device ends an item while Wang is being asked.
TEST_F(Colleagues, ATakeOverGoesOnWithWhatIsLeftWhenItIsAnswered) {
    wangIsAskedAboutLisDay();
    // Of the two items 131 is left, so the order that follows the answer has to be for 1013.
    clinic.change("UPDATE kdvex_peopletrainold SET sumtime = 0 WHERE peopleid = 1 AND traintype = 41");
    wang.does(sure);
    EXPECT_THAT(order(), HasSubstr(R"("GameType":1013,)"));
}

TEST_F(Colleagues, ADayWithoutItemsLeftEndsWhenItIsTakenOver) {
    wangIsAskedAboutLisDay();
    // With Li's tablet gone, the end of the day has to come from Wang's. All items are at 0, so
    // there is nothing to begin, and the take-over has to set the status to 0.
    li.isKilled();
    clinic.change("UPDATE kdvex_peopletrainold SET sumtime = 0 WHERE peopleid = 1");
    wang.does(sure);
    wang.waitsUntil(u"the day's end"_s, [&] { return stored("trainstatuspro") == u"0"; });
    EXPECT_TRUE(device.all(u"begins"_s).isEmpty());
}

TEST_F(Colleagues, AFormSavesOnlyWhatWasChangedInIt) {
    // Wang's form is opened first and saved last, so it has been loaded with the old distance and
    // status.
    edits(wang, u"HospitalGo/Input MZ1");
    liArrives();
    edits(li, u"EyeDistance/Input 71");
    saves(li);
    li.startsTraining(1, lisDevice);
    saves(wang);
    // MZ1 is Wang's change, while 71 and the running day are Li's. A form that sent all its fields
    // would have put the old two back.
    EXPECT_EQ(stored("hospitalcode, pupillarydispro, trainstatuspro"), u"MZ1 71 1"_s);

    // The same the other way round: the form is opened while the day runs and saved after its end,
    // and the status has to stay 0.
    edits(wang, u"HospitalGo/Input MZ2");
    liEndsTheDay();
    saves(wang);
    EXPECT_EQ(stored("hospitalcode, trainstatuspro"), u"MZ2 0"_s);
}

// The form's change goes out when the tablet has been started anew.
TEST_F(Colleagues, AFormThatWaitedForTheServerUndoesNothingThatCameMeanwhile) {
    edits(wang, u"HospitalGo/Input MZ1");
    clinic.stop();
    wang.does(format(
        u"press {0}SureBt\nframes 60\nshot waiting.png\npress {0}TitleImg/BackBt\ngone {0}ScrollView", form));
    wang.leaves();
    clinic.start();
    // These values are set after the form was saved but before the tablet can send it, so they are
    // the newer ones and have to stay.
    clinic.change("UPDATE kd_people SET pupillarydispro = 71, trainstatuspro = 1 WHERE peopleid = 1");
    wang.logsIn();
    // MZ1 shows that the waiting change has arrived. A check before that would pass without
    // proving anything.
    wang.waitsUntil(u"the form's change"_s, [&] { return stored("hospitalcode") == u"MZ1"; });
    EXPECT_EQ(stored("pupillarydispro, trainstatuspro"), u"71 1"_s);
}

TEST_F(Colleagues, APlanKeepsNewerValuesAndBringsNoItemBack) {
    auto plan = [&] {
        return clinic.ask(
            u"SELECT traintype, stere FROM kdvex_peopletrain WHERE peopleid = 1 ORDER BY sort"_s);
    };
    // Wang's list has to be loaded before the server's value changes, or there would be no older
    // value that could be written back.
    wang.does(format(u"press {0}ChangeBt\nwait {1}ContentCeil[1]\nframes 30", row, items));
    clinic.change("UPDATE kdvex_peopletrain SET stere = 61 WHERE peopleid = 1 AND traintype = 41");
    wang.does(
        format(u"press {0}ContentCeil[1]\npress {0}ContentCeil[1]/opt/up\nexpect {0}ContentCeil/TrainNameTx "
               u"扫视训练",
               items));
    // Item 131 is first now, with a stere of 0, and 41 has kept the 61 that was set after Wang's
    // list was loaded.
    wang.waitsUntil(u"the move"_s, [&] { return plan() == u"131 0 41 61"; });

    // A change in an editor that was open before keeps newer values, too.
    wang.does(format(u"press {0}ContentCeil[1]/InfoBtn", items));
    clinic.change("UPDATE kdvex_peopletrain SET stere = 200 WHERE peopleid = 1 AND traintype = 41");
    // The time is changed here and stere is not, so the server's 200 has to stay, though the
    // editor was opened before it was set.
    wang.does(format(u"choose {0}ChangeRoot/Content/Near/TimeDropdown 7\npress {0}ConfirmBt\n{1}",
                     "Canvas/AddProjectPanel/", sure));
    EXPECT_EQ(plan(), u"131 0 41 200"_s);

    clinic.change("DELETE FROM kdvex_peopletrain WHERE peopleid = 1 AND traintype = 131");
    // Wang's list still shows 131 in the first place. Moving it must not write it back, and the
    // list has to shrink to the one item that the server has.
    wang.does(format(u"press {0}ContentCeil\npress {0}ContentCeil/opt/down\ngone {0}ContentCeil[1]", items));
    EXPECT_EQ(plan(), u"41 200"_s);
}

}  // namespace
