/*
 * Takes examinations and training days through the engine message by message, and checks the
 * orders to the device, the requests to the server and the state of both patient and device. The
 * usual round is a step or item sent to the device, its result passed on to the server, and the
 * server's answer, which releases the acknowledgement and what comes next. The later fixtures
 * build on the training one and break that round with restarts, new logins and changed patients.
 * Reading a log such as sent or protocols empties it, so the order of readings matters.
 */
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "device/bindings.h"
#include "device/messages/examinations.h"
#include "device/messages/trainings.h"
#include "device/records/gamerecords.h"
#include "engine/enginetest.h"
#include "engine/itemparams.h"
#include "engine/openwork.h"
#include "net/messages/examinations.h"
#include "net/messages/trainings.h"
#include "support/plans.h"

using testing::HasSubstr;

namespace {

// Examination 9.
struct ExaminationFlow : EngineTest {
    // The argument is JSON within a JSON string and names game type 2003 whatever checktype says,
    // which lets a test see which of the two reaches the device.
    static void step(int type, int pid = 7) {
        receive(cmd_peoplenextcheckarg_suc,
                format(uR"({"peopleid":{0},"checktype":{1},"checkIndex":9,"next":1,
            "arg":"{\"PeopleId\":{0},\"GameType\":2003}"})",
                       pid, type));
    }
    // Writes the record, the JSON and the sign as bytes and lets GetData read them back, so the
    // order of the writes has to match that reader. The 5 given to hear comes back in the
    // acknowledgement, as in "24996 to A 5".
    static void result(const char* mac, const char* sign, quint16 type = 2003, const char* json = "{}") {
        Model_cmd_resp_bt_sys_check_result told;
        told.set(7, 9, type, QString::fromLatin1(sign));
        told.Mac = QString::fromLatin1(mac);
        DataStream writer;
        writeRecord(writer, told);
        writer.WriteString32(QString::fromLatin1(json));
        writer.WriteString32(told.RandOnlyOneSign);
        DataStream reader(writer.ToByteArray());
        auto read = std::make_shared<Model_cmd_resp_bt_sys_check_result>();
        read->GetData(reader);
        hear(cmd_resp_bt_sys_check_result, read, 5);
    }
    // The server's answer that a result is stored. In these tests 1 leads to a request for the
    // next step, while 0 and 2 lead to none.
    void stored(int next, int examination = 9) {
        answer(cmd_peoplecheckmsgup_suc,
               format(uR"({"peopleid":7,"next":{0},"mac":"A","checkindex":{1}})", next, examination));
    }
};

TEST_F(ExaminationFlow, AStepGoesToThePatientsDeviceWithItsOwnType) {
    receive(cmd_resp_bt_blend_confirm, uR"({"Mac":"A","State":1})"_s);
    EXPECT_TRUE(checks.GetBendConfirmParam(u"A"_s));
    // checktype is 2014 but the argument says 2003, and the order carries 2003.
    step(2014);
    EXPECT_EQ(sent(), "25014 to A 9 1 2003");
    EXPECT_TRUE(player().IsHaveCheck() && player().SvrCheckState() == 1 &&
                player().ToWorking == Errand::Examination);
    // A confirmation belongs to the step it was given in; left standing, it would count for the
    // new one.
    EXPECT_FALSE(checks.GetBendConfirmParam(u"A"_s));

    step(2003, 8);
    EXPECT_EQ(events(), "PANEL_CHECK_CHOISE_OPEN");
    device("B").SetPid(99);
    // Patient 8 had no device, so the operator was asked to choose. Patient 99 has one, but ends
    // in the dialog about bad user data. Neither case sends an order.
    step(2003, 99);
    EXPECT_EQ(dialog(), "数据错误，用户数据异常");
    EXPECT_EQ(sent(), "");
}

// The server hasn't answered the change yet.
TEST_F(ExaminationFlow, AStepBeginsWithTheNewestPupillaryDistance) {
    SendRequest<REQ_cmd_peoplechangejp_req>(7, 71);
    sent();
    step(2003);
    // The 71 is so far only in the request that waits for its answer, so the step has to look
    // there and not just at the patient's record.
    EXPECT_EQ(last<REQ_cmd_req_bt_begin_check>().CheckParam->Pupillarydis, 71u);
}

TEST_F(ExaminationFlow, AResultIsAcknowledgedWhenItIsStored) {
    for (int i = 0; i < 2; ++i) result("A", "a", 2003, R"({"bcc":"0.50"})");
    EXPECT_EQ(last<REQ_cmd_peoplecheckmsgup_req>().leftpostime, u"0.50"_s);
    engine.BeginCheck(u"A"_s, 7);  // by a press
    EXPECT_EQ(dialog(), "该仪器上一项的结果正在保存，请稍后。");
    // One request in all: the repeated result adds none, and the operator's press is refused while
    // the first is being stored.
    EXPECT_EQ(protocols(), "10501");
    stored(1);
    // The acknowledgement goes out only now. Sent earlier, it would tell the device that its
    // result had arrived before the server had stored it.
    EXPECT_EQ(sent(), "10491 7 9; 24996 to A 5");

    // Only the last sign of the same device is a repetition.
    for (auto [mac, sign] : {std::pair{"A", "a"}, {"B", "a"}, {"A", "b"}, {"A", "a"}}) result(mac, sign);
    // In order: A's "a" is known and only acknowledged; B's "a" comes from another device; A's "b"
    // is new; A's second "a" no longer equals the last sign "b" and counts as new too.
    EXPECT_EQ(protocols(), "24996 10501 10501 10501");
    stored(2);
    EXPECT_EQ(calls(), "complete; upload 7; upload 7");
}

TEST_F(ExaminationFlow, AStepWithoutAReadableResultBeginsAgain) {
    for (const char* json : {"", "{", R"({"bcc":[[1]]})"}) {
        // The text serves as the sign as well, so the three results differ and none is taken for a
        // repetition. Each is acknowledged without being stored, and the same step is requested
        // again.
        result("A", json, 2003, json);
        EXPECT_EQ(sent(), "10491 7 9; 24996 to A 5") << json;
    }
    // These two types are stored although their JSON is empty or cut off.
    result("A", "a", 2000, "");
    result("A", "b", 2014, "{");
    EXPECT_EQ(protocols(), "10501 10501");
}

TEST_F(ExaminationFlow, EndsWhenNoCheckIsLeft) {
    // Without "next" and without an argument there is no step to send: the examination is
    // completed and ended, and the device gets no order.
    receive(cmd_peoplenextcheckarg_suc, uR"({"peopleid":7,"checktype":2014,"checkIndex":9})"_s);
    EXPECT_EQ(calls(), "complete; end check 7");
    EXPECT_EQ(sent(), "");
}

