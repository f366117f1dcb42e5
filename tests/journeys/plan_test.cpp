/*
 * Follows a patient's training plan while it is edited, moved, locked, trained and replaced after
 * an examination, with the server quick, slow or stopped. The operator works on the plan's rows
 * and in its editor, while a Device receives the training orders and reports when an item is
 * finished. What comes of it is compared in the rows, in the orders and in the databases of server
 * and tablet. Where a test prescribes a plan of its own, it does so before the login, and a result
 * is waited for before the next step relies on it.
 */
#include <gmock/gmock.h>

#include "journeys/journey.h"

namespace {

using testing::HasSubstr;

// The prefixes end in a slash so that a widget's name can follow at once. planSure is the whole
// path of a button and locked a text to expect.
const QString patients = u"Canvas/UserMainPanel/WhiteBgImg/ToolContent/"_s,
              plan = u"Canvas/UserChangeProjectPanel/"_s,
              planRows = plan + u"content/Scroll%20View/Content/grid/"_s,
              editor = u"Canvas/AddProjectPanel/"_s, planSure = dialog + u"group/SureButton"_s,
              locked = u"方案已锁定，检查和训练结果不会改动它"_s;

// The fourth patient's plan has accommodation of the left eye, of the right one, and of both.
void opensThePlan(Operator& operator_) {
    operator_.logsIn();
    operator_.does(format(u"press {0}Row[3]/ChangeBt\nwait {1}ContentCeil", patients, planRows));
}

// Compares one column from the top row down and then makes sure that no further row follows. Three
// texts check ContentCeil[0] to ContentCeil[2] and need ContentCeil[3] to be gone, so a leftover
// row fails as much as a wrong one.
void sees(Operator& operator_, const QString& column, const QStringList& texts) {
    for (int i = 0; i < texts.size(); ++i)
        operator_.does(format(u"expect {0}ContentCeil[{1}]/{2} {3}", planRows, i, column, texts[i]));
    operator_.does(format(u"gone {0}ContentCeil[{1}]", planRows, texts.size()));
}

TEST(Plan, OfThreeItemsIsEditedMovedAndLocked) {
    Clinic clinic;
    Operator wang(clinic);
    opensThePlan(wang);
    sees(wang, u"EyeTx"_s, {u"左眼"_s, u"右眼"_s, u"双眼"_s});

    // Only the negative lens and the time are chosen. The +1.50D in the expected text shows that
    // the positive lens has kept its value.
    wang.does(
        format(u"press {0}ContentCeil[1]/InfoBtn\nchoose {1}ChangeRoot/Content/Right/TimeDropdown 7\n"
               "choose {1}ChangeRoot/Content/Right/NegativeDropdown -3.0D\nshot change.png\n"
               "press {1}ConfirmBt\nexpect {2}ContentText 训练项目修改成功!!\npress {3}\n"
               "expect {0}ContentCeil[1]/ParamTx +1.50D/-3.0D",
               planRows, editor, dialog, planSure));
    wang.does(
        format(u"press {0}ContentCeil[2]/DelBtn\npress {1}\ngone {0}ContentCeil[2]", planRows, planSure));
    // The deletion has freed the third place, and the new item is put there, at the end.
    wang.does(
        format(u"press {0}content/AddBtn\nchoose {1}WhiteBgImg/KindDropdown 立体视训练\npress {1}ConfirmBt\n"
               "expect {2}ContentText 训练项目添加成功!!\npress {3}",
               plan, editor, dialog, planSure));
    sees(wang, u"EyeTx"_s, {u"左眼"_s, u"右眼"_s, u"近立体"_s});

    // A row is 70 high, so -140 carries the third row to the first place. The two rows change
    // places, and the one between stays: left, right, stereo becomes stereo, right, left. Moving
    // the second row down then gives stereo, left, right. The press on the row comes before the
    // press on its down button.
    wang.does(
        format(u"drag {0}ContentCeil[2] 0 -140\nexpect {0}ContentCeil/EyeTx 近立体\n"
               "press {0}ContentCeil[1]\npress {0}ContentCeil[1]/opt/down",
               planRows));
    sees(wang, u"EyeTx"_s, {u"近立体"_s, u"左眼"_s, u"右眼"_s});
    wang.does(
        format(u"press {0}content/LockPlan/LockToggle\npress {1}\nexpect {0}content/LockHint {2}\n"
               "shot list.png\nsize 1280 800\nshot small.png",
               plan, planSure, locked));

    // The server has kept every change.
    wang.leaves();
    opensThePlan(wang);
    // The times follow the items to their new places: 10 minutes for the added stereo item, 3 for
    // the untouched left eye, 7 as chosen for the right one.
    sees(wang, u"TrainTimeTx"_s, {u"10分钟"_s, u"3分钟"_s, u"7分钟"_s});
    // Another patient's plan is opened in the same panel to show that the lock belongs to the
    // patient and doesn't stay behind in the widgets.
    wang.does(
        format(u"expect {0}content/LockHint {2}\n"
               "press {0}TitleImg/BackBt\npress {1}Row/ChangeBt\n"
               "expect {0}content/LockHint 未锁定：训练会调整方案，检查后可能按结果重新制定，不保留原项目",
               plan, patients, locked));
}

TEST(Plan, IsMovedOnceThoughTheServerGoesInBetween) {
    Clinic clinic;
    Operator wang(clinic);
    opensThePlan(wang);
    wang.does(u"frames 30"_s);
    clinic.stop();
    // One row down makes left, right, both into right, left, both. As a move exchanges two rows,
    // doing it a second time when the server returns would restore the old order, and the check
    // for the right eye at the top would fail.
    wang.does(format(u"drag {0}ContentCeil 0 70\nwait TopCanvas/NetWarnPanel\nframes 20\nshot waiting.png",
                     planRows));
    clinic.start();
    wang.does(format(u"gone TopCanvas/NetWarnPanel 30\nexpect {0}ContentCeil/EyeTx 右眼", planRows));

    // A new login reads the plan from the server, so the order seen here is the one that was
    // stored there.
    wang.leaves();
    opensThePlan(wang);
    sees(wang, u"EyeTx"_s, {u"右眼"_s, u"左眼"_s, u"双眼"_s});
}

TEST(Plan, IsTrainedAsItWasEditedAndMoved) {
    Clinic clinic;
    // sumtime is in seconds: 300, 120 and 600 are 5, 2 and 10 minutes. The values given here are
    // the stored codes, not the texts that the editor shows.
    clinic.prescribe(1, {u"traintype=12 sumtime=300 eyeNMT=1 righteyepositive=2 righteyenegative=4"_s,
                         u"traintype=121 sumtime=120 picsize=3"_s, u"traintype=41 sumtime=600 stere=61"_s});
    Operator wang(clinic);
    Device device(clinic);
    wang.logsIn();
    wang.does(format(u"press {0}Row/ChangeBt", patients));
    // Edits one row: opens it, chooses one option, confirms and closes the message. The row number
    // is the place at the time of the call, which is why both edits come before the rows are
    // moved.
    auto changes = [&](int row, const char* widget, const char* option) {
        wang.does(
            format(u"press {0}ContentCeil[{1}]/InfoBtn\nchoose {2}ChangeRoot/Content/{3} {4}\n"
                   "shot change-{1}.png\npress {2}ConfirmBt\npress {5}",
                   planRows, row, editor, widget, option, planSure));
    };
    changes(0, "Right/NegativeDropdown", "-3.0D");
    changes(2, "Near/TimeDropdown", "7");
    // By type the plan goes from 12, 121, 41 to 41, 121, 12 when the outer rows change places, and
    // to 41, 12, 121 when the second row moves down.
    wang.does(
        format(u"drag {0}ContentCeil[2] 0 -140\nexpect {0}ContentCeil/EyeTx 近立体\n"
               "press {0}ContentCeil[1]\npress {0}ContentCeil[1]/opt/down",
               planRows));
    sees(wang, u"EyeTx"_s, {u"近立体"_s, u"右眼"_s, u"注视训练"_s});
    wang.does(
        format(u"press {0}content/LockPlan/LockToggle\npress {1}\nexpect {0}content/LockHint {2}\n"
               "press {0}TitleImg/BackBt",
               plan, planSure, locked));

    const QString card = wang.binds(1, u"StartTrainBt"_s, device);
    // Checks the next order sent to the device, then waits for the device's answer, so that
    // finishes() isn't called for an item that hasn't begun. The parameters are JSON inside a JSON
    // string. Without the backslashes the expected parts can be written plainly.
    auto runs = [&](int seconds, const char* values) {
        QString order = wang.waitsFor(device, u"< REQ_cmd_req_bt_training_params"_s).remove(u'\\');
        EXPECT_THAT(order.toStdString(),
                    AllOf(HasSubstr("Second\":" + std::to_string(seconds)), HasSubstr(values)));
        wang.waitsFor(device, u"> RESP_cmd_resp_bt_e_orientation"_s);
    };
    // The 7 minutes chosen for the stereo item arrive as 420 seconds, while its Stere of 61 is the
    // prescribed one.
    runs(420, R"("Stere":61,)");
    device.finishes();
    runs(300, R"("RighteyePositive":208,"RighteyeNegative":1552,)");
    const QString time = u"Canvas/TrainingTimePanel/content/time/"_s;
    device.togglesItsChoice();
    // The plan is 7 + 5 + 2 = 14 minutes long. The 7 in TrainTm comes after the first item, when
    // the minutes done and the minutes left are both 7.
    wang.does(
        format(u"expect {0}WorkStateingTx 训练选择中\npress {0}ChangeSizeBt\nexpect {1}minute 14\n"
               "expect {1}TrainTm/minute 7\nshot time.png\npress Canvas/TrainingTimePanel/TitleImg/BackBt",
               card, time));
    device.togglesItsChoice();
    device.finishes();
    runs(120, R"("PicSize":3)");
    device.finishes();

    // The locked plan is what it was before the day, on the tablet and on the server.
    wang.waitsUntil(u"the end of the day"_s, [&] {
        return clinic.ask(u"SELECT trainstatuspro FROM kd_people WHERE peopleid = 1"_s) == u"0";
    });
    const QString items =
        u"SELECT traintype, sumtime, stere, righteyenegative, picsize FROM kdvex_peopletrain "
        "WHERE peopleid = 1 ORDER BY sort"_s;
    // The answer is all columns of all rows joined by spaces, here three rows of five. The second,
    // "12 300 0 5 0", has the code 5 for the chosen -3.0D in place of the prescribed 4.
    EXPECT_EQ(clinic.ask(items), u"41 420 61 0 0 12 300 0 5 0 121 120 0 0 3"_s);
    EXPECT_EQ(wang.ask(items), clinic.ask(items));
}

TEST(Plan, KeepsWhatIsPrescribedAfterAResultOfTheSameDay) {
    Clinic clinic;
    // All lens codes differ from those chosen later, so a result that brought back the old plan
    // would show in the final query.
    clinic.prescribe(1, {u"traintype=11 sumtime=300 lefteyepositive=2 lefteyenegative=1"_s,
                         u"traintype=12 sumtime=300 eyeNMT=1 righteyepositive=2 righteyenegative=1"_s,
                         u"traintype=121 sumtime=120"_s});
    Operator wang(clinic);
    Device device(clinic);
    wang.logsIn();
    wang.startsTraining(1, device);
    auto prescribes = [&](int row, const char* choice) {
        wang.does(
            format(u"press {0}ContentCeil[{1}]/InfoBtn\n"
                   "choose {2}ChangeRoot/Content/{3}\npress {2}ConfirmBt\npress {4}",
                   planRows, row, editor, choice, planSure));
    };
    device.finishes();
    // The order for the second item shows that the first result has been dealt with. The change
    // that follows is therefore later than the result for the same item.
    wang.waitsFor(device, u"< REQ_cmd_req_bt_training_params"_s);
    wang.does(format(u"press {0}UserManagerBt\npress {1}Row/ChangeBt", tabs, patients));
    prescribes(0, "Left/NegativeDropdown -3.0D");
    device.finishes();  // while the plan is open
    // The number is 1000 plus the type without its last digit: 121 gives 1012. When the fixation
    // item begins, the result of the second item is in, and that item can be prescribed anew.
    wang.waitsFor(device, u"begins 1012"_s);
    prescribes(1, "Right/PositiveDropdown +2.5D");
    device.finishes();

    wang.waitsUntil(u"the end of the day"_s, [&] {
        return clinic.ask(u"SELECT trainstatuspro FROM kd_people WHERE peopleid = 1"_s) == u"0";
    });
    // Picks from each lens item the column that was changed: the right positive lens where eyeNMT
    // is set, otherwise the left negative one. The limit of 20 leaves out the fixation item, type
    // 121.
    const QString lenses =
        u"SELECT iif(eyeNMT, righteyepositive, lefteyenegative) FROM kdvex_peopletrain "
        "WHERE peopleid = 1 AND traintype < 20"_s;
    // 5 stands for -3.0D and 4 for +2.5D. The prescribed codes, 1 and 2, would mean that a result
    // had overwritten the change.
    EXPECT_EQ(clinic.ask(lenses), u"5 4"_s);
    EXPECT_EQ(wang.ask(lenses), u"5 4"_s);
}

// When the server is back, it hears of the result first.
TEST(Plan, KeepsWhatIsPrescribedAfterAResultThatWaitsForTheServer) {
    Clinic clinic;
    clinic.prescribe(1, {u"traintype=11 sumtime=300 lefteyepositive=2 lefteyenegative=1"_s,
                         u"traintype=121 sumtime=120"_s});
    Operator wang(clinic);
    Device device(clinic);
    wang.logsIn();
    wang.startsTraining(1, device);
    // The plan is opened while the server still answers, and waiting for a row makes sure that it
    // is there before the server stops.
    wang.does(format(u"press {0}UserManagerBt\npress {1}Row/ChangeBt\nwait {2}ContentCeil", tabs, patients,
                     planRows));
    clinic.stop();
    // The tablet has to have noticed the loss before the item is finished, or the result might
    // still find a connection.
    wang.does(u"wait TopCanvas/NetWarnPanel"_s);
    device.finishes();
    wang.waitsFor(device, u"< REQ_cmd_req_bt_training_params"_s);
    // No success message is awaited here, as nobody can confirm the change yet. The editor is left
    // with the change still on its way.
    wang.does(
        format(u"press {0}ContentCeil/InfoBtn\nchoose {1}ChangeRoot/Content/Left/NegativeDropdown -3.0D\n"
               "press {1}ConfirmBt\nframes 30\npress {1}TitleImg/BackBt",
               planRows, editor));
    clinic.start();
    wang.waitsUntil(u"the result and the change"_s, [&] {
        // One query asks for both, so "5 1" means that the change is stored and exactly one result
        // has arrived. The result alone would give "1 1", the change alone "5 0".
        return clinic.ask(
                   u"SELECT lefteyenegative, (SELECT count(*) FROM kdvex_peopletrainlist "
                   "WHERE peopleid = 1) FROM kdvex_peopletrain WHERE peopleid = 1 AND traintype = 11"_s) ==
               u"5 1";
    });
    device.finishes();
    wang.waitsUntil(u"the end of the day"_s, [&] {
        return clinic.ask(u"SELECT trainstatuspro FROM kd_people WHERE peopleid = 1"_s) == u"0";
    });
    // Asked once more, since finishing the second item and the day must not bring back the old
    // lens either.
    EXPECT_EQ(
        clinic.ask(u"SELECT lefteyenegative FROM kdvex_peopletrain WHERE peopleid = 1 AND traintype = 11"_s),
        u"5"_s);
}

// The operator goes on before the server has answered any change.
TEST(Plan, IsWhatWasLeftThoughTheServerIsSlow) {
    Clinic clinic({u"--delay"_s, u"1500"_s});
    // The accommodation item has the one plan row with lenses to show, so ParamTx tells where it
    // stands, and "-" stands for the other two.
    clinic.prescribe(1, {u"traintype=11 sumtime=300 lefteyepositive=2 lefteyenegative=1"_s,
                         u"traintype=41 sumtime=600 stere=61"_s, u"traintype=121 sumtime=120"_s});
    const QString
        items =
            u"SELECT traintype, lefteyenegative FROM kdvex_peopletrain WHERE peopleid = 1 ORDER BY sort"_s,
        lock = u"SELECT is_lockscheme FROM kd_people WHERE peopleid = 1"_s;
    Operator wang(clinic);
    wang.logsIn();
    // The editor is left and the row moved down while the change is unanswered. The message about
    // it comes afterwards, with the patient's name in its title, and has to be closed before going
    // on.
    wang.does(
        format(u"press {0}Row/ChangeBt\nwait {1}ContentCeil[2]\npress {1}ContentCeil/InfoBtn\n"
               "choose {2}ChangeRoot/Content/Left/NegativeDropdown -3.0D\npress {2}ConfirmBt\n"
               "frames 40\nshot saving.png\npress {2}TitleImg/BackBt\n"
               "press {1}ContentCeil\npress {1}ContentCeil/opt/down\n"
               "expect {3}Title 提示 李明轩\npress {4}",
               patients, planRows, editor, dialog, planSure));
    sees(wang, u"ParamTx"_s, {u"-"_s, u"+1.50D/-3.0D"_s, u"-"_s});
    wang.does(format(u"press {0}ContentCeil[1]/opt/down", planRows));
    sees(wang, u"ParamTx"_s, {u"-"_s, u"-"_s, u"+1.50D/-3.0D"_s});
    // Type 11 has gone from first to last in two moves and has kept the lens code 5 from the edit
    // before them.
    wang.waitsUntil(u"the moves"_s, [&] { return clinic.ask(items) == u"41 0 121 0 11 5"; });

    // Moving up gives 41, 11, 121, so the row deleted next is type 11. Lock and return follow at
    // once, and the 120 frames leave time for late answers, which must not bring the deleted row
    // or the old order back.
    wang.does(
        format(u"press {0}ContentCeil[2]/opt/up\npress {0}ContentCeil[1]/DelBtn\npress {1}\n"
               "gone {0}ContentCeil[2]\npress {2}content/LockPlan/LockToggle\npress {1}\n"
               "press {2}TitleImg/BackBt\npress {3}Row/ChangeBt\nexpect {2}content/LockHint {4}\nframes 120",
               planRows, planSure, plan, patients, locked));
    sees(wang, u"EyeTx"_s, {u"近立体"_s, u"注视训练"_s});
    // Both are asked of the server, as the rows above show only what the tablet believes.
    wang.waitsUntil(u"the rest"_s,
                    [&] { return clinic.ask(items) == u"41 0 121 0" && clinic.ask(lock) == u"1"; });
}

// At the server the day has a copy of the plan, which a change of the plan leaves as it is.
TEST(Plan, ThatWasChangedDuringADayIsTrainedThoughTheTabletRestarts) {
    Clinic clinic;
    // The item to be changed is the second one, so it is still to come when the day is interrupted
    // during the first.
    clinic.prescribe(1, {u"traintype=41 sumtime=600 stere=400"_s,
                         u"traintype=11 sumtime=300 lefteyepositive=2 lefteyenegative=1"_s});
    Operator wang(clinic);
    Device device(clinic);
    wang.logsIn();
    wang.startsTraining(1, device);
    wang.does(
        format(u"press {0}UserManagerBt\npress {1}Row/ChangeBt\npress {2}ContentCeil[1]/InfoBtn\n"
               "choose {3}ChangeRoot/Content/Left/NegativeDropdown -3.0D\n"
               "choose {3}ChangeRoot/Content/Left/TimeDropdown 7\npress {3}ConfirmBt\npress {4}",
               tabs, patients, planRows, editor, planSure));
    // The app is ended here without the usual leaving. What it needs to resume the day must
    // already be stored.
    wang.isKilled();
    wang.logsIn();
    wang.does(format(u"press {0}ControlUIBt\nframes 300", tabs));
    device.finishes();
    // The order mixes both sources: the lens is the new one, -3.0D as 1552, but the time is the
    // 300 seconds the day began with. The 7 minutes are found in the plan alone, as 420 in the
    // last query. The backslashes are kept in this text, so the patterns contain them.
    EXPECT_THAT(wang.waitsFor(device, u"< REQ_cmd_req_bt_training_params"_s).toStdString(),
                AllOf(HasSubstr(R"(\"LefteyeNegative\":1552,)"), HasSubstr(R"(Second\":300)")));
    wang.waitsFor(device, u"> RESP_cmd_resp_bt_e_orientation"_s);
    device.finishes();
    wang.waitsUntil(u"the end of the day"_s, [&] {
        return clinic.ask(u"SELECT trainstatuspro FROM kd_people WHERE peopleid = 1"_s) == u"0";
    });
    EXPECT_EQ(
        clinic.ask(
            u"SELECT sumtime, lefteyenegative FROM kdvex_peopletrain WHERE traintype = 11 AND peopleid = 1"_s),
        u"420 5"_s);
}

TEST(Plan, TakesEverySectionOfTheEditor) {
    Clinic clinic;
    Operator wang(clinic);
    opensThePlan(wang);
    // A section that is ticked anew comes into sight whole. "-" takes a tick away, "=" leaves it.
    const struct {
        // sum is the count and the minutes of the whole plan after the kind was added. The first
        // kind leaves 3 items, as many as the plan had, so it adds no further rows. Fusion then
        // goes from 4 items to 10 and from 55 minutes to 115, which is 10 for each new item.
        // Reading adds 4 items with 20 minutes.
        const char *kind, *group, *sections, *sum;
    } kinds[] = {
        {"调节训练", "TiaoJieView", "=Left Right Eyes", "3 项，45"},
        {"同时视训练", "TongShiShiView", "=Left Right Alternately", "4 项，55"},
        {"融合训练", "RongheView", "=Near1 -Near2 Near2 -Near3 Near3 Far1 Far2 Far3", "10 项，115"},
        {"立体视训练", "LiTiView", "=Near", "11 项，125"},
        {"后像训练", "AfterimageView", "=Left Right", "13 项，145"},
        {"扫视训练", "YanDongView", "=Param", "14 项，155"},
        {"镜片阅读训练", "ReadView",
         "=LeftPositive -LeftNegative LeftNegative -RightPositive RightPositive -RightNegative RightNegative",
         "18 项，175"},
    };
    for (const auto& [kind, group, sections, sum] : kinds) {
        wang.does(
            format(u"press {0}content/AddBtn\nchoose {1}WhiteBgImg/KindDropdown {2}", plan, editor, kind));
        // A name without a sign is ticked and then pictured. "-Near2 Near2" presses the same
        // toggle twice: the first press clears it without a picture, the second ticks it anew.
        // "=Left" is pictured without a press, as pressing would clear it.
        for (const QString& step : QString::fromLatin1(sections).split(u' ')) {
            const QString section = step[0].isLetter() ? step : step.mid(1);
            if (step[0] != u'=')
                wang.does(format(u"press {0}{1}/Content/{2}/Toggle", editor, group, section));
            if (step[0] != u'-') wang.does(format(u"frames 2\nshot {0}-{1}.png", group, section));
        }
        wang.does(format(u"press {0}ConfirmBt\nexpect {1}content/Sum 共 {2} 分钟\npress {3}", editor, plan,
                         sum, planSure));
    }
    // Opening the plan again shows that the sum holds for the stored items and not just for the
    // rows added in this visit.
    wang.does(
        format(u"press {0}TitleImg/BackBt\npress {1}Row[3]/ChangeBt\n"
               "expect {0}content/Sum 共 18 项，175 分钟\nshot list.png",
               plan, patients));
}

// The first patient's plan is one item of fixation.
struct PlanAfterAnExamination : testing::Test {
    // The clinic comes first because members are initialized in this order, and the operator and
    // the device are built from it.
    Clinic clinic;
    Operator wang{clinic};
    Device device{clinic};

