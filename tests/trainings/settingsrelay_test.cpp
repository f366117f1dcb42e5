/*
 * Drives the settings panel of a running game through the full round trip: widgets are changed,
 * confirming sends a request to the server, and the server's reply updates the plan and the cached
 * parameters and may send a message to the device. The fixture's run() puts patient, plan, device
 * and panel into a running state, confirmed() yields the request and stored() plays the server's
 * reply. A test calls run() first, because the other helpers read the state it leaves. Both plans
 * and the cached parameters are compared before and after the reply, which shows when a change
 * takes effect and whom it reaches.
 */
#include "trainings/settings/settingsrelay.h"

#include "device/messages/trainings.h"
#include "setup/plan/planchanges.h"
#include "support/liveviews.h"
#include "support/plans.h"

namespace {

using testing::HasSubstr;

// Lens words
const std::string occluder = "5648", plus100 = "272", minus200 = "1040", minus700 = "2192";

struct Game {
    // run() narrows both to 16 bits for the device; the largest value used here, 14002, fits.
    quint32 type, id;
    std::string parameters;  // as the device reports them
    // Words in the key=value form that itemWith() reads. run() puts peopleid, sort and sumtime in
    // front, so they are left out here.
    std::string planned;
};

// Plan and device differ on purpose. The plan has lefteyenegative=2 while the device reports the
// occluder there, and righteyepositive is known only from the reported 272. The first test expects
// the request to keep the 2 from the plan and to take righteyepositive=1 from the device.
const Game adjust = {1001, 3,
                     R"({"EyeNMT":1,"LefteyePositive":)" + occluder + R"(,"LefteyeNegative":)" + occluder +
                         R"(,"RighteyePositive":)" + plus100 + R"(,"RighteyeNegative":)" + minus200 +
                         R"(,"PSightingMarkSize":4,"NSightingMarkSize":5,"ResponseTime":6,"Picsizetype":1})",
                     "traintype=12 eyeNMT=1 lefteyenegative=2 picsizetype=1"};
// The right lens starts at -7.0D, beyond the panel's initial limit of -6.00D, which the coupling
// test relies on.
const Game readingGame = {1021, 0,
                          R"({"EyeNMT":3,"LeftEyePositive":)" + occluder + R"(,"RightEyeNegative":)" +
                              minus700 + R"(,"PicSize":2,"Count":1})",
                          "traintype=214 eyeNMT=3"};

struct RunningSettings : LiveViewTest {
    // googletest builds a new fixture object for each test, so both singletons are initialised
    // again before every test body.
    RunningSettings() {
        PlanChanges::Instance().Init();
        SettingsRelay::Instance().Init();
    }

    // Of the item's 600 s, 200 are left today.
    void run(const Game& game) {
        PlanItem item = itemWith("peopleid=7 sort=4 sumtime=600 " + game.planned);
        patient->TrainPlan.renew();
        patient->AddChangeTrainPlan(trainKind(item.traintype)->make(item));
        // The plan must hold the item before it is copied, since CurTrain is then looked up in the
        // copy.
        patient->CopyTrainPlanToTrainingPlan();
        patient->CurTrain = patient->TrainingPlan.value(item.traintype);
        // CurTrain and the entry in TrainingPlan are the same unit, so the 200 shows up there too.
        // TrainPlan has its own unit and keeps 600.
        patient->CurTrain->SumTime = 200;
        device->State = DEVICE_STATE::GAME_PLAYING;
        device->GameType = static_cast<quint16>(game.type);
        device->GameId = static_cast<quint16>(game.id);
        // Sets the parameters that runningParam() hands out, so it has to come before the line
        // that writes to them.
        runsWith(game.type, game.parameters.c_str());
        runningParam(*device)->GameTotalSecond = 200;
        // Comes last because the panel fills its widgets from the state set up above.
        sendCommand(PanelEvents::PANEL_GAMEITEM_OPEN, device);
    }

    static SceneObject content() { return popup().find(u"GameItemGo/Content"_s); }
    static SceneObject section(const char* name) { return at(name, content()); }