TEST_F(ExaminationFlow, NothingFollowsTheOperatorsEnd) {
    step(2003);
    sent();
    engine.EndCheck(7);
    // Both messages were under way when the operator ended the examination. A new 25014 or 10491
    // here would start it again behind his back.
    step(2003);
    stored(0);
    receive(cmd_peoplecheckend_suc, uR"({"PeopleId":7})"_s);
    EXPECT_EQ(sent(), "25030 to A 7 0; 25006 to A 2");
    EXPECT_EQ(calls(), "end check 7; upload 7");
    EXPECT_FALSE(device().HadPlayerUnit() || player().IsHaveCheck() || player().SvrCheckState());

    // Nor does a late result of that examination disturb the next one.
    device().SetPid(7);
    // After this message the patient can be examined again, which the single 25014 below shows.
    receive(cmd_peoplechecksql_over, uR"({"peopleid":7})"_s);
    step(2003);
    // Names examination 8 while 9 is running. Its 0 would end the running one if the number
    // weren't compared.
    stored(0, 8);
    EXPECT_EQ(protocols(), "25014");
    EXPECT_EQ(calls(), "upload 7");
}

// The device need not say that it has ended the examination, and may go on showing it.
TEST_F(ExaminationFlow, TheNextPatientBeginsWithoutAnotherEnd) {
    for (bool isEndedByOperator : {false, true}) {
        device().SetPid(7);
        step(2003);
        auto told = std::make_shared<Model_cmd_resp_bt_sys_cur_param>();
        told->Mac = u"A"_s;
        told->GameType = 2003;
        told->GameParam = readGameParam(2003, uR"({"PeopleId":7})"_s);
        hear(cmd_resp_bt_sys_cur_param, told);
        receive(cmd_resp_bt_running_state, uR"({"Mac":"A","State":2})"_s);
        if (isEndedByOperator)
            receive(cmd_peoplecheckend_suc, uR"({"PeopleId":7})"_s);
        else
            stored(0);
        protocols();
        // The device still shows patient 7's examination when patient 8 is bound. His step must go
        // out alone, without a stop order before it.
        receive(cmd_resp_bt_e_orientation, uR"({"Mac":"A","GameType":2003,"Orientation":"{}"})"_s);
        device().SetPid(8);
        step(2003, 8);
        EXPECT_EQ(protocols(), "25014") << isEndedByOperator;
        // Clears the way for patient 7's examination in the second round.
        receive(cmd_peoplechecksql_over, uR"({"peopleid":7})"_s);
    }
}

TEST_F(ExaminationFlow, IsPickedUpOnlyFromTheTabletsOwnDatabase) {
    // The second call finds the first one's requests still unanswered and adds none.
    for (int i = 0; i < 2; ++i) checks.ReconnectRequestCheckData(7);
    EXPECT_EQ(protocols(), "10121 10335");
    // Examination 2039 isn't taken on at all. Examination 9 is, but its step is requested only
    // when the device is at neither a check nor a result; otherwise the device would be disturbed
    // in work that goes on.
    struct {
        int examination;
        DEVICE_STATE state;
        const char* asks;
    } cases[] = {{2039, DEVICE_STATE::PARAMING, ""},
                 {9, DEVICE_STATE::GAME_CHECKING, ""},
                 {9, DEVICE_STATE::GAME_RESULT, ""},
                 {9, DEVICE_STATE::PARAMING, "10491 7 9"}};
    for (auto [examination, state, asks] : cases) {
        // Each case has to start without an examination, or the one from the case before would
        // decide IsHaveCheck.
        checks.ClearCheck(7);
        device().SetState(state);
        receive(cmd_peoplechecking_suc,
                format(uR"({"peopleid":7,"checkstate":1,"checkIndex":{0}})", examination));
        EXPECT_EQ(sent(), asks);
        EXPECT_EQ(player().IsHaveCheck(), examination == 9);
    }
}

TEST_F(ExaminationFlow, StartsInTheOlderWaysToo) {
    receive(cmd_peoplestartcheck_suc, uR"({"peopleid":7,"checkIndex":9})"_s);
    EXPECT_EQ(sent(), "10491 7 9");
    step(2003);
    sent();
    auto begins = [](int pid) {
        receive(cmd_peoplecheck_suc,
                format(uR"({"peopleid":{0},"checkstate":1,"exam_leftSightParam":4})", pid));
    };
    // Here the message does two things: it requests the step again and copies the sight parameter
    // to the patient.
    begins(7);
    EXPECT_EQ(sent(), "10491 7 9");
    EXPECT_EQ(player().OSSightParam, 4);
    begins(8);
    EXPECT_EQ(events(), "PANEL_CHECK_CHOISE_OPEN");

    // With the device playing, the same message may only bring the dialog; the final empty reading
    // shows that no step was requested.
    device().SetState(DEVICE_STATE::GAME_PLAYING);
    begins(7);
    EXPECT_EQ(dialog(), "当前用户正在检查");
    receive(cmd_peoplecheck_err, uR"({"err":"正在训练中"})"_s);
    EXPECT_EQ(dialog(), "正在训练中");
    EXPECT_EQ(sent(), "");
}