    void SetUp() override {
        // Eyesight and plan are set before the login, so the tablet starts with them.
        clinic.change("UPDATE kd_people SET llefteye = '0.8', lrighteye = '0.5' WHERE peopleid = 1");
        clinic.prescribe(1, {u"traintype=121 sumtime=60"_s});
        wang.logsIn();
        wang.does(format(u"press {0}Row/ChangeBt\nwait {1}ContentCeil", patients, planRows));
    }

    // Examines the patient with the given checks and results and ends in his plan again. QMap
    // keeps its keys sorted, so the checks are started and finished in ascending order, whatever
    // order the test lists them in.
    void finds(const QMap<int, const char*>& findings) {
        wang.does(format(u"press {0}TitleImg/BackBt", plan));
        wang.startsExamination(1, device, findings.keys());
        for (int check : findings.keys()) {
            // Check 7 begins as 2007. Waiting for it keeps a result from being given to the check
            // before; the first check needs no wait after startsExamination.
            if (check != findings.firstKey()) wang.waitsFor(device, format(u"begins {0}", 2000 + check));
            device.finishes(QString::fromUtf8(findings[check]));
        }
        wang.does(
            format(u"wait {0}ContentText\npress {0}group/CancelButton\npress {1}UserManagerBt\n"
                   "press {2}Row/ChangeBt",
                   dialog, tabs, patients));
    }

