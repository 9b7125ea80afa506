#include "player/model/UserLevels.h"

#include "Listening.h"
#include "kit/Player.h"
#include "player/User.h"

namespace game {
namespace {

using testing::ElementsAre, testing::IsEmpty;
using LevelRecords = kit::PlayerTest;

TEST_F(LevelRecords, ANewListReportsWhatDiffersAndKeepsUnknownKeys) {
    UserLevels::setLevels(json(R"([{"level_id": 10, "score": 100}, {"level_id": 9}, {"level_id": 3, "stars": 1}])"));
    const auto changes = listenTo(UserLevels::dispatcher());
    const Value list = json(R"([{"level_id": "10", "score": "100", "rank": 4}, null, {"score": 5},
                                {"level_id": 3, "stars": "3"}, {"level_id": 2}])");
    UserLevels::setLevels(list);
    EXPECT_THAT(changes->takeIds(), ElementsAre(ElementsAre(9, 3, 2)));
    EXPECT_EQ(UserLevels::levels(), Value::list({list[4], list[3], list[0]}));
    EXPECT_EQ(UserLevels::getLevelStars(3), 3);

    UserLevels::setLevels(list);
    EXPECT_THAT(changes->takeIds(), IsEmpty());
    UserLevels::setLevels(nullptr);
    EXPECT_THAT(changes->takeIds(), ElementsAre(ElementsAre(10, 3, 2)));
}

TEST_F(LevelRecords, AWinKeepsTheBestOfEachAndTouchesNoListThatWasHandedInOrOut) {
    const Value given = json(R"([{"level_id": 1003, "score": 6000, "stars": 1, "win_count": 1}])");
    UserLevels::setLevels(given);
    const Value taken = UserLevels::levels();
    UserLevels::addLevelWin(1003, 5000, 2);
    UserLevels::addLevelWin(1004, 100, 1);
    EXPECT_EQ(UserLevels::getLevelRecord(1003), (LevelRecord{1003, 6000, 2, 2}));
    EXPECT_EQ(UserLevels::getScoresSum(), 6100);
    EXPECT_EQ(given[0]["win_count"], Value(1));
    EXPECT_EQ(taken, given);
}

TEST_F(LevelRecords, AWinForAnotherSaveKeepsTheBestToo) {
    const Value records = json(R"([{"level_id": "1003", "score": 6000, "stars": "1", "win_count": 1, "rank": 4}])");
    UserLevels::addLevelWinTo(records, 1003, 5000, 2);
    UserLevels::addLevelWinTo(records, 1004, 100, 3);
    EXPECT_EQ(records, json(R"([{"level_id": "1003", "score": 6000, "stars": 2, "win_count": 2, "rank": 4},
                                {"level_id": 1004, "win_count": 1, "score": 100, "stars": 3}])"));
}

TEST_F(LevelRecords, APacksDataIsKeptBesideTheWins) {
    UserLevels::addLevelWin(1003, 100, 2);
    const auto changes = listenTo(UserLevels::dispatcher());
    UserLevels::savePackRecord(1003, json(R"({"add_moves": 5})"));
    UserLevels::savePackRecord(1004, json("{}"));
    EXPECT_THAT(changes->takeIds(), ElementsAre(ElementsAre(1003), ElementsAre(1004)));
    EXPECT_EQ(UserLevels::getLevelRecord(1003), (LevelRecord{1003, 100, 2, 1, R"({"add_moves":5})"}));
}

TEST_F(LevelRecords, OnlyTheFollowingLevelAdvancesTheFirstWorld) {
    kit::givePlayer({.level = 5});
    for (const int level : {5, 7, 1001})
        UserLevels::addLevelWin(level, 1, 1);
    EXPECT_EQ(player().level(), 5);
    UserLevels::addLevelWin(6, 1, 1);
    EXPECT_EQ(player().level(), 6);
}

} // namespace
} // namespace game
