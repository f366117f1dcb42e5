// Whatever happens to the tablet, a result is stored once there and once at the clinic.

#include <random>

#include "journeys/journey.h"

namespace {

// The members are built in this order and destroyed in reverse, so the clinic outlives the
// operator and the device that were made from it.
struct Results : testing::Test {
    Clinic clinic;
    Operator wang{clinic};
    Device device{clinic, u"--hold --speed 4"_s};  // it links up again sooner

    // The selection has to end with its table, because the WHERE is put right behind it. A caller
    // may still append an ORDER BY to what comes back.
    static QString ofThePatient(const QString& selection) {
        return format(u"SELECT {0} WHERE peopleid = 1", selection);
    }
    // The two states are added, so one question covers trainings and examinations. A patient
    // without a row gives an empty text, which isn't "0" and therefore counts as busy.
    bool isBusyAtTheClinic() const {
        return clinic.ask(ofThePatient(u"trainstatuspro + checkstatuspro FROM kd_people"_s)) != u"0";
    }
    bool hasUploads() const { return wang.ask(u"SELECT count(*) FROM cached_delayUSend_request"_s) != u"0"; }

    // A tablet that is back gives a device some seconds to tell where it stands. Once the server has all
    // results so far, there is nothing left to tell, and the test skips these seconds.
    void waitsUntilWithResults(int results, const std::function<bool()>& isSo) {
        // A training stores a row for each result, but an examination keeps its results as a list
        // in one row. In brackets that list is a JSON array, which json_each takes apart: "1,2,4"
        // adds 3, an empty list adds 0.
        const QString count =
            uR"(
            SELECT (SELECT count(*) FROM kdvex_peopletrainlist WHERE peopleid = 1) +
                   (SELECT count(*) FROM kdvex_peoplecheckhis, json_each('[' || realsortarg || ']')
                    WHERE peopleid = 1))"_s;
        wang.waitsUntil(format(u"what follows result {0}", results), [&] {
            if (isSo()) return true;
            // Time is skipped only when the clinic has exactly the expected number and the tablet
            // has nothing left to send. While a result is still on its way, the frames pass at
            // their usual pace.
            if (clinic.ask(count).toInt() == results && !hasUploads()) wang.does(u"pass 0.5"_s);
            return false;
        });
    }
    // The step is also the number of results that come before it, 0 for the first one. The
    // device's whole log is searched, so a game type may occur only once in the course of a test.
    void waitsForStep(int step, int gameType) {
        const QString ofTheStep = format(u"\"GameType\":{0},", gameType);
        waitsUntilWithResults(step, [&] {
            return !device.all(u"> RESP_cmd_resp_bt_e_orientation"_s).filter(ofTheStep).isEmpty();
        });
    }
    // The callback runs at every look, before the condition is checked, so it has to bear being
    // repeated. The end needs both sides: the patient is free at the clinic and the tablet's queue
    // is empty.
    void waitsForTheEnd(
        int results, const std::function<void()>& meanwhile = [] {}) {
        waitsUntilWithResults(results, [&] {
            meanwhile();
            return !isBusyAtTheClinic() && !hasUploads();
        });
    }

    // The values are those of all rows and columns, joined by single spaces. A result that was
    // stored twice therefore lengthens the text and fails the comparison, just as a lost one
    // shortens it.
    void bothHave(const QString& selection, const QString& values) {
        QString query = ofThePatient(selection);
        EXPECT_EQ(wang.ask(query), values) << query.toStdString();
        EXPECT_EQ(clinic.ask(query), values) << query.toStdString();
    }
    void bothHaveTheSamePlan() {
        const QString query = ofThePatient(
                                  uR"(
            sort, traintype, sumtime, eyeNMT, picsize, negpicsize, sightingmarktype, lefteyepositive,
            lefteyenegative, righteyepositive, righteyenegative, stepspan, fusiontype, fusiondivide,
            fusionconverge, stere FROM kdvex_peopletrain)"_s) +
                              u" ORDER BY traintype"_s;
        // Two missing plans would be equal too, so there has to be a row. A row of 16 columns has
        // separators even if its values are empty, so only a missing plan gives an empty text.
        EXPECT_NE(clinic.ask(query), QString());
        EXPECT_EQ(wang.ask(query), clinic.ask(query));
    }
};