TEST(ItemParams, HaveEachValueOfTheItemInItsPlace) {
    // The values from 5 to 19 occur once each, so two fields that were swapped by mistake would
    // show in the rows below.
    const std::string all =
        " sumtime=70000 eyeNMT=1 ppicsize=2 npicsize=3 sightingmarktype=4 lefteyepositive=1 "
        "lefteyenegative=3 "
        "righteyepositive=3 righteyenegative=1 tj_responsetime=5 tj_locksightingmarksize=6 tj_lockglass=7 "
        "stimulatebackground=8 tss_alternateflashingtime=9 fusiontype=10 speed=11 fusiondivide=12 "
        "fusionconverge=13 stere=14 isFlash=15 iinhibitionarg=16 stepspan=17 picsizetype=18 "
        "fusiontraintype=19";
    // The lens words: 272 is +1, 528 +2, 144 -1, 1040 -2, and 5648 covers the eye.
    const struct {
        int code, gameId;
        QString values;
    } cases[] = {
        {13, 1, u"272 1040 528 144 2 3 1 4 5 6 7 17 18"_s},
        {12, 1, u"5648 5648 528 144 2 3 1 4 5 6 7 17 18"_s},
        {22, 1, uR"(1 8 9 2 16 "-2" "3" 15)"_s},
        {34, 1, uR"(13 12 1 2 10 "-2" "3" 4 11 19)"_s},
        {42, 1, u"14 1 4"_s},
        {112, 0, u"1 10"_s},
        {121, 0, u"2"_s},
        {131, 0, u"2"_s},
        {141, 0, u"2"_s},
        {212, 1, u"1 2 5648 1040 5648 5648 17 4 19 10 16 7"_s},
    };
    PlayerUnit player(7);
    player.Pupillarydis = 61;
    UserManager::Keyboardcontrol = 1;
    UserManager::VoiceTipSpeed = 3;
    for (const auto& [code, gameId, values] : cases) {
        PlanItem item = itemWith("traintype=" + std::to_string(code) + all);
        // Both positions are texts, which is why they stand in quotes in the rows that contain
        // them.
        item.levelpos = u"-2"_s;
        item.verticalpos = u"3"_s;
        auto param = trainingParamOf(*trainKind(code)->make(item), player);
        // The game type is 1000 plus the code without its last digit: 12 and 13 both give 1001,
        // 121 gives 1012. The item's record must have the same type as the one read for that game.
        EXPECT_EQ(&param->recordType(), &readGameParam(1000 + code / 10, u"{}"_s)->recordType());
        QStringList words;
        // Takes the fields in the record's own order, so moving a field changes the expected row
        // even if its value stays right.
        for (const auto& value : toJson(*param)) words += QString::fromStdString(value.dump());
        // The common part comes first, with patient 7, the game, his distance of 61 and the tip
        // speed of 3. The sign is new for each item and is therefore taken from the record itself.
        EXPECT_EQ(words.join(u' ').toStdString(),
                  format(uR"(7 {0} {1} 4464 61 1 0 0 3 "{2}" {3})", 1000 + code / 10, gameId,
                         param->RandOnlyOneSign, values)
                      .toStdString());
    }
    SendRequest<REQ_cmd_peoplechangejp_req>(player.Pid, 64);  // without a link, nobody answers that
    // The patient's record still says 61; the 64 of the unanswered request wins.
    EXPECT_EQ(trainingParamOf(*trainKind(121)->make(itemWith("traintype=121")), player)->Pupillarydis, 64);
}

// The patient trains stereo vision, then fixation.
struct TrainingFlow : EngineTest {
    // Item 121 is listed first but carries a 2, and 41 carries a 1. The day begins with 41, which
    // is game 1004, and goes on with 121, which is game 1012.
    TrainingFlow() { player().InitTrainPlan(plan({planItem(121, 2), planItem(41, 1)})); }
    // A failed ASSERT leaves only this helper; the calling test goes on.
    void startDay() {
        receive(cmd_peoplestarttrainpre_over, uR"({"Pid":7,"Mac":"A"})"_s);
        ASSERT_EQ(protocols(), "25001");
    }
    // Each result gets a fresh sign, since a known one would be taken for a repetition. The upload
    // request is read away before the server answers, so the caller's next reading begins with
    // what the answer set off.
    void finishItem(const char* mac = "A") {
        receive(cmd_resp_bt_training_results,
                format(uR"({"Mac":"{0}","PeopleId":7,"RandOnlyOneSign":"{1}"})", mac, ++signs));
        protocols();
        answer(cmd_peopletrainup_suc, format(uR"({"Pid":7,"Mac":"{0}"})", mac));
    }
    static void reports(int state) {
        receive(cmd_resp_bt_running_state, format(uR"({"Mac":"A","State":{0}})", state));
    }
    int signs = 0;
};

TEST_F(TrainingFlow, RunsItemAfterItemAndEndsOnce) {
    startDay();
    EXPECT_EQ(player().TrainState(), DayState::Started);
    EXPECT_EQ(player().ToWorking, Errand::Training);
    // States 2 and 3 both count as running, 4 as paused, and 10 puts the day back to merely
    // started.
    for (auto [state, trainState] : {std::pair{2, DayState::Running},
                                     {3, DayState::Running},
                                     {4, DayState::Paused},
                                     {10, DayState::Started}}) {
        reports(state);
        EXPECT_EQ(player().TrainState(), trainState);
    }
    games.SetCurOpenTrainViewMac(u"B"_s);
    finishItem();
    EXPECT_THAT(sent(), HasSubstr(R"(25005 to A; 25001 to A 1012 {"PeopleId":7,)"));
    // The item was already passed on by the first answer. Taking this one seriously would skip the
    // item that has just begun.
    answer(cmd_peopletrainup_suc, uR"({"Pid":7,"Mac":"A"})"_s);  // the same again
    EXPECT_EQ(sent() + events() + calls(), "");

    games.SetCurOpenTrainViewMac(u"A"_s);
    finishItem();
    engine.EndTraining(7, u"A"_s, 1);
    receive(cmd_peopleendtrain_suc, uR"({"Pid":7,"Mac":"A"})"_s);
    EXPECT_EQ(sent(), "25005 to A; 25006 to A 2");
    EXPECT_EQ(events(), "PANEL_TRAINING_CLOSE; PANEL_USERCONTROL_REFRESH");
    // From here the day's end is settled: neither another EndTraining nor another result may end
    // it again, so "end day" appears once below.
    games.setDayEnd(7, DayEnd::Answered);
    engine.EndTraining(7, u"A"_s, 1);
    finishItem();
    EXPECT_EQ(calls(), "end day 7 A 0; upload 7");
}

// The server hasn't answered the change yet.
TEST_F(TrainingFlow, AnItemBeginsAsItWasPrescribedLast) {
    startDay();
    auto change = NewRequest<REQ_cmd_peopletrainchange_req>(7, 2, 121, 60);
    change->SetYanDong(5);
    change->Send();
    // The second item begins while its change is unanswered, so the new 5 has to come from the
    // waiting request.
    finishItem();
    EXPECT_THAT(sent(), HasSubstr(R"("PicSize":5)"));
}

TEST_F(TrainingFlow, GoesOnWithWhatIsLeftThoughAnotherTabletHasEndedTheDay) {
    startDay();
    reports(2);
    // The server reports no day under way although one runs here. The item that is left, 121, must
    // still begin.
    receive(cmd_peopleinfo_suc, uR"({"peopleid":7,"trainstatus":0,"comtimees":1})"_s);
    finishItem();
    EXPECT_THAT(sent(), HasSubstr("25001 to A 1012 "));
    // Even with the patient's record replaced by an empty one, the last result has to find its way
    // to the end of the day.
    player().Reset(PlayerUnit(7));  // as the list does
    finishItem();
    EXPECT_EQ(calls(), "end day 7 A 0");
}

