#pragma once

#include "core/events/EventBatch.h"
#include "core/util/CryptInt.h"
#include "engine/formats/Value.h"
#include "state/SocApiUser.h"

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace game {

/// The player, as the screens read it. The truth is the save of the current network: commands change that, and its
/// `user` is then copied in here. Changes of coins, lives and the first world's level are told on the bus as
/// GameEvents, each kind once, on the next turn.
class User : public Object {
public:
    // Values of `is_paid`.
    static constexpr int UNPAID = 0;
    static constexpr int PAID = 1;     ///< on the server's word
    static constexpr int PAID_NEW = 2; ///< through a purchase on this device

    /// Seconds for one life, before the buildings' bonus: see Lives.
    static constexpr int DEFAULT_LIFE_REFILL_TIME = 1800;

    /// Takes over the keys of a save's `user` that name a property, and tells of the changes before it returns.
    void updateFromObject(const Value& user);

    // Coins.
    int coins() const { return _coins.value(); }
    void setCoins(int coins);
    bool canBuy(double price) const { return coins() >= price; }
    /// While a command that adds coins is under way, `setCoins` is ignored. The lock outlasts the record.
    static bool lockUpdateUserCoins();
    static void setLockUpdateUserCoins(bool locked);

    // Lives.
    int life() const { return _life.value(); }
    void setLife(int life);
    /// The configured maximum and what the owned buildings add.
    int max_life() const;
    bool hasLives() const { return life() > 0; }
    bool isFullLife() const { return life() == max_life(); }
    /// Seconds until the next life when this value last changed; writing the same again restarts nothing.
    int life_restored_sec() const { return _lifeRestoredSec; }
    void setLifeRestoredSec(int seconds);
    /// The same, counted down to now: 0 only when the life is there.
    int lifeRestoreRemainingTime() const;

    // The next level to play in each world, at most its last one.
    int level() const { return _level; }
    void setLevel(int level);
    /// From 1001; 0 until the save was taken over.
    int mirel_level() const { return _mirelLevel; }
    void setMirelLevel(int level);
    /// The player has advanced in Mirel's world, and its map has not shown that yet.
    bool mirelWorldLevelUp() const { return _mirelWorldLevelUp; }
    void resetMirelWorldLevelUp() { _mirelWorldLevelUp = false; }

    // What is offered to this player.
    /// "paid" or "paid_new": the `mode` of the coin packs to show.
    std::string modePayer() const;
    /// 1 never paid, 2 paid, 3 paid within three days, 4 paid longer ago.
    int is_crosspromo_paid() const;
    bool canBuyActionCoinsPack() const { return action_seeds == 0; }
    bool canBuyBigActionCoinsPack() const { return action_seeds == 1; }
    void buyActionSeedPack(); ///< nothing here calls it
    /// Whether the cohort is one of these; without markers, whether there is one.
    bool hasABtest(std::initializer_list<std::string_view> markers = {}) const;
    /// Days with their fraction, by the server's clock.
    double dayAfterRegister() const { return dayAfterSomeTime(register_time_sec); }
    static double dayAfterSomeTime(double serverSeconds);

    // The profile on the login network; none until the network has reported it.
    SocApiUser* socData() const { return _socData; }
    void setSocApiUser(Ref<SocApiUser> profile) { _socData = std::move(profile); }

    // Who the player is.
    std::string user_id;    ///< on the game server
    std::string network_id; ///< on the login network
    std::string country;
    std::string ab_test_mob; ///< the cohort
    std::int64_t register_time_sec = 0;
    std::uint32_t hero = 0;
    int is_paid = UNPAID;
    int action_seeds = 0; ///< coin action packs bought: 1 the usual one, 2 the big one too

    // Added to the limit of every level.
    int play_move_bonus = 0;
    int play_time_bonus = 0;
    int craft_move_bonus = 0;
    int craft_time_bonus = 0;

    // What is still to be shown.
    bool isSplashShowed = false;
    int need_tutorial = 0;
    bool map_tutorial = true;

    // Friends' help on a level where the player is stuck; its next start uses the help up.
    std::string haveHelpOnJammedLevel;
    bool acceptedJammedHelp = false;
    int acceptedJammedLevel = 0;

    // Mirrors of the save and of replies; no rule depends on them.
    bool map_tutorial2 = false;
    bool spend_condition = false;
    int first_vip = 0;
    int friends_list_actions = 0;
    int life_restore_time_reduction = 0;
    std::int64_t life_time = 0;
    int timeLeftForNewLife = DEFAULT_LIFE_REFILL_TIME;
    bool checkForLifeUpdate = false;

private:
    CryptInt _coins;
    CryptInt _life;
    int _lifeRestoredSec = 0;
    std::int64_t _lifeRestoredAtMs = 0; ///< by `appTimer()`
    int _level = 0;
    int _mirelLevel = 0;
    bool _mirelWorldLevelUp = false;
    Ref<SocApiUser> _socData;
    Ref<EventBatch> _events = make<EventBatch>();
};

/// The current record. A change of network replaces it, so nobody keeps it.
User& player();
/// Puts a fresh record in its place.
void replacePlayer();

} // namespace game
