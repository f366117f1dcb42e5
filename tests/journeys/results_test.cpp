// Whatever happens to the tablet, a result is stored once there and once at the clinic.

#include <random>

#include "journeys/journey.h"

namespace {

struct Results : testing::Test {
    Clinic clinic;
    Operator wang{clinic};
    Device device{clinic};

    void waitsForTheEnd(const std::function<void()>& meanwhile = [] {}) {
        wang.waitsUntil(u"the end at the clinic"_s, [&] {
            meanwhile();
            return clinic.ask(
                       u"SELECT trainstatuspro + checkstatuspro FROM kd_people WHERE peopleid = 1"_s) ==
                       u"0" &&
                   wang.ask(u"SELECT count(*) FROM cached_delayUSend_request"_s) == u"0";
        });
    }
    void bothHave(const QString& selection, const QString& values) {
        QString query = format(u"SELECT {0} WHERE peopleid = 1", selection);
        EXPECT_EQ(wang.ask(query).toStdString(), values.toStdString()) << query.toStdString();
        EXPECT_EQ(clinic.ask(query).toStdString(), values.toStdString()) << query.toStdString();
    }
};

// Five rounds of five kills on each road. Over the rounds each step is killed at five moments between the
// device's report and the start of the next step.
struct ResultsUnderKills : Results, testing::WithParamInterface<int> {
    void killsAfterEach(const QList<int>& gameTypes) {
        constexpr int framesAfterTheReport[] = {1, 2, 3, 5, 8};
        for (int step = 0; step < gameTypes.size(); ++step) {
            if (step > 0) wang.waitsFor(device, format(u"begins {0}", gameTypes[step]));
            device.finishes();
            wang.does(format(u"frames {0}", framesAfterTheReport[(step + GetParam()) % 5]));
            wang.isKilled();
            wang.logsIn();
        }
        waitsForTheEnd();
    }
};
INSTANTIATE_TEST_SUITE_P(Round, ResultsUnderKills, testing::Range(0, 5));

TEST_P(ResultsUnderKills, OfAnExaminationAreThereOnce) {
    wang.logsIn();
    wang.startsExamination(1, device, {1, 2, 4, 7, 10});
    killsAfterEach({2001, 2002, 2004, 2007, 2010});

    bothHave(u"realsortarg FROM kdvex_peoplecheckhis"_s, u"1,2,4,7,10"_s);
    bothHave(u"checktype FROM kdvex_peoplechecknrapra"_s, u"2002 2004"_s);
    for (const char* table : {"vision", "worth", "fusion"})
        bothHave(format(u"count(*) FROM kdvex_peoplecheck{0}", table), u"1"_s);
    QString plan = u"group_concat(traintype) FROM kdvex_peopletrain"_s;
    bothHave(plan, wang.ask(format(u"SELECT {0} WHERE peopleid = 1", plan)));
}

TEST_P(ResultsUnderKills, OfATrainingDayAreThereOnce) {
    QStringList items;
    for (int code : {41, 121, 131, 141, 21}) items += format(u"traintype={0} sumtime=300 picsize=2", code);
    clinic.prescribe(1, items);
    wang.logsIn();
    wang.startsTraining(1, device);
    killsAfterEach({1004, 1012, 1013, 1014, 1002});

    bothHave(u"traintype FROM kdvex_peopletrainlist NOT INDEXED"_s, u"1004 1012 1013 1014 1002"_s);
    bothHave(u"sum(playtime) FROM kdvex_peopledaytrainlist"_s, u"1500"_s);
    bothHave(u"comtimees, trainnum FROM kd_peoplerelation"_s, u"13 17"_s);
}

// Tablet, server, device and link fail at random. Another --gtest_random_seed gives other mishaps.
struct ResultsUnderMishaps : Results {
    enum Event { StepEnds, TabletDies, StepEndsWithoutTablet, DeviceDies, LinkBreaks, ServerDiesOrReturns };
    std::mt19937 random{static_cast<unsigned>(GTEST_FLAG_GET(random_seed))};
    bool isServerDown = false;

