#pragma once

#include "engine/time/Promise.h"
#include "server/Answer.h"
#include "server/ConnectionState.h"
#include "social/FriendRequest.h"

#include <string>
#include <vector>

namespace game {

class Booster;
class CraftItemData;
class SocApiUser;

/// Whatever changes the player goes through here. Most commands are carried out on the device: the save has
/// changed when the call returns, while the models and the caller hear of it on a later turn. The rest go to the game
/// server, which only an authenticated Facebook player reaches; for everybody else they fail inside the call.
///
/// An `owner` owns the answers only: the command itself is carried out whether or not anybody still listens.
/// Flags and hooks: `connectionState()`. Addresses: `serverSettings()`.
class Connection : public FriendRequest {
public:
    using Ids = std::vector<std::string>;
    using OnIds = Answer<const Ids&>;
    using OnValue = Answer<const Value&>;

    // The products of the store, or how their ids begin.
    static constexpr const char* PREFIX_ORDER_COINS_PACK_ACTION = "coins_pack_action_";
    static constexpr const char* PREFIX_ORDER_FIRST_PACK = "coins_sale_pack_";
    static constexpr const char* PREFIX_ORDER_COINS_PACK = "coins_pack_";
    static constexpr const char* PREFIX_STARTER_PACK = "starterpack";
    static constexpr const char* PREFIX_ORDER_SELL_OUT = "sell_out";
    static constexpr const char* PREFIX_WHEEL = "wheel";

    // The methods of the save backend.
    static constexpr const char* MOBILE_METHOD_GET_TIME = "get_timestamp";
    static constexpr const char* MOBILE_METHOD_UPDATE = "update";
    static constexpr const char* MOBILE_METHOD_GET_COUNTRY = "get_country";

    /// A named callback of EventManager, called when a level's data has come.
    static constexpr const char* UPDATE_LEADER_BOARD = "updateLeaderBoard";

    Connection() = delete;

    // Starting, and changing the network.
    /// Once at the start: takes the settings, and lets the rooms below reach the servers.
    static void setConfig(const Value& config);
    /// Ends with "auth_ok" on the bus. On Facebook it may fail: then `goOffline` or "check_network_error" follows.
    static void auth();
    /// Asks the game server for what a new day brings: the daily bonus, letters, offers. It leaves the save alone.
    /// Without a bonus in its answer the day has not begun.
    static void beginDay(OnDone onBegun);
    /// Fails every request to the game server with "Cancel".
    static void cancelCurrentRequests();

    // A level.
    /// Takes a life. `amulets` is an object whose keys are sent, or none.
    static void startLevel(const Value& amulets, OnDone onDone, OnError onError = {}, Object* owner = nullptr);
    /// From the last goal to `endGame` the win lies in each save in which it will count, and the boosters in those for
    /// which it is the first.
    static void secureWin(int id, int score, int stars, const std::vector<int>& boosters);
    /// Counts the one that a run has left there, before the models are filled.
    static void countSecuredWin(const std::string& account = "");
    /// `success` is an end code of `Game`: 0 is a win, recorded in UserLevels before. `onDone` runs inside the call.
    static void endGame(int id, int score, int success, OnDone onDone = {}, int stars = 0);
    /// The friends' scores, or an empty top without them; "leaderboard_data" tells when they are there.
    static void loadLevelTopResults(int levelID);
    static void openLocation();
    /// Asks the game server for all levels, with three stars each.
    static void openAllLevels3Star(); ///< nothing here calls it

    // Lives.
    static void addLives(int count);
    /// Takes in the lives that the clock has refilled.
    static void checkUserLife();
    /// Until its end the map tutorial shows neither the house nor the logs that the save has, so that every step finds
    /// what it speaks of.
    static void beginMapTutor();
    /// The end of the map tutorial: the house, and the fourth life that comes with it.
    static void saveMapTutor();

    // Coins.
    /// A negative count spends. The callback comes either way, with true for success.
    static void sendAddCoins(int count, Answer<bool> callback = {}, bool isPaid = false, Object* owner = nullptr);
    /// Does nothing, and calls nothing, when the player cannot pay.
    static void emulateSpendMoney(int amount, Answer<bool> callback = {}, Object* owner = nullptr);