    // Takes the oldest waiting request off the queue, or gives "" when confirming asked for
    // nothing. Tests that move an item first clear the queue, or they would get the request of the
    // move instead.
    std::string confirmed() {
        press("GameItemGo/ConfirmBt", popup());
        return requests.isEmpty() ? "" : valuesOf(*requests.takeFirst());
    }
    // What the device gets of it
    std::string stored(const std::string& values) {
        // The reply is built from the given values and not from a waiting request, so a test can
        // also play replies that nobody here asked for. The result is "" if the device is told
        // nothing.
        receive(cmd_peopletrainchange_suc, toJsonText(itemWith(values)));
        return sent();
    }
    std::string cached() const { return toJsonText(*runningParam(*device)).toStdString(); }
};

TEST_F(RunningSettings, GoToTheServerAndFromThereToTheDevice) {
    // Each row follows one change through three notations. For adjust, choosing -3.0D becomes
    // righteyenegative=5 in the request, 5 in the message and the word 1552 in the cache. Widget
    // and field names can mislead: in PNLensReading, SignKindTx chooses the lens and KindESign the
    // sign, while the 40 of StepCount travels as fusiontraintype=2 and reaches the device as Count
    // 2.
    const struct {
        Game game;
        const char *section, *steps, *request, *message, *cached;
    } cases[] = {
        // clang-format off
        {adjust, "adjustTrain",
         "RNegativeTx/trianTimeDropdown=-3.0D KeyGlassTx/trianTimeDropdown=锁定正镜镜片 "
         "KeySignSizeTx/trianTimeDropdown=锁定负镜视标大小 RankTx/trianTimeDropdown=100度",
         "traintype=12 sumtime=600 eyeNMT=1 ppicsize=4 lefteyenegative=2 righteyepositive=1 righteyenegative=5 "
         "tj_responsetime=6 tj_locksightingmarksize=3 tj_lockglass=2 stepspan=1 npicsize=5 picsizetype=1",
         R"(25040 {"LefteyePositive":0,"LefteyeNegative":2,"RighteyePositive":1,"RighteyeNegative":5,)"
         R"("PSightingMarkSize":4,"NSightingMarkSize":5,"SightingMarkType":0,"ResponseTime":6,)"
         R"("LockSightingMarkSize":3,"LockGlass":2,"StepSpan":1})",
         R"("RighteyePositive":272,"RighteyeNegative":1552,"PSightingMarkSize":4,"NSightingMarkSize":5,"EyeNMT":1,)"},
        {{1002, 1001, R"({"eyeChoose":1,"FlickerTime":2,"PicSize":1,"IsFlash":1})", "traintype=22 eyeNMT=1"},
         "SimultaneousTrain", "isBg/YesToggle isFlash/NoToggle goodEye/trianTimeDropdown=7阶",
         "traintype=22 sumtime=600 eyeNMT=1 ppicsize=1 stimulatebackground=1 tss_alternateflashingtime=2 iinhibitionarg=7",
         R"(25040 {"stimulatebackground":1,"tss_alternateflashingtime":2,"isFlash":0,"iinhibitionarg":7,"ppicsize":1})",
         R"("isFlickerBg":1,"FlickerTime":2,"PicSize":1,"Dominanteye":7,)"},
        {{1003, 2001, R"({"ExamRH":1,"isNear":1,"Fucou":4,"Speed":15})", "traintype=35 eyeNMT=1 fusiontype=1 sightingmarktype=1"},
         "TrainingBlendItem",
         "jihe/trianTimeDropdown=30△ SignSizeTx/trianTimeDropdown=3度 trainType/trianTimeDropdown=手动模式 mSlider=1.25",
         "traintype=35 sumtime=600 eyeNMT=1 ppicsize=1 sightingmarktype=1 fusiontype=1 speed=12 fusionconverge=30 fusiontraintype=1",
         R"(25040 {"Fucou":30,"Divide":0,"ESize":1,"Speed":12,"Fusiontraintype":1})", R"("Speed":12,"Fusiontraintype":1)"},
        {{1003, 2002, R"({"ExamRH":0,"isNear":1})", "traintype=34 eyeNMT=1 ppicsize=1 speed=9 fusiondivide=12 fusionconverge=20"},
         "VariableVectorTrain", "Center/modelTx/trianTimeDropdown=手动",
         "traintype=34 sumtime=600 eyeNMT=1 ppicsize=1 speed=9 fusiondivide=12 fusionconverge=20 fusiontraintype=1",
         "25038 200 1", R"("Fusiontraintype":1)"},
        {{1004, 0, R"({"Stere":400,"isNear":1})", "traintype=42 eyeNMT=1"},
         "TrainingStereoItem", "stereo/trianTimeDropdown=200'' SignKindTx/trianTimeDropdown=随机点",
         "traintype=42 sumtime=600 eyeNMT=1 sightingmarktype=1 stere=200",
         R"(25040 {"Stere":200,"Sightingmarktype":1})", R"("Stere":200,"isNear":1,"Sightingmarktype":1)"},
        {{1012, 0, "{}", "traintype=121"}, "Watch", "sizeTx/picSizeDp=0.3",
         "traintype=121 sumtime=600 ppicsize=5", "25036 5", R"("PicSize":5)"},
        {{1013, 0, "{}", "traintype=131"}, "ScanViewTrain", "sizeTx/picSizeDp=0.1",
         "traintype=131 sumtime=600 ppicsize=10", R"(25040 {"picSize":10})", R"("PicSize":10)"},
        {{1014, 14001, "{}", "traintype=141"}, "TheFollowTrain", "sizeTx/picSizeDp=0.2",
         "traintype=141 sumtime=600 ppicsize=7", "25036 7", R"("PicSize":7)"},
        {readingGame, "PNLensReading",
         "SignKindTx/trianTimeDropdown=-2.0D Step/trianTimeDropdown=1.00D KindESign/trianTimeDropdown=三个：一行三个E字符 "
         "StepCount/trianTimeDropdown=40个 LockGlass/LockGlassDropdown=锁定",
         "traintype=214 sumtime=600 eyeNMT=3 ppicsize=2 sightingmarktype=1 righteyenegative=3 tj_lockglass=1 stepspan=1 "
         "fusiontraintype=2",
         R"(25040 {"PicSize":2,"LeftEyePositive":0,"LeftEyeNegative":0,"RightEyePositive":0,"RightEyeNegative":3,)"
         R"("Step":1,"SignKind":1,"Count":2,"MaxDegree":0,"TrainMode":0,"LockGlass":1})",
         R"("LeftEyePositive":5648,"LeftEyeNegative":0,"RightEyePositive":0,"RightEyeNegative":1040,)"},
        {{1021, 0, R"({"EyeNMT":2,"RightEyePositive":272,"Step":1,"MaxDegree":1})", "traintype=213 eyeNMT=2"},
         "PNLensReading", "TrainMode/trianTimeDropdown=故事模式",
         "traintype=213 sumtime=600 eyeNMT=2 righteyepositive=1 iinhibitionarg=1",
         R"(25040 {"PicSize":0,"LeftEyePositive":0,"LeftEyeNegative":0,"RightEyePositive":1,"RightEyeNegative":0,)"
         R"("Step":0,"SignKind":0,"Count":0,"MaxDegree":0,"TrainMode":1,"LockGlass":0})", R"("TrainMode":1)"},
        // clang-format on
    };
    for (const auto& [game, name, steps, request, message, inCache] : cases) {
        SCOPED_TRACE(game.planned);
        run(game);
        const std::string before = cached(), asked = std::string("peopleid=7 sort=4 ") + request;
        const PlanItem item = itemWith(asked);
        // Fetched before the change and kept, so the later checks also show that the reply updates
        // this unit in place.
        const PlanUnit today = patient->TrainingPlan.value(item.traintype);
        const QByteArray todayBefore = toJsonText(today->item());
        fillIn(section(name), steps);
        savePicture(format(u"settings-{0}", item.traintype));

        // Confirming merely asks. Until the server replies, the cache and today's item stay as
        // they were.
        EXPECT_EQ(confirmed(), asked);
        EXPECT_EQ(cached(), before);
        EXPECT_EQ(toJsonText(today->item()), todayBefore);

        EXPECT_EQ(stored(asked), message);
        EXPECT_THAT(cached(), HasSubstr(inCache));
        EXPECT_EQ(toJsonText(patient->GetTrainPlanByType(item.traintype)->item()), toJsonText(item));
        // A later word overrides an earlier one in itemWith(), so this is the requested item with
        // 200 in place of 600. The new settings reach today's item, but the time left today is not
        // reset.
        EXPECT_EQ(toJsonText(today->item()), toJsonText(itemWith(asked + " sumtime=200")));
    }
    EXPECT_EQ(complaints(), "");
}

TEST_F(RunningSettings, ReachNobodyElse) {
    const std::string change = "peopleid=7 traintype=12 sumtime=600 eyeNMT=1 righteyepositive=5";
    // Makes patient 8 a known one, so that the reply is ignored for not concerning this device's
    // patient and not because nobody has that id.
    UserManager::AddPlayerDic(std::make_shared<PlayerUnit>(8));
    // The preparations are functions because some of them alter the state that run() sets up, so
    // they must happen after it. The comma operator lets those return the unchanged reply.
    const std::pair<const char*, std::function<std::string()>> cases[] = {
        {"another patient", [&] { return change + " peopleid=8"; }},
        {"another item", [&] { return change + " traintype=11"; }},
        {"no such lens", [&] { return change + " righteyenegative=12"; }},
        {"the next item is on its way",
         [&] { return patient->CurTrain = trainKind(11)->make(itemWith("traintype=11")), change; }},
        {"parameters of the game before", [&] { return runsWith(1004, "{}"), change; }},
    };
    for (const auto& [what, prepare] : cases) {
        run(adjust);
        // The order matters: prepare() may replace the running parameters, so the snapshot is
        // taken after it. Declarators in one declaration are evaluated from left to right.
        const std::string reply = prepare(), before = cached();
        EXPECT_EQ(stored(reply), "") << what;
        EXPECT_EQ(cached(), before) << what;
    }
    run(adjust);
    // Here the reply fits the patient and the item, but the running parameters belong to someone
    // else.
    runningParam(*device)->PeopleId = 8;
    EXPECT_EQ(stored(change), "");
}

TEST_F(RunningSettings, StayWhenTheItemIsOnlyMovedInThePlan) {
    run(adjust);
    // Only sort differs from the planned item, 9 instead of 4. The plan takes the new place, while
    // the device hears nothing.
    PlanChanges::move(itemWith("peopleid=7 sort=9 sumtime=600 " + adjust.planned));
    requests.clear();
    EXPECT_EQ(stored("peopleid=7 sort=9 sumtime=600 " + adjust.planned), "");
    EXPECT_EQ(patient->GetTrainPlanByType(12)->Sort, 9u);
}

TEST_F(RunningSettings, StartFromThoseThatAreOnTheirWay) {
    // Three sources disagree in this test: the device reports 400, the plan says 200, and the
    // unanswered request will say 100.
    run({1004, 0, R"({"Stere":400})", "traintype=41 stere=200"});
    const char* const disparity = "stereo/trianTimeDropdown";
    fillIn(section("TrainingStereoItem"), "stereo/trianTimeDropdown=100''");
    // The request is taken off the queue and left unanswered, so neither plan nor cache learns of
    // the 100.
    confirmed();
    PlanChanges::move(itemWith("peopleid=7 sort=9 sumtime=600 traintype=41 stere=100"));
    requests.clear();
    sendCommand(PanelEvents::PANEL_GAMEITEM_OPEN, device);
    EXPECT_EQ(chosen(section("TrainingStereoItem"), disparity), "100''");
    fillIn(section("TrainingStereoItem"), "SignKindTx/trianTimeDropdown=随机点");
    // Both pending changes are carried on: sort=9 from the move and stere=100 from the first
    // request. Starting from the plan would send 200 back and undo them.
    EXPECT_EQ(confirmed(), "peopleid=7 sort=9 traintype=41 sumtime=600 sightingmarktype=1 stere=100");
}

TEST_F(RunningSettings, AreRelayedWithoutASectionToo) {
    run({1011, 0, R"({"EyeNMT":1})", "traintype=112 eyeNMT=1"});
    EXPECT_EQ(confirmed(), "");
    EXPECT_EQ(stored("peopleid=7 traintype=112 ppicsize=2"), "25037 2");

    // Same type as the 14001 game in the first test, which is sent 25036. With id 14002 the cache
    // takes the new size but no message goes out.
    run({1014, 14002, "{}", "traintype=141"});
    EXPECT_EQ(confirmed(), "");
    EXPECT_EQ(stored("peopleid=7 traintype=141 ppicsize=10"), "");
    EXPECT_THAT(cached(), HasSubstr(R"("PicSize":10)"));

    run({1002, 1002, "{}", "traintype=21"});
    EXPECT_EQ(confirmed(), "");
    EXPECT_EQ(stored("peopleid=7 traintype=21"), "");
}

TEST_F(RunningSettings, TellNoNegativeTime) {
    run({1003, 2002, "{}", "traintype=31"});
    // As a signed 16-bit number 40000 would turn into -25536. The time is capped at 32767 instead,
    // and it comes from this field, not from the 600 in the reply.
    runningParam(*device)->GameTotalSecond = 40000;
    EXPECT_EQ(stored("peopleid=7 traintype=31 sumtime=600"), "25038 32767 0");
}

TEST_F(RunningSettings, KeepAValueThatNoOptionHas) {
    // Opening with another value first shows that the second opening displays its own 61 and
    // nothing left over from 800.
    run({1004, 0, R"({"Stere":800})", "traintype=41 stere=800"});
    run({1004, 0, R"({"Stere":61})", "traintype=41 stere=61"});
    EXPECT_EQ(chosen(section("TrainingStereoItem"), "stereo/trianTimeDropdown"), "61''");
    EXPECT_THAT(confirmed(), testing::EndsWith("stere=61"));
}

TEST_F(RunningSettings, ReadEveryLensAsItWasChosen) {
    const struct {
        Game game;
        const char *section, *widget;
    } lists[] = {
        {adjust, "adjustTrain", "RPositiveTx/trianTimeDropdown"},
        {adjust, "adjustTrain", "RNegativeTx/trianTimeDropdown"},
        {readingGame, "PNLensReading", "SignKindTx/trianTimeDropdown"},
    };
    for (const auto& [game, name, widget] : lists) {
        run(game);
        for (const QString& lens : at(widget, section(name)).as<Dropdown>().options()) {
            fillIn(section(name), format(u"{0}={1}", widget, lens).toUtf8());
            stored(confirmed());
            // Putting the old item back removes the chosen lens from the plan, so the reopened
            // panel must translate the device's word back. For the reading game, -2.0D goes out as
            // 3, is cached as 1040 and has to read -2.0D again.
            const PlanItem old = itemWith("peopleid=7 " + game.planned);
            patient->AddChangeTrainPlan(trainKind(old.traintype)->make(old));  // only the device has it now
            sendCommand(PanelEvents::PANEL_GAMEITEM_OPEN, device);
            EXPECT_EQ(chosen(section(name), widget), lens.toStdString());
        }
    }
    EXPECT_EQ(complaints(), "");
}

TEST_F(RunningSettings, OfferOnlyWhatTheItemUses) {
    // The first two rows share one game: sankai being active proves that the section is open, so
    // jihe is hidden by itself. The two rows with traintype=33 and different ids show that the id
    // decides which section applies.
    const struct {
        Game game;
        const char* path;
        bool isOffered;
    } cases[] = {
        {{1003, 2001, R"({"ExamRH":0})", "traintype=31"}, "TrainingBlendItem/sankai", true},
        {{1003, 2001, R"({"ExamRH":0})", "traintype=31"}, "TrainingBlendItem/jihe", false},
        {{1003, 2001, R"({"ExamRH":1})", "traintype=32"}, "TrainingBlendItem/sankai", false},
        {{1003, 2001, R"({"ExamRH":2})", "traintype=33"}, "TrainingBlendItem/jihe", true},
        {{1003, 2001, R"({"ExamRH":2})", "traintype=33"}, "TrainingBlendItem/trainType", false},
        {{1003, 2002, R"({"ExamRH":2})", "traintype=33"}, "VariableVectorTrain/Center/modelTx", false},
        {{1002, 1001, R"({"eyeChoose":2})", "traintype=23"}, "SimultaneousTrain/goodEye", false},
    };
    for (const auto& [game, path, isOffered] : cases) {
        run(game);
        EXPECT_EQ(content().find(QString::fromLatin1(path)).activeInHierarchy(), isOffered) << path;
    }
}

TEST_F(RunningSettings, CoupleTheReadingLensOnlyWhenAPersonChangesIt) {
    run(readingGame);
    auto lensAndMost = [] {
        return chosen(section("PNLensReading"), "SignKindTx/trianTimeDropdown") +
               chosen(section("PNLensReading"), "MaxStepDegree/trianTimeDropdown");
    };
    // Opening leaves the reported lens alone although -7.0D exceeds the limit of -6.00D. Once a
    // person chooses -6.5D, the limit moves to -8.00D to admit it; lowering the limit to -6.00D
    // then pulls the lens back to -6.0D.
    EXPECT_EQ(lensAndMost(), "-7.0D-6.00D");
    fillIn(section("PNLensReading"), "SignKindTx/trianTimeDropdown=-6.5D");
    EXPECT_EQ(lensAndMost(), "-6.5D-8.00D");
    fillIn(section("PNLensReading"), "MaxStepDegree/trianTimeDropdown=-6.00D");
    EXPECT_EQ(lensAndMost(), "-6.0D-6.00D");
}

TEST_F(RunningSettings, SaySoWhenThePlanLacksTheItem) {
    // Game 1012 belongs to item 121. In the first round the plan never had it, holding 131
    // instead; in the second it is deleted while the panel is open. Both end in the dialog and
    // without a request.
    for (const char* planned : {"traintype=131", "traintype=121"}) {
        run({1012, 0, "{}", planned});
        patient->DelTrainPlan(121);  // meanwhile
        EXPECT_EQ(confirmed(), "");
        EXPECT_THAT(dialog(), HasSubstr("不在训练方案中，未作修改"));
    }
}

}  // namespace
