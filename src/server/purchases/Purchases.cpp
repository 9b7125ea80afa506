#include "server/purchases/Purchases.h"

#include "core/util/Utils.h"
#include "player/saves/Saves.h"

namespace game {
namespace {

constexpr const char* PURCHASES = Saves::PURCHASES;
constexpr const char* OLDER_NOTES = "credited_orders"; ///< in a save of before it named its purchases
constexpr size_t ORDER_LENGTH = 16;

Value purchasesIn(const Value& user) {
    const Value purchases = user[PURCHASES];
    return purchases.isObject() ? purchases.copy() : Value::object();
}

/// Otherwise it names single fields, which the server has worked out from this device's save.
bool isWholeSave(const Value& reply) {
    return reply["user"].has("coins") && reply["levels"].truthy();
}

/// Turns the purchases that the reply tells into rewards, and notes them. False when all are noted already.
bool rewardNew(Value reply, Value noted) {
    const Value rewards = reply["mail_rewards"].isList() ? reply["mail_rewards"] : Value::list();
    const size_t before = noted.size();
    for (const auto& [order, goods] : reply[PURCHASES].entries())
        if (!noted.has(order)) {
            Goods::fromRecord(goods).addToRewards(rewards);
            noted.set(order, goods);
        }
    if (noted.size() == before)
        return false;
    reply.set("mail_rewards", rewards);
    return true;
}

} // namespace

bool Purchases::contain(const std::string& account, const std::string& order) {
    const Value save = Saves::load(account, false);
    return purchasesIn(save["user"]).has(order) || save[OLDER_NOTES].indexOf(order) >= 0;
}

void Purchases::note(const std::string& account, const std::string& order, const Goods& goods) {
    Value user = Saves::load(account, false)["user"];
    const std::string key = order.empty() ? Utils::randomString(ORDER_LENGTH) : order;
    Saves::save(Value::object({{"user", user.set(PURCHASES, purchasesIn(user).set(key, goods.record()))}}), account);
}

void Purchases::addTo(Value reply, const Value& sent, const Value& save) {
    const bool isWhole = isWholeSave(reply);
    if (isWhole && !reply.has(Saves::WHEEL_BOUGHT))
        reply.set(Saves::WHEEL_BOUGHT, 0);
    const Value own = purchasesIn(save["user"]), contained = purchasesIn((isWhole ? reply : sent)["user"]);
    for (const auto& [order, goods] : own.entries())
        if (!contained.has(order))
            Goods::fromRecord(goods).addTo(reply);

    const Value noted = Utils::extend(contained, {own});
    const bool hasNew = rewardNew(reply, noted);
    if (isWhole || hasNew)
        reply.set("user", reply["user"].orElse(Value::object()).set(PURCHASES, noted));
}

} // namespace game
