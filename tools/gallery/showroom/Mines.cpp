/*
 * Fills the game's catalogs with one sample mine and writes won levels of that mine into the save.
 * The two JSON texts are parsed anew on each call, so fields that a caller replaced do not carry
 * over to the next. The catalogs come first, since the wheel is then updated from the mines they
 * hold.
 */
#include "showroom/Mines.h"

#include "assets/TesselAssets.h"
#include "core/util/Utils.h"
#include "engine/formats/Json.h"
#include "player/catalog/Catalogs.h"
#include "player/catalog/CraftResources.h"
#include "player/catalog/ShopListItems.h"
#include "server/WheelOfFortune.h"
#include "showroom/Showroom.h"
#include "widgets/mine/MineController.h"

namespace game::Showroom {
namespace {

/// The sectors lie as "mines_items_positions" of the configuration has them.
constexpr char MINES[] = R"({
    "1": {"name": "Build1", "price": "30", "cooldown": 900, "ids": ["7", "3"],
          "wheel_info": {"is_can_roll_for_friend": true},
          "resources": [{"id": "7", "count": 1}, {"id": "7", "count": 1}, {"id": "7", "count": 1},
                        {"id": "3", "count": 1}, {"id": "7", "count": 1}, {"id": "3", "count": 1},
                        {"id": "3", "count": 1}, {"id": "3", "count": 1}]}})";

// The key must be that of `MINES` and equal `MINE`, by which `openMines` finds the entry.
constexpr char MINES_CONFIG[] = R"({
    "1": {"name": "Build1", "restored": {"1": 5, "2": 10, "3": 15}, "locName": "LocationMine_1",
          "produce_resources": [7, 3], "levelsToUnlock": 6, "mineResource": 7}})";

} // namespace

void openMines(const Value& mineFields) {
    const Value items = TesselAssets::instance().getConfig("items");
    const Value mines = parseJson(MINES);
    // Must happen before `init`, which receives the merged entry.
    Utils::extend(mines[std::to_string(MINE)], {mineFields});

    CraftResources::init(items, mines, parseJson(MINES_CONFIG));
    CraftResources::setMinesOpen(true);
    ShopListItems::initCraftItemsList(valuesById(items));
    WheelOfFortune::updateMinesTimeLeftToRestore(CraftResources::getMines());
}

void winMine(int stars) {
    constexpr int LEVELS = MineController::MINE_LEVELS_COUNT;
    changeSave([stars](const Value& save) {
        // Rounding down spreads the stars so that they add up: 7 stars give 7/5, 8/5, 9/5, 10/5
        // and 11/5, which is 1, 1, 1, 2 and 2.
        for (int level = 0; level < LEVELS; ++level)
            save["levels"].push(Value::object({{"level_id", MINE * MineController::MINE_RANK + level},
                                               {"score", 100},
                                               {"stars", (stars + level) / LEVELS},
                                               {"win_count", 1}}));
    });
}

} // namespace game::Showroom
