/*
 * Plays messages from the server and from the devices into the engine and checks what each relay
 * does with them. Input goes in through receive, hear and arrive; sent, protocols, events and
 * dialog tell what it caused. Reading such a log empties it, so an expectation covers only what
 * happened since the last reading, and some readings stand alone just to drop what came before.
 * Patient 7 sits at device A unless a test binds someone else.
 */
#include "core/sounds.h"
#include "device/messages/trainings.h"
#include "device/records/gamerecords.h"
#include "device/records/trainingstates.h"
#include "engine/enginetest.h"
#include "platform/clock.h"
#include "support/replies.h"

namespace {

struct Relays : EngineTest {
    // GameParam is a record whose type depends on the game type, so the model is built here
    // instead of being parsed whole. The patient named in it need not be the one bound to the
    // device.
    static void runsWith(const char* mac, quint16 type, int pid) {
        auto model = std::make_shared<Model_cmd_resp_bt_sys_cur_param>();
        model->Mac = QString::fromLatin1(mac);
        model->GameType = type;
        model->GameParam = readGameParam(type, format(uR"({"PeopleId":{0}})", pid));
        hear(cmd_resp_bt_sys_cur_param, model);
    }
};

TEST_F(Relays, PatientsAndTheirPlans) {
    receive(cmd_peopleinfo_suc, uR"({"peopleid":1})"_s);
    receive(cmd_peopletraininfo_over, uR"({"peopleid":2,"itemList":[{"traintype":11}]})"_s);
    receive(cmd_peoplelockscheme_suc, uR"({"peopleid":2,"is_lockscheme":1})"_s);
    EXPECT_EQ(events(), "EVENT_GET_PEOPLE_INFO 1; EVENT_TRAININFO_REFRESH 2");
    EXPECT_EQ(player(2).TrainPlan.size(), 1);
    EXPECT_EQ(player(2).Is_lockscheme, 1);
    // Only a patient's own information puts him on the list; the plan and the lock that came for
    // patient 2 don't.
    EXPECT_EQ(UserManager::ShowPlayerList, QList{&player(1)});

    // A training day asks for its patient once.
    for (int i = 0; i < 2; ++i)
        receive(cmd_peopletrainoldinfo_over,
                uR"({"peopleid":3,"itemList":[{"traintype":11,"sumtime":60}]})"_s);
    // The same day arrives twice, yet the two requests for patient 3 appear once.
    EXPECT_TRUE(player(3).IsHaveTraining());
    EXPECT_EQ(protocols(), "10121 10141");
}

TEST_F(Relays, ALiveStateThatCanBeRead) {
    auto report = [](const char* mac, const char* state) {
        receive(cmd_resp_bt_e_orientation,
                format(uR"({"Mac":"{0}","GameType":1012,"Orientation":"{1}"})", mac, state));
    };
    report("A", R"({\"circleindex\":4})");
    // Empty, cut off, and an array where a number belongs: none may raise an event or replace the
    // 4 that was read before.
    for (const char* damaged : {"", "{", R"({\"CircleIndex\":[]})"}) report("A", damaged);
    report("C", "{}");
    EXPECT_EQ(events(), "CHANGE_GAME_SYS_INFO A");
    EXPECT_EQ(dynamic_cast<const SubGameSysWatchData&>(*device().SysData).CircleIndex, 4);
    EXPECT_EQ(device().State, DEVICE_STATE::GAME_PLAYING);
}

TEST_F(Relays, ParametersCountForTheDevicesPatient) {
    runsWith("A", 1001, 7);
    // The device's parameters name patient 7, so they stop counting once patient 8 is bound.
    EXPECT_TRUE(games.GetCurTrainingUseBTParam(u"A"_s));
    device().SetPid(8);
    EXPECT_FALSE(games.GetCurTrainingUseBTParam(u"A"_s));
    protocols();

    // The device that reports the patient gets him, and the engine asks where the work stands.
    runsWith("B", 1001, 7);
    EXPECT_EQ(device("B").Pid, 7);
    EXPECT_EQ(protocols(), "10121 10141");
}

// Three reasons for the same order: patient 7 sits at device A, patient 8's examination was ended
// here, and the end of his day is already answered.
TEST_F(Relays, AFreeDeviceStopsWorkThatWasMovedOrEnded) {
    runsWith("B", 1001, 7);
    engine.EndCheck(8);
    runsWith("B", 2001, 8);
    games.setDayEnd(8, DayEnd::Answered);
    runsWith("B", 1001, 8);
    EXPECT_EQ(sent(), "25006 to B 2; 25006 to B 2; 25006 to B 2");
    EXPECT_FALSE(device("B").HadPlayerUnit());
}

TEST_F(Relays, TheOpenLiveViewIsBuiltAnewForEachCheck) {
    games.SetCurOpenTrainViewMac(u"A"_s);
    runsWith("A", 1001, 7);
    runsWith("B", 2005, 8);
    EXPECT_EQ(events(), "");
    // Device A goes from training 1001 to examination 2005 while its view is open, so the panel
    // closes and opens. Device B's examination touched nothing, as its view isn't the open one.
    runsWith("A", 2005, 7);
    EXPECT_EQ(events(), "PANEL_TRAINING_CLOSE; PANEL_TRAINING_OPEN");
    EXPECT_EQ(device().SysData->GameType, 2005);

    // Not below another patient's report: the operator goes on reading, and returns to the live view.
    static const Screen live = {.logic = E_LogicName::TrainingPanelLogic,
                                .panel = UI_PANEL_NAME::PANEL_TRAINING_VIEW,
                                .prefab = "UI/M_Prefabs/TrainingPanel"_L1,
                                .open = "OPEN_LIVE"_L1};
    static const Screen report = {.logic = E_LogicName::CheckRecordInfoLogic,
                                  .panel = "REPORT"_L1,
                                  .prefab = "UI/M_Prefabs/TrainingPanel"_L1,
                                  .open = "OPEN_REPORT"_L1};
    static const Screen* const screens[] = {&live, &report};
    openScreens(screens);
    // The report is opened last and so lies above the live view. The new type must still reach the
    // device's record, though no panel moves.
    for (const Screen* screen : screens) sendCommand(screen->open);
    runsWith("A", 2003, 7);
    EXPECT_EQ(events(), "");
    EXPECT_EQ(device().GameType, 2003);
}

TEST_F(Relays, APatientsSettingsGoToHisDevice) {
    for (int pid : {7, 8}) {
        receive(cmd_peoplechangejp_suc, format(uR"({"PeopleId":{0},"Pupillarydis":61})", pid));
        receive(cmd_peoplechangedomeye_suc, format(uR"({"peopleid":{0},"dominanteye":1})", pid));
        EXPECT_EQ(player(pid).Pupillarydis, 61);
    }
    // Both patients' records change, but patient 8 has no device, so only A gets orders.
    EXPECT_EQ(sent(), "25013 to A 61; 25021 to A 1");
    receive(cmd_resp_bt_change_jp_complete, uR"({"Mac":"A"})"_s);
    for (int state : {2, 1}) receive(cmd_resp_bt_sys_loading_state, format(uR"({"State":{0}})", state));
    EXPECT_EQ(events(), "EVENT_CHANGE_JP_SUCC A; PANEL_LOADING_OPEN");
}

TEST_F(Relays, ADeviceThatLoadsClosesNoOtherDevicesSettings) {
    struct Settings : Owner {
        bool areOpen = true;
        void onClose(const EventArguments&) { areOpen = false; }
    } settings;
    PanelEventsCenter::sNotifier.Regist(PanelEvents::PANEL_GAMEITEM_CLOSE, {&settings, &Settings::onClose});
    games.SetCurOpenTrainViewMac(u"A"_s);
    for (const char* mac : {"B", "A"}) {
        // Runs before each message: the second pass proves that B's loading left the settings
        // open.
        EXPECT_TRUE(settings.areOpen);
        receive(cmd_resp_bt_sys_loading_state, format(uR"({"Mac":"{0}","State":1})", mac));
    }
    EXPECT_FALSE(settings.areOpen);
}

TEST_F(Relays, TheOperatorsSettingsGoToOneDeviceAfterTheOther) {
    devices.AddBluetoothConnectedData(std::make_shared<ConnectedDeviceData>(u"C"_s, u"C"_s, u"host"_s));
    receive(cmd_peoplechangecontrol_suc, uR"({"Voicecontrol":1,"voiceTipSpeed":3})"_s);
    EXPECT_EQ(UserManager::VoiceTipSpeed, 3);
    // Orders leave 0.2 s apart: 0.19 s is too early, 0.21 s is enough. The last round finds the
    // queue empty.
    for (const char* message : {"25020 to C 1 0 3", "25020 to B 1 0 3", "25020 to A 1 0 3", ""}) {
        tick(1, 0.19);
        EXPECT_EQ(sent(), "");
        tick(1, 0.02);
        EXPECT_EQ(sent(), message);
    }
}

TEST_F(Relays, ARefusedChangeIsNotMade) {
    Model_cmd_peoplechangecontrol_suc control;
    control.voiceTipSpeed = 3;
    Model_cmd_peoplechangejp_suc distance;
    distance.PeopleId = 7;
    distance.Pupillarydis = 61;
    for (quint16 code : {quint16(Error::NotYourPatient), quint16(Error::SendAgain)}) {
        arrive(cmd_peoplechangecontrol_suc, control, 0, code);
        arrive(cmd_peoplechangejp_suc, distance, 0, code);
    }
    // 0.9 s is well beyond the 0.2 s between two orders, so a queued one would have shown by now.
    tick(3, 0.3);
    EXPECT_NE(UserManager::VoiceTipSpeed, 3);
    EXPECT_EQ(player().Pupillarydis, 0);
    EXPECT_EQ(sent(), "");
}

TEST_F(Relays, AChangeOfInputIsAnnounced) {
    // Static, because the functions given to Clock and Sound capture nothing.
    static QDateTime now = Clock::now();
    static QString played;
    Clock::set([] { return now; });
    Sound::set([](Sound::Source, const QString& clip) { played += clip.section(u'/', -1) + u' '; });
    SourceManager::Instance();
    // Five messages make four sounds: the third repeats the second and stays silent.
    for (auto [voice, keyboard] : {std::pair{1, 0}, {1, 1}, {1, 1}, {0, 1}, {0, 0}}) {
        now = now.addSecs(10);
        receive(cmd_peoplechangecontrol_suc,
                format(uR"({"Voicecontrol":{0},"Keyboardcontrol":{1}})", voice, keyboard));
    }
    EXPECT_EQ(played, u"open_voice open_keyboard close_voice close_keyboard "_s);
}

}  // namespace
