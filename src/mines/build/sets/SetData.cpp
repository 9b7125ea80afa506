#include "mines/build/sets/SetData.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/text/LangManager.h"
#include "engine/formats/Json.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserCraftItems.h"

#include <algorithm>

namespace game {

bool SetItemData::isBuilded() const {
    return need <= UserCraftItems::getCountById(id);
}

SetData::SetData(const Value& source) {
    const Value record = source.isText() ? parseJson(source.asText()) : source;
    const auto textOf = [](const Value& field, const char* otherwise = "") {
        return field.truthy() ? field.toText() : otherwise;
    };
    id = textOf(record["id"], "1");
    dependsOn = record["dependsOn"].toInt();
    name = textOf(record["name"]);
    type = textOf(record["type"]);
    image = textOf(record["image"]);
    for (const Value& item : record["items"].items())
        items.push_back({textOf(item["id"]), item["need"].toInt()});
    for (const Value& booster : record["boosters"].items())
        boosters.push_back(booster.toInt());
    isActive = record["isActive"].truthy();
    iconTexture = TesselAssets::instance().getTexture(image);
    if (!iconTexture)
        Log::e(concat("[SetData]::initTexture - not found texture: ", image));
}

const SetItemData* SetData::getSetItemById(std::string_view itemId) const {
    const auto found = std::ranges::find(items, itemId, &SetItemData::id);
    return found == items.end() ? nullptr : &*found;
}

bool SetData::isBuilded() const {
    return std::ranges::all_of(items, &SetItemData::isBuilded);
}

std::string SetData::title() const {
    return LangManager::get(concat("set", id, "_name"));
}

std::string SetData::description() const {
    const auto booster = [this](int index) {
        return index < std::ssize(boosters) ? ShopListItems::getBoosterById(boosters[index]) : nullptr;
    };
    const std::string token = concat("set", id, "_desc");
    if (!booster(0))
        return LangManager::get(token);
    return booster(1) ? LangManager::get(token, booster(0)->value(), booster(1)->value())
                      : LangManager::get(token, booster(0)->value());
}

} // namespace game