// Five rounds of five kills, for an examination and for a day. Over the rounds the tablet is killed in each
// step at five moments between the device's report and the start of the next step.
struct ResultsUnderKills : Results, testing::WithParamInterface<int> {
    void killsAfterEach(const QList<int>& gameTypes) {
        constexpr int framesAfterTheReport[] = {1, 2, 3, 5, 8};
        for (int step = 0; step < gameTypes.size(); ++step) {
            // The first step needs no wait here, as startsExamination and startsTraining return
            // only when the device has reported its first state.
            if (step > 0) waitsForStep(step, gameTypes[step]);
            device.finishes();
            // Each round shifts the moments by one step, so over five rounds every step meets
            // every moment. In round 3, step 4 takes index (4 + 3) % 5 = 2 and is killed after 3
            // frames.
            wang.does(format(u"frames {0}", framesAfterTheReport[(step + GetParam()) % 5]));
            wang.isKilled();
            // Without the device, the next kill would hit a tablet that has heard of no report.
            const QString welcome = u"< REQ_cmd_req_bt_is_need_update"_s;
            // The log still holds the welcomes from before the kill. They are counted before the
            // login, so that only a new one ends the wait below.
            const auto links = device.all(welcome).size();
            wang.logsIn();
            wang.waitsUntil(u"the device"_s, [&] { return device.all(welcome).size() > links; });
        }
        waitsForTheEnd(gameTypes.size());
    }
};
// The end of the range is excluded: the rounds are 0 to 4, one for each moment in the list.
INSTANTIATE_TEST_SUITE_P(Round, ResultsUnderKills, testing::Range(0, 5));

TEST_P(ResultsUnderKills, OfAnExaminationAreThereOnce) {
    wang.logsIn();
    wang.startsExamination(1, device, {1, 2, 4, 7, 10});
    // These are the chosen checks in the same order, each as 2000 plus its number: check 7 runs as
    // 2007.
    killsAfterEach({2001, 2002, 2004, 2007, 2010});

    // The whole examination is one row. A second row would repeat the list behind a space, and a
    // step stored twice would appear twice within it.
    bothHave(u"realsortarg FROM kdvex_peoplecheckhis"_s, u"1,2,4,7,10"_s);
    bothHave(u"checktype FROM kdvex_peoplechecknrapra"_s, u"2002 2004"_s);
    for (const char* table : {"vision", "worth", "fusion"})
        bothHave(format(u"count(*) FROM kdvex_peoplecheck{0}", table), u"1"_s);
    bothHaveTheSamePlan();
}

TEST_P(ResultsUnderKills, OfATrainingDayAreThereOnce) {
    QStringList items;
    // In these lists the game type is 1000 plus the training type without its last digit: 41 runs
    // as 1004 and 131 as 1013. The kills and the expected results below follow the order of the
    // items.
    for (int code : {41, 11, 131, 31, 21}) items += format(u"traintype={0} sumtime=300 picsize=2", code);
    clinic.prescribe(1, items);
    wang.logsIn();
    wang.startsTraining(1, device);
    killsAfterEach({1004, 1001, 1013, 1003, 1002});

    // NOT INDEXED makes SQLite read the table itself instead of an index, so the text also shows
    // the order in which the results were stored.
    bothHave(u"traintype FROM kdvex_peopletrainlist NOT INDEXED"_s, u"1004 1001 1013 1003 1002"_s);
    // Five items of 300 make 1500. One lost or repeated result would move the sum by 300.
    bothHave(u"sum(playtime) FROM kdvex_peopledaytrainlist"_s, u"1500"_s);
    // The end of a day takes one from trainnum, so a day that is ended twice would leave a smaller
    // number than 17.
    bothHave(u"comtimees, trainnum FROM kd_peoplerelation"_s, u"13 17"_s);
    bothHaveTheSamePlan();
}

// The clinic's server has begun the work. The tablet is killed before it has heard of that, or as soon as it
// has stored it. A start that the tablet hasn't heard of is taken back, and the patient keeps the device.
struct ResultsAfterAKilledStart : Results, testing::WithParamInterface<bool> {
    // The parameter can be read this early because GoogleTest sets it before it constructs the
    // fixture.
    const bool isStored = GetParam();

    void killsTheStart() {
        // The patient's row in the tablet's own database is the sign that the start was stored
        // there.
        auto tabletHasIt = [&] { return wang.ask(ofThePatient(u"count(*) FROM kd_people"_s)) == u"1"; };
        // The answer is several messages, and takes a frame for each.
        wang.waitsUntil(
            u"the start"_s, [&] { return isStored ? tabletHasIt() : isBusyAtTheClinic(); }, 1);
        wang.isKilled();
        // The kill must have hit the intended side of the storing, or the rest would test the
        // other case.
        ASSERT_EQ(tabletHasIt(), isStored);
        wang.logsIn();
        // With the start stored there is nothing to take back, and the tests go on with the first
        // step.
        if (isStored) return;
        // The query gives a 1 for each end that is still owed to the server, and an empty text
        // once none is left.
        wang.waitsUntil(u"its end"_s, [&] { return wang.ask(u"SELECT 1 FROM owed_ends"_s).isEmpty(); });
        EXPECT_FALSE(isBusyAtTheClinic());
        wang.does(
            format(u"expect Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row/StartTrainBt/Text 已绑定设备\n"
                   "press {0}ControlUIBt",
                   tabs));
    }
};
INSTANTIATE_TEST_SUITE_P(Stored, ResultsAfterAKilledStart, testing::Bool());

