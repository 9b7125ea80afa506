#include "player/catalog/CoinPack.h"

namespace game {

CoinPack::CoinPack(const Value& entry)
    : id(entry["id"].toText()), count(entry["count"].toInt()), bonus(entry["bonus"].toInt()),
      price(entry["price"].toNumber()), mode(entry["mode"].toText()), popular(entry["popular"].truthy()),
      best(entry["best"].truthy()), action(entry["action"].looseEquals(1)), big_pack(entry.has("big_pack")),
      time_left(entry["time_left"].toInt()), item_id(entry["item_id"].toText()), auto_id_(entry["auto_id_"].toText()),
      old_price(entry["old_price"].toNumber()) {}

} // namespace game
