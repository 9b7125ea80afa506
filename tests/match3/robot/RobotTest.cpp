#include "standin/Robot.h"

#include "MixedLevel.h"
#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/formats/Json.h"
#include "engine/time/Run.h"
#include "kit/Folders.h"
#include "kit/Packs.h"
#include "kit/TextBoard.h"
#include "match3/play/TaskLog.h"
#include "rules/LevelParams.h"

#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>

namespace game {
namespace {

constexpr int SHARDS = 16;
constexpr int MIXED_LEVELS_PER_SHARD = 10;

/// The first world and its mine have only boards that are drawn elsewhere, so one game of each level is enough.
bool isDerived(int level) {
    return (level > 2 && level <= 240) || (level >= 10000 && level <= 10004);
}

/// Every shipped level and every proving ground, played whole.
class RobotGames : public kit::EngineTest, public testing::WithParamInterface<int> {
protected:
    RobotGames() : EngineTest(kit::withPacks()) {}
    ~RobotGames() override { Log::setErrorLog({}); }

    void prepare(bool withArt) {
        Log::setEnabled(false);
        Log::setErrorLog([](Printables words) { EXPECT_THAT(joined(words), Not(testing::HasSubstr("TaskManager"))); });
        DimensionManager::init();
        kit::loadConfigPacks();
        if (withArt)
            kit::loadBoardPacks();

        Value levels = TesselAssets::instance().getConfig("levels_android").copy();
        for (const auto& file : std::filesystem::directory_iterator(kit::sourceFolder() + "/tests/levels")) {
            std::ifstream text(file.path());
            const Value grounds = parseJson(std::string(std::istreambuf_iterator<char>(text), {}));
            for (const auto& [number, entry] : grounds.entries())
                levels.set(number, entry);
        }
        LevelParams::setLevelFile(levels);
    }

    /// This shard's share of the drawn levels, or of the derived ones.
    static std::vector<int> levels(bool derived = false) {
        std::vector<int> all, mine;
        const Value file = LevelParams::levelFile();
        for (const auto& [number, entry] : file.entries())
            if (isDerived(std::stoi(number)) == derived)
                all.push_back(std::stoi(number));
        std::sort(all.begin(), all.end());
        for (std::size_t i = GetParam(); i < all.size(); i += SHARDS)
            mine.push_back(all[i]);
        return mine;
    }