    void setServerDown(bool isDown) {
        if (std::exchange(isServerDown, isDown) != isDown) isDown ? clinic.stop() : clinic.start();
    }
    void happens(Event event) {
        switch (event) {
            case StepEnds: return device.finishes();
            case LinkBreaks: return device.losesItsLink();
            case ServerDiesOrReturns: return setServerDown(!isServerDown);
            case DeviceDies: device.dies(); return device.start();
            default:
                wang.isKilled();
                if (event == StepEndsWithoutTablet) device.finishes();
                setServerDown(false);
                wang.logsIn();
                wang.does(u"wait Canvas/UserMainPanel"_s);
        }
    }
    void lastUntilTheEnd() {
        std::discrete_distribution<> events({4, 1, 1, 1, 2, 2});
        constexpr int pauses[] = {1, 1, 2, 3, 5, 8, 20, 70, 140};  // frames
        for (int i = 0; i < 20; ++i) {
            happens(static_cast<Event>(events(random)));
            wang.does(format(u"frames {0}", pauses[random() % std::size(pauses)]));
        }
        setServerDown(false);
        waitsForTheEnd([&] { device.finishes(); });
        auto begun = device.all(u"begins"_s).size();
        wang.does(u"frames 200"_s);  // longer than anything waits to be repeated
        EXPECT_EQ(device.all(u"begins"_s).size(), begun);
        bothHave(u"trainstatuspro, checkstatuspro FROM kd_people"_s, u"0 0"_s);
    }
};

TEST_F(ResultsUnderMishaps, OfAnExamination) {
    wang.logsIn();
    wang.startsExamination(1, device, {1, 2, 4, 5, 7, 10});
    lastUntilTheEnd();
    bothHave(u"realsortarg FROM kdvex_peoplecheckhis"_s, u"1,2,4,5,7,10"_s);
    bothHave(u"checktype FROM kdvex_peoplechecknrapra"_s, u"2002 2004"_s);
}

// The items are so short that their time doesn't give a repetition away.
TEST_F(ResultsUnderMishaps, OfATrainingDay) {
    QStringList items;
    for (int code : {41, 121, 131, 141, 21, 111}) items += format(u"traintype={0} sumtime=1 picsize=2", code);
    clinic.prescribe(1, items);
    wang.logsIn();
    wang.startsTraining(1, device);
    lastUntilTheEnd();
    bothHave(u"traintype FROM kdvex_peopletrainlist NOT INDEXED"_s, u"1004 1012 1013 1014 1002 1011"_s);
    bothHave(u"comtimees, trainnum FROM kd_peoplerelation"_s, u"13 17"_s);
}

TEST_F(Results, OfADayWhoseStartTheTabletHasMissedReachTheClinic) {
    clinic.prescribe(1, {u"traintype=41 sumtime=60"_s, u"traintype=121 sumtime=60"_s});
    wang.logsIn();
    wang.startsTraining(1, device);
    wang.isKilled();
    for (const char* table : {"kd_people", "kd_peoplerelation", "kdvex_peopletrain", "kdvex_peopletrainold"})
        wang.ask(format(u"DELETE FROM {0}", table));
    wang.logsIn();
    waitsForTheEnd([&] { device.finishes(); });
    EXPECT_EQ(clinic.ask(u"SELECT count(*) FROM kdvex_peopletrainlist WHERE peopleid = 1"_s), u"2"_s);
}

TEST_F(Results, WaitForTheOperatorWhenTheirDeviceIsBackFirst) {
    wang.logsIn();
    wang.startsExamination(1, device, {1, 3});
    wang.isKilled();
    device.finishes();
    wang.logsIn(u"mistyped"_s);
    wang.waitsFor(device, u"< REQ_cmd_req_bt_is_need_update"_s);
    wang.does(format(u"frames 30\npress {0}group/SureButton", dialog));
    wang.logsIn();
    wang.waitsFor(device, u"begins 2003"_s);
    device.finishes();
    waitsForTheEnd();
    bothHave(u"userid FROM kdvex_peoplecheckvision"_s, u"1"_s);
}

TEST_F(Results, AnExaminationThatTheTabletCannotStoreIsEndedAndChosenAgain) {
    const QString choice = u"Canvas/CheckChoisePanel/"_s;
    wang.logsIn();
    wang.choosesChecks(1, device, {1, 2});
    wang.ask(
        uR"(CREATE TRIGGER full BEFORE INSERT ON kdvex_peoplecheckhis
                 BEGIN SELECT raise(ABORT, 'full'); END)"_s);
    wang.does(
        format(u"press {0}ConfirmBt\nwait {1}ContentText\nexpect {1}ContentText 数据异常\nframes 30\n"
               "shot refused.png\npress {1}group/SureButton\nwait {0}Chosen",
               choice, dialog));
    waitsForTheEnd();
    EXPECT_EQ(wang.ask(u"SELECT count(*) FROM kdvex_peopletrain"_s), u"0"_s);

    wang.ask(u"DROP TRIGGER full"_s);
    wang.does(format(u"press {0}SelectAll\npress {0}ConfirmBt", choice));
    wang.waitsFor(device, u"begins 2001"_s);
}

}  // namespace