    // Boosters and craft items.
    /// Takes the booster's `chargedPrice()`. False when the coins are short: then the coin shop opens, unless a
    /// tutorial or another coin shop is in the way, and an answer comes only if it closes with enough coins for the
    /// purchase.
    static bool buyBoosterForSeeds(const Booster& booster, OnDone onDone = {}, OnError onError = {},
                                   const std::string& statFrom = "", Object* owner = nullptr);
    static void addBooster(int boosterID, int boosterCount, bool isFree);
    static void addBoosterPack(int id); ///< nothing here calls it
    /// A count of -1 buys the item's own count for the price of one. Too few coins are an error.
    static void buyCraftItemForSeeds(const CraftItemData& craftItem, int count = -1, OnDone onDone = {},
                                     const std::string& statFrom = "", OnError onError = {}, Object* owner = nullptr);
    /// Orders a building from the game server. Only the latest order's callback is kept; each hears of its failure.
    static void buildItem(const Value& params, OnDone callback = {}, Object* owner = nullptr, OnError onError = {});

    // Wheels. The mines' cooldowns are in WheelOfFortune.
    /// Answers inside the call: {prize, prize_count, free_tries}, or null when the tables give no prize.
    static void wheel(const Value& data, OnValue onDone = {}, OnError onError = {});
    /// {mine_id, stars_count}; answers with the record of the roll.
    static void wheelMine(const Value& data, OnValue onDone, OnError onError, Object* owner = nullptr);
    static void wheelMineFriendRetry(const Value& data, OnValue onDone, OnError onError, Object* owner = nullptr);

    // Rewards.
    /// Grants the prize, and resolves with the merged reply.
    static Promise<Value> getDailyBonus(const Value& params = {});
    /// A list of finished steps, each {prize: [{type, count}]}.
    static void giveOffersRewards(const Value& steps);
    /// Redeems the link in `invokeArguments`, as soon as a social network is authenticated.
    static void sendAdLinkData();

    // Purchases in the store.
    /// When a purchase begins: the dialog's `params` with the terms of the offer added. Store it with the purchase.
    static Value withPurchaseTerms(const std::string& itemID, const Value& params = {});
    /// Credits a verified purchase to the account `target` ("": the current one), unless it has it; all is on disk when
    /// it returns. False when it cannot tell what was bought, or has no save of that account until its next login:
    /// nothing is credited, and the purchase must stay pending.
    [[nodiscard]] static bool addPurchasedItem(const std::string& itemID, const std::string& target = "",
                                               bool isRestore = false, const Value& params = {}, bool isTest = false);

    // Friends. The kinds are those of FriendRequest.
    /// Shows the network's request dialog, and returns the ids that it offers.
    static Ids sendRequestsToFriends(const Ids& uids, int kind, int value, OnIds onOk = {}, OnIds onFail = {},
                                     OnIds onCancel = {}, const std::string& from = "", Object* owner = nullptr);
    static Ids friendRequest(const std::string& friendID, int kind, int value, OnIds onOk = {}, OnIds onFail = {},
                             OnIds onCancel = {}, const std::string& from = "", Object* owner = nullptr);
    /// {friend_id, request_id, value, soc_request_id}; resolves with the merged reply.
    static Promise<Value> acceptRequest(const Value& params);
    static void viralActionProgress(const Value& params); ///< nothing here calls it
    /// The friends who do not play and are not locked for that kind.
    static std::vector<Ref<SocApiUser>> getFriends(int kind);
    /// Resolves when the internet is reachable and the network is a social one.
    static Promise<> checkSocialNetworkAvailable(bool showLabel = false);

    // The whole save, and the save backend.
    static void sendSaveToServer();
    /// On the next turn, once for all that ask.
    static void queueSendSave();
    /// Only on a local network. A forced request never calls `onDone`.
    static void sendSaveToMobServer(bool force = false, const std::string& social = "",
                                    const std::string& method = MOBILE_METHOD_UPDATE, OnDone onDone = {},
                                    OnDone onError = {});
    static Promise<Value> callMobileServer(const std::string& method, const Value& params = {});

    // Replies, or what has their form: a whole save, or only {user}.
    /// Merges it into the current save and the models. Null for an error reply or a forced update.
    static Value processResponseObject(const Value& data, bool notFromNet = false);

    // For other requests to our servers.
    /// Adds gs_uid, advertising_id and token_for_business where known, and kelto_id.
    static void setIDs(const Value& object);
    /// On a social network: the next command carries the whole save.
    static void setSocNetLost();
};

} // namespace game
