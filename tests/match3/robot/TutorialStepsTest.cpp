// The steps of the shipped levels against the real rules: whatever fills the board, a player can do what they ask.

#include "assets/TesselAssets.h"
#include "core/util/Printable.h"
#include "engine/base/Random.h"
#include "engine/formats/Json.h"
#include "kit/LevelTest.h"
#include "kit/Packs.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/Fruit.h"
#include "match3/play/TaskManager.h"

#include <algorithm>
#include <gmock/gmock.h>
#include <map>

namespace game {
namespace {

constexpr int SEEDS = 20;
constexpr int TOUCH = 2, FIRST = 4;
constexpr int BAND = 1000; ///< a piece with one band has 2000 more in its code, one with two bands 3000
const std::map<std::string, int> BOOSTERS = {{"fireball", BOOSTER_FIREBALL},
                                             {"frostarrow", BOOSTER_FROZEN},
                                             {"lightning", BOOSTER_LIGHTING},
                                             {"tornado", BOOSTER_TORNADO}};

std::vector<Slot> cellsWith(int code, const Value& rows) {
    std::vector<Slot> slots;
    for (int y = 0; y < FIELD_MAX_SIZE; ++y)
        for (int x = 0; x < FIELD_MAX_SIZE; ++x)
            if (rows[y][x].toInt() == code)
                slots.emplace_back(x, y);
    return slots;
}

class TutorialSteps : public kit::LevelTest {
protected:
    TutorialSteps() : LevelTest(kit::withPacks()) { kit::loadConfigPacks(); }

    bool anyStands(const Value& codes) const {
        if (codes.indexOf(FOG) >= 0)
            return std::ranges::any_of(ALL_SLOTS, [&](Slot slot) {
                const Cell* cell = field().getCellAt(slot);
                return cell && cell->isDarkness();
            });
        return std::ranges::any_of(field().getAllFruits(), [&](const Fruit* piece) {
            const int bands = piece->scoreBonus();
            return codes.indexOf(piece->fruitType() + (bands > 0 ? (bands + 1) * BAND : 0)) >= 0;
        });
    }

    /// False when the pieces that the step speaks of are gone.
    bool follow(const Value& rows, const Value& items) {
        std::vector<Slot> cells = cellsWith(FIRST, rows);
        const bool forced = !cells.empty();
        std::ranges::copy(cellsWith(TOUCH, rows), std::back_inserter(cells));
        const auto booster = std::ranges::find_if(BOOSTERS, [&](const auto& one) { return items.has(one.first); });
        if (booster != BOOSTERS.end()) {
            useBooster(booster->second, cells);
            EXPECT_EQ(player().stock[booster->second], 0) << board();
        } else if (forced) {
            swap(cells.at(0), cells.at(1));
            EXPECT_THAT(takeTasks(), testing::Contains(testing::AnyOf("TaskSwap@10", "TaskActivatePair@10")))
                << board();
        } else if (!cells.empty()) {
            EXPECT_EQ(game().taskManager()->currentTask()->role(), Task::Role::SuperAim) << board();
        }
        return !items.has("pieces") || anyStands(items["pieces"]);
    }
};

TEST_F(TutorialSteps, CanBeFollowedOnEveryBoardAndAreSeldomDropped) {
    const Value levels = TesselAssets::instance().getConfig("levels_android");
    ASSERT_TRUE(levels["1001"].has("suggestCord_step1"));
    for (const auto& [number, level] : levels.entries()) {
        int dropped = 0;
        for (int seed = 1; seed <= SEEDS && level.has("suggestCord_step1"); ++seed) {
            SCOPED_TRACE(concat("level ", number, ", seed ", seed));
            seedRandom(seed);
            play("", writeJson(level));
            for (int n = 1; level.has(concat("suggestCord_step", n)); ++n)
                dropped += !follow(level[concat("suggestCord_step", n)], level["helper_elementsGUI"][concat(n)]);
        }
        EXPECT_LE(dropped, SEEDS / 4) << "level " << number;
    }
}

} // namespace
} // namespace game
