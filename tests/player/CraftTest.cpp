#include "Listening.h"
#include "kit/Player.h"
#include "player/PlayerHost.h"
#include "player/User.h"
#include "player/catalog/CraftResources.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserCraftItems.h"
#include "player/saves/Lives.h"
#include "player/saves/Saves.h"
#include "state/Dispatchers.h"

namespace game {
namespace {

using testing::IsEmpty, testing::SizeIs;

struct Crafting : kit::PlayerTest {
    Crafting() {
        CraftResources::init(json(R"({
            "40": {"id": "40", "name": "House", "type": "building", "bonus": {"max_life": 1}},
            "41": {"id": "41", "name": "Well", "type": "building", "level": "3"},
            "42": {"id": "42", "type": "building", "bonus": {"life_restore_time_reduction": 300}},
            "43": {"id": "43", "type": "building", "bonus": {"life_restore_time_reduction": -120}},
            "44": {"id": "44", "type": "building", "bonus": {"life_restore_time_reduction": 1380}},
            "7": {"id": "7", "name": "logs", "type": "resource", "bonus": {"max_life": 9}},
            "3": {"id": "3", "name": "bark", "type": "resource"}})"),
                             json(R"({"10": {"name": "Build10"},
                                      "3": {"name": "Build3", "cooldown": 900, "price": "30",
                                            "resources": [{"id": "7", "count": 2}, {"id": "3", "count": 1},
                                                          {"id": "7", "count": 1}]}})"),
                             json(R"({"3": {"levelsToUnlock": 12}})"));
    }
};

TEST_F(Crafting, AListSetsOnlyKnownAndReachableItems) {
    const auto updates = listenTo(GLOBAL_DISPATCHER(), {UserCraftItems::UDATE_CRAFT_ITEMS});
    UserCraftItems::setCount(3, 2);
    UserCraftItems::setList(json(R"([{"id": 40, "count": "1"}, {"id": "999", "count": 1}, {"id": "41", "count": 1},
                                     null])"));
    EXPECT_THAT(UserCraftItems::list(), SizeIs(2));
    EXPECT_TRUE(UserCraftItems::isUserHave("40"));
    EXPECT_THAT(updates->takeTypes(), SizeIs(1));

    UserCraftItems::setListSoc(json(R"({"7": 2, "3": -1})"));
    UserCraftItems::useCraftItem("7", 3);
    UserCraftItems::useCraftItem("7", 3);
    EXPECT_EQ(UserCraftItems::getCountById(7), -1);
    EXPECT_EQ(UserCraftItems::getCountById(3), 2);
    EXPECT_EQ(Saves::load()["resources"][2]["count"], Value(2));
}

TEST_F(Crafting, BuildingsAddLivesAndShortenTheRefill) {
    const Value owned = json(R"([{"id": "40", "count": 0}, {"id": "42", "count": 1}, {"id": "43", "count": 1},
                                 {"id": "7", "count": 1}])");
    UserCraftItems::setList(owned);
    EXPECT_EQ(player().max_life(), 6);
    EXPECT_EQ(Saves::getUserMaxLivesFromSave(Value::object({{"resources", owned}})), 5);
    EXPECT_EQ(
        Saves::getUserMaxLivesFromSave(json(R"({"resources": [{"id": "40", "count": 1}, {"id": "9", "count": 1}]})")),
        6);
    EXPECT_EQ(Lives::refillPeriod(), 1380);
    UserCraftItems::setCount(44, 1);
    EXPECT_EQ(Lives::refillPeriod(), 1);
}

TEST_F(Crafting, MinesAndBuildingsAreFoundOnlyWhenOpened) {
    ASSERT_THAT(CraftResources::getMines(), SizeIs(2));
    EXPECT_EQ(CraftResources::getMines()[0]->locationId, 2);
    EXPECT_EQ(CraftResources::getResourceTextureName(7), "logs");
    EXPECT_EQ(CraftResources::getMineDataByName("Build3"), nullptr);
    EXPECT_THAT(CraftResources::getBuildingByBonus("max_life"), IsEmpty());
    EXPECT_EQ(ShopListItems::getCraftItem(7), nullptr);

    CraftResources::setMinesOpen(true);
    EXPECT_EQ(CraftResources::mineUnlock(12), CraftResources::getMineData("3"));
    EXPECT_EQ(CraftResources::getMineResourceCount(3, "7"), 3);
    EXPECT_THAT(CraftResources::getBuildingByBonus("max_life"), SizeIs(1));

    int timeToSave = 0;
    playerHost().mineTimeChanged = [&](MineData& mine) { timeToSave = mine.getTimeLeftToRestore(); };
    CraftResources::updateMineTimeLeftToRestore(3, 2);
    EXPECT_EQ(timeToSave, 2);
    step(3500);
    EXPECT_EQ(CraftResources::getMineData(3)->getTimeLeftToRestore(), -1);
    EXPECT_EQ(CraftResources::getMineData(3)->cooldown, 900);
}

TEST_F(Crafting, ASalePriceOutlastsItsSale) {
    ShopListItems::initCraftItemsList(
        {R"({"name": "bark", "price": "12.75"})",
         json(R"({"id": "7", "price": "13", "action_price": "9", "action_left_time": "2"})")});
    EXPECT_EQ(ShopListItems::getCraftItem("bark")->getPrice(), 12);
    const CraftItemData& logs = *ShopListItems::getCraftItem(7);
    EXPECT_TRUE(logs.isSale());
    step(2000);
    EXPECT_FALSE(logs.isSale());
    EXPECT_EQ(logs.getPrice(), 9);
}

TEST_F(Crafting, ABuildingIsDescribedByItsFirstEffect) {
    // Without a language a text reads as its token.
    const std::pair<const char*, const char*> cases[] = {{"null", ""},
                                                         {R"({"move": 1, "max_life": 1})", "{build_bonus_2}"},
                                                         {R"({"move": 3, "time": 15})", "{build_bonus_moves2}"},
                                                         {R"({"move": 1})", "{build_bonus_moves4}"},
                                                         {R"({"vip": 1})", "{booster_vip_name} {duration_day}"}};
    for (const auto& [bonus, text] : cases)
        EXPECT_EQ(CraftItemData::getBuildingEffectDesc(json(bonus)), text);
}

} // namespace
} // namespace game