    const QString items =
        u"SELECT traintype, sumtime FROM kdvex_peopletrain WHERE peopleid = 1 ORDER BY sort"_s;
};

TEST_F(PlanAfterAnExamination, HasTheNewItemsAndIsTrained) {
    finds({{1, ""},
           {2, R"({"BothResult":"","LeftResult":"+1.25","RightResult":"","LeftPicsize":3})"},
           {4, R"({"BothResult":"-9.75","LeftResult":"","RightResult":"-1.00","RightPicsize":4})"},
           {7, R"({"exam_tongshishi":1})"},
           {8, R"({"levelpos":"-8.5,2","verticalpos":"1"})"},
           {10, R"({"exam_rh_divide_FL":10,"exam_rh_fucou_FL":999})"},
           {11, R"({"Stere":70})"}});
    // The three lens findings are not copied as they stand: +1.25 becomes +1.5D and -9.75 becomes
    // -8.5D, while -1.00 stays.
    sees(wang, u"ParamTx"_s, {u"+1.5D"_s, u"-1.0D"_s, u"-8.5D"_s, u"-"_s, u"散开"_s, u"集合"_s, u"-"_s});
    wang.does(u"shot list.png"_s);
    // The item of type 121 is gone, so the findings have replaced the unlocked plan. The three
    // lens items share 240 + 240 + 120 = 600 seconds, as much as each of the others has alone.
    EXPECT_EQ(clinic.ask(items), u"211 240 214 240 212 120 22 600 31 600 32 600 41 600"_s);
    EXPECT_EQ(wang.ask(items), clinic.ask(items));

    wang.does(format(u"press {0}TitleImg/BackBt", plan));
    wang.binds(1, u"StartTrainBt"_s, device);
    // The seven items in order, each as 1000 plus its type without the last digit: 211, 214 and
    // 212 give 1021, 31 and 32 both give 1003.
    for (int type : {1021, 1021, 1021, 1002, 1003, 1003, 1004}) {
        wang.waitsFor(device, format(u"begins {0}", type));
        wang.waitsFor(device, u"> RESP_cmd_resp_bt_e_orientation"_s);
        device.finishes();
    }
    const QStringList orders = device.all(u"< REQ_cmd_req_bt_training_params"_s);
    // Stops the test if an order is missing, because the lines below take the fifth and the sixth
    // by index.
    ASSERT_EQ(orders.size(), 7);
    // The fifth order is for type 31. It takes 999 over from the finding but asks for 12 where 10
    // was found. The sixth, for type 32, has the part of levelpos before the comma.
    EXPECT_TRUE(orders[4].contains(uR"(\"Fucou\":999,\"Divide\":12)"_s)) << orders[4].toStdString();
    EXPECT_TRUE(orders[5].contains(uR"(\"LevelPos\":\"-8.5\")"_s)) << orders[5].toStdString();
}

TEST_F(PlanAfterAnExamination, StaysWhenItIsLocked) {
    wang.does(format(u"press {0}content/LockPlan/LockToggle\npress {1}", plan, planSure));
    finds({{7, R"({"exam_tongshishi":1})"}});
    // The plan is looked at after the result has reached the server. Earlier, an unchanged plan
    // would prove nothing.
    wang.waitsUntil(u"the upload"_s, [&] {
        return clinic.ask(u"SELECT result FROM kdvex_peoplecheckworth WHERE peopleid = 1"_s) == u"1";
    });
    sees(wang, u"TrainNameTx"_s, {u"注视训练"_s});
    EXPECT_EQ(clinic.ask(items), u"121 60"_s);
}

}  // namespace
