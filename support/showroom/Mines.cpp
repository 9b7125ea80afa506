#include "showroom/Mines.h"

#include "assets/TesselAssets.h"
#include "core/util/Utils.h"
#include "engine/formats/Json.h"
#include "player/catalog/Catalogs.h"
#include "player/catalog/CraftResources.h"
#include "player/catalog/LocationList.h"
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

constexpr char MINES_CONFIG[] = R"({
    "1": {"name": "Build1", "restored": {"1": 5, "2": 10, "3": 15}, "locName": "LocationMine_1",
          "produce_resources": [7, 3], "levelsToUnlock": 6, "mineResource": 7}})";

/// Laid over the shipped "items".
constexpr char ITEMS[] = R"({
    "9": {"id": "9", "name": "craft_stones", "type": "resource", "level": "10", "price": "13", "count": "1"},
    "40": {"id": "40", "name": "House", "type": "building", "level": "7", "price": "0", "count": "1",
           "need": [{"id": "7", "count": 3}], "bonus": {"max_life": 1}},
    "41": {"id": "41", "name": "Benchs", "type": "building", "level": "7", "price": "10", "count": "1",
           "need": [{"id": "7", "count": 4}, {"id": "3", "count": 2}], "bonus": {"life_restore_time_reduction": 300}},
    "42": {"id": "42", "name": "Garden", "type": "building", "level": "12", "price": "20", "count": "1",
           "need": [{"id": "7", "count": 2}, {"id": "3", "count": 3}, {"id": "9", "count": 2}], "bonus": {"move": 1}},
    "43": {"id": "43", "name": "Fence", "type": "building", "level": "18", "price": "20", "count": "1",
           "need": [{"id": "7", "count": 6}], "bonus": {"time": 5}},
    "44": {"id": "44", "name": "Gazebo", "type": "building", "level": "25", "price": "30", "count": "1",
           "need": [{"id": "7", "count": 5}, {"id": "9", "count": 4}], "bonus": {"move": 2, "time": 10}},
    "45": {"id": "45", "name": "Sunclock", "type": "building", "level": "40", "price": "50", "count": "1",
           "need": [{"id": "9", "count": 6}], "bonus": {"vip": 3}},
    "46": {"id": "46", "name": "Road", "type": "building", "level": "46", "price": "30", "count": "1",
           "need": [{"id": "9", "count": 4}], "bonus": {"life_restore_time_reduction": 120}},
    "47": {"id": "47", "name": "Lake", "type": "building", "level": "55", "price": "40", "count": "1",
           "need": [{"id": "9", "count": 5}, {"id": "3", "count": 2}], "bonus": {"max_life": 1}},
    "48": {"id": "48", "name": "Oak", "type": "building", "level": "64", "price": "40", "count": "1",
           "need": [{"id": "3", "count": 6}], "bonus": {"move": 1}},
    "49": {"id": "49", "name": "BushsRocks2", "type": "building", "level": "73", "price": "40", "count": "1",
           "need": [{"id": "9", "count": 8}], "bonus": {"time": 5}},
    "50": {"id": "50", "name": "Bridge", "type": "building", "level": "82", "price": "0", "count": "1"},
    "51": {"id": "51", "name": "Dwarfs", "type": "building", "level": "91", "price": "50", "count": "1",
           "need": [{"id": "7", "count": 5}, {"id": "9", "count": 5}], "bonus": {"move": 1}},
    "52": {"id": "52", "name": "Cornucopia", "type": "building", "level": "105", "price": "50", "count": "1",
           "need": [{"id": "7", "count": 4}, {"id": "3", "count": 4}], "bonus": {"vip": 1}},
    "53": {"id": "53", "name": "Chapel", "type": "building", "level": "120", "price": "60", "count": "1",
           "need": [{"id": "7", "count": 8}, {"id": "9", "count": 8}], "bonus": {"max_life": 1}},
    "54": {"id": "54", "name": "Dragon", "type": "building", "level": "150", "price": "80", "count": "1",
           "need": [{"id": "9", "count": 12}], "bonus": {"move": 2, "time": 10}}})";

} // namespace

Value craftItems() {
    const Value items = TesselAssets::instance().getConfig("items").copy();
    Utils::extend(items, {parseJson(ITEMS)});
    return items;
}

Value buildingSet() {
    return parseJson(R"({"id": "1", "image": "SetGarden", "items": [{"id": "40", "need": 1}, {"id": "41", "need": 1},
                         {"id": "42", "need": 1}, {"id": "43", "need": 1}, {"id": "44", "need": 1}]})");
}

void openMines(const Value& mineFields) {
    const Value items = craftItems();
    const Value mines = parseJson(MINES);
    Utils::extend(mines[std::to_string(MINE)], {mineFields});

    CraftResources::init(items, mines, parseJson(MINES_CONFIG));
    CraftResources::setMinesOpen(true);
    ShopListItems::initCraftItemsList(valuesById(items));
    WheelOfFortune::updateMinesTimeLeftToRestore(CraftResources::getMines());
}

void winMine(int stars) {
    constexpr int LEVELS = MineController::MINE_LEVELS_COUNT;
    changeSave([stars](const Value& save) {
        for (int level = 0; level < LEVELS; ++level)
            save["levels"].push(Value::object({{"level_id", MINE * LocationList::MINE_RANK + level},
                                               {"score", 100},
                                               {"stars", (stars + level) / LEVELS},
                                               {"win_count", 1}}));
    });
}

void giveCraftItems(const std::map<int, int>& counts) {
    changeSave([&](Value save) {
        Value owned = Value::list();
        for (const Value& record : save["resources"].items())
            if (!counts.contains(record["id"].toInt()))
                owned.push(record);
        for (const auto& [id, count] : counts)
            owned.push(Value::object({{"id", std::to_string(id)}, {"count", count}}));
        save.set("resources", owned);
    });
}

} // namespace game::Showroom
