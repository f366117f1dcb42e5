/*
 * Hands lists of games to the manager and reads them back by kind. Each list replaces the one
 * before it, so kinds that are missing from the new one become empty. The data lives in a
 * singleton, so the steps of the test build on each other and their order matters.
 */
#include "device/subgamedatamanager.h"

#include <gtest/gtest.h>

#include "core/records/json.h"
#include "platform/text.h"

namespace {

// The total is given apart from the rows, so that the two can disagree.
Model_cmd_gameinfo_over games(quint32 total,
                              std::initializer_list<std::tuple<quint32, quint32, QString>> rows) {
    Model_cmd_gameinfo_over model;
    model.totalnum = total;
    for (const auto& [id, type, name] : rows) model.itemList.emplaceBack().set(id, type, name);
    return model;
}

TEST(SubGameDataManager, HasTheGamesOfAKindInTheServersOrder) {
    auto& manager = SubGameDataManager::Instance();
    // Game 12 comes before 11 to show that nothing is sorted by id, and kind 21 must not turn up
    // under kind 1.
    manager.AddGameInfo(games(3, {{12, 1, u"b"_s}, {5, 21, u"c"_s}, {11, 1, u"a"_s}}));
    auto kind1 = manager.GetGameInfo(1);
    ASSERT_EQ(kind1.size(), 2);
    EXPECT_EQ(toJsonText(kind1[0]), R"({"GameType":1,"GameId":12,"GameName":"b"})");
    EXPECT_EQ(kind1[1].GameId, 11);
    EXPECT_EQ(manager.GetGameInfo(2).size(), 0);

    manager.AddGameInfo(games(1, {{7, 2, u"d"_s}}));
    EXPECT_EQ(manager.GetGameInfo(1).size(), 0);
    EXPECT_EQ(manager.GetGameInfo(2).size(), 1);
    // A total of 0 means that there are no games, even though a row comes with it.
    manager.AddGameInfo(games(0, {{7, 2, u"d"_s}}));
    EXPECT_EQ(manager.GetGameInfo(2).size(), 0);
}

}  // namespace
