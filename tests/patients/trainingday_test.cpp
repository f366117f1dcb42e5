#include <gtest/gtest.h>

#include "core/records/json.h"
#include "patients/patients.h"
#include "support/plans.h"
#include "support/support.h"

namespace {

quint32 code(const PlanUnit& item) { return item ? item->TrainType : 0; }

QList<quint32> codes(const Plan& plan) {
    QList<quint32> codes;
    for (const auto& [code, item] : plan) codes += code;
    return codes;
}

TEST(Plan, KeepsItsOrderAndOneItemOfSimultaneousVision) {
    PlayerUnit player(7);
    player.InitTrainPlan(plan({planItem(11), planItem(50), planItem(21), planItem(121)}));
    EXPECT_EQ(codes(player.TrainPlan), (QList<quint32>{11, 21, 121}));

    Model_cmd_peopletrainchange_suc change;
    auto add = [&](quint32 code) {
        change.traintype = code;
        return player.AddChangeTrainPlan(change);
    };
    EXPECT_FALSE(add(22));
    EXPECT_TRUE(add(13));
    EXPECT_FALSE(add(13));
    EXPECT_TRUE(add(50));
    EXPECT_TRUE(dynamic_cast<ReadParamUnit*>(player.GetTrainPlanByType(50).get()));
    EXPECT_EQ(codes(player.TrainPlan), (QList<quint32>{11, 22, 121, 13, 50}));
    player.DelTrainPlan(22);
    EXPECT_TRUE(add(23));
    EXPECT_EQ(codes(player.TrainPlan), (QList<quint32>{11, 23, 121, 13, 50}));

    player.StartTrain();
    EXPECT_EQ(codes(player.TrainingPlan), (QList<quint32>{11, 23, 121, 13}));
}

TEST(Plan, RunsInTheOrderOfSortAndNumbersWhatClaimsTheFirstPlaceToo) {
    struct {
        QList<quint32> sorts, numbered, order;  // the items are 11, 12, 13 ...
    } cases[] = {
        {{0, 0, 0, 5}, {0, 2, 3, 5}, {11, 12, 13, 14}},
        {{3, 0, 0}, {3, 0, 3}, {12, 11, 13}},
        {{2, 1, 1}, {2, 1, 1}, {12, 13, 11}},
    };
    for (const auto& [sorts, numbered, order] : cases) {
        PlayerUnit player(7);
        QList<PlanItem> items;
        for (quint32 sort : sorts) items += planItem(11 + items.size(), sort);
        player.InitTrainPlan(plan(items));

        // Before the day begins it is the plan's own item.
        PlanUnit first = player.FindCurFirstTrain();
        EXPECT_EQ(code(first), order[0]);
        EXPECT_EQ(first, player.GetTrainPlanByType(order[0]));

        QList<quint32> ran, inPlan, inCopy;
        for (player.StartTrain(); player.TrainState() != DayState::Idle; player.EndTrain())
            ran += code(player.CurTrain);
        for (const auto& [code, item] : player.TrainPlan) inPlan += item->Sort;
        for (const auto& [code, item] : player.TrainingPlan) inCopy += item->Sort;
        EXPECT_EQ(ran, order);
        EXPECT_EQ(inPlan, numbered);
        EXPECT_EQ(inCopy, numbered);
        EXPECT_EQ(player.GetTrainPlanByType(11)->SumTime, 300u);
    }
}

TEST(TrainingDay, CountsTheTimeThatRuns) {
    holdClock();
    PlayerUnit player(7);
    player.InitTrainPlan(plan({planItem(13, 1), planItem(31, 2, 120)}));
    EXPECT_EQ(player.GetCurTrainedTimeLeftStr(), u"0秒"_s);

    player.StartTrain();
    pass(10);
    player.PauseCurTrain();
    pass(1000);
    player.StartTrain();
    pass(90.9);
    EXPECT_EQ(player.GetCurTrainedTime(), 100u);
    player.PauseCurTrain();
    pass(50);
    player.PauseCurTrain();  // devices repeat messages
    EXPECT_EQ(player.GetCurTrainedTime(), 100u);
    EXPECT_EQ(player.GetCurTrainPec(), 33);
    EXPECT_EQ(player.GetCurTrainedTimeLeftStr(), u"03分20秒"_s);

    player.StartTrain();
    pass(3600);
    EXPECT_EQ(player.GetCurTrainPec(), 100);
    EXPECT_EQ(player.GetCurTrainedTimeLeftStr(), u"00分00秒"_s);

    player.EndTrain();
    EXPECT_EQ(code(player.CurTrain), 31u);
    EXPECT_EQ(player.TrainState(), DayState::Paused);
    EXPECT_EQ(player.GetCurTrainedTime(), 0u);
    player.EndTrain();
    EXPECT_EQ(player.CurTrain, nullptr);
    EXPECT_EQ(player.TrainState(), DayState::Idle);
    player.StartTrain();  // the next day begins with the whole plan
    EXPECT_EQ(code(player.CurTrain), 13u);
}

TEST(TrainingDay, GoesOnFromTheServersCopyAndFromTheDevice) {
    holdClock();
    PlayerUnit player(7);
    player.InitTrainPlan(plan({planItem(11, 1), planItem(21, 2), planItem(34, 3), planItem(211, 4)}));
    Model_cmd_peopletrainoldinfo_over day;
    day.itemList = {planItem(11, 1, 0), planItem(21, 2, 40), planItem(50, 0), planItem(34, 3),
                    planItem(211, 4)};
    player.InitTrainingPlan(day);
    EXPECT_EQ(codes(player.TrainingPlan), (QList<quint32>{11, 21, 34, 211}));
    EXPECT_EQ(code(player.CurTrain), 21u);
    pass(4);
    EXPECT_EQ(player.GetCurTrainPec(), 10);

    player.ReSetTrainState(DayState::Paused, 34, 75);
    EXPECT_EQ(code(player.CurTrain), 34u);
    EXPECT_EQ(player.GetCurTrainedTime(), 75u);
    pass(60);
    player.PauseCurTrain();
    EXPECT_EQ(player.GetCurTrainedTime(), 75u);
    player.EndTrain();
    EXPECT_EQ(code(player.CurTrain), 21u);

    player.ReSetTrainState(DayState::Running, 999, 5);  // nothing of this plan
    EXPECT_EQ(code(player.CurTrain), 21u);
    EXPECT_EQ(player.GetCurTrainedTime(), 0u);

    for (PlanItem& item : day.itemList) item.sumtime = 0;
    player.InitTrainingPlan(day);  // all done: the plan begins again
    EXPECT_EQ(code(player.CurTrain), 11u);
    EXPECT_EQ(player.CurTrain->SumTime, 300u);
}

// The operator may have changed an item since the day began.
TEST(TrainingDay, TrainsWhatIsLeftAsThePlanHasIt) {
    for (bool isPlanFirst : {true, false}) {
        PlayerUnit player(7);
        Model_cmd_peopletrainoldinfo_over day;
        day.itemList = {itemWith("traintype=41 sort=1 sumtime=200 stere=400"),
                        itemWith("traintype=121 sort=2 sumtime=60 ppicsize=3")};
        if (!isPlanFirst) player.InitTrainingPlan(day);
        player.InitTrainPlan(plan({itemWith("traintype=41 sort=5 sumtime=600 stere=100")}));
        if (isPlanFirst) player.InitTrainingPlan(day);
        EXPECT_EQ(toJsonText(player.TrainingPlan.value(41)->item()),
                  toJsonText(itemWith("traintype=41 sort=1 sumtime=200 stere=100")));
        EXPECT_EQ(toJsonText(player.TrainingPlan.value(121)->item()), toJsonText(day.itemList[1]));
    }
}

TEST(TrainingDay, WithoutAPlanThereIsNothingToTrain) {
    PlayerUnit player(7);
    player.StartTrain();
    EXPECT_EQ(player.CurTrain, nullptr);
    EXPECT_FALSE(player.IsTraining());
    EXPECT_EQ(takeLog().filter(u"[Error]"_s).size(), 2);
    player.InitTrainPlan(plan({}));
    EXPECT_TRUE(player.IsTraining());
}

TEST(TrainingDay, RestIsCountedBeyond2038) {
    holdClock();
    PlayerUnit player(7);
    player.Intervalbreaktime = 900;
    player.Lasttraintime = static_cast<quint32>(now.toSecsSinceEpoch()) - 600;
    EXPECT_EQ(player.NeedBreakTime(), 5.0f);
    pass(600);
    EXPECT_EQ(player.NeedBreakTime(), -5.0f);
    player.Lasttraintime = 0;
    EXPECT_LT(player.NeedBreakTime(), 0);
}

// The clock by which the last training was noted may have been another one.
TEST(TrainingDay, NoRestIsLongerThanTheInterval) {
    holdClock();
    PlayerUnit player(7);
    const struct {
        quint32 interval;
        int ahead;  // seconds
        float rest;
    } cases[] = {{900, 0, 15},  {900, 300, 15},      {900, 900, 15},
                 {900, 901, 0}, {900, 3 * 86400, 0}, {0, 30, 0}};
    for (auto [interval, ahead, rest] : cases) {
        player.Intervalbreaktime = interval;
        player.Lasttraintime = static_cast<quint32>(now.toSecsSinceEpoch() + ahead);
        EXPECT_EQ(player.NeedBreakTime(), rest) << interval << ' ' << ahead;
    }
}

}  // namespace
