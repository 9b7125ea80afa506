#include "server/commands/Rewards.h"

#include "core/log/Log.h"
#include "core/text/LangManager.h"
#include "core/util/Texts.h"
#include "player/catalog/ShopListItems.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "social/OxaSocApi.h"
#include "social/networks/SocApiNetwork.h"
#include "social/posts/WallPostImageType.h"

namespace game {
namespace {

constexpr const char* LAST_RECEIPT = "mail_receipt"; ///< in the save

/// The reward for an offer's prize, whose type is "coins", "lives" or "booster_" and an id; undefined for any other.
Value rewardOf(const Value& prize) {
    const std::string type = prize["type"].toText();
    const std::vector<std::string_view> words = split(type, '_');
    Value reward = Value::object({{"count", prize["count"]}});
    if (words[0] == "booster" && words.size() > 1)
        return reward.set("type", "booster").set("id", Value(words[1]).toInt());
    if (words[0] == "coins")
        return reward.set("type", "coins");
    if (words[0] == "lives")
        return reward.set("type", "life");
    return {};
}

} // namespace

void Rewards::overchargingReward(const Value& list) {
    Log::i(CONNECTION_LOG, "Rewards", list);
    for (const Value& reward : list.items()) {
        const std::string type = reward["type"].asText();
        const int count = reward["count"].toInt();
        if (type == "life")
            Connection::addLives(count);
        else if (type == "coins")
            Connection::sendAddCoins(count);
        else if (type == "booster" || type == "item")
            Connection::addBooster(reward["id"].toInt(), count, true);
        else if (type == "wheel")
            addWheelRolls(count);
    }
}

void Rewards::addWheelRolls(int count) {
    const int waiting = Saves::load("", false)[Saves::WHEEL_BOUGHT].toInt();
    Saves::save(Value::object({{Saves::WHEEL_BOUGHT, waiting + count}}));
}

void Rewards::takeFromMail(const Value& list) {
    const Saves::Together together;
    Value fresh = Value::list();
    for (const Value& reward : list.items()) {
        if (const int receipt = reward["receipt"].toInt(); receipt > 0) {
            if (receipt <= Saves::load("", false)[LAST_RECEIPT].toInt())
                continue;
            Saves::save(Value::object({{LAST_RECEIPT, receipt}}));
        }
        fresh.push(reward);
    }
    overchargingReward(fresh);
}

void Rewards::postVipNotice(int boosterId) {
    const bool isSold =
        boosterId == ShopListItems::VIP_SUBSCRIPTION_3_DAY || boosterId == ShopListItems::VIP_SUBSCRIPTION_30_DAY;
    if (!isSold || !OxaSocApi::api())
        return;
    try {
        OxaSocApi::api()->sendNoticeOnWall(LangManager::get("fb_og_post_title_buy_vip_status"),
                                           LangManager::get("fb_og_post_desc_buy_vip_status"),
                                           WallPostImageType::BUY_VIP_STATUS_FB, {});
    } catch (const std::exception& error) {
        Log::e(CONNECTION_LOG, "Error Perform Booster Bought Callback", error);
    }
}

void Connection::giveOffersRewards(const Value& steps) {
    Log::i(CONNECTION_LOG, "Give Offers Rewards", steps);
    Value rewards = Value::list();
    for (const Value& step : steps.items())
        for (const Value& prize : step["prize"].items())
            if (const Value reward = rewardOf(prize); reward.isObject() && prize["count"].toInt() > 0)
                rewards.push(reward);
    if (!rewards.empty())
        Rewards::overchargingReward(rewards);
}

} // namespace game