TEST_F(TrainingFlow, TheClockStartsAgainWithTheDevices) {
    startDay();
    reports(2);
    for (int restarts : {0, 1}) {
        // Moves the start back by 20 s, so the clock shows 20. A message with 0 leaves it alone,
        // and one with 1 sets it to zero.
        player().BeginTime = player().BeginTime.addSecs(-20);
        receive(cmd_resp_bt_sys_restart_time_param, format(uR"({"Mac":"A","isStartRestart":{0}})", restarts));
        EXPECT_EQ(player().GetCurTrainedTime(), restarts ? 0 : 20);
    }
}

TEST_F(TrainingFlow, AResultHasAllThatTheDeviceTold) {
    Model_cmd_resp_bt_training_results told;
    auto values = toJson(told);
    // Numbers the fields in the order of the record, keeping texts as texts, so the request shows
    // which field landed where. A field added in the middle shifts the numbers of those after it,
    // and the expected list with them.
    for (int number = 0; auto& value : values)
        value = value.is_string() ? nlohmann::ordered_json(std::to_string(number++))
                                  : nlohmann::ordered_json(number++);
    receive(cmd_resp_bt_training_results, QString::fromStdString(values.dump()));
    QString request = QString::fromStdString(sent()).section(u' ', 0, -3);  // without its time and sign
    EXPECT_EQ(
        request.toStdString(),
        "10221 1 2 4 5 6 0 7 8 9 10 38 39 11 40 12 13 14 15 41 42 43 44 45 46 47 48 16 17 18 19 20 21 22 23 "
        "24 25 26 27 28 29 30 31 32 33 34 35 36 37 52 49 50 3");
}

TEST_F(TrainingFlow, LateAnswersLeaveTheDevicesNextPatientAlone) {
    startDay();
    device().SetPid(8);
    device().SetState(DEVICE_STATE::GAME_PLAYING);
    // These messages name patient 7 and device A, but A now works for patient 8. The result is
    // still uploaded and the day ended for patient 7, while the device gets no order and keeps its
    // patient and state.
    finishItem();
    receive(cmd_peopleendtrain_suc, uR"({"Pid":7,"Mac":"A"})"_s);
    receive(cmd_peoplestarttrainpre_over, uR"({"Pid":7,"Mac":"A"})"_s);
    EXPECT_EQ(calls(), "end day 7 A 1; upload 7");
    EXPECT_EQ(protocols() + events() + dialog(), "");
    EXPECT_EQ(device().Pid, 8);
    EXPECT_EQ(device().State, DEVICE_STATE::GAME_PLAYING);
}

TEST_F(TrainingFlow, ADeviceThatThePatientHasLeftEndsNothing) {
    startDay();
    // Patient 7 sits at A, so a result from B is uploaded but doesn't move his day on: item 41
    // stays the current one.
    finishItem("B");
    EXPECT_EQ(calls(), "upload 7");
    EXPECT_EQ(player().CurTrain->TrainType, 41);
}

TEST_F(TrainingFlow, SaysWhyAnItemCannotBegin) {
    receive(cmd_resp_bt_after_setparams_serial, uR"({"Mac":"A","State":2})"_s);  // no day was started
    // The 6 for the left eye can't be turned into parameters, so the item is refused before an
    // order is made.
    player().InitTrainPlan(plan({itemWith("traintype=11 sumtime=60 lefteyepositive=6")}));
    engine.BeginTraining(u"A"_s);
    EXPECT_EQ(dialog(), "训练参数异常");
    receive(cmd_peoplestarttrainpre_err, uR"({"err":"正在检查中，请稍后。"})"_s);
    EXPECT_EQ(dialog(), "正在检查中，请稍后。");
    auto refusal = std::make_shared<Model_cmd_peoplestarttrainpre_err>();
    refusal->err = u"正在检查中，请稍后。"_s;
    InnerNetBridge::Instance().Invoke({.type = messageType(cmd_peoplestarttrainpre_err),
                                       .Code = Error::ShowDialog | Error::LogIn,
                                       .model = refusal});
    EXPECT_EQ(dialog(), "");  // here the link would show the server's own dialog
    // An empty plan sends the operator off to add items, whereas a plan whose game is unknown, as
    // below, is blamed on the server's data.
    player().InitTrainPlan(plan({}));
    engine.BeginTraining(u"A"_s);
    EXPECT_EQ(dialog(), "该用户暂无训练项目，请前往添加");
    player().InitTrainPlan(plan({planItem(41)}));
    games.AddGameInfo({});
    engine.BeginTraining(u"A"_s);
    EXPECT_EQ(textAt("BgUpFrame/ContentText", viewOf(TipPanelScreen)), "服务器数据异常，请重新登陆");
    EXPECT_EQ(sent(), "");
}

TEST_F(TrainingFlow, EachChildReadsAllArticlesOfItsAge) {
    device("B").SetPid(8);
    player(7).Birthday = static_cast<quint32>(QDate(2032, 12, 31).startOfDay().toSecsSinceEpoch());
    player(8).Birthday = static_cast<quint32>(QDate(2024, 12, 31).startOfDay().toSecsSinceEpoch());
    QHash<QString, QStringList> read;
    // Both children read in turn, so each needs a progress of his own. The first 20 articles must
    // be the whole set without a repetition, and the 21st shows that the set starts over.
    for (int i = 0; i < 21; ++i)
        for (const char* mac : {"A", "B"}) {
            receive(cmd_req_bt_send_b_reading, format(uR"({"Mac":"{0}","State":1,"Type":"Reading"})", mac));
            auto& article = last<REQ_cmd_req_bt_give_article>();
            read[article.Mac] += article.Content;
        }
    for (auto [mac, file] :
         {std::pair{u"A"_s, u"grade_2_3_template.json"_s}, {u"B"_s, u"high_school_template.json"_s}}) {
        QStringList all = *FileManager_Reading::ArticleParser::GetAllArticleContents(file);
        EXPECT_THAT(read[mac].first(20), testing::UnorderedElementsAreArray(all));
        EXPECT_TRUE(all.contains(read[mac].last()));
    }
}

