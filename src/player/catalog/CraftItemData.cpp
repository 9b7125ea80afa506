#include "player/catalog/CraftItemData.h"

#include "assets/TesselAssets.h"
#include "core/text/LangManager.h"
#include "core/time/AppTimer.h"
#include "engine/formats/Json.h"
#include "engine/formats/Numbers.h"

namespace game {
namespace {

/// The text of the token that suits the count, filled with the count and the further arguments.
template <class... A>
std::string counted(int count, std::string_view tokens, const A&... further) {
    return LangManager::get(LangManager::getPluralForm(count, tokens), count, further...);
}

} // namespace

std::string CraftItemData::getBuildingEffectDesc(const Value& bonus) {
    const int moves = bonus[BONUS_MOVE].toInt();
    const int seconds = bonus[BONUS_TIME].toInt();
    if (bonus.has(BONUS_MAX_LIFE))
        return LangManager::get("build_bonus_2");
    if (bonus.has(BONUS_LIFE_RESTORE))
        return LangManager::get("build_bonus_3");
    if (bonus.has(BONUS_MOVE) && bonus.has(BONUS_TIME))
        return counted(moves, "build_bonus_moves2,build_bonus_moves1,build_bonus_moves1", seconds);
    if (bonus.has(BONUS_MOVE))
        return counted(moves, "build_bonus_moves4,build_bonus_moves3,build_bonus_moves3");
    if (bonus.has(BONUS_TIME))
        return counted(seconds, "build_bonus_seconds6,build_bonus_seconds5,build_bonus_seconds5");
    if (bonus.has(BONUS_VIP))
        return LangManager::joined(LangManager::get("booster_vip_name"),
                                   counted(bonus[BONUS_VIP].toInt(), "duration_day,duration_day_rod,duration_days"));
    return "";
}

CraftItemData::CraftItemData(const Value& source) {
    const Value entry = source.isText() ? parseJson(source.asText()) : source;
    _name = entry["name"].toText();
    _id = entry["id"].truthy() ? entry["id"].toText() : _name;
    _type = entry["type"].toText();
    _desc = entry["desc"].toText();
    _level = entry["level"].toInt();
    _need = entry["need"].orElse(Value::list());
    _bonus = entry["bonus"].orElse(nullptr);
    _count = entry["count"].toInt();
    _price = entry["price"].toNumber();
    _actionPrice = entry["action_price"].toInt();
    _actionTime = entry["action_left_time"].toInt();
}

Ref<Texture> CraftItemData::iconTexture() const {
    if (!_icon)
        _icon = TesselAssets::instance().getTexture(_name);
    return _icon;
}

std::string CraftItemData::toString() const {
    return concat("[CraftItemData id=", _id, " name=", _name, " level=", _level, "]");
}

int CraftItemData::getPrice() const {
    return _actionPrice > 0 ? _actionPrice : toInt32(_price);
}

bool CraftItemData::isSale() const {
    return _actionTime > appTimer() / 1000.0;
}

} // namespace game
