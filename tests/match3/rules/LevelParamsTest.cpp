#include "engine/formats/Json.h"
#include "kit/BoardTest.h"
#include "player/User.h"
#include "player/catalog/Booster.h"
#include "player/model/UserBoosters.h"

using namespace game;
using LevelReading = kit::BoardTest;

namespace {

Ref<LevelParams> read(const char* json) {
    return make<LevelParams>(7, json);
}

std::vector<int> slotsHolding(const LevelMap& map, int code) {
    std::vector<int> indices;
    for (Slot slot : ALL_SLOTS)
        if (map[slot] == code)
            indices.push_back(slot.index());
    return indices;
}

} // namespace

TEST_F(LevelReading, AMissingLevelIsLevelTwoAndEveryReadIsFresh) {
    LevelParams::setLevelFile(parseJson(R"({"2": {"moveLimit": 12.9}, "3": "{\"moveLimit\": 30}", "4": null})"));
    EXPECT_EQ(LevelParams::getLevelById(3)->moveLimit(), 30);
    const Ref<LevelParams> standIn = LevelParams::getLevelById(4);
    EXPECT_EQ(standIn->id(), 2);
    EXPECT_EQ(standIn->moveLimit(), 12);
    EXPECT_EQ(complaints("level 4 not found, use #2"), 1);
    EXPECT_NE(standIn, LevelParams::getLevelById(2));
}

TEST_F(LevelReading, GroundGetsWhiteCellsAndLosesItsClouds) {
    const Ref<LevelParams> sample = LevelParams::getTestLevel();
    EXPECT_THAT(slotsHolding(sample->ground, CELL_WHITE), testing::ElementsAre(63, 71, 72, 80));
    EXPECT_EQ(sample->ground[Slot(2, 2)], CELL_SIMPLE);
    EXPECT_EQ(sample->fruitsAndCells(Slot(2, 2)), CLOUD_1);

    // The margin is counted along the diagonal, so an empty row inside the field can fall into it.
    EXPECT_EQ(kit::levelOf("# . .\n# # #\n# . .")->ground.count(CELL_WHITE), 0);
    EXPECT_EQ(kit::levelOf(". . .\n# # #\n. . .")->ground.count(CELL_WHITE), 3);
}

TEST_F(LevelReading, GoalsAreCheckedAndAtMostFive) {
    const auto collect = read(R"({"gameType": "move", "victory": {"6": 30, "3": 0, "119": 2, "70": 1}})");
    ASSERT_EQ(collect->victory.size(), 2u);
    EXPECT_EQ(collect->victory[0].fruitId, 6);
    EXPECT_EQ(collect->victory[0].count, 30);
    EXPECT_TRUE(collect->hasBombs());
    EXPECT_EQ(complaints("Error of parse victory condition"), 2);

    const auto domino = read(R"({"gameType": "domino", "victory": {"1": 5}, "domino": {"combinations":
        [{}, {"type": "matchS_comb", "amount": 4}, {"id": 6, "type": "nonsense", "amount": -2}, {}, {}, {}, {}]}})");
    ASSERT_EQ(domino->victory.size(), 5u);
    EXPECT_EQ(domino->victory[0].combination.color, COLOR_NONE);
    EXPECT_EQ(domino->victory[1].combination.color, COLOR_RED);
    EXPECT_EQ(domino->victory[1].combination.type, Shape::Line5);
    EXPECT_EQ(domino->victory[1].combination.amount, 4);
    EXPECT_EQ(domino->victory[2].combination.type, Shape::Line3);
    EXPECT_EQ(domino->victory[2].combination.amount, 1);
    EXPECT_EQ(complaints("Victory length is MAX"), 2);

    EXPECT_TRUE(read(R"({"gameType": "quiz", "victory": {"6": 30}})")->victory.empty());
}

TEST_F(LevelReading, BonusesRaiseTheLimitsButNotTheBossOfTheGoals) {
    UserBoosters::addToBooster(Booster::VIP, 1, 3600);
    player().play_move_bonus = 3;
    player().play_time_bonus = 5;
    const auto level = read(R"({"gameType": "boss", "moveLimit": 20, "timeLimit": 60, "bossHitPoints": 50,
                                "victory": {"1": 1, "2": 1}, "bossAttack": {"150": 1, "127": 1}})");
    level->update();
    EXPECT_EQ(level->moveLimit(), 25);
    EXPECT_EQ(level->timeLimitSec(), 75);
    EXPECT_EQ(level->bossHitPoints, 51);
    EXPECT_EQ(level->victory[1].conditionId, VICTORY_CONDITION_BOSS);
    EXPECT_EQ(level->victory[1].bossHitPoints, 50);
    EXPECT_TRUE(level->hasMaple());
    level->setMoveLimit(25);
    EXPECT_EQ(level->moveLimit(), 28);
}

TEST_F(LevelReading, StarsAreTheHighestTargetReached) {
    const auto level = read(R"({"scoreTargets": [100, 150, 200]})");
    for (const auto& [percent, stars] : {std::pair{99, 0}, {100, 1}, {150, 2}, {500, 3}})
        EXPECT_EQ(level->getStars(percent), stars);
    EXPECT_EQ(read("{}")->getStars(500), 0);
}

TEST_F(LevelReading, UnsoundDataIsLoggedAndLeftOut) {
    const auto level = read(R"({"gameType": "move", "ground": [[1, 1, "x", 9], 5], "fruits": [[999, 2]],
        "spawns": [[18]], "fogs": [1, 81, -1, null], "maples": {"150": [200], "7": [0]}, "voodooSpawns": [],
        "elementsConfig": [{"id": 122, "x": "1", "y": 0}, {"id": 113, "x": 40, "y": 0}, 3],
        "doorsConfig": [{"x": 0, "y": 0, "lines": {"2": 99, "0": 1, "side": 2}}],
        "groundConfig": [{"x": 0, "y": 0, "path": [1, 90, {"x": 2, "y": 0}], "endPoint": "true"}],
        "elementsChances": {"1": -4, "2": 1, "555": 3, "71": 2, "181": 2}, "chest": {"2": {"min": 1}}})");
    EXPECT_THAT(slotsHolding(level->ground, CELL_SIMPLE), testing::ElementsAre(0, 1));
    EXPECT_EQ(level->fruits[Slot(0, 0)], 0);
    EXPECT_THAT(slotsHolding(level->fogs, 1), testing::ElementsAre(1));
    EXPECT_FALSE(level->hasMaple());
    EXPECT_TRUE(level->hasVoodoo());
    ASSERT_EQ(level->elementsConfig.size(), 1u);
    EXPECT_TRUE(level->getElementDataAt(Slot(1, 0))->isStorage);
    ASSERT_EQ(level->doorsConfig[0].lines.size(), 1u);
    EXPECT_EQ(level->doorsConfig[0].lines[0].color, COLOR_VIOLET);
    EXPECT_EQ(level->groundConfig[0].path, (std::vector{Slot(1, 0), Slot(2, 0)}));
    EXPECT_TRUE(level->groundConfig[0].endPoint);
    const Generator generator(*level);
    for (int draw = 0; draw < 50; ++draw)
        EXPECT_EQ(generator.getRandomFruitType(), FRUIT_WHITE);
    for (const char* key : {"ground", "fruits", "spawns", "fogs", "maples", "elementsConfig", "doorsConfig",
                            "groundConfig", "elementsChances", "chest", "bombsConfig"})
        EXPECT_GT(complaints(concat("level 7 ", key, " -")), 0) << key;

    EXPECT_FALSE(read("{ torn")->ground.given);
    EXPECT_EQ(complaints("is unreadable"), 1);
}