struct Resuming : TrainingFlow {
    void returns() { engine.resumeWork(u"A"_s); }
    // After a device returns, the engine waits 2 s for it to say what it is doing. This checks the
    // silence at 1.9 s and gives back the orders made by 2.1 s. Earlier orders have to be read
    // away first, or the check for silence fails.
    std::string afterWaiting() {
        tick(1, 1.9);
        EXPECT_EQ(protocols(), "");
        tick(1, 0.2);
        return protocols();
    }
    // The device names game, patient and sign, which tells whose work it is doing.
    static void runs(quint16 game, const char* sign, quint32 pid = 7) {
        auto told = std::make_shared<Model_cmd_resp_bt_sys_cur_param>();
        told->Mac = u"A"_s;
        told->GameType = game;
        told->GameParam =
            readGameParam(game, format(uR"({"PeopleId":{0},"RandOnlyOneSign":"{1}"})", pid, sign));
        hear(cmd_resp_bt_sys_cur_param, told);
    }
    // A picture names the game but no patient and no sign, so it is weaker evidence than a report
    // through runs.
    static void shows(quint16 game) {
        receive(cmd_resp_bt_e_orientation, format(uR"({"Mac":"A","GameType":{0},"Orientation":"{}"})", game));
    }
    // The tablet has started again, and the server says this of patient 3.
    void learns(const char* state, const char* left = nullptr) {
        // The two questions must still be waiting unread, so call this before another reading of
        // protocols.
        EXPECT_EQ(protocols(), "10121 10141");
        answer(cmd_peopleinfo_suc, format(uR"({"peopleid":3,{0}})", state));
        answer(
            cmd_peopletraininfo_over,
            uR"({"peopleid":3,"itemList":[{"traintype":41,"sumtime":60},{"traintype":121,"sumtime":60}]})"_s);
        // A null pointer means that the server doesn't answer this question; an empty text is an
        // answer with nothing left in it.
        if (left) answer(cmd_peopletrainoldinfo_over, format(uR"({"peopleid":3,"itemList":[{0}]})", left));
        protocols();
    }
    // Puts back what the tablet had saved before its restart: the work of patient 3, with 12
    // trainings at its start, and his place at device A. The device is unbound first, so that it
    // is the saved place that binds him again.
    void startsAgain(bool hasBegunTheDay = true, bool isPaused = false) {
        WorkOperator work;
        work.set(3, 42, !hasBegunTheDay, 12, isPaused);
        workOperators().load({work});
        device().SetPid(0);
        CacheUtil::SaveMacAndPid(u"A"_s, 3);
        returns();
        EXPECT_EQ(device().Pid, 3);
    }
};

TEST_F(Resuming, AnItemBeginsFromZeroUnlessTheDeviceHasGoneOn) {
    startDay();
    player().ReSetTrainState(DayState::Running, 41, 100);
    returns();
    reports(2);
    EXPECT_EQ(afterWaiting(), "");
    returns();
    // State 1 doesn't count as going on, unlike 2 above, so the item is sent again and its clock
    // starts from zero.
    reports(1);
    EXPECT_EQ(afterWaiting(), "25001");
    EXPECT_EQ(player().GetCurTrainedTime(), 0);
}

TEST_F(Resuming, WhoHasNotStartedJustStaysBound) {
    startsAgain();
    // No day is under way, so there is nothing to send and nothing to end.
    learns(R"("trainstatus":0)");
    EXPECT_EQ(afterWaiting(), "");
    EXPECT_EQ(calls(), "");
    EXPECT_EQ(device().Pid, 3);
}

struct DayAtTheStart {
    const char* name;
    bool hasBegunHere = true, isPaused = false;
    int trainings = 12;  // by now; when more than at its start, the day has ended on another tablet
    // Empty when the engine must leave the start to the operator; the test also derives from it
    // whether the clock runs.
    const char* order = "";
};
// Lets a failing case be reported by its name and not as raw bytes.
void PrintTo(const DayAtTheStart& day, std::ostream* out) { *out << day.name; }
struct ResumingADay : Resuming, testing::WithParamInterface<DayAtTheStart> {};
INSTANTIATE_TEST_SUITE_P(That, ResumingADay,
                         testing::Values(DayAtTheStart{.name = "Own", .order = "25001"},
                                         DayAtTheStart{.name = "OfAnotherTablet", .hasBegunHere = false},
                                         DayAtTheStart{.name = "EndedElsewhere", .trainings = 13},
                                         DayAtTheStart{.name = "Paused", .isPaused = true}));

TEST_P(ResumingADay, GoesOnByItselfOnlyWhenItBeganHereAndIsNotPaused) {
    // The names are bound by position, so they must follow the order of the fields in
    // DayAtTheStart.
    auto [name, hasBegunHere, isPaused, trainings, order] = GetParam();
    startsAgain(hasBegunHere, isPaused);
    learns(format(uR"("trainstatus":1,"comtimees":{0})", trainings).toUtf8(),
           R"({"traintype":121,"sumtime":60})");
    EXPECT_EQ(afterWaiting(), order);
    // The device has taken the parameters. Only a day that goes on answers with another order and
    // lets the clock run; in the other cases the message changes nothing.
    receive(cmd_resp_bt_after_setparams_serial, uR"({"Mac":"A","State":2})"_s);
    EXPECT_EQ(protocols(), order);
    pass(20);
    EXPECT_EQ(player(3).GetCurTrainedTime(), *order ? 20 : 0);
}

TEST_F(Resuming, ADeviceMayReportItsGameBeforeItsVersions) {
    startDay();
    receive(cmd_resp_bt_login, uR"({"Mac":"A"})"_s);
    reports(2);
    // The state came before the engine began to wait, and still has to count as a sign of life.
    returns();
    EXPECT_EQ(afterWaiting(), "");
    // A new login wipes out what was reported before it, so this time the silence leads to a new
    // order.
    receive(cmd_resp_bt_login, uR"({"Mac":"A"})"_s);  // it was switched off, and reports nothing
    returns();
    EXPECT_EQ(afterWaiting(), "25001");
}

TEST_F(Resuming, ThePictureNamesTheGameOfWorkThatWentOn) {
    shows(1012);  // before the tablet knows the patient
    startsAgain();
    learns(R"("trainstatus":1)", R"({"traintype":121,"sumtime":60})");
    EXPECT_EQ(afterWaiting(), "");
    EXPECT_EQ(device().GameType, 1012);

    // With the game forgotten once more, a picture alone must fill in both type and id.
    device().SetGameTypeAndId(0, 0);
    receive(cmd_resp_bt_e_orientation, uR"({"Mac":"A","GameType":1003,"GameID":2002,"Orientation":"{}"})"_s);
    EXPECT_EQ(device().GameType, 1003);
    EXPECT_EQ(device().GameId, 2002);
}

