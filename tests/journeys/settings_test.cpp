/*
 * The tests change a training in the live view's popup and follow the change to the clinic's
 * database, the tablet's waiting requests and the device's log. The live view has to be open
 * before the popup can be used; sets then chooses an option and confirms it without waiting for an
 * answer. When the server is stopped first, the change stays on the tablet until the clinic starts
 * again. Waits on a device read its log onwards, so their order is the order in which the lines
 * must come. The plan and the results are in separate tables, which shows whether a change came in
 * time for a result.
 */
#include <gmock/gmock.h>

#include "journeys/journey.h"

namespace {

using testing::HasSubstr;

const QString settingsPopup = u"TopCanvas/GameItem/GameItemGo/"_s, changed = u"runs with"_s;

// The button's path differs between trainings, so it is looked up in the panel's tree. The lookup
// is repeated because the view may not have it at once.
void opensThePopup(Operator& operator_) {
    QString button;
    operator_.waitsUntil(u"the live view"_s, [&] {
        // The space behind the name makes it the end of a path, so children of the button don't
        // match. Without a match, value(0) is an empty text and the wait goes on.
        button = operator_.does(u"tree Canvas/TrainingPanel"_s)
                     .filter(u"/spreadBt "_s, Qt::CaseInsensitive)
                     .value(0);
        return !button.isEmpty();
    });
    operator_.does(format(u"press {0}\nwait {1}ConfirmBt", button.section(u' ', 0, 0), settingsPopup));
}

// The widget is a path below the popup's content, and the option is the text that the operator
// sees.
void sets(Operator& operator_, const char* widget, const char* option, const QString& picture) {
    opensThePopup(operator_);
    operator_.does(format(u"choose {0}Content/{1} {2}\nshot {3}.png\npress {0}ConfirmBt", settingsPopup,
                          widget, option, picture));
}

// The first patient trains stereo vision, and the operator looks on.
struct StereoInSight {
    // The members below are ready when this body runs, so it can already use the tablet and the
    // device.
    StereoInSight() {
        clinic.prescribe(1, {u"traintype=41 sumtime=600 stere=400"_s});
        wang.logsIn();
        wang.opensLiveView(wang.startsTraining(1, device));
    }
    // The order matters twice: the other two are made from the clinic, and the tests unpack the
    // struct by position into clinic, wang and device.
    Clinic clinic;
    Operator wang{clinic};
    Device device{clinic};
};

// The operator sets something without the server, and is told that the change has to wait.
void setsWithoutTheServer(Operator& operator_, Clinic& clinic) {
    clinic.stop();
    // The tablet has to notice the loss first, so that the change is made while it knows that the
    // server is away.
    operator_.does(u"wait TopCanvas/NetWarnPanel"_s);
    sets(operator_, "TrainingStereoItem/stereo/trianTimeDropdown", "100''", u"without-a-server"_s);
    operator_.does(format(u"wait {0}ContentText\nshot waits.png\npress {0}group/SureButton", dialog));
}

TEST(Settings, OfEveryTrainingReachTheServerAndTheDevice) {
    // Each entry follows one change through all its forms. In the first, the operator picks
    // "-3.0D", the clinic stores 5, the message to the device carries 5, and the device runs with
    // 1552. The column may be an expression: the product of two columns checks both with one
    // number. The messages have backslashes where their JSON lies within a JSON text.
    const struct {
        const char *item, *widget, *option, *column, *stored, *message, *running;
    } changes[] = {
        // clang-format off
        {"traintype=12 eyeNMT=1 picsize=3 righteyepositive=2 righteyenegative=4",
         "adjustTrain/RNegativeTx/trianTimeDropdown", "-3.0D", "righteyenegative", "5",
         R"(\"RighteyePositive\":2,\"RighteyeNegative\":5,)", R"("LefteyeNegative":5648,"RighteyePositive":208,"RighteyeNegative":1552,)"},
        {"traintype=21", "SimultaneousTrain/goodEye/trianTimeDropdown", "4阶", "inhibitionarg", "4",
         R"(\"iinhibitionarg\":4,)", R"("Dominanteye":4,)"},
        {"traintype=32 fusiontype=1 fusionconverge=25 speed=8", "TrainingBlendItem/jihe/trianTimeDropdown", "27△",
         "fusionconverge", "27", R"({\"Fucou\":27,)", R"("Fucou":27,)"},
        {"traintype=34 eyeNMT=1 picsize=1 fusiondivide=12", "VariableVectorTrain/Center/modelTx/trianTimeDropdown", "手动",
         "fusiontraintype * picsize", "1", R"("gameTime":600,"model":1)", R"("Fusiontraintype":1)"},
        {"traintype=41 stere=400", "TrainingStereoItem/stereo/trianTimeDropdown", "100''", "stere", "100",
         R"({\"Stere\":100,)", R"("Stere":100,)"},
        {"traintype=121", "Watch/sizeTx/picSizeDp", "0.3", "picsize", "5", R"("picsize":5)", R"("PicSize":5)"},
        {"traintype=131", "ScanViewTrain/sizeTx/picSizeDp", "0.25", "picsize", "6", R"({\"picSize\":6})", R"("PicSize":6)"},
        {"traintype=141", "TheFollowTrain/sizeTx/picSizeDp", "0.2", "picsize", "7", R"("picsize":7)", R"("PicSize":7)"},
        {"traintype=212 eyeNMT=1 lefteyenegative=1", "PNLensReading/SignKindTx/trianTimeDropdown", "-2.0D",
         "lefteyenegative", "3", R"(\"LeftEyeNegative\":3,)", R"("LeftEyePositive":5648,"LeftEyeNegative":1040,)"},
        // clang-format on
    };
    Clinic clinic;
    QStringList items;
    // Every item lasts 600, and the query below reads that back, so a change that disturbs the
    // duration is noticed.
    for (const auto& change : changes) items += format(u"sumtime=600 {0}", change.item);
    clinic.prescribe(1, items);
    Operator wang(clinic);
    Device device(clinic);
    wang.logsIn();
    const QString card = wang.startsTraining(1, device);

    // The place is also the item's sort number in the plan. It grows only in the query at the end
    // of the body, so everything before that sees the current one.
    for (int place = 1; const auto& [item, widget, option, column, stored, message, running] : changes) {
        SCOPED_TRACE(item);
        // The first item is already running after startsTraining. Each later one begins when its
        // predecessor ends, and its first state must be in the log before the view is opened.
        if (place > 1) {
            device.finishes();
            wang.waitsFor(device, u"begins"_s);
            wang.waitsFor(device, u"> RESP_cmd_resp_bt_e_orientation"_s);
        }
        wang.opensLiveView(card);
        // The picture is named after the first part of the widget's path, such as "Watch".
        sets(wang, widget, option, QString::fromLatin1(widget).section(u'/', 0, 0));
        // This wait comes before the next check, which takes the last message sent and needs it to
        // be there.
        EXPECT_THAT(wang.waitsFor(device, changed).toStdString(), HasSubstr(running));
        EXPECT_THAT(device.all(u"< "_s).filter(u"_train "_s).last().toStdString(), HasSubstr(message));
        EXPECT_EQ(
            clinic.ask(format(u"SELECT sumtime, {0} FROM kdvex_peopletrain WHERE peopleid = 1 AND sort = {1}",
                              column, place++)),
            format(u"600 {0}", stored));
    }

    // The popup reads the same lens again, and an item that begins anew has it too.
    opensThePopup(wang);
    wang.does(
        format(u"expect {0}Content/PNLensReading/SignKindTx/trianTimeDropdown/Text -2.0D", settingsPopup));
    device.dies();
    device.start();
    // The search starts behind the line about the change, so the parameters found are those sent
    // after the restart, not those from the item's first start.
    EXPECT_THAT(wang.waitsFor(device, u"< REQ_cmd_req_bt_training_params"_s).toStdString(),
                HasSubstr(R"(\"LeftEyeNegative\":1040,)"));
}

TEST(Settings, BothHoldThoughTheSecondDoesNotWaitForTheAnswerToTheFirst) {
    // The slow answers leave time for a second change while the first is still unanswered.
    Clinic clinic({u"--delay"_s, u"2000"_s});
    clinic.prescribe(1, {u"traintype=41 sumtime=600 stere=400"_s});
    Operator wang(clinic);
    Device device(clinic);
    wang.logsIn();
    wang.opensLiveView(wang.startsTraining(1, device));
    sets(wang, "TrainingStereoItem/stereo/trianTimeDropdown", "100''", u"first"_s);
    sets(wang, "TrainingStereoItem/SignKindTx/trianTimeDropdown", "随机点", u"second"_s);
    // The device has run with neither change yet, which shows that the second was confirmed before
    // the first was answered.
    EXPECT_TRUE(device.all(changed).isEmpty());
    // Both lines must have the new stere of 100. The second change therefore builds on the first
    // instead of bringing back the 400 from the beginning.
    for (int kind : {0, 1})
        EXPECT_THAT(wang.waitsFor(device, changed).toStdString(),
                    HasSubstr(R"("Stere":100,"isNear":0,"Sightingmarktype":)" + std::to_string(kind)));
    EXPECT_EQ(clinic.ask(u"SELECT stere, sightingmarktype FROM kdvex_peopletrain WHERE peopleid = 1"_s),
              u"100 1"_s);
}

TEST(Settings, ThatAnotherTabletHasChangedHoldForTheDayThatBeginsHere) {
    Clinic clinic;
    clinic.prescribe(1, {u"traintype=41 sumtime=600 stere=400"_s});
    Operator wang(clinic);
    Device device(clinic);
    wang.logsIn();
    // These are the steps of binds without the last one, because the plan has to change between
    // binding and starting.
    wang.does(u"press Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row[0]/StartTrainBt"_s);
    const QString card = wang.findsCard(device);
    wang.does(format(u"expect {0}WorkStateingTx 参数设置中\npress {0}StateOffGo/AddUserBt", card));

    // The plan is replaced at the clinic directly, while the tablet still shows what it read
    // before. The start must bring the 100 to the device.
    clinic.prescribe(1, {u"traintype=41 sumtime=600 stere=100"_s});
    wang.does(format(u"press {0}StateingGo/PlayChangeBt", card));
    EXPECT_THAT(wang.waitsFor(device, u"< REQ_cmd_req_bt_training_params"_s).toStdString(),
                HasSubstr(R"(\"Stere\":100,)"));
}

TEST(Settings, ThatComeLateChangeNothingForAnotherPatient) {
    Clinic clinic;
    for (int patient : {1, 2}) clinic.prescribe(patient, {u"traintype=41 sumtime=600 stere=400"_s});
    Operator wang(clinic);
    Device first(clinic), second(clinic, u"--hold"_s, 2);
    wang.logsIn();
    wang.startsTraining(1, first);
    wang.startsTraining(2, second);
    // Both paths are looked up once both patients have started, so they fit the same state of the
    // board.
    const QString cards[] = {wang.findsCard(first), wang.findsCard(second)};

    wang.opensLiveView(cards[0]);
    setsWithoutTheServer(wang, clinic);
    opensThePopup(wang);
    wang.does(format(u"press {0}backFullScreenBt", settingsPopup));
    // The second patient's view is open when the first one's answer arrives, which is where a late
    // answer could be taken for the wrong training.
    wang.opensLiveView(cards[1]);
    clinic.start();
    // The order puts the first patient's value in front, so "400 400" turns into "100 400" when
    // the change is stored.
    const QString plans = u"SELECT stere FROM kdvex_peopletrain WHERE peopleid <= 2 ORDER BY peopleid"_s;
    wang.waitsUntil(u"the change"_s, [&] { return clinic.ask(plans) == u"100 400"; });

    // Replies keep their order: when this change is answered, the late answer has come before.
    sets(wang, "TrainingStereoItem/SignKindTx/trianTimeDropdown", "随机点", u"the-other-patient"_s);
    // This is the first such line that the second device may have. Had the late answer reached it,
    // an earlier line with 100 would be found here and fail.
    EXPECT_THAT(wang.waitsFor(second, changed).toStdString(),
                HasSubstr(R"("Stere":400,"isNear":0,"Sightingmarktype":1)"));
    EXPECT_EQ(clinic.ask(plans), u"100 400"_s);
}

TEST(Settings, ThatAreAnsweredAfterTheViewWasLeftReachTheDeviceAndStayInThePlan) {
    StereoInSight training;
    auto& [clinic, wang, device] = training;
    const QString sessions = u"SELECT trainnum FROM kd_peoplerelation WHERE peopleid = 1"_s;
    // The number is read before the day ends, so the test can expect one session less without
    // knowing where it began.
    const int before = clinic.ask(sessions).toInt();
    setsWithoutTheServer(wang, clinic);
    opensThePopup(wang);
    // The view must be gone before the server returns, so that the answer finds no open view to go
    // through.
    wang.does(format(u"press {0}backFullScreenBt\ngone Canvas/TrainingPanel", settingsPopup));
    clinic.start();
    EXPECT_THAT(wang.waitsFor(device, changed).toStdString(), HasSubstr(R"("Stere":100,)"));

    // The plan's editor refuses to change the item that is running.
    wang.does(
        format(u"press {0}UserManagerBt\npress Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row[0]/ChangeBt\n"
               "press Canvas/UserChangeProjectPanel/content/Scroll%20View/Content/grid/ContentCeil/InfoBtn\n"
               "press Canvas/AddProjectPanel/ConfirmBt\nwait {1}ContentText\nshot refused.png",
               tabs, dialog));
    EXPECT_THAT(wang.does(format(u"text {0}ContentText", dialog)).join(u' ').toStdString(),
                HasSubstr("正在训练中"));

    device.finishes();
    wang.waitsUntil(u"the day's end"_s, [&] { return clinic.ask(sessions).toInt() == before - 1; });
    // The change came while the item was running, so both the plan and the result have it.
    EXPECT_EQ(clinic.ask(u"SELECT stere FROM kdvex_peopletrain WHERE peopleid = 1"_s), u"100"_s);
    EXPECT_EQ(clinic.ask(u"SELECT stere FROM kdvex_peopletrainlist WHERE peopleid = 1"_s), u"100"_s);
    EXPECT_EQ(clinic.ask(u"SELECT trainstatuspro FROM kd_people WHERE peopleid = 1"_s), u"0"_s);
}

TEST(Settings, ThatComeTooLateForTheirItemStayInThePlan) {
    StereoInSight training;
    auto& [clinic, wang, device] = training;
    setsWithoutTheServer(wang, clinic);
    device.finishes();
    // With the server away, the result and the day's end both wait in the queue. The change waits
    // in another table, which the next wait looks at.
    wang.waitsUntil(u"the result and the day's end"_s,
                    [&] { return wang.ask(u"SELECT count(*) FROM cached_delayUSend_request"_s) == u"2"; });
    clinic.start();
    wang.waitsUntil(u"their upload"_s, [&] {
        return clinic.ask(u"SELECT trainstatuspro FROM kd_people WHERE peopleid = 1"_s) == u"0" &&
               wang.ask(u"SELECT count(*) FROM cached_noback_request"_s) == u"0";
    });
    EXPECT_EQ(clinic.ask(u"SELECT stere FROM kdvex_peopletrain WHERE peopleid = 1"_s), u"100"_s);
    // The item ended before the change was answered, so its result keeps the 400 it ran with. The
    // plan has the 100 for the next time.
    EXPECT_EQ(clinic.ask(u"SELECT stere FROM kdvex_peopletrainlist WHERE peopleid = 1"_s), u"400"_s);
}

void setsTheDistance(Operator& wang) {
    opensThePopup(wang);
    wang.does(
        format(u"press {0}Content/settingBt\ntype {1}EyeDistance/Input 71\npress {1}SureButton\nframes 30",
               settingsPopup, u"TopCanvas/PupillarydisJawdisSettingPanel/"_s));
}

// The server answers before the device is back.
TEST(Settings, ThatWaitWhileTheTabletRestartsReachTheDeviceAndStayInThePlan) {
    StereoInSight training;
    auto& [clinic, wang, device] = training;
    // Two kinds of change are waiting when the tablet is killed, so both have to outlast it in its
    // database.
    setsWithoutTheServer(wang, clinic);
    setsTheDistance(wang);
    wang.isKilled();
    clinic.start();
    wang.logsIn();
    EXPECT_THAT(wang.waitsFor(device, changed).toStdString(), HasSubstr(R"("Stere":100,)"));
    // The whole log is searched, since the distance may have come before the line that was just
    // found.
    wang.waitsUntil(u"the distance"_s,
                    [&] { return device.all(u"< REQ_cmd_req_bt_up_param"_s).join(u' ').contains(u":71"_s); });
    // The step ends only after both changes have arrived, so its result has to carry the new
    // value.
    device.finishes();
    wang.waitsUntil(u"the result"_s, [&] {
        return clinic.ask(u"SELECT stere FROM kdvex_peopletrainlist WHERE peopleid = 1"_s) == u"100";
    });
    EXPECT_EQ(clinic.ask(u"SELECT stere FROM kdvex_peopletrain WHERE peopleid = 1"_s), u"100"_s);
}

// The tablet no longer knows the patient's pupillary distance, and the device keeps the one that it has.
TEST(Settings, OfAPatientWhoWasRemovedMeanwhileBringHisDeviceNoDistance) {
    StereoInSight training;
    auto& [clinic, wang, device] = training;
    clinic.stop();
    setsTheDistance(wang);
    wang.isKilled();
    clinic.start();
    // The change is made before the login, so the tablet's waiting request meets a patient who is
    // no longer there.
    clinic.change("UPDATE kd_peoplerelation SET state = 0 WHERE peopleid = 1");
    wang.logsIn();
    // A refused request has to leave the queue as an answered one does, or it would be sent again
    // and again.
    wang.waitsUntil(u"the refusal"_s,
                    [&] { return wang.ask(u"SELECT count(*) FROM cached_noback_request"_s) == u"0"; });
    wang.waitsFor(device, u"< REQ_cmd_req_bt_is_need_update"_s);  // the device is back
    // That something doesn't come can be seen only after a while, so the device has time to
    // receive a wrong message first.
    wang.does(u"frames 150"_s);
    EXPECT_EQ(device.all(u"< REQ_cmd_req_bt_up_param"_s), QStringList());
}

}  // namespace