TEST_P(ResultsAfterAKilledStart, OfAnExaminationAreThereOnce) {
    wang.logsIn();
    const QString card = wang.choosesChecks(1, device, {7});
    wang.does(u"press Canvas/CheckChoisePanel/ConfirmBt"_s);
    killsTheStart();
    // Choosing checks binds the patient anew, so the binding that was kept is first given up with
    // the card's pause button and its dialog.
    if (!isStored) {
        wang.does(format(u"press {0}StateingGo/PauseBt\npress {1}group/SureButton", card, dialog));
        wang.choosesChecks(1, device, {7});
        wang.does(u"press Canvas/CheckChoisePanel/ConfirmBt"_s);
    }
    waitsForStep(0, 2007);
    device.finishes();
    waitsForTheEnd(1);
    // The rows of both starts are joined into one text. A second result would read "7,7", while a
    // row whose value is NULL is passed over.
    bothHave(u"group_concat(realsortarg) FROM kdvex_peoplecheckhis"_s, u"7"_s);
    bothHave(u"count(*) FROM kdvex_peoplecheckworth"_s, u"1"_s);
}

TEST_P(ResultsAfterAKilledStart, OfATrainingDayAreThereOnce) {
    clinic.prescribe(1, {u"traintype=41 sumtime=300"_s, u"traintype=121 sumtime=300"_s});
    wang.logsIn();
    // Unlike startsTraining, this returns without waiting for the device, so that the kill can
    // come in the midst of the start.
    const QString card = wang.binds(1, u"StartTrainBt"_s, device);
    killsTheStart();
    // The patient is still on the card with the parameters being set, so pressing start again is
    // enough.
    if (!isStored)
        wang.does(format(u"expect {0}WorkStateingTx 参数设置中\npress {0}StateingGo/PlayChangeBt", card));
    for (int step = 0; int gameType : {1004, 1012}) {
        waitsForStep(step++, gameType);
        device.finishes();
    }
    waitsForTheEnd(2);
    bothHave(u"traintype FROM kdvex_peopletrainlist NOT INDEXED"_s, u"1004 1012"_s);
    EXPECT_EQ(clinic.ask(ofThePatient(u"comtimees, trainnum FROM kd_peoplerelation"_s)), u"13 17"_s);
}

// Tablet, server, device and link fail at random. Another --gtest_random_seed gives other mishaps.
struct ResultsUnderMishaps : Results {
    // The values are drawn as indices into the weights in lastUntilTheEnd, so both have to keep
    // the same order.
    enum Event { StepEnds, TabletDies, StepEndsWithoutTablet, DeviceDies, LinkBreaks, ServerDiesOrReturns };
    // Each test has its own fixture and begins with the same seed, so both tests draw the same
    // course of events.
    std::mt19937 random{static_cast<unsigned>(GTEST_FLAG_GET(random_seed))};
    bool isServerDown = false;

    void setServerDown(bool isDown) {
        // The exchange stores the new state and gives the old one. If they are equal, the server
        // is neither stopped nor started a second time.
        if (std::exchange(isServerDown, isDown) == isDown) return;
        if (isDown)
            clinic.stop();
        else
            clinic.start();
    }
    void happens(Event event) {
        switch (event) {
            case StepEnds: return device.finishes();
            case LinkBreaks: return device.losesItsLink();
            case ServerDiesOrReturns: return setServerDown(!isServerDown);
            case DeviceDies: device.dies(); return device.start();
            default:
                wang.isKilled();
                // The device ends its step between the kill and the login, when no tablet is there
                // to hear the report.
                if (event == StepEndsWithoutTablet) device.finishes();
                // The server comes back before the login, so no mishap leaves the operator logging
                // in without it.
                setServerDown(false);
                wang.logsIn();
                wang.does(u"wait Canvas/UserMainPanel"_s);
        }
    }
    void lastUntilTheEnd(int steps) {
        // The weights add up to 11. A step ends in 4 + 1 of them, so twenty events end about nine
        // steps on average, though chance may leave some of the six open.
        std::discrete_distribution<> events({4, 1, 1, 1, 2, 2});
        constexpr int pauses[] = {1, 1, 2, 3, 5, 8, 20, 70, 140};  // frames
        for (int i = 0; i < 20; ++i) {
            happens(static_cast<Event>(events(random)));
            wang.does(format(u"frames {0}", pauses[random() % std::size(pauses)]));
        }
        setServerDown(false);
        // Finishing at every look ends the steps that the mishaps have left, however many there
        // are.
        waitsForTheEnd(steps, [&] { device.finishes(); });
        // A start that is repeated late would make the device begin once more. The count is
        // therefore compared after a long quiet time.
        auto begun = device.all(u"begins"_s).size();
        wang.does(u"frames 200"_s);  // longer than anything waits to be repeated
        EXPECT_EQ(device.all(u"begins"_s).size(), begun);
        bothHave(u"trainstatuspro, checkstatuspro FROM kd_people"_s, u"0 0"_s);
    }
};