TEST_F(Resuming, ThePictureOfAnEndedItemNamesNoGameForTheNextPatient) {
    shows(1012);
    startsAgain(false);
    learns(R"("trainstatus":0)");
    EXPECT_EQ(afterWaiting(), "");
    // The first picture came before the patient was known and the second after it, yet neither may
    // give this patient a game, for he has no day under way.
    shows(1012);
    EXPECT_EQ(device().GameType, 0);
}

TEST_F(Resuming, APictureAfterAResultNamesNoGameForTheNextPatient) {
    startDay();
    shows(1012);
    reports(3);
    device().SetPid(0);
    // Unbinding drops the game. The picture that follows still belongs to the result reported
    // before, so it must not bring the game back.
    device().SetPid(7);  // a patient with a day under way
    player().SetTrainState(DayState::Paused);
    EXPECT_EQ(device().GameType, 0);
    shows(1012);
    EXPECT_EQ(device().GameType, 0);
}

// Each end costs a session. The day ended while the device was away, and then the tablet started again.
TEST_F(Resuming, ADayThatHasEndedDoesNotGoOnAfterARestart) {
    server.isLinked = true;
    // When the device names patient 3, the work is known to be his and is stopped. When it
    // doesn't, it is left alone and he stays bound; his saved work is closed either way.
    for (bool isNamed : {false, true}) {  // else the device may work for another tablet
        startsAgain(false);
        if (isNamed) runs(1004, "3s", 3);
        learns(R"("trainstatus":0)");
        reports(2);
        EXPECT_EQ(afterWaiting(), isNamed ? "25006" : "");
        EXPECT_EQ(device().HadPlayerUnit(), !isNamed);
        EXPECT_FALSE(workOperators().isOpen(3));
    }
}

// The same, but the operator has only bound the patient again.
struct ResumingAnEndedDay : Resuming {
    void returnsAtWork() {
        device().SetPid(7);
        startDay();
        runs(1004, "7s");
        // From here the tablet has no open work for patient 7, though the device still runs the
        // item it named.
        devices.unbind(u"A"_s);
        workOperators().close(7);
        device().SetPid(7);
        receive(cmd_resp_bt_login, uR"({"Mac":"A"})"_s);
        returns();
        reports(2);  // it need not name him once more
    }
};

TEST_F(ResumingAnEndedDay, StopsItUnlessAnotherTabletHasBegunANewOne) {
    for (int isUnderWayElsewhere : {1, 0}) {
        // Without a link nobody can tell whether a new day has begun elsewhere, so the device is
        // neither stopped nor taken over until the server has answered.
        server.isLinked = false;
        returnsAtWork();
        EXPECT_EQ(afterWaiting(), "");
        server.isLinked = true;
        tick();
        EXPECT_EQ(protocols(), "10121 10141");
        answer(cmd_peopleinfo_suc, format(uR"({"peopleid":7,"trainstatus":{0}})", isUnderWayElsewhere));
        answer(cmd_peopletraininfo_over, uR"({"peopleid":7,"itemList":[{"traintype":41,"sumtime":60}]})"_s);
        EXPECT_EQ(protocols(), isUnderWayElsewhere ? "10145" : "25006");
        if (isUnderWayElsewhere) answer(cmd_peopletrainoldinfo_over, uR"({"peopleid":7})"_s);
        EXPECT_EQ(device().HadPlayerUnit(), isUnderWayElsewhere);
        EXPECT_EQ(player().TrainState() != DayState::Idle, isUnderWayElsewhere);
        EXPECT_EQ(workOperators().isOpen(7), isUnderWayElsewhere);
    }
}

// Its device has lost that tablet, and comes here.
TEST_F(ResumingAnEndedDay, TakesOverANewOneOfAnotherTablet) {
    server.isLinked = true;
    startDay();
    devices.unbind(u"A"_s);
    workOperators().close(7);
    // Set to the other errand on purpose, so that the final check proves the takeover changed it.
    player().SetToWorking(Errand::Examination);
    returns();
    runs(1004, "9s");
    reports(2);
    afterWaiting();
    answer(cmd_peopleinfo_suc, uR"({"peopleid":7,"trainstatus":1})"_s);
    answer(cmd_peopletraininfo_over, uR"({"peopleid":7,"itemList":[{"traintype":41,"sumtime":60}]})"_s);
    answer(cmd_peopletrainoldinfo_over, uR"({"peopleid":7})"_s);
    EXPECT_EQ(device().Pid, 7);
    EXPECT_TRUE(workOperators().isOpen(7));
    EXPECT_EQ(player().ToWorking, Errand::Training);  // 结束 has to end the day
}

// The operator has ended the day, and waits for the device's result.
TEST_F(Resuming, ADayThatIsEndingDoesNotGoOnByItself) {
    startDay();
    // The order is held back because the device's result is still to come, and that will close the
    // day.
    games.setDayEnd(7, DayEnd::AwaitsResult);
    returns();
    EXPECT_EQ(afterWaiting(), "");
}

// The device has heard of the end before it was asked, or the operator ends the day that he sees.
TEST_F(ResumingAnEndedDay, CostsNothingMore) {
    // The day was already ended once. Stopping the work by either road must not add another "end
    // day", which would cost a further session; a result is merely uploaded.
    for (bool isByOperator : {false, true}) {
        returnsAtWork();
        if (isByOperator)
            engine.EndTraining(7, u"A"_s, EndedBy::Operator);
        else
            finishItem();
        EXPECT_EQ(calls(), isByOperator ? "" : "upload 7");
        EXPECT_EQ(player().TrainState(), DayState::Idle);
        EXPECT_FALSE(device().HadPlayerUnit());
        protocols();
    }
}

TEST_F(Resuming, ADeviceThatLogsInAgainIsWaitedForAnew) {
    startDay();
    returns();
    // The login comes 0.1 s before the wait is over and starts it anew, so the order has to stay
    // away for another 1.9 s.
    tick(1, 1.9);
    receive(cmd_resp_bt_login, uR"({"Mac":"A"})"_s);  // perhaps the same login, told twice
    EXPECT_EQ(afterWaiting(), "25001");
}

struct ResumingForTheNextPatient : Resuming {
    // The device has gone on for patient 8, who has moved to device B.
    void returnsAtWork(quint16 state = 2) {
        // Patient 8 has open work and sits at B, which is what proves that A's item for him is out
        // of date.
        device("B").SetPid(8);
        workOperators().takeOn(8);
        receive(cmd_resp_bt_login, uR"({"Mac":"A"})"_s);
        returns();
        reports(state);
    }
};

