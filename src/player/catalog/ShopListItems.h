#pragma once

#include "player/catalog/Booster.h"
#include "player/catalog/CraftItemData.h"

#include <array>
#include <string_view>
#include <vector>

namespace game {

/// The shop's catalog, and the ids by which the game knows its items. The records live as long as the run.
class ShopListItems {
public:
    ShopListItems() = delete;

    // Board boosters.
    static constexpr int BOOSTER_FIREBALL = 17;
    static constexpr int BOOSTER_TORNADO = 18;
    static constexpr int BOOSTER_FROSTARROW = 19;
    static constexpr int BOOSTER_THUNDER = 20;

    // For one level.
    static constexpr int BOSS_MIN_DAMAGE = 5;
    static constexpr int BOSS_MIDDLE_DAMAGE = 6;
    static constexpr int BOSS_MAX_DAMAGE = 7;
    static constexpr int START_PLUS_SUPER = 30;

    // To go on with a lost level.
    static constexpr int BOOST_MOVES = 12;
    static constexpr int FIVE_MOVES = 13;
    static constexpr int ADD_TIME = 105;
    static constexpr int ADD_BOMB_LIVES = 120;
    /// Taken from the player's stock, when there is one, in place of a purchase.
    static constexpr std::array IMMEDIATE_USE_LIST = {FIVE_MOVES, ADD_TIME};

    // Lives, subscriptions and packs.
    static constexpr int SEEDS = 11; ///< coins, as the value of a request to a friend
    static constexpr int STARTER_PACK_2_ID = 91;
    static constexpr int LIFE = 100;
    static constexpr int AMULET_OF_LIFE = 101;
    static constexpr int VIP_SUBSCRIPTION_30_DAY = 110;
    static constexpr int VIP_SUBSCRIPTION_1_DAY = 113;
    static constexpr int VIP_SUBSCRIPTION_3_DAY = 114;

    // A level at which one of these unlocks keeps its tutorial.
    static constexpr int BOOST_LOCUST = 3; ///< nothing here uses it
    static constexpr int BOOST_PLUS_1 = 4; ///< nothing here uses it
    static constexpr int BOOST_CAT = 5;    ///< nothing here uses it
    static constexpr int BOOST_HAND = 6;   ///< nothing here uses it

    /// Once, at the start, with the entries of "boosters" in the order of their ids.
    static void initList(const std::vector<Value>& entries);

    // Items.
    /// Those unlocked at the start first; then by unlock level, price and id, each from high to low.
    static const std::vector<Ref<Booster>>& getListItems();
    static Booster* getBoosterById(int id);
    static bool isBossDamage(int id) { return id >= BOSS_MIN_DAMAGE && id <= BOSS_MAX_DAMAGE; }

    // Unlocking, by the level in Mirel's world.
    /// The items that unlock at this level. Each is handed out and reported once in a run.
    static std::vector<Booster*> getBoostersByLevel(int level);
    static bool isSomeOfBoostersOpenAtLevel(int level, const std::vector<int>& ids); ///< nothing here calls it
    static bool isBoosterUnlocked(int id);                                           ///< nothing here calls it

    // Craft items. Crafting is not open to players: the game never builds this list, so no lookup finds anything.
    static void initCraftItemsList(const std::vector<Value>& entries); ///< nothing here calls it
    static const std::vector<Ref<CraftItemData>>& getCraftItems();
    static CraftItemData* getCraftItem(const Value& id);
    static CraftItemData* getCraftItemByName(std::string_view name);
};

} // namespace game