TEST_F(ResultsUnderMishaps, OfAnExamination) {
    wang.logsIn();
    wang.startsExamination(1, device, {1, 2, 4, 5, 7, 10});
    lastUntilTheEnd(6);
    bothHave(u"realsortarg FROM kdvex_peoplecheckhis"_s, u"1,2,4,5,7,10"_s);
    bothHave(u"checktype FROM kdvex_peoplechecknrapra"_s, u"2002 2004"_s);
}

// The items are so short that a repeated result can't be recognised by its time.
TEST_F(ResultsUnderMishaps, OfATrainingDay) {
    QStringList items;
    for (int code : {41, 121, 131, 141, 21, 111}) items += format(u"traintype={0} sumtime=1 picsize=2", code);
    clinic.prescribe(1, items);
    wang.logsIn();
    wang.startsTraining(1, device);
    lastUntilTheEnd(6);
    bothHave(u"traintype FROM kdvex_peopletrainlist NOT INDEXED"_s, u"1004 1012 1013 1014 1002 1011"_s);
    bothHave(u"comtimees, trainnum FROM kd_peoplerelation"_s, u"13 17"_s);
}

TEST_F(Results, OfADayWhoseStartTheTabletHasMissedReachTheClinic) {
    clinic.prescribe(1, {u"traintype=41 sumtime=60"_s, u"traintype=121 sumtime=60"_s});
    wang.logsIn();
    wang.startsTraining(1, device);
    wang.isKilled();
    // Without these rows, the tablet is as if the start had never reached it, while the clinic has
    // the day under way. It is killed first, so it can't write them again in between.
    for (const char* table : {"kd_people", "kd_peoplerelation", "kdvex_peopletrain", "kdvex_peopletrainold"})
        wang.ask(format(u"DELETE FROM {0}", table));
    wang.logsIn();
    waitsForTheEnd(2, [&] { device.finishes(); });
    EXPECT_EQ(clinic.ask(u"SELECT count(*) FROM kdvex_peopletrainlist WHERE peopleid = 1"_s), u"2"_s);
}

TEST_F(Results, WaitForTheOperatorWhenTheirDeviceIsBackFirst) {
    wang.logsIn();
    wang.startsExamination(1, device, {1, 3});
    wang.isKilled();
    device.finishes();
    // The failed login leaves the tablet running without an operator, so the device links up and
    // has its result to tell before anyone is there.
    wang.logsIn(u"mistyped"_s);
    wang.waitsFor(device, u"< REQ_cmd_req_bt_is_need_update"_s);
    wang.does(format(u"frames 30\npress {0}group/SureButton", dialog));
    wang.logsIn();
    wang.waitsFor(device, u"begins 2003"_s);
    device.finishes();
    waitsForTheEnd(2);
    // The first step ended while nobody was logged in, yet its row has to name the user in both
    // databases.
    bothHave(u"userid FROM kdvex_peoplecheckvision"_s, u"1"_s);
}

TEST_F(Results, AnExaminationThatTheTabletCannotStoreIsEndedAndChosenAgain) {
    const QString choice = u"Canvas/CheckChoisePanel/"_s;
    wang.logsIn();
    wang.choosesChecks(1, device, {1, 2});
    // A trigger belongs to the database file, so the running tablet meets it too. Each insert into
    // this table then fails as on a full disk, and ABORT undoes the statement.
    wang.ask(
        uR"(CREATE TRIGGER full BEFORE INSERT ON kdvex_peoplecheckhis
                 BEGIN SELECT raise(ABORT, 'full'); END)"_s);
    wang.does(
        format(u"press {0}ConfirmBt\nwait {1}ContentText\nexpect {1}ContentText 数据异常\nframes 30\n"
               "shot refused.png\npress {1}group/SureButton\nwait {0}Chosen",
               choice, dialog));
    // No result is expected, but the clinic must have been told that the examination it began is
    // over.
    waitsForTheEnd(0);
    EXPECT_EQ(wang.ask(u"SELECT count(*) FROM kdvex_peopletrain"_s), u"0"_s);

    wang.ask(u"DROP TRIGGER full"_s);
    wang.does(format(u"press {0}SelectAll\npress {0}ConfirmBt", choice));
    wang.waitsFor(device, u"begins 2001"_s);
}

}  // namespace