TEST_F(ResumingForTheNextPatient, StopsTheFormerWork) {
    startDay();
    runs(1004, "8s", 8);
    reports(1);  // it sets the item up
    reports(2);
    returnsAtWork();
    // The stop has to come first, since the device is still busy with patient 8's item when
    // patient 7's is to begin.
    EXPECT_EQ(afterWaiting(), "25006 25001");
    // The device reports 1 and not 2, so there is nothing to stop and the item is sent directly.
    returnsAtWork(1);
    EXPECT_EQ(afterWaiting(), "25001");

    runs(1004, "8s", 8);
    device().SetPid(0);  // the next patient isn't bound yet
    returnsAtWork();
    EXPECT_EQ(afterWaiting(), "25006");
    // With patient 8 at no device, the item on A may be rightful work, and it is left alone.
    device("B").SetPid(0);  // he may still sit at device A
    receive(cmd_resp_bt_login, uR"({"Mac":"A"})"_s);
    returns();
    reports(2);
    EXPECT_EQ(afterWaiting(), "");
}

TEST_F(Resuming, AFreeDeviceStopsTheWorkThatHasEndedMeanwhile) {
    startDay();
    runs(1004, "7s");
    device().SetPid(0);
    // No work is open for patient 7 any more, so his named item is stopped although nobody is
    // bound to the device.
    workOperators().close(7);
    receive(cmd_resp_bt_login, uR"({"Mac":"A"})"_s);
    returns();
    reports(2);
    EXPECT_EQ(afterWaiting(), "25006");
}

TEST_F(ResumingForTheNextPatient, TheFormerWorkIsNotHis) {
    runs(1004, "8s", 8);
    device("B").SetPid(8);
    workOperators().takeOn(8);
    startsAgain(false);
    learns(R"("trainstatus":0)");
    reports(2);
    // The running state was caused by patient 8's item and must not start a day for patient 3, who
    // sits there now.
    EXPECT_EQ(player(3).TrainState(), DayState::Idle);
    EXPECT_EQ(afterWaiting(), "25006");
    receive(cmd_resp_bt_training_results, uR"({"Mac":"A","PeopleId":8,"RandOnlyOneSign":"8s"})"_s);
    protocols();
    answer(cmd_peopletrainup_suc, uR"({"Pid":8,"Mac":"A"})"_s);
    EXPECT_EQ(protocols(), "25005");  // until then, the device may show the item
}

// The device had ended patient 8's work, and does another one's for another tablet.
TEST_F(ResumingForTheNextPatient, StopsNoWorkOfAnotherTablet) {
    startDay();
    runs(1004, "8s", 8);
    // A setup reported after patient 8 was named means another item, whose patient is unknown.
    // What runs after the login can't be taken for his, so no stop goes out.
    reports(1);
    returnsAtWork();
    EXPECT_EQ(afterWaiting(), "");
    workOperators().close(7);
    // Patient 9 has no work on this tablet, so his item belongs elsewhere and goes on, even with
    // patient 7's work closed.
    runs(1004, "9s", 9);
    returns();
    EXPECT_EQ(afterWaiting(), "");
    EXPECT_FALSE(workOperators().isOpen(7));
}

TEST_F(ResumingForTheNextPatient, StopsTheFormerWorkAtOnceWhenTheOperatorStarts) {
    startDay();
    runs(1004, "8s", 8);
    returnsAtWork();
    // A press doesn't wait for the 2 s: the stop and the new item go out together.
    engine.BeginTraining(u"A"_s);
    EXPECT_EQ(protocols(), "25006 25001");
}

// Its link broke before it named the patient whose item it had begun.
TEST_F(ResumingForTheNextPatient, WaitsForTheFormerOnesResult) {
    startDay();
    runs(1004, "8s", 8);
    returnsAtWork();
    receive(cmd_resp_bt_training_results, uR"({"Mac":"A","PeopleId":8,"RandOnlyOneSign":"8s"})"_s);
    reports(2);
    protocols();
    EXPECT_EQ(afterWaiting(), "25006");
    // The stop went out after the wait, but patient 7's item is held back until the server has
    // stored patient 8's result.
    answer(cmd_peopletrainup_suc, uR"({"Pid":8,"Mac":"A"})"_s);
    tick(2);
    EXPECT_THAT(protocols(), testing::HasSubstr("25001"));
}

TEST_F(ResumingForTheNextPatient, KeepsHisWorkThoughTheDeviceHasOnlyNamedTheLastOne) {
    runs(1004, "8s", 8);
    // The day starts after patient 8 was named, so the running item is taken for patient 7's
    // although the device hasn't named him.
    startDay();
    receive(cmd_resp_bt_login, uR"({"Mac":"A"})"_s);
    returns();
    reports(2);
    EXPECT_EQ(afterWaiting(), "");
}

TEST_F(Resuming, WhatADeviceStillShowsOfAnEndedItemIsNoWork) {
    startDay();
    runs(1004, "a");
    receive(cmd_resp_bt_training_results, uR"({"Mac":"A","PeopleId":7,"RandOnlyOneSign":"a"})"_s);
    answer(cmd_peopletrainup_suc, uR"({"Pid":7,"Mac":"A"})"_s);
    protocols();
    returns();
    // The result with sign "a" has ended this item; the picture is only what is left on the screen
    // and must not keep the next item waiting.
    shows(1004);
    EXPECT_EQ(afterWaiting(), "25001");

    startDay();  // the tablet doesn't know what the device runs
    returns();
    reports(3);
    shows(1004);
    EXPECT_EQ(afterWaiting(), "25001");
}

TEST_F(Resuming, WhatADeviceStillShowsOfAnEndedCheckIsNoWork) {
    receive(cmd_peoplenextcheckarg_suc,
            uR"({"peopleid":7,"checktype":2003,"checkIndex":9,"next":1,"arg":"{\"PeopleId\":7}"})"_s);
    runs(2003, "a");
    auto result = std::make_shared<Model_cmd_resp_bt_sys_check_result>();
    // Type 2000 is stored without readable JSON, so the bare record is enough here.
    result->set(7, 9, 2000, u"a"_s);
    result->Mac = u"A"_s;
    hear(cmd_resp_bt_sys_check_result, result);
    answer(cmd_peoplecheckmsgup_suc, uR"({"peopleid":7,"next":1,"mac":"A","checkindex":9})"_s);
    protocols();
    returns();
    shows(2003);
    EXPECT_EQ(afterWaiting(), "10491");
    returns();
    reports(3);
    // Sign "b" differs from that of the stored result, so the device is really at work and no step
    // is requested.
    runs(2003, "b");  // the next one, of another examination
    shows(2003);
    EXPECT_EQ(afterWaiting(), "");
}