    static void playAll(Robot::Habits habits, bool derived = false) {
        for (const int level : levels(derived))
            EXPECT_THAT(Robot(habits).play(level, level).complaints, testing::IsEmpty()) << "level and seed " << level;
    }
};

TEST_P(RobotGames, EndAndLookRightBeforeEveryMove) {
    prepare(true);
    playAll({.inspects = true});
    playAll({}, true);
}

TEST_P(RobotGames, EndWithBoostersPausesAndContinuesAndLeaveNothingBehind) {
    prepare(true);
    playAll({.wild = true});
    step(5000);
    const std::size_t objects = Object::liveCount();
    playAll({.wild = true});
    step(5000);
    EXPECT_EQ(Object::liveCount(), objects);
}

TEST_P(RobotGames, EndWithoutAnyArt) {
    prepare(false);
    playAll({.wild = true});
}

TEST_P(RobotGames, TakeTheSameCourseForASeedOnEveryBackEnd) {
    const auto course = [this](Backend backend) {
        restart(kit::withPacks({.backend = backend, .scale = 0.1}));
        prepare(true);
        taskLog().recording = true;
        const std::vector<int> mine = levels();
        for (const int level : {mine[mine.size() / 4], mine.back()})
            Robot({}).play(level, 7);
        return taskLog().started;
    };
    const std::vector<TaskLog::Entry> headless = course(Backend::Null);
    EXPECT_GT(headless.size(), 50u);
    EXPECT_TRUE(headless == course(Backend::Null));
    EXPECT_TRUE(headless == course(Backend::Offscreen));
}

/// Each `--gtest_random_seed` plays other levels. A failure prints a level file for the robot.
TEST_P(RobotGames, EndAndLookRightOnLevelsThatMixEverything) {
    prepare(true);
    const int first = (GTEST_FLAG_GET(random_seed) * SHARDS + GetParam()) * MIXED_LEVELS_PER_SHARD + 1;
    for (int number = first; number < first + MIXED_LEVELS_PER_SHARD; ++number) {
        const MixedLevel level(number);
        const Value file = Value::object({{std::to_string(number), level.entry()}});
        SCOPED_TRACE(concat("level and seed ", number, "\n", level.drawing(), writeJson(file)));
        LevelParams::setLevelFile(file);
        EXPECT_THAT(Robot({.wild = true, .inspects = true}).play(number, number).complaints, testing::IsEmpty());
    }
}

using RobotHabits = RobotGames;

TEST_F(RobotHabits, WhoeverOnlyFollowsTheHintWinsTheFirstLevels) {
    constexpr int GAMES = 20, LOSSES_BY_CHANCE = 3;
    prepare(false);
    Robot robot({.careless = true});
    robot.skipsBonus = true;
    for (int level = 1001; level <= 1005; ++level) {
        int lost = 0;
        for (int seed = 1; seed <= GAMES; ++seed)
            lost += robot.play(level, seed).outcome != Robot::Game::Outcome::Won;
        EXPECT_LE(lost, LOSSES_BY_CHANCE) << level;
    }
}

/// Tuning rests on this.
TEST_F(RobotHabits, AGameWithPlentyTellsTheLeastLimitThatWinsIt) {
    prepare(false);
    // By moves, against the clock, and with pieces that give time. A second can end between a touch and its swap.
    for (const auto& [level, slack] : {std::pair(1018, 0), {1024, 1}, {1080, 1}}) {
        Robot robot({});
        robot.limit = 300;
        robot.skipsBonus = true;
        Robot::Game game = robot.play(level, 1);
        robot.skipsBonus = false;
        robot.limit = game.needed + slack;
        EXPECT_EQ(robot.play(level, 1).outcome, Robot::Game::Outcome::Won) << level;
        robot.limit = game.needed - 1;
        const Robot::Game lost = robot.play(level, 1);
        EXPECT_EQ(lost.outcome, Robot::Game::Outcome::Lost) << level;
        // It has met the same goals as soon, but for those of the last move.
        EXPECT_GT(std::erase_if(game.met, [&](const auto& goal) { return goal.second == game.needed; }), 0u) << level;
        EXPECT_EQ(lost.met, game.met) << level;
    }
}

TEST_F(RobotHabits, WhoeverGoesOnAfterEveryLossWinsUnlessAGoalIsOutOfReach) {
    prepare(false);
    Robot robot({.thinkingTime = 1, .persistent = true});
    robot.skipsBonus = true;
    robot.limit = 5;
    for (const int level : {1016, 1024, 1025, 1030, 1085}) // frogs, a clock, a boss, bombs
        for (int seed = 1; seed <= 5; ++seed) {
            const Robot::Game game = robot.play(level, seed);
            EXPECT_EQ(game.outcome, Robot::Game::Outcome::Won) << level << ", " << seed;
            EXPECT_THAT(game.complaints, testing::IsEmpty());
        }

    const char* rows = "r w y g b v\n w y g b v r\n r w y g b v\n y g b v r w\n g b v r w y";
    LevelParams::setLevelFile(Value::object({{"1", kit::levelEntry(rows, R"({"victory": {"80": 2}})")}}));
    EXPECT_THAT(robot.play(1, 1).complaints, testing::ElementsAre(testing::EndsWith("still open: 80: 0 of 2")));
}

INSTANTIATE_TEST_SUITE_P(Shards, RobotGames, testing::Range(0, SHARDS));

} // namespace
} // namespace game
