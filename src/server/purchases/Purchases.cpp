#include "server/purchases/Purchases.h"

#include "core/util/Utils.h"
#include "player/saves/Accounts.h"
#include "player/saves/Revision.h"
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
bool rewardNew(const Value& reply, const Value& noted) {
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
    const Value user = Saves::load(account, false)["user"];
    const std::string key = order.empty() ? Utils::randomString(ORDER_LENGTH) : order;
    Saves::save(Value::object({{"user", user.set(PURCHASES, purchasesIn(user).set(key, goods.record()))}}), account);
}

Purchases::Purchases() : _account(Accounts::current()), _sent(Saves::load(_account, false)) {}

Value Purchases::addedTo(const Value& reply) const {
    const Value result = reply.copy(), save = Saves::load(_account, false);
    // Another reply has brought the account's save meanwhile, and this device has gone on from there.
    if (result.has(Revision::FIELD) && Revision::hasGrownFrom(save, result) && !Revision::hasGrownFrom(_sent, result))
        for (const std::string& field : save.keys())
            result.remove(field);

    const bool isWhole = isWholeSave(result);
    if (isWhole && !result.has(Saves::WHEEL_BOUGHT))
        result.set(Saves::WHEEL_BOUGHT, 0);
    const Value own = purchasesIn(save["user"]), contained = purchasesIn((isWhole ? result : _sent)["user"]);
    for (const auto& [order, goods] : own.entries())
        if (!contained.has(order))
            Goods::fromRecord(goods).addTo(result);

    const Value noted = Utils::extend(contained, {own});
    const bool hasNew = rewardNew(result, noted);
    if (isWhole || hasNew)
        result.set("user", result["user"].orElse(Value::object()).set(PURCHASES, noted));
    return result;
}

} // namespace game
