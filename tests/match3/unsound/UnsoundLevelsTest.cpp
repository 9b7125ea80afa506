// Levels are downloaded, so the game must get through whatever an entry says. For other levels than these, run the
// program with --gtest_random_seed=<number>.
#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/util/Utils.h"
#include "engine/formats/Json.h"
#include "engine/time/Clock.h"
#include "kit/Folders.h"
#include "kit/Packs.h"
#include "kit/RandomLevel.h"
#include "kit/TextBoard.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskLog.h"
#include "match3/play/VictoryCondition.h"
#include "rules/LevelArt.h"
#include "standin/Robot.h"

#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <set>

namespace game {
namespace {

constexpr int SHARDS = 4, LEVELS_PER_SHARD = 40, MOVES = 6;
constexpr int PAUSE_MS = 20'000, HOUR_MS = 3'600'000;

int below(size_t count) {
    return Utils::randRange(0, static_cast<int>(count) - 1);
}

Value junk() {
    const Value all =
        parseJson(R"([null, true, "", "x", "7", [], {}, [[]], [81, -1], {"x": 9, "y": -1}, 0, 1, 2, -1, 0.5,
        7, 9, 80, 81, 107, 122, 128, 180, 2000, 2147483647, -2147483648, 1e300, -1e300])");
    return all[below(all.size())];
}

/// Somewhere inside it, a value is replaced, dropped, doubled or put under another key.
void damage(Value holder) {
    const int place = below(holder.size());
    const std::string key = holder.isObject() ? holder.keys()[place] : "";
    const Value part = holder.isObject() ? holder[key] : holder[place];
    if (!part.empty() && random() < 0.85)
        return damage(part);
    switch (below(5)) {
    case 0: holder.isObject() ? holder.remove(key) : holder.removeAt(place); break;
    case 1: holder.isObject() ? holder.set(junk().toText(), part.copy()) : holder.push(part.copy()); break;
    default: holder.isObject() ? holder.set(key, junk()) : holder.set(place, junk());
    }
}

/// With so few colours a cascade can outlast the robot's patience.
bool hasFewColors(const LevelParams& level) {
    std::array<double, COLOR_AMULET + 1> weights{};
    double total = 0, squares = 0;
    for (const auto& [type, weight] : level.elementsChances) {
        const bool rationed = isFruitTypeBomb(type) || rankFromType(type) == BUTTERFLY || isTypeChest(type);
        weights[isOneOf(type, AMULET_1, AMULET_2) ? COLOR_AMULET : colorFromType(type)] += rationed ? 0 : weight;
        total += rationed ? 0 : weight;
    }
    for (const double weight : weights)
        squares += (weight / total) * (weight / total);
    return squares > 0.3;
}

class UnsoundLevels : public kit::EngineTest, public testing::WithParamInterface<int> {
protected:
    UnsoundLevels() : EngineTest(kit::withPacks()) {
        Log::setEnabled(false);
        Log::setWarnLog({});
        Log::setErrorLog([](Printables words) { EXPECT_THAT(joined(words), Not(testing::HasSubstr("TaskManager"))); });
        taskLog().recording = true;
        DimensionManager::init();
        kit::loadConfigPacks();
        if (GetParam() % 2 == 0)
            kit::loadBoardPacks();
    }
    ~UnsoundLevels() override { Log::setErrorLog({}); }

    /// The shipped levels and the proving grounds.
    static std::vector<Value> soundEntries() {
        std::vector<Value> files = {TesselAssets::instance().getConfig("levels_android")}, entries;
        const std::filesystem::directory_iterator folder(kit::sourceFolder() + "/tests/levels");
        for (const auto& path : std::set<std::filesystem::path>(folder, {})) {
            std::ifstream text(path);
            files.push_back(parseJson(std::string(std::istreambuf_iterator<char>(text), {})));
        }
        for (const Value& file : files)
            for (const auto& [number, entry] : file.entries())
                entries.push_back(entry.isText() ? parseJson(entry.asText()) : entry);
        return entries;
    }

    void playEach(const std::function<Value()>& makeEntry) {
        const int first = (GTEST_FLAG_GET(random_seed) * SHARDS + GetParam()) * LEVELS_PER_SHARD;
        for (int seed = first; seed < first + LEVELS_PER_SHARD; ++seed) {
            seedRandom(seed);
            const Value entry = makeEntry();
            SCOPED_TRACE(concat("seed ", seed, ": ", writeJson(entry)));
            LevelParams::setLevelFile(Value::object({{"1", entry}}));
            const Ref<LevelParams> level = LevelParams::getLevelById(1);
            packsOf(assetNeedsOf(*level));

            Robot robot({.wild = true});
            const int limit = level->loseType == LOSE_TYPE_TIME ? level->timeLimitSec() : level->moveLimit();
            robot.limit = limit > MOVES ? MOVES : 0;
            const bool fewColors = hasFewColors(*level);
            std::int64_t lastGainMs = 0;
            int collected = 0;
            const auto stillGains = [&] { return nowMs() - lastGainMs < PAUSE_MS; };
            robot.onFrame = [&] {
                for (const TaskLog::Entry& task : std::exchange(taskLog().started, {}))
                    if (task.name.starts_with("TaskRemove") && task.name != "TaskRemoveOne")
                        lastGainMs = nowMs();
                if (const VictoryCondition* goals = PlayedLevel::instance()->victoryCondition())
                    if (const int count = goals->limitedCount(); count != std::exchange(collected, count))
                        lastGainMs = nowMs();
                // While something matches or counts for a goal, a turn may last, but not without end.
                robot.turnLimitMs = stillGains() && !fewColors ? HOUR_MS : Robot::TURN_LIMIT_MS;
            };
            const Robot::Game game = robot.play(1, seed);
            EXPECT_TRUE(game.complaints.empty() || (stillGains() && fewColors)) << game.complaints.front();
        }
    }
};

TEST_P(UnsoundLevels, WithDamagedEntriesArePlayedToAnEnd) {
    const std::vector<Value> entries = soundEntries();
    playEach([&] {
        const Value entry = entries[below(entries.size())].copy();
        for (int count = Utils::randRange(1, 12); count > 0 && !entry.empty(); --count)
            damage(entry);
        return entry;
    });
}

TEST_P(UnsoundLevels, OfAllKindsAtRandomArePlayedToAnEnd) {
    playEach([] {
        const kit::RandomLevel level(6);
        const Value entry = kit::levelEntry(level.drawing, level.extra);
        for (int color = COLOR_RED; color <= COLOR_BLUE; ++color)
            entry["elementsChances"].set(std::to_string(color), 3);
        return entry;
    });
}

INSTANTIATE_TEST_SUITE_P(Shards, UnsoundLevels, testing::Range(0, SHARDS));

} // namespace
} // namespace game
