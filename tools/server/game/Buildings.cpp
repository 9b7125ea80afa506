#include "tools/server/game/GameServer.h"

#include <algorithm>

namespace backend {
namespace {

/// A key of a building's bonus, and the field of the user that it raises. What else a building gives, the client works
/// out from the buildings that the player owns.
constexpr std::pair<const char*, const char*> BONUSES[] = {
    {"move", "play_move_bonus"}, {"time", "play_time_bonus"}, {"max_life", "life"}};

/// Undefined when the save has none of that item.
Value stockOf(const Value& save, const Value& id) {
    for (const Value& record : save["resources"].items())
        if (record["id"].looseEquals(id))
            return record;
    return {};
}

int priceOf(const Value& item) {
    return std::max(item[item["action_price"].toInt() > 0 ? "action_price" : "price"].toInt(), 0);
}

/// None when it can be built.
const char* obstacleTo(const Value& building, const Value& save) {
    const auto isInStock = [&](const Value& need) {
        return stockOf(save, need["id"])["count"].toInt() >= need["count"].toInt();
    };
    if (building["type"].asText() != "building")
        return "Unknown Craft Item";
    if (building["bonus"].has("vip"))
        return "Subscriptions Are Sold On The Device";
    if (!save["user"].isObject() || save["user"]["coins"].toInt() < priceOf(building))
        return "Not Enough Coins";
    return std::ranges::all_of(building["need"].items(), isInStock) ? nullptr : "Not Enough Resources";
}

/// Gives the new count.
int addStock(Value save, const Value& id, int count) {
    if (!save["resources"].isList())
        save.set("resources", Value::list());
    if (stockOf(save, id).isUndefined())
        save["resources"].push(Value::object({{"id", id}}));
    Value record = stockOf(save, id);
    return record.set("count", record["count"].toNumber() + count)["count"].toInt();
}

/// The order brings the device's save. The reply names only what has changed in it.
void buyItem(Command& command) {
    const Value building = command.settings.items[command.params["craft_item_id"].toText()];
    const Value save = command.account["save"];
    if (const char* obstacle = obstacleTo(building, save)) {
        command.reply.set("status", "error").set("ERROR", obstacle);
        return;
    }

    Value counts = Value::object();
    for (const Value& need : building["need"].items())
        counts.set(need["id"].toText(), addStock(save, need["id"], -need["count"].toInt()));
    counts.set(building["id"].toText(), addStock(save, building["id"], 1));

    // As texts: the client takes the number 0 for "not told".
    Value changed = Value::object();
    const auto raise = [&](const char* field, int by) {
        save["user"].set(field, static_cast<double>(save["user"][field].toInt()) + by);
        changed.set(field, save["user"][field].toText());
    };
    raise("coins", -priceOf(building));
    for (const auto& [key, field] : BONUSES)
        if (building["bonus"].has(key))
            raise(field, building["bonus"][key].toInt());
    command.reply.set("buy_status", "ok").set("user_items", counts).set("user", changed);
}

} // namespace

void addBuildings(GameServer& server) {
    server.on("buy_item", buyItem);
}

} // namespace backend