// The tablet has started again, and nobody had logged in when the item ended.
TEST_F(Resuming, WhatADeviceReportedBeforeItsResultIsNoWork) {
    startsAgain();
    receive(cmd_resp_bt_login, uR"({"Mac":"A"})"_s);
    device().SetPid(0);
    CacheUtil::SaveMacAndPid(u"A"_s, 3);
    reports(2);
    receive(cmd_resp_bt_training_results, uR"({"Mac":"A","PeopleId":3,"GameType":1004})"_s);
    protocols();
    answer(cmd_peopletrainup_suc, uR"({"Pid":3,"Mac":"A"})"_s);
    // Forgets the requests that were still open, so the tablet asks its two questions again and
    // learns can answer them.
    requests.removeIf([](auto& request) { return request->GetReqType() == Request::REQ_WIFI; });
    shows(1004);  // until it gets something new
    learns(R"("trainstatus":1)", R"({"traintype":121,"sumtime":60})");
    EXPECT_EQ(afterWaiting(), "25001");
}

TEST_F(Resuming, AnOlderResultToldAgainEndsNothingThatRuns) {
    startsAgain();
    runs(1012, "b", 3);
    // The result is for "a" while the device runs "b". Taken for the end of the running item, it
    // would lead to a new order over work in progress.
    receive(cmd_resp_bt_training_results, uR"({"Mac":"A","PeopleId":3,"RandOnlyOneSign":"a"})"_s);
    protocols();
    answer(cmd_peopletrainup_suc, uR"({"Pid":3,"Mac":"A"})"_s);
    requests.removeIf([](auto& request) { return request->GetReqType() == Request::REQ_WIFI; });
    shows(1012);
    learns(R"("trainstatus":1)", R"({"traintype":121,"sumtime":60})");
    EXPECT_EQ(afterWaiting(), "");
}

TEST_F(Resuming, APausedItemWaitsForAPress) {
    startDay();
    reports(4);
    returns();
    EXPECT_EQ(afterWaiting(), "");
    engine.continueTraining(7, u"A"_s);
    EXPECT_EQ(protocols(), "25001");
    reports(4);
    // The pause held back only the paused item. Once its result is stored, the next one begins by
    // itself.
    finishItem();
    EXPECT_EQ(protocols(), "25005 25001");
}

TEST_F(Resuming, AfterAResultThatWaitedTheServerSaysWhatIsLeft) {
    const char* left = R"({"traintype":121,"sumtime":60})";
    startsAgain(true, true);
    learns(R"("trainstatus":1)", left);
    receive(cmd_resp_bt_training_results, uR"({"Mac":"A","PeopleId":3,"GameType":1004})"_s);
    protocols();
    answer(cmd_peopletrainup_suc, uR"({"Pid":3,"Mac":"A"})"_s);
    requests.removeIf([](auto& request) { return request->GetReqType() == Request::REQ_WIFI; });
    // What the server said before is out of date once the waiting result is stored. The tablet
    // asks again, goes on with item 121, and doesn't end the day.
    learns(R"("trainstatus":1)", left);
    EXPECT_EQ(afterWaiting(), "25001");
    EXPECT_EQ(calls(), "");
    EXPECT_EQ(player(3).CurTrain->TrainType, 121);
}

TEST_F(Resuming, AResultOfTheLastRunIsOnlyAcknowledged) {
    startDay();
    auto result = std::make_shared<Model_cmd_resp_bt_training_results>();
    // The sign of a result that an earlier run already stored: it is acknowledged at once, nothing
    // is uploaded, and item 41 stays the current one.
    result->RandOnlyOneSign = u"stored"_s;
    hear(cmd_resp_bt_training_results, result);
    EXPECT_EQ(protocols(), "24996");
    EXPECT_EQ(player().CurTrain->TrainType, 41);
}

// As on a full disk
TEST_F(Resuming, AnItemWhoseResultIsNotStoredYetIsNotGivenAgain) {
    startDay();
    receive(cmd_resp_bt_training_results, uR"({"Mac":"A","PeopleId":7,"RandOnlyOneSign":"1"})"_s);
    EXPECT_EQ(protocols(), "10221");
    returns();
    // The upload has no answer yet. Neither the wait, nor a press, nor the device's message about
    // its parameters may send the item again, or the patient would train it twice.
    engine.continueTraining(7, u"A"_s);
    EXPECT_EQ(dialog(), "该仪器上一项的结果正在保存，请稍后。");
    EXPECT_EQ(afterWaiting(), "");
    engine.continueTraining(7, u"A"_s);
    receive(cmd_resp_bt_after_setparams_serial, uR"({"Mac":"A","State":2})"_s);
    EXPECT_EQ(protocols(), "");
}

TEST_F(Resuming, TheServerIsNotAskedWhatIsLeftBeforeItHasTheResults) {
    server.uploads = 1;
    startsAgain();
    // As long as a result waits for its upload, the plan's answer only leads to another round of
    // upload and question. Once the count is 0, the tablet goes on to its usual two questions.
    for (int left : {1, 0}) {
        EXPECT_EQ(calls() + ' ' + protocols(), "upload 3 10141");
        server.uploads = left;
        answer(cmd_peopletraininfo_over, uR"({"peopleid":3})"_s);
    }
    EXPECT_EQ(protocols(), "10121 10141");
}

TEST_F(Resuming, ADayWithNothingLeftGetsItsEnd) {
    startsAgain();
    // The empty text makes the server answer that nothing is left, so the wait finishes with the
    // day's end and no order.
    learns(R"("trainstatus":1)", "");
    player(3).currentItem();  // as its card does
    EXPECT_EQ(afterWaiting(), "");
    EXPECT_EQ(calls(), "end day 3 A 0");
}

TEST_F(Resuming, AnExaminationGoesOnOnce) {
    startsAgain();
    // Both this status and the message below say that the examination is under way, yet the step
    // is requested once.
    learns(R"("checkstatus":1)");
    receive(cmd_peoplechecking_suc, uR"({"peopleid":3,"checkstate":1,"checkIndex":9})"_s);
    EXPECT_EQ(afterWaiting(), "10491");
}

TEST_F(Resuming, APatientWhoHasMovedIsNotBoundTwice) {
    // The saved place says B, but patient 7 already sits at A. B stays free and the outdated place
    // is wiped, so it can't bind him later.
    CacheUtil::SaveMacAndPid(u"B"_s, 7);
    engine.resumeWork(u"B"_s);
    EXPECT_FALSE(device("B").HadPlayerUnit());
    EXPECT_EQ(CacheUtil::GetPidByMac(u"B"_s), 0);
}

}  // namespace
