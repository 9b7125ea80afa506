#include "mines/home/Buildings.h"

#include "core/text/LangManager.h"
#include "player/User.h"
#include "player/catalog/CraftItemData.h"
#include "player/catalog/CraftResources.h"
#include "player/model/UserCraftItems.h"

namespace game::Buildings {
namespace {

constexpr int FIRST_BUILT_STATE = 2; ///< the pictures count from 1

Ref<Texture> pictureOf(const AssetManagerZip& icons, std::string_view name, std::string_view suffix) {
    const Ref<Texture> wanted = icons.getTexture(concat(name, suffix));
    return wanted ? wanted : icons.getTexture(concat(name, "State", FIRST_BUILT_STATE));
}

} // namespace

std::vector<Value> all() {
    return CraftResources::getResourceByType(CraftItemData::TYPE_BUILDING);
}

Value entryOf(std::string_view name) {
    for (const Value& entry : all())
        if (entry["name"].asText() == name)
            return entry;
    return {};
}

std::string titleOf(std::string_view name) {
    return LangManager::get(concat(name, "_text"));
}

std::string effectOf(const Value& entry) {
    return CraftItemData::getBuildingEffectDesc(entry["bonus"]);
}

bool isBuilt(const Value& entry) {
    return UserCraftItems::isUserHave(entry["id"]) || entry["name"].asText() == BRIDGE;
}

bool isOpen(const Value& entry) {
    return player().level() >= entry["level"].toInt();
}

std::vector<std::string> iconPacks() {
    return {"CraftHomelocation1", "CraftHomelocation2"};
}

Ref<Texture> icon(const AssetManagerZip& icons, std::string_view name) {
    return pictureOf(icons, name, "Icon");
}

Ref<Texture> iconOrSilhouette(const AssetManagerZip& icons, const Value& entry) {
    return pictureOf(icons, entry["name"].toText(), isOpen(entry) ? "Icon" : "_silhouette");
}

Ref<Texture> nextState(const AssetManagerZip& icons, std::string_view name, int count) {
    return pictureOf(icons, name, concat("State", std::max(count + 1, FIRST_BUILT_STATE)));
}

} // namespace game::Buildings
